/*
 * Counts and sums for the proposal dashboard, worked out afresh from whatever list the caller
 * passes. `sumsOf` is the common step: the groupings by stage, owner and manager each filter the
 * list and hand it their share.
 */
import { type ProposalRecord, type ProposalStats, pipelineStages } from '~/platform/bridge/tool-records/proposals'

const topCount = 8

const sumsOf = (proposals: ProposalRecord[]) => ({
  count: proposals.length,
  amount: proposals.reduce((sum, { expected_amount }) => sum + expected_amount, 0),
})

/**
 * Proposals with an empty name fall into no group, so the counts by manager can add up to less
 * than the total. People with the same name share one group.
 */
function sumsByName(proposals: ProposalRecord[], field: 'owner_name' | 'pm') {
  const names = new Set(proposals.map((proposal) => proposal[field]).filter(Boolean))
  return [...names].map((name) => ({ name, ...sumsOf(proposals.filter((proposal) => proposal[field] === name)) }))
}

export const sumsByStage = (proposals: ProposalRecord[]) =>
  pipelineStages.map((value) => ({ value, ...sumsOf(proposals.filter(({ stage }) => stage === value)) }))

export function statsOf(proposals: ProposalRecord[]): Omit<ProposalStats, 'exec_view'> {
  // Open proposals don't touch the win rate: five won and two lost give 71, and with none decided
  // it is null rather than 0.
  const won = proposals.filter(({ stage }) => stage === 'won').length
  const lost = proposals.filter(({ stage }) => stage === 'lost').length
  const approved = proposals.filter(({ approval_state }) => approval_state === 'approved').length
  return {
    total: proposals.length,
    expectedAmount: sumsOf(proposals).amount,
    won,
    lost,
    winRate: won + lost > 0 ? Math.round((won / (won + lost)) * 100) : null,
    approved,
    unconfirmed: proposals.length - approved,
    byStage: sumsByStage(proposals),
    byOwner: sumsByName(proposals, 'owner_name'),
    byPm: sumsByName(proposals, 'pm'),
    topProposals: proposals.toSorted((a, b) => b.expected_amount - a.expected_amount).slice(0, topCount),
  }
}
