/*
 * The shape of a proposal as the sandbox keeps it, its empty starting values and its code.
 * `blankProposal` is a function so that each proposal gets an `activities` array of its own; one
 * shared object would mix their histories.
 */
import type { ProposalActivity, ProposalRecord } from '~/platform/bridge/tool-records/proposals'

export interface Proposal extends ProposalRecord {
  ownerTag: string
  /** Newest first. */
  activities: ProposalActivity[]
}

/** What a proposal begins with. */
export const blankProposal = (): Omit<Proposal, 'proposal_code' | 'name' | 'ownerTag' | 'owner_name' | 'created_at'> => ({
  channel_slug: null,
  stage: 'lead',
  lifecycle: 'proposal',
  client: '',
  expected_amount: 0,
  win_probability: 0,
  expected_close: '',
  pm: '',
  description: '',
  approval_state: 'unconfirmed',
  approver_role: null,
  approver_name: '',
  advanced_by_name: '',
  advanced_at: '',
  advance_note: '',
  promoted: false,
  promoted_project_code: '',
  activities: [],
})

/**
 * `place` counts from zero, so 0 gives P1001 and 15 gives P1016.
 */
export const proposalCode = (place: number) => `P${1001 + place}`
