// @vitest-environment happy-dom

import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import type { NotificationFeedPage } from '~/platform/bridge/core'
import type { MessageRecord } from '~/platform/bridge/records'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { createNotificationFeed, notificationFeedLimits } from './notification-feed'

/**
 * The time doubles as the id, so the expected lists of ids below also show the order in time.
 */
const item = (at: number, fields: Partial<MessageRecord> = {}) => sampleMessage({ id: `${at}`, received_at: at, ...fields })

/** The newest items at these times, as the server lists them. */
const page = (times: number[], fields: Partial<NotificationFeedPage> = {}): NotificationFeedPage => ({
  messages: times.toSorted((a, b) => b - a).map((at) => item(at)),
  has_more: true,
  oldest_at: `before ${Math.min(...times)}`,
  last_read_at: null,
  unread: 0,
  ...fields,
})

const fetchPage = vi.fn<(query: { before?: string }) => Promise<NotificationFeedPage>>()
const markRead = vi.fn(async () => ({ last_read_at: null }))
let feed: ReturnType<typeof createNotificationFeed>
/**
 * Does nothing until a test has opened its feed, so the cleanup can call it regardless.
 */
let close = () => {}

beforeEach(() => {
  vi.useFakeTimers()
  fetchPage.mockReset().mockResolvedValue(page([1, 2]))
  markRead.mockClear()
  standInApi({
    fetchNotificationFeed: fetchPage,
    markNotificationFeedRead: markRead,
  })
  // The store is shared by all tests, so it is reset here. The user tag is what the feed compares
  // senders with to leave out the user's own messages.
  Object.assign(useAppStore.getState(), useAppStore.getInitialState(), { settings: { user_tag: 'jiwoo' } })
  // Starts above zero, so that a test can tell a cleared badge from one left alone.
  useAppStore.getState().setNotificationFeedUnread(5)
  feed = createNotificationFeed()
})
afterEach(() => {
  // Closing removes the window listeners and cancels a pending read mark, which could otherwise
  // reach into the next test.
  close()
  vi.useRealTimers()
})

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const open = async () => {
  close = feed.open()
  // Lets the pending promises settle without moving the clock, so the first page is in before the
  // test goes on.
  await pass(0)
}
const arrive = (message: MessageRecord) => emit(api.onMessage, message)
const ids = () => feed.getState().items.map(({ id }) => id)

it('counts as read what has been shown for a moment, and a burst of arrivals once', async () => {
  await open()
  await pass(799)
  expect(markRead).not.toHaveBeenCalled()
  await pass(1)
  expect(markRead.mock.calls).toEqual([[]])
  expect(useAppStore.getState().notificationFeedUnread).toBe(0)

  arrive(item(3))
  // The arrival at 500 ms restarts the wait of 800 ms. Nothing is sent at 1299 ms after the first
  // arrival, and a single call at 1300 ms covers both.
  await pass(500)
  arrive(item(4))
  await pass(799)
  expect(markRead).toHaveBeenCalledTimes(1)
  await pass(1)
  expect(markRead).toHaveBeenCalledTimes(2)
})

it('leaves unread what arrives in a window that nobody looks at, and makes up for it when they return', async () => {
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(true)
  await open()
  await pass(800)
  hasFocus.mockReturnValue(false)
  arrive(item(3))
  // The timer does fire in this time, but without focus it sends nothing and leaves the mark due.
  await pass(60_000)
  expect(markRead).toHaveBeenCalledTimes(1)

  hasFocus.mockReturnValue(true)
  window.dispatchEvent(new Event('focus'))
  await pass(800)
  expect(markRead).toHaveBeenCalledTimes(2)
  // Nothing is due any more, so a second return to the window sends no further call.
  window.dispatchEvent(new Event('focus'))
  await pass(800)
  expect(markRead).toHaveBeenCalledTimes(2)
})

it('leaves unread what arrives beside the mentions, until all is shown', async () => {
  await open()
  await pass(800)
  feed.showAll(false)
  arrive(item(3))
  await pass(5000)
  expect(markRead).toHaveBeenCalledTimes(1)
  // Showing all again schedules the mark that stayed due, without a new arrival.
  feed.showAll(true)
  await pass(800)
  expect(markRead).toHaveBeenCalledTimes(2)
})

it('leaves notices unread that could not be shown', async () => {
  fetchPage.mockRejectedValue(new Error('offline'))
  await open()
  expect(feed.getState()).toMatchObject({ status: 'failed', error: 'offline' })
  // After a failed load arrivals are not taken in, so they cannot set off a read mark either.
  arrive(item(3))
  await pass(5000)
  expect(markRead).not.toHaveBeenCalled()
  expect(useAppStore.getState().notificationFeedUnread).toBe(5)
})

it('takes in what arrives, once, and none of my own', async () => {
  close = feed.open()
  // Arrives before the first page has been answered and must survive it: the page holds 1 and 2,
  // and 3 is put after them.
  arrive(item(3))
  await pass(0)
  arrive(item(3))
  arrive(item(4, { sender: { type: 'user', id: 'jiwoo' } }))
  // Has the same id as the user, but comes from a service, so it is not the user's own.
  arrive(item(5, { sender: { type: 'service', id: 'jiwoo' } }))
  expect(ids()).toEqual(['1', '2', '3', '5'])
})

it('leaves nothing marked as new once all is seen, also where the clock of this device is slow', async () => {
  await open()
  const ahead = Date.now() + 60_000
  arrive(item(ahead))
  // Taking only the local time would leave the item, which is a minute ahead, marked as new.
  feed.markSeen()
  expect(feed.getState().lastSeenAt).toBe(ahead)
})

it('leads back to the start, page by page', async () => {
  await open()
  fetchPage.mockRejectedValueOnce(new Error('offline'))
  await feed.loadOlder()
  fetchPage.mockResolvedValue(page([-1, 0], { has_more: false }))
  // The failed attempt has kept the cursor, so this one asks for the same page again. Of the two
  // calls at once only the first fetches, and the later call finds no older page left.
  await Promise.all([feed.loadOlder(), feed.loadOlder()])
  await feed.loadOlder()
  expect(ids()).toEqual(['-1', '0', '1', '2'])
  expect(fetchPage.mock.calls.map(([{ before }]) => before)).toEqual([undefined, 'before 1', 'before 1'])
})

// Items 1 and 2 are held. A page with 2, 3 and 4 overlaps them, so 1 and its cursor stay. A page
// with 7, 8 and 9 shares nothing, so the held items are dropped and the cursor moves to "before
// 7".
it.each([
  ['joins what is there', [2, 3, 4], ['1', '2', '3', '4'], 'before 1'],
  ['leaves a gap, which older pages then fill', [7, 8, 9], ['7', '8', '9'], 'before 7'],
])('fetches what came while the connection was gone: the page %s', async (_, times, expected, cursor) => {
  await open()
  fetchPage.mockResolvedValue(page(times))
  emit(api.onWsReconnected, {})
  await pass(0)
  expect(ids()).toEqual(expected)
  expect(feed.getState().cursor).toBe(cursor)
})

it('does not grow for ever while it stays open', async () => {
  fetchPage.mockResolvedValue(page([1, 2], { has_more: false }))
  await open()
  // Two items and 1000 arrivals make 1002, so 1 and 2 are dropped and 3 becomes the oldest. The
  // dropped ones can be fetched again, hence hasMore turns true and the cursor is the time of item
  // 3.
  for (let at = 3; at <= notificationFeedLimits.items + 2; at++) arrive(item(at))
  expect(ids()).toHaveLength(notificationFeedLimits.items)
  expect(feed.getState()).toMatchObject({ hasMore: true, cursor: new Date(3).toISOString() })
})

it('leaves no gap where a reconnection has replaced the list while an older page was loading', async () => {
  await open()
  let answer = () => {}
  // Holds the older page back until the reconnection has put 8 and 9 in place of 1 and 2.
  fetchPage.mockImplementationOnce(() => new Promise((resolve) => (answer = () => resolve(page([-1, 0])))))
  const loading = feed.loadOlder()
  fetchPage.mockResolvedValueOnce(page([8, 9]))
  emit(api.onWsReconnected, {})
  await pass(0)
  // This page was asked for with the cursor "before 1", but the cursor is now "before 8". It would
  // not join the list and is discarded, while the loading flag is cleared all the same.
  answer()
  await loading
  expect(ids()).toEqual(['8', '9'])
  expect(feed.getState()).toMatchObject({ cursor: 'before 8', isLoadingOlder: false })
})
