import type { ProposalFromChannel } from '~/platform/bridge/namespaces/proposals'
import type { ChannelRecord } from '~/platform/bridge/records'
import { readAmount } from './amount'

export interface ProposalDraft {
  name: string
  client: string
  /** As typed: "₩1,200,000", say. */
  amount: string
  isApproved: boolean
  approverRole: 'executive' | 'team_lead'
  approverName: string
}

export function proposalDraft({ name, slug, description }: ChannelRecord): ProposalDraft {
  return { name: name || slug, client: description ?? '', amount: '', isApproved: false, approverRole: 'executive', approverName: '' }
}

/** What the server is asked for; `readAmount` must have understood the amount. An approver counts only while the approval is marked as given. */
export function proposalRequest(slug: string, draft: ProposalDraft): ProposalFromChannel {
  const client = draft.client.trim()
  return {
    channel_slug: slug,
    name: draft.name.trim(),
    ...(client && { client }),
    ...(draft.amount.trim() && { expected_amount: readAmount(draft.amount) }),
    ...(draft.isApproved
      ? { approval_state: 'approved', approver_role: draft.approverRole, approver_name: draft.approverName.trim() }
      : { approval_state: 'unconfirmed', approver_role: null }),
  }
}
