/*
 * Shows the list of proposals as cards to choose from, or what stands in its place while it loads,
 * after a failure or when it is empty. The list state comes from outside, and a click hands the
 * record to onOpen; which card is selected is decided by selectedCode alone. The same cards serve
 * the proposals and the pending projects, told apart by isPending.
 */
import { FileText, Hourglass, SearchX } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { ProposalRecord } from '~/platform/bridge/tool-records/proposals'
import { amountText, probabilityText } from '../pipeline'
import { StagePill } from '../StagePill'
import { useProposalsT } from '../use-proposals-t'
import type { ProposalListState } from './use-proposal-list'

interface ProposalCardsProps {
  list: ProposalListState
  isPending: boolean
  selectedCode: string | undefined
  onOpen(proposal: ProposalRecord): void
}

export function ProposalCards({ list, isPending, selectedCode, onOpen }: ProposalCardsProps) {
  const t = useProposalsT()
  const isEmpty = list.proposals.length === 0
  // Loading takes the place of the list only when there is nothing to show, so a reload leaves the
  // cards standing. As it comes before the error, a retry on an empty list shows progress again.
  if (list.isLoading && isEmpty) return <Loading text={t('common.loading')} />
  // An error replaces the cards even if some were loaded earlier.
  if (list.error !== undefined)
    return (
      <ErrorState
        title={`${t('projects.proposals.loadError')} — ${list.error}`}
        retryLabel={t('projects.dashboard.retry')}
        onRetry={list.reload}
      />
    )
  if (isEmpty) return <ProposalListEmpty isPending={isPending} isFiltered={list.isFiltered} />
  return (
    <ul aria-label={t(isPending ? 'projects.pending.title' : 'projects.proposals.title')} className="min-h-0 flex-1 overflow-y-auto p-1.5">
      {list.proposals.map((proposal) => (
        <ProposalListCard
          key={proposal.proposal_code}
          proposal={proposal}
          isSelected={proposal.proposal_code === selectedCode}
          onOpen={onOpen}
        />
      ))}
    </ul>
  )
}

/**
 * Picks the text for an empty list. Pending is tested first, so isFiltered matters only for the
 * proposals.
 */
function ProposalListEmpty({ isPending, isFiltered }: { isPending: boolean; isFiltered: boolean }) {
  const t = useProposalsT()
  if (isPending)
    return (
      <EmptyState
        tone="amber"
        icon={<Hourglass size={20} />}
        title={t('projects.pending.empty')}
        description={t('projects.pending.emptyDesc')}
      />
    )
  // Tells a filter without matches apart from having no proposals at all.
  if (isFiltered) return <EmptyState icon={<SearchX size={20} />} title={t('projects.proposals.emptyFiltered')} />
  return <EmptyState icon={<FileText size={20} />} title={t('projects.proposals.empty')} description={t('projects.proposals.emptyDesc')} />
}

interface ProposalListCardProps {
  proposal: ProposalRecord
  isSelected: boolean
  onOpen(proposal: ProposalRecord): void
}

function ProposalListCard({ proposal, isSelected, onOpen }: ProposalListCardProps) {
  const t = useProposalsT()
  const { proposal_code, name, stage, client, promoted, approval_state } = proposal
  // The || also passes over an empty string: with pm '' the card names the owner, and with both
  // empty it names nobody.
  const person = proposal.pm || proposal.owner_name
  // Amount and probability are texts that may be empty; each is then left out, so no gap remains
  // in the row.
  const amount = amountText(proposal)
  const probability = probabilityText(proposal)
  // A promoted proposal shows only that badge, even if its approval is still unconfirmed. The name
  // is cut to one line, so its title attribute keeps the full text within reach.
  return (
    <li>
      <button
        type="button"
        aria-current={isSelected}
        onClick={() => onOpen(proposal)}
        className={classes(
          'flex w-full flex-col gap-0.5 rounded-6 px-3.5 py-2 text-left -outline-offset-2 transition-colors narrow:px-2.5',
          isSelected ? 'bg-accent-row' : 'hover:bg-hover',
        )}
      >
        <span className="flex items-center gap-1.5">
          <span className="font-mono text-muted text-small">{proposal_code}</span>
          <StagePill stage={stage} />
          {promoted && <Tag tone="emerald">{t('projects.proposals.promotedBadge')}</Tag>}
          {!promoted && approval_state === 'unconfirmed' && <Tag tone="amber">{t('projects.proposals.unconfirmedBadge')}</Tag>}
        </span>
        <span
          title={name}
          className={classes('w-full truncate font-semibold narrow:text-[15px]', isSelected ? 'text-accent-ink' : 'text-ink')}
        >
          {name}
        </span>
        <span className="flex w-full gap-2.5 text-muted text-small">
          {client && <span className="max-w-45 truncate">{client}</span>}
          {person && <span className="max-w-35 truncate">{person}</span>}
          {amount && <span className="shrink-0 font-medium text-ink">{amount}</span>}
          {probability && <span className="shrink-0">{probability}</span>}
        </span>
      </button>
    </li>
  )
}
