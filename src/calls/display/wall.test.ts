import { expect, test, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import type { ChannelRecord, MessageRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { afterCast, castOf, noCast } from './casts'
import { loadWall } from './load-wall'
import { displayChannel, wallMessages } from './wall'

const subscription = { subscribed: true }
const channel = (slug: string, rest: Partial<ChannelRecord> = {}): ChannelRecord => ({
  slug,
  name: slug,
  visibility: 'public',
  subscription,
  ...rest,
})
/**
 * The order matters: 'first' is the earliest channel that may be shown and so the fallback, while
 * 'room' stands behind it and proves that the setting is heeded.
 */
const channels = [
  channel('left', { subscription: { subscribed: false } }),
  channel('old', { archived: true }),
  channel('project-1', { kind: 'project' }),
  channel('first'),
  channel('room'),
]

test.each([
  ['room', 'room'],
  ['old', 'first'],
  ['left', 'first'],
  ['project-1', 'first'],
  [null, 'first'],
])('a room set to %s shows %s', (display_channel, shown) => {
  expect(displayChannel(channels, { display_channel })?.slug).toBe(shown)
})

const message = (received_at: number, rest: Partial<MessageRecord> = {}): MessageRecord => ({
  id: String(received_at),
  channel_slug: 'room',
  sender: null,
  title: null,
  body: '',
  priority: 'normal',
  msg_type: 'text',
  payload: null,
  attachments: [],
  received_at,
  read: true,
  ...rest,
})

test('the wall has the newest 200 messages of its channel, without replies and deleted ones', () => {
  // Newest first, 250 down to 1, so the wall has to turn them round; the last 200 in rising order
  // are 51 to 250.
  const all = Array.from({ length: 250 }, (_, n) => message(250 - n))
  // All three are newer than the rest and would end the wall if their filter let them through.
  const others = [message(901, { channel_slug: 'first' }), message(902, { reply_to_id: '1' }), message(903, { deleted_at: '2026-03-01' })]
  const wall = wallMessages([...others, ...all], 'room')
  expect([wall.length, wall[0]?.received_at, wall.at(-1)?.received_at]).toEqual([200, 51, 250])
})

test('the latest cast takes the screen and is announced, a repeated invitation is not, and others’ shares are not for the room', () => {
  // `call_id` is unknown here so that a number can be passed; the invite with 7 has to yield no
  // cast.
  const invite = (call_id: unknown, from_display_name: string, target_kind = 'display') =>
    castOf({ type: 'screen:invite', call_id, from_display_name, target_kind })
  const signals = [invite('a', '하린'), invite('a', '하린'), invite('b', '민준'), invite('c', '서연', 'broadcast'), invite(7, '도윤')]
  // Each state replays the signals so far from `noCast`. The first 'a' replaces nobody and is not
  // announced; 'b' replaces 'a' and is. The name then stays to the end, because `afterCast` knows
  // no time and the overlay is what clears it.
  const states = signals.map((_, count) =>
    signals.slice(0, count + 1).reduce((state, cast) => (cast ? afterCast(state, cast) : state), noCast),
  )
  expect(states.map(({ cast, takenOverBy }) => [cast?.callId, takenOverBy?.presenter])).toEqual([
    ['a', undefined],
    ['a', undefined],
    ['b', '민준'],
    ['b', '민준'],
    ['b', '민준'],
  ])
})

test('a wall whose messages could not be had asks again, as long as it hangs', async () => {
  vi.useFakeTimers()
  // The first call fails and later ones answer, so the message reaches the store only if the wall
  // tries again by itself.
  const fetchMessages = vi.fn(async () => [message(1)]).mockRejectedValueOnce(new Error('offline'))
  // With nothing inserted or updated, `loadWall` does not fetch the page a second time after
  // hydrating.
  const hydrateChannelHistory = vi.fn().mockResolvedValue({ inserted: 0, updated: 0 })
  standInApi({ fetchMessages, hydrateChannelHistory })
  const takeDown = loadWall('room')
  await vi.advanceTimersByTimeAsync(1000)
  expect(useAppStore.getState().messages).toMatchObject([{ received_at: 1 }])
  takeDown()

  fetchMessages.mockRejectedValue(new Error('offline'))
  const removed = loadWall('room')
  // Advancing by 0 lets the rejected fetch settle before the wall is taken down; no timer for
  // another try may be left after that.
  await vi.advanceTimersByTimeAsync(0)
  removed()
  expect(vi.getTimerCount()).toBe(0)
  vi.useRealTimers()
})
