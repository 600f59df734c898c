import { listOf, mustRead } from '~/platform/bridge/json-fields'
import type { ProposalFilter } from '~/platform/bridge/namespaces/proposals'
import {
  type ProposalActivityKind,
  type ProposalRecord,
  type ProposalStage,
  readProposal,
  readProposalActivity,
  readProposalList,
  readProposalStats,
} from '~/platform/bridge/tool-records/proposals'

/** There is no paging: a full list ends with these, and older ones are found by a filter or their code. */
export const listLimit = 400

export const listProposals = async (filter?: ProposalFilter) =>
  mustRead(readProposalList, await api.proposals.list({ ...filter, limit: listLimit }))
/** Among them all those of the user, also where the list is full. */
export async function listProposalsWithMine(): Promise<ProposalRecord[]> {
  const { proposals } = await listProposals()
  if (proposals.length < listLimit) return proposals
  const listed = new Set(proposals.map(({ proposal_code }) => proposal_code))
  const mine = await listProposals({ mine: true })
  return [...proposals, ...mine.proposals.filter(({ proposal_code }) => !listed.has(proposal_code))]
}
export const loadProposal = async (code: string) => mustRead(readProposal, await api.proposals.get(code))
export const loadProposalStats = async () => mustRead(readProposalStats, await api.proposals.stats())

export const changeStage = async (code: string, stage: ProposalStage) => mustRead(readProposal, await api.proposals.update(code, { stage }))
export const advanceProposal = async (code: string, note?: string) => mustRead(readProposal, await api.proposals.advance(code, note))
export const revertProposal = async (code: string) => mustRead(readProposal, await api.proposals.revert(code))
export const promoteProposal = async (code: string, projectCode?: string) =>
  mustRead(readProposal, await api.proposals.promote(code, projectCode))

export interface ActivityDraft {
  body: string
  kind: ProposalActivityKind
  occurred_at?: string
}

export const listActivities = async (code: string) => listOf(readProposalActivity)(await api.proposals.activities.list(code))
export const addActivity = async (code: string, draft: ActivityDraft) =>
  mustRead(readProposalActivity, await api.proposals.activities.create(code, draft))
export const editActivity = async (code: string, id: string, body: string) =>
  mustRead(readProposalActivity, await api.proposals.activities.update(code, id, { body }))
