import { formatKrw } from '~/foundation/dashboard/formats'
import type { ProposalLifecycle, ProposalRecord } from '~/platform/bridge/tool-records/proposals'
import { projectNamesMatch } from '../shared/dashboard/names-match'

export const isOpenProposalStage = (stage: string) => stage !== 'won' && stage !== 'lost'

/** Empty while nobody has named one. */
export const amountText = ({ expected_amount }: ProposalRecord, format: (won: number) => string = formatKrw) =>
  expected_amount > 0 ? format(expected_amount) : ''

export const probabilityText = ({ win_probability }: ProposalRecord) => (win_probability > 0 ? `${win_probability}%` : '')

/** What becomes of a shown proposal when the server answers a change: another one stays, the changed one is replaced or leaves the view. */
export function afterAnswer(shown: ProposalRecord, answer: ProposalRecord, lifecycle: ProposalLifecycle): ProposalRecord | null {
  if (shown.proposal_code !== answer.proposal_code) return shown
  return answer.lifecycle === lifecycle ? answer : null
}

/** Those that somebody registered or leads as PM. */
export function proposalsOfPerson(proposals: readonly ProposalRecord[], name: string): ProposalRecord[] {
  return proposals.filter(({ owner_name, pm }) => projectNamesMatch(owner_name, name) || projectNamesMatch(pm, name))
}
