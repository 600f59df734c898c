/*
 * Checks who counts as a reader and what the badge makes of it. The table drives readersOf with
 * one member at a time around the moment the message was sent; the rendered cases change the store
 * and read the number on the chip. Members go in through the store's own action, so the cursors
 * have the form the badge gets when the app runs.
 */
import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { createTemporaryMessage } from '~/messaging/sending/temporary-message'
import type { ReadMember } from '~/platform/bridge/records'
import { ReadReceiptBadge, type ReadReceiptBadgeProps } from './ReadReceiptBadge'
import { readersOf } from './readers'

/**
 * The two times below lie one second to either side of this, and the equal time is tested too:
 * reading up to exactly the message counts as read.
 */
const sentAt = Date.parse('2026-03-12T10:00:00Z')
const before = '2026-03-12T09:59:59Z'
const after = '2026-03-12T10:00:01Z'

const message = (sender: string, channel_slug: string | null = 'design') =>
  createTemporaryMessage({ id: 'm1', pending: false, channel_slug, sender: { type: 'user', id: sender }, received_at: sentAt }, null)

function cursorsOf(members: ReadMember[]) {
  useAppStore.getState().setChannelReadState('design', members)
  return useAppStore.getState().readStateByChannel.design
}

// The state is replaced by a copy. A test below assigns straight into the current state object,
// which without the copy would be the initial state itself.
beforeEach(() => useAppStore.setState({ ...useAppStore.getInitialState() }, true))
afterEach(cleanup)

it.each<[string, Omit<ReadMember, 'user_tag'>, 'reader' | 'non-reader' | 'not counted']>([
  ['has read further', { last_read_at: after }, 'reader'],
  ['has read just this far', { last_read_at: new Date(sentAt).toISOString() }, 'reader'],
  ['stopped before it', { last_read_at: before }, 'non-reader'],
  ['has read nothing yet', { last_read_at: null, subscribed_at: before }, 'non-reader'],
  ['joined at an unknown time', { last_read_at: null, subscribed_at: null }, 'non-reader'],
  ['joined after it', { last_read_at: null, subscribed_at: after }, 'not counted'],
])('somebody who %s (%j) is: %s', (_, member, kind) => {
  // The sender, lee, is a member as well and must turn up in neither list.
  const { readers, nonReaders } = readersOf(message('lee'), cursorsOf([{ user_tag: 'kim', ...member }, { user_tag: 'lee' }]))
  expect(readers).toEqual(kind === 'reader' ? ['kim'] : [])
  expect(nonReaders).toEqual(kind === 'non-reader' ? ['kim'] : [])
})

/**
 * Null when there is no chip at all, which is how a message that everyone has read looks.
 */
const chip = () => screen.queryByLabelText(/안 읽음/)?.textContent ?? null

it('counts down while people read, and then goes away', () => {
  render(<ReadReceiptBadge message={message('lee')} />)
  expect(chip()).toBeNull()
  // Three members, but lee sent the message, so two are left to read it.
  act(() => void cursorsOf([{ user_tag: 'kim' }, { user_tag: 'park' }, { user_tag: 'lee' }]))
  expect(chip()).toBe('2')
  act(() => useAppStore.getState().applyChannelRead('design', 'kim', after))
  expect(chip()).toBe('1')
  act(() => useAppStore.getState().applyChannelRead('design', 'park', after))
  expect(chip()).toBeNull()
})

it.each<[string, string, Partial<ReadReceiptBadgeProps>, string | null]>([
  ['mine', 'me', { peer: 'kim' }, '1'],
  ['mine, which the other has read', 'me', { peer: 'park' }, null],
  ["the other's", 'kim', { peer: 'kim' }, null],
])('of a direct message that is %s', (_, sender, props, expected) => {
  // Assigning notifies no subscriber, which is enough here because the badge is rendered
  // afterwards. Only park has a read time; kim has none and counts as unread.
  Object.assign(useAppStore.getState(), { settings: { user_tag: 'me' }, dmReadByPeer: { park: sentAt } })
  render(<ReadReceiptBadge message={message(sender, null)} scope="dm" {...props} />)
  expect(chip()).toBe(expected)
  expect(screen.queryByRole('button')).toBeNull()
})
