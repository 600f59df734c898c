/*
 * Types the proposal calls of the bridge. A proposal is addressed by its `code`, and one of its
 * activities by that code plus an id. Calls that change a proposal answer with the resulting
 * record, so a caller can replace its copy without asking again; `remove` promises nothing about
 * its answer.
 */
import type { ProposalActivity, ProposalLifecycle, ProposalList, ProposalRecord, ProposalStats } from '../tool-records/proposals'

/** Turns a plain channel into a proposal. */
export interface ProposalFromChannel {
  channel_slug: string
  name: string
  client?: string
  expected_amount?: number
  approval_state: 'approved' | 'unconfirmed'
  /**
   * Required but nullable: a request without an approver has to say null, not leave the field out.
   */
  approver_role: 'executive' | 'team_lead' | null
  approver_name?: string
}

export interface ProposalFilter {
  search?: string
  stage?: string
  mine?: boolean
  lifecycle?: ProposalLifecycle
  limit?: number
}

export interface ProposalsBridge {
  list(filter?: ProposalFilter): Promise<ProposalList>
  stats(lifecycle?: ProposalLifecycle): Promise<ProposalStats>
  /** Also takes the slug of the proposal's channel, less a leading "proposal-". */
  get(code: string): Promise<ProposalRecord>
  create(proposal: object): Promise<ProposalRecord>
  update(code: string, patch: object): Promise<ProposalRecord>
  promote(code: string, projectCode?: string): Promise<ProposalRecord>
  fromChannel(request: ProposalFromChannel): Promise<ProposalRecord>
  /**
   * Null means the channel has no proposal, an ordinary answer that callers must handle apart from
   * a failed call.
   */
  forChannel(slug: string): Promise<ProposalRecord | null>
  advance(code: string, note?: string): Promise<ProposalRecord>
  revert(code: string): Promise<ProposalRecord>
  remove(code: string): Promise<unknown>
  activities: {
    list(code: string): Promise<ProposalActivity[]>
    create(code: string, activity: object): Promise<ProposalActivity>
    update(code: string, id: string, patch: object): Promise<ProposalActivity>
    remove(code: string, id: string): Promise<unknown>
  }
}
