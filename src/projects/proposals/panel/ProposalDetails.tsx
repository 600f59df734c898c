/*
 * Lists the plain facts of a proposal, from client to owner, as rows of label and value. The
 * expected amount and the probability are turned into text by the pipeline helpers, and the other
 * values are shown as they come.
 */
import { LabelValueRow } from '~/foundation/kit/lists/LabelValueRow'
import type { ProposalRecord } from '~/platform/bridge/tool-records/proposals'
import { amountText, probabilityText } from '../pipeline'
import { useProposalsT } from '../use-proposals-t'

export function ProposalDetails({ proposal }: { proposal: ProposalRecord }) {
  const t = useProposalsT()
  return (
    <dl className="[&_dt]:w-26">
      <ProposalInfoRow label={t('projects.proposals.fClient')} value={proposal.client} />
      <ProposalInfoRow label={t('projects.proposals.fExpected')} value={amountText(proposal)} strong />
      <ProposalInfoRow label={t('projects.proposals.fProbability')} value={probabilityText(proposal)} />
      <ProposalInfoRow label={t('projects.proposals.fClose')} value={proposal.expected_close} />
      <ProposalInfoRow label={t('projects.proposals.fPm')} value={proposal.pm} />
      <ProposalInfoRow label={t('projects.proposals.fOwner')} value={proposal.owner_name} />
    </dl>
  )
}

/**
 * An empty string shows as a muted dash, so each row keeps its place whatever is known. The test
 * is on text, so a value such as '0' still counts as present.
 */
function ProposalInfoRow({ label, value, strong = false }: { label: string; value: string; strong?: boolean }) {
  return (
    <LabelValueRow label={label}>
      {value ? <span className={strong ? 'font-semibold' : undefined}>{value}</span> : <span className="text-muted">—</span>}
    </LabelValueRow>
  )
}
