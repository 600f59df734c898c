/*
 * Checks where a user without a last location lands, and which channels the digit keys reach in
 * which order. Both functions are pure, so plain records are enough and no store or bridge is set
 * up.
 */
import { expect, it } from 'vitest'
import type { ChannelRecord, ChannelSubscription } from '~/platform/bridge/records'
import { channelsByDigit, defaultLocation } from './channel-list'

/**
 * Subscribed and public unless told otherwise. The fields come last and so win over the defaults.
 */
const channel = (slug: string, subscription: Partial<ChannelSubscription> = {}, fields: Partial<ChannelRecord> = {}): ChannelRecord => ({
  slug,
  name: slug,
  visibility: 'public',
  subscription: { subscribed: true, ...subscription },
  ...fields,
})
const notJoined = channel('notices', { subscribed: false })

it.each([
  [
    'the first channel they joined',
    [notJoined, channel('design'), channel('lunch')],
    'internal',
    { conversation: 'design', browse: false },
  ],
  ['the channels there are, without any of their own', [notJoined], 'internal', { conversation: '__direct__', browse: true }],
  ['the inbox, as a guest without any', [notJoined], 'external', { conversation: '__direct__', browse: false }],
] as const)('a newcomer lands on %s', (_case, channels, userKind, location) => {
  expect(defaultLocation([...channels], userKind)).toEqual(location)
})

it('counts channels for the digit keys pinned first, then in the user’s order, and leaves out what has no place there', () => {
  // The pin puts "first" ahead despite its 9, "second" counts as 0 for want of a sort_order, and
  // the tie at 5 keeps the order of the list because the sort is stable.
  const channels = [
    channel('third', { sort_order: 5 }),
    channel('fourth', { sort_order: 5 }),
    channel('second'),
    channel('first', { pinned: true, sort_order: 9 }),
    notJoined,
    channel('archived', {}, { archived: true }),
    channel('project', { pinned: true }, { kind: 'project' }),
  ]
  expect(channelsByDigit(channels).map(({ slug }) => slug)).toEqual(['first', 'second', 'third', 'fourth'])
})
