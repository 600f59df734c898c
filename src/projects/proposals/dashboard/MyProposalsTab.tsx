/*
 * Shows the user's own proposals with their number, how many are open and their expected sum. It
 * receives everybody's proposals and picks out the user's by the display name in the settings, so
 * that name has to match the one in the records.
 */
import { FileText, UserRound } from 'lucide-react'
import { formatKrwCompact } from '~/foundation/dashboard/formats'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import { useAppStore } from '~/foundation/store/app-store'
import type { ProposalRecord } from '~/platform/bridge/tool-records/proposals'
import { DashboardRow } from '../../shared/dashboard/DashboardRow'
import { MyWork } from '../../shared/dashboard/MyWork'
import { amountText, isOpenProposalStage, proposalsOfPerson } from '../pipeline'
import { StagePill } from '../StagePill'
import { useProposalsT } from '../use-proposals-t'

interface MyProposalsTabProps {
  /** Everybody's; undefined while they load. */
  proposals: ProposalRecord[] | undefined
  onOpen(proposal: ProposalRecord): void
}

export function MyProposalsTab({ proposals, onOpen }: MyProposalsTabProps) {
  const t = useProposalsT()
  const name = useAppStore((state) => state.settings?.display_name)
  // Only undefined means loading; an empty array goes on to the empty state below.
  if (!proposals) return <Loading text={t('common.loading')} />
  // Without a name nobody's proposals can be picked, so the user is told that instead of seeing an
  // empty list.
  if (!name) return <EmptyState icon={<UserRound size={20} />} title={t('projects.proposals.dashboard.noName')} />
  const mine = proposalsOfPerson(proposals, name)
  if (mine.length === 0)
    return (
      <EmptyState
        icon={<UserRound size={20} />}
        title={t('projects.proposals.dashboard.myEmpty')}
        description={t('projects.proposals.dashboard.myEmptyDesc', { name })}
      />
    )

  const open = mine.filter(({ stage }) => isOpenProposalStage(stage))
  // The sum takes in every proposal of the user, not only the open ones: with 100 and 200 open and
  // 300 closed, the open count is 2 but the amount is 600.
  const expected = mine.reduce((sum, { expected_amount }) => sum + expected_amount, 0)
  return (
    <MyWork
      icon={<FileText size={18} />}
      count={{ label: t('projects.proposals.dashboard.myCount'), value: mine.length }}
      underWay={{ label: t('projects.proposals.dashboard.myOpen'), value: open.length }}
      amount={{ label: t('projects.proposals.dashboard.myExpected'), value: expected }}
      title={t('projects.proposals.dashboard.myProposals')}
      userName={name}
    >
      {mine.map((proposal) => (
        <DashboardRow
          key={proposal.proposal_code}
          code={proposal.proposal_code}
          name={proposal.name}
          amount={amountText(proposal, formatKrwCompact)}
          onOpen={() => onOpen(proposal)}
        >
          <StagePill stage={proposal.stage} />
        </DashboardRow>
      ))}
    </MyWork>
  )
}
