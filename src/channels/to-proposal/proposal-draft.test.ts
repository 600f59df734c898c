import { expect, it } from 'vitest'
import { type ProposalDraft, proposalDraft, proposalRequest } from './proposal-draft'

const channel = { slug: 'lounge', name: '', description: '공항공사', visibility: 'public' } as const
const unconfirmed = { channel_slug: 'lounge', name: 'lounge', client: '공항공사', approval_state: 'unconfirmed', approver_role: null }

it.each<[string, Partial<ProposalDraft>, object]>([
  ['what is known of the channel', {}, unconfirmed],
  ['an amount as people write it', { amount: '₩ 1,200,000원' }, { ...unconfirmed, expected_amount: 1_200_000 }],
  ['no number in an amount of words', { amount: '미정' }, { ...unconfirmed, expected_amount: 0 }],
  ['no approver once the approval is taken back', { approverRole: 'team_lead', approverName: '하늘' }, unconfirmed],
  [
    'who approved',
    { isApproved: true, approverName: ' 하늘 ' },
    { ...unconfirmed, approval_state: 'approved', approver_role: 'executive', approver_name: '하늘' },
  ],
])('asks for a proposal with %s', (_what, typed, request) => {
  expect(proposalRequest('lounge', { ...proposalDraft(channel), ...typed })).toEqual(request)
})
