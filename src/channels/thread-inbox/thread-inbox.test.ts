// @vitest-environment happy-dom

import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import type { ThreadInboxItem, ThreadReplyRecord } from '~/platform/bridge/namespaces/threads'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { loadInbox, markInboxRead } from './inbox'
import { groupThreads } from './inbox-groups'
import { openInboxThread } from './open-inbox-thread'

/**
 * Vitest moves `vi.mock` above the imports, so what its factory uses must be hoisted as well. An
 * ordinary constant would not be set yet.
 */
const windows = vi.hoisted(() => ({ isAppWindow: false }))
vi.mock('~/foundation/window/app-window', () => ({
  canOpenAppWindow: () => true,
  // A getter, so that each read sees the present flag and a single test can switch it after the
  // modules are loaded.
  get isAppWindow() {
    return windows.isAppWindow
  },
}))

/**
 * A fixed present, handed to `groupThreads`, keeps the seven-day window from moving with the
 * clock.
 */
const now = Date.parse('2026-03-12T09:00:00Z')
const daysAgo = (days: number) => new Date(now - days * 86_400_000).toISOString()

/**
 * By default a read thread of one channel, answered a day ago. Each test states only what differs.
 */
const thread = (parent_id: string, fields: Partial<ThreadInboxItem> = {}): ThreadInboxItem => ({
  parent_id,
  channel_slug: 'design',
  unread_count: 0,
  last_reply_at: daysAgo(1),
  ...fields,
})

const names: Record<string, string> = { design: '디자인', sales: '영업', dev: 'Backend', __direct__: 'Direct' }

/**
 * Turns each group into one line, such as `영업 2: sales`, so that order, count and members are
 * compared together.
 */
const grouped = (threads: ThreadInboxItem[], recentOnly = true) =>
  groupThreads(threads, { recentOnly, now, locale: 'ko', labelOf: (key) => names[key] ?? key }).map(
    ({ label, unread, items }) => `${label} ${unread}: ${items.map((item) => item.parent_id).join(' ')}`,
  )

// The muted thread adds nothing to its group's count, which stays 0, yet leads the group because
// the order within it goes by the raw unread count. Among the read groups the Korean locale puts
// Hangul names before Latin ones.
it('puts unread conversations first, then the others by name, and in each the unread and the newest threads', () => {
  const threads = [
    thread('old', { last_reply_at: daysAgo(3) }),
    thread('new'),
    thread('muted', { muted: true, unread_count: 5, last_reply_at: daysAgo(4) }),
    thread('direct', { channel_slug: null }),
    thread('dev', { channel_slug: 'dev' }),
    thread('sales', { channel_slug: 'sales', unread_count: 2 }),
  ]
  expect(grouped(threads)).toEqual(['영업 2: sales', '디자인 0: muted new old', 'Backend 0: dev', 'Direct 0: direct'])
})

// Without a reply or a first message a thread has time 0 and falls outside the window. The order
// within a group looks at the last reply alone, so `unanswered` comes after `8 days` although its
// first message is newer.
it('looks a week back, and further for what is unread, counting a thread without replies from its first message', () => {
  const threads = [
    thread('6 days', { last_reply_at: daysAgo(6) }),
    thread('8 days', { last_reply_at: daysAgo(8) }),
    thread('unread', { last_reply_at: daysAgo(30), unread_count: 1 }),
    thread('unanswered', { last_reply_at: null, parent: { id: 'p', created_at: daysAgo(2) } }),
    thread('undated', { last_reply_at: null }),
  ]
  expect(grouped(threads)).toEqual(['디자인 1: unread 6 days unanswered'])
  expect(grouped(threads, false)).toEqual(['디자인 1: unread 6 days 8 days unanswered undated'])
})

const replies = vi.fn<() => Promise<{ replies: ThreadReplyRecord[] }>>()
const markRead = vi.fn<(id: string) => Promise<{ unread_count: number }>>()
beforeEach(() => {
  standInApi({ threads: { replies, markRead } })
  // Writes into the present state object in place. The user `han` is the one whom the peer search
  // leaves out.
  Object.assign(useAppStore.getState(), useAppStore.getInitialState(), { settings: { user_tag: 'han' } })
})

const person = (id: string) => ({ type: 'user' as const, id })
const myReply = { id: 'r1', channel_slug: null, sender: person('han'), title: null, body: '네', priority: 'normal' as const }

// The peer is sought in the first message, then in the last reply. Only the last case finds nobody
// but `han` there and has to read the replies, where the target `lee` settles it.
it.each<[string, Partial<ThreadInboxItem>, string]>([
  ['of a channel', { channel_slug: 'design' }, 'design'],
  ['below a message of the peer', { parent: { id: 'p1', sender: person('kim') } }, 'dm:kim'],
  ['that the peer answered', { parent: { id: 'p1', sender: person('han') }, last_reply_by: { id: 'kim', at: '' } }, 'dm:kim'],
  ['in which only I wrote', { parent: { id: 'p1', sender: person('han') }, last_reply_by: { id: 'han', at: '' } }, 'dm:lee'],
])('opens a thread %s beside its conversation', async (_, fields, key) => {
  replies.mockResolvedValue({ replies: [{ ...myReply, target_users: ['lee'] }] })
  await openInboxThread(thread('p1', { channel_slug: null, ...fields }))
  expect(useAppStore.getState()).toMatchObject({ currentChannel: key, threadOpen: 'p1', view: 'channel' })
})

// The same state object afterwards shows that the store was not written to, so this window keeps
// its own view.
it('opens a thread in another window from one that holds the notices only, at its latest reply', async () => {
  const openAppWindow = vi.fn(async () => {})
  windows.isAppWindow = true
  api.openAppWindow = openAppWindow
  const before = useAppStore.getState()
  replies.mockResolvedValue({ replies: [myReply, { ...myReply, id: 'last' }] })
  await openInboxThread(thread('p1'))
  // The flag is shared by the tests of this file and is not reset before each, so it is put back
  // here.
  windows.isAppWindow = false
  expect(openAppWindow.mock.calls).toEqual([[{ kind: 'channel', arg: 'design', focusMessageId: 'p1', focusReplyId: 'last' }]])
  expect(useAppStore.getState()).toBe(before)
})

// The first opening waits for replies, while the second knows its channel and changes the store
// before its first wait. When the first goes on, it finds itself overtaken and leaves the store
// alone.
it('stays where the user has gone while the peer of a thread was looked for', async () => {
  replies.mockResolvedValue({ replies: [{ ...myReply, target_users: ['lee'] }] })
  const opening = openInboxThread(thread('p1', { channel_slug: null }))
  await openInboxThread(thread('p2'))
  await opening
  expect(useAppStore.getState()).toMatchObject({ currentChannel: 'design', threadOpen: 'p2' })
})

// Four loads: one at the start, one whose answer is dropped because a marking began meanwhile, its
// repeat, and the one that ends the marking.
it('does not count as unread again what was marked while the inbox was loading', async () => {
  let unread_count = 2
  const inbox = vi.fn(async () => ({ threads: [thread('a', { unread_count })], total_unread: unread_count }))
  standInApi({
    threads: {
      inbox,
      markRead: async () => {
        unread_count = 0
        return { unread_count }
      },
    },
  })
  await loadInbox()
  await Promise.all([loadInbox(), markInboxRead()])
  expect(inbox).toHaveBeenCalledTimes(4)
  expect(useAppStore.getState()).toMatchObject({ threadTotalUnread: 0, threadInbox: [{ unread_count: 0 }] })
})

// Marking `a` fails, but the other marking and the closing load still go ahead. That load brings
// back the 2 of `a`, while `b` stays at 0.
it('marks all threads read at once, and shows again what the server still counts', async () => {
  const threads = [thread('a', { unread_count: 2 }), thread('b', { unread_count: 1 }), thread('c')]
  useAppStore.getState().setThreadInbox(threads)
  useAppStore.getState().setThreadTotalUnread(3)
  markRead.mockImplementation(async (id) => {
    if (id === 'a') throw new Error('offline')
    return { unread_count: 0 }
  })
  const inbox = async () => ({ threads: [thread('a', { unread_count: 2 }), thread('b'), thread('c')], total_unread: 2 })
  standInApi({ threads: { inbox, markRead } })
  const counts = () => {
    const { threadInbox, threadTotalUnread } = useAppStore.getState()
    return [threadTotalUnread, ...threadInbox.map((item) => item.unread_count)]
  }
  // Not awaited yet: the zeros are written before the first wait, so they can be checked straight
  // away.
  const marking = markInboxRead()
  expect(counts()).toEqual([0, 0, 0, 0])
  await marking
  // `c` had nothing unread, so no request is made for it.
  expect(markRead.mock.calls.map(([id]) => id)).toEqual(['a', 'b'])
  expect(counts()).toEqual([2, 2, 0, 0])
})
