import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { conversationOf } from '~/messaging/conversation/conversation'
import { createTemporaryMessage } from '~/messaging/sending/temporary-message'
import type { MessageQuery } from '~/platform/bridge/core'
import type { MessageRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { showMessage } from '../scroll-requests'
import { saveChatAnchor } from './chat-anchor'
import { createConversationPane } from './conversation-pane'

/**
 * The number sets both id and time, one second apart: m500 was received at 500_000. The sender is
 * not the user, so a message can count as unread; the given fields come last and override the
 * rest.
 */
const message = (number: number, fields: Partial<MessageRecord> = {}) =>
  createTemporaryMessage(
    {
      id: `m${number}`,
      client_key: undefined,
      pending: false,
      received_at: number * 1000,
      channel_slug: 'design',
      sender: { type: 'user', id: 'lee' },
      ...fields,
    },
    null,
  )
const numbered = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => message(from + index))

/** Everything on the server, oldest first. */
let history: MessageRecord[] = []

/** Pages as the server cuts them, newest first. */
function answer({ channel, dmPeer, limit = 200, aroundMs, beforeMs, afterMs, id, unreadOnly }: MessageQuery): MessageRecord[] {
  // Lookups by id and for unread messages find nothing unless a test supplies the answer itself.
  if (id || unreadOnly) return []
  // A direct message has no channel slug and is found by its sender here.
  const here = history.filter((one) => (channel ? one.channel_slug === channel : !one.channel_slug && one.sender?.id === dmPeer))
  const before = (time: number, count: number) => here.filter((one) => one.received_at < time).slice(-count)
  const after = (time: number, count: number) => here.filter((one) => one.received_at > time).slice(0, count)
  // The added millisecond puts the message at that very time into the earlier half: around 500_000
  // with a limit of 60 come m471 to m500 and m501 to m530.
  if (aroundMs) return [...before(aroundMs + 1, Math.ceil(limit / 2)), ...after(aroundMs, Math.floor(limit / 2))].reverse()
  if (afterMs) return after(afterMs, limit).reverse()
  return before(beforeMs ?? Number.POSITIVE_INFINITY, limit).reverse()
}

/**
 * The host's answer when the server adds nothing and has nothing earlier.
 */
const nothingNew = { inserted: 0, updated: 0, total_fetched: 0, has_more: false, oldest_at: null }
const fetchMessages = vi.fn(async (query: MessageQuery) => answer(query))
const hydrateChannelHistory = vi.fn(async () => nothingNew)
const updateSubscription = vi.fn(async () => {})
let stop = () => {}

/**
 * The channel is set before the pane exists, so it opens there on start. The 20 ms let the loading
 * and the paced publishing settle; a test that holds an answer back gets the pane while it is
 * still opening.
 */
async function open(key: string) {
  useAppStore.getState().setCurrentChannel(key)
  const pane = createConversationPane()
  stop = pane.start()
  await vi.advanceTimersByTimeAsync(20)
  const ids = () => pane.getView().visible.map((one) => one.id)
  return { ...pane, ids, span: () => [ids()[0], ids().at(-1)] }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  localStorage.clear()
  history = numbered(1, 3000)
  fetchMessages.mockClear()
  standInApi({
    fetchMessages,
    hydrateChannelHistory,
    hydrateInbox: async () => nothingNew,
    updateSubscription,
    markRead: async () => ({}),
  })
  // Puts back whatever an earlier test has set in the store. The user is han, so messages from lee
  // are someone else's.
  Object.assign(useAppStore.getState(), useAppStore.getInitialState(), { messages: [], settings: { user_tag: 'han' } })
})
afterEach(() => {
  // The pane clears its timers here, which belong to the fake clock, so this comes before the real
  // one returns.
  stop()
  vi.useRealTimers()
})

it('reads three thousand messages back to the first and down again, without a gap', async () => {
  const pane = await open('design')
  expect(pane.span()).toEqual(['m2971', 'm3000'])

  let older = await pane.loadOlderPage()
  while (older?.has_more) {
    // Older pages push out the newest messages, so the list stays bounded and ends at m1 to m180
    // with more below.
    expect(pane.ids().length).toBeLessThanOrEqual(180)
    older = await pane.loadOlderPage()
  }
  expect(pane.span()).toEqual(['m1', 'm180'])
  expect(pane.getView()).toMatchObject({ hasMoreDown: true })

  while (pane.getView().hasMoreDown) await pane.loadNewerPage()
  const ids = pane.ids()
  expect(ids.at(-1)).toBe('m3000')
  // Compares every id, so a message skipped or doubled where two pages meet would show.
  expect(ids).toEqual(numbered(3001 - ids.length, 3000).map((one) => one.id))
  // A full store has let go of the first ones; they can be read again.
  await pane.loadOlderPage()
  // With 180 listed the first is m2821, and this page has to bring back m2820.
  expect(pane.ids()).toContain(`m${3000 - ids.length}`)
})

it('finds an important message three thousand messages back', async () => {
  history = [message(1, { priority: 'high' }), ...numbered(2, 3000)]
  const pane = await open('design')
  pane.setFilter('high')
  // The opening's 30 messages and 50 pages of 60 reach the first one. The bound of 60 rounds makes
  // a failure end at the expectation instead of looping on.
  for (let pages = 0; pages < 60 && pane.ids().length === 0; pages++) await pane.loadOlderPage()
  expect(pane.ids()).toEqual(['m1'])
})

it('shows an arrival only once the list reaches down to it', async () => {
  const pane = await open('design')
  await pane.loadOlderPage()
  await pane.loadOlderPage()
  await pane.loadOlderPage()
  const arrived = message(3001)
  history.push(arrived)
  useAppStore.getState().upsertMessage(arrived)
  await vi.advanceTimersByTimeAsync(20)
  // Three older pages make 210 messages, of which the newest 30 are let go. The list ends at
  // m2970, so m2971 to m3001 lie below it: 31.
  expect(pane.getView()).toMatchObject({ hasMoreDown: true, newBelow: 31 })
  expect(pane.ids()).not.toContain('m3001')

  await pane.jumpToLatest()
  expect(pane.span()).toEqual(['m2972', 'm3001'])
})

it('stays where the reader went last, whichever page comes first', async () => {
  const pane = await open('design')
  // The second jump begins and ends while the first one's page is still on its way. The first then
  // has to give up with null, not replace the newer place.
  fetchMessages.mockImplementationOnce(async (query) => {
    await pane.jumpToMessage(message(2000))
    return answer(query)
  })
  expect(await pane.jumpToMessage(message(500))).toBeNull()
  expect(pane.getView().anchor).toEqual({ id: 'm2000', align: 'start' })
})

it('stays where it is, and has the list say so, when the host lacks the wanted message', async () => {
  const pane = await open('design')
  const before = pane.getView()
  const scrollToMessage = vi.fn()
  // A page around m500 now starts at m2000: it isn't empty, yet lacks the message.
  history = numbered(2000, 3000)
  await showMessage(pane, { scrollToMessage, followNewest() {} }, message(500))
  expect(scrollToMessage).toHaveBeenCalledWith('m500')
  // The same object, not merely an equal one: the view is replaced only when something in it
  // differs, and listeners run only then.
  expect(pane.getView()).toBe(before)
})

// The page around 500_000 ends at m530 whether m500 still exists or not; only the anchor needs the
// message. Having stood at the bottom outweighs the saved place, and the newest page opens.
it.each([
  ['where the reader left off', { id: 'm500', ts: 500_000, atBottom: false }, { id: 'm500', align: 'end' }, 'm530'],
  ['near a message that is gone', { id: 'gone', ts: 500_000, atBottom: false }, null, 'm530'],
  ['at the end after standing there', { id: 'm500', ts: 500_000, atBottom: true }, null, 'm3000'],
])('opens %s', async (_, saved, anchor, last) => {
  saveChatAnchor('han', 'design', saved)
  const pane = await open('design')
  expect(pane.getView()).toMatchObject({ anchor, hasMoreDown: last !== 'm3000' })
  expect(pane.ids().at(-1)).toBe(last)
})

it('keeps the unread messages listed while older ones are looked for', async () => {
  history = [...numbered(1, 3000), message(3001, { read: false })]
  const pane = await open('design')
  pane.setFilter('unread')
  // Four pages would push m3001 out of an unfiltered list. Under a filter, the messages it hides
  // must not use up the room.
  for (let page = 0; page < 4; page++) await pane.loadOlderPage()
  expect(pane.ids()).toEqual(['m3001'])
})

it.each([
  ['once the conversation is open', 'design'],
  ['before it is opened', 'sales'],
])('leads from further up to the unread messages when these are asked for %s', async (_, openedFirst) => {
  history = [...numbered(1, 3000), message(3001, { read: false })]
  saveChatAnchor('han', 'design', { id: 'm500', ts: 500_000, atBottom: false })
  const pane = await open(openedFirst)
  // Around m500 nothing is unread, though more lies below, so the pane goes on to the newest page.
  // With the channel open this happens on setting the filter, otherwise at the end of the opening,
  // for which the filter is kept across conversations.
  pane.setFilter('unread')
  useAppStore.getState().setCurrentChannel('design')
  await vi.advanceTimersByTimeAsync(20)
  expect(pane.ids()).toEqual(['m3001'])
})

it('lists an unread message on while it is read, until all are marked or the filter changes', async () => {
  history = [message(1), message(2, { read: false })]
  const pane = await open('design')
  pane.setFilter('unread')
  pane.noteRead('m2')
  await vi.advanceTimersByTimeAsync(40)
  expect(pane.getView().counts.unread).toBe(0)
  // The message no longer passes the filter, but stays because the filter has shown it once.
  // Marking all as read forgets what was shown.
  expect(pane.ids()).toEqual(['m2'])
  await pane.markAllRead(conversationOf('design'))
  expect(pane.ids()).toEqual([])
})

it('ignores an answer for a conversation that was left', async () => {
  let resolve = (_page: MessageRecord[]) => {}
  // Holds back the page of the first conversation until the second one is open.
  fetchMessages.mockReturnValueOnce(
    new Promise((settle) => {
      resolve = settle
    }),
  )
  const pane = await open('design')
  history.push(message(4000, { channel_slug: 'sales' }))
  useAppStore.getState().setCurrentChannel('sales')
  await vi.advanceTimersByTimeAsync(20)
  resolve(numbered(1, 30))
  await vi.advanceTimersByTimeAsync(20)
  expect(pane.ids()).toEqual(['m4000'])
  // The late page must not reach the store either, where only the message from sales belongs.
  expect(useAppStore.getState().messages).toHaveLength(1)
})

it('rejects instead of reporting the beginning when nothing older could be read', async () => {
  history = numbered(1, 10)
  const pane = await open('design')
  // All ten messages are listed, so only the server can tell whether there are earlier ones. Its
  // failure has to surface; the next try gets its answer, and only that proves the beginning.
  hydrateChannelHistory.mockRejectedValueOnce(new Error('offline'))
  await expect(pane.loadOlderPage()).rejects.toThrow('offline')
  await expect(pane.loadOlderPage()).resolves.toEqual({ inserted: 0, has_more: false })
})

it('does not take the end of the host’s cache for the beginning', async () => {
  history = numbered(101, 140)
  const pane = await open('design')
  // The opening lists m111 to m140 and leaves ten in the cache. These are returned although the
  // server fails, with has_more still true because nobody knows what lies before them.
  hydrateChannelHistory.mockRejectedValueOnce(new Error('offline'))
  await expect(pane.loadOlderPage()).resolves.toEqual({ inserted: 10, has_more: true })

  // The server now fills the cache back to m1; the next page takes m41 to m100 of it and leaves
  // forty.
  hydrateChannelHistory.mockImplementationOnce(async () => {
    history = numbered(1, 140)
    return { ...nothingNew, inserted: 100 }
  })
  await expect(pane.loadOlderPage()).resolves.toEqual({ inserted: 60, has_more: true })
})

it('has the host’s cache, which now counts the channel, filled also for one that was only passed through', async () => {
  await open('design')
  // Both changes come in one go, so the visit to site is over before its page arrives. Its cache
  // is filled all the same.
  for (const key of ['site', 'design']) useAppStore.getState().setCurrentChannel(key)
  await vi.advanceTimersByTimeAsync(20)
  expect(hydrateChannelHistory).toHaveBeenCalledWith('site', expect.anything())
})

it('shows what the host’s cache has gained, also to whoever has left and come back meanwhile', async () => {
  const held = history
  history = []
  let fill = (_gained: typeof nothingNew) => {}
  // Keeps the filling of design's cache unfinished while the user leaves and returns. The second
  // visit starts no other filling, so the first has to refresh whichever visit is current.
  hydrateChannelHistory.mockImplementationOnce(() => new Promise((resolve) => (fill = resolve)))
  const pane = await open('design')
  for (const key of ['site', 'design']) useAppStore.getState().setCurrentChannel(key)
  await vi.advanceTimersByTimeAsync(20)
  expect(pane.ids()).toEqual([])
  history = held
  fill({ ...nothingNew, inserted: 50 })
  await vi.advanceTimersByTimeAsync(20)
  expect(pane.span()).toEqual(['m2971', 'm3000'])
})

it('leaves the conversation of the next view alone when the inbox answers late', async () => {
  let resolve = (_page: MessageRecord[]) => {}
  fetchMessages.mockReturnValueOnce(
    new Promise((settle) => {
      resolve = settle
    }),
  )
  // Started without a conversation, this pane asks for the direct messages and so takes the held
  // answer; it is stopped at once, like a view that is left.
  createConversationPane().start()()
  const pane = await open('design')
  resolve([message(4000, { channel_slug: null })])
  await vi.advanceTimersByTimeAsync(20)
  expect(pane.span()).toEqual(['m2971', 'm3000'])
})

it.each([
  ['dm:kim', 'm1'],
  ['dm:lee', null],
  ['design', null],
])('on changing to %s the thread of a message from kim is %s', async (key, thread) => {
  await open('sales')
  // Without a slug and sent by kim, the parent belongs to dm:kim, the one key under which its
  // thread may stay.
  useAppStore.setState({ messages: [message(1, { channel_slug: null, sender: { type: 'user', id: 'kim' } })], threadOpen: 'm1' })
  useAppStore.getState().setCurrentChannel(key)
  // No time passes before this: the thread closes with the change itself, not with a later
  // publish.
  expect(useAppStore.getState().threadOpen).toBe(thread)
})

it('keeps the line above the unread messages where the visit first found it', async () => {
  history = [...numbered(1, 3), message(4, { read: false }), message(5, { read: false })]
  const pane = await open('design')
  expect(pane.getView()).toMatchObject({ unread: { id: 'm4', count: 2 }, startsAtUnread: false })
  useAppStore.getState().upsertMessage(message(6, { read: false }))
  pane.noteRead('m4')
  await vi.advanceTimersByTimeAsync(40)
  // The line keeps its message and count from the opening. The live count is also 2, but of
  // others: m5 and m6.
  expect(pane.getView()).toMatchObject({ unread: { id: 'm4', count: 2 }, counts: { all: 6, unread: 2 } })
})

it('moves the line up to the first of 150 new messages as they are loaded, though they count as read by then', async () => {
  const mine = message(2900, { sender: { type: 'user', id: 'han' } })
  history = [...numbered(1, 2899), mine, ...numbered(2901, 2970), ...numbered(2971, 3000).map((one) => ({ ...one, read: false }))]
  useAppStore.setState({ serverUnreadSeed: { design: 150 } })
  const pane = await open('design')
  // Only 30 of the 150 are loaded, so the line stands above the first listed message and moves up
  // with each page.
  expect(pane.getView()).toMatchObject({ unread: { id: 'm2971', count: 150 }, startsAtUnread: false })
  await pane.loadOlderPage()
  expect(pane.getView()).toMatchObject({ unread: { id: 'm2911', count: 150 } })
  for (let page = 0; page < 2; page++) await pane.loadOlderPage()
  // The user's own message does not count: m3000 back to m2901 are 100, m2900 is skipped, and
  // m2899 to m2850 make the other 50.
  expect(pane.getView()).toMatchObject({ unread: { id: 'm2850', count: 150 } })
})

it('goes by what is listed where that begins before the new messages, whatever an old count says', async () => {
  history = [...numbered(1, 2999), message(3000, { read: false })]
  useAppStore.setState({ serverUnreadSeed: { design: 12 } })
  const pane = await open('design')
  // Read messages are listed before m3000, so the list shows where the new ones begin and the
  // count of 12 is not believed.
  expect(pane.getView()).toMatchObject({ unread: { id: 'm3000', count: 1 } })
})

it('opens at messages that arrived while another conversation was shown', async () => {
  // The store knows of the unread message before the page is there, which is what sets
  // startsAtUnread.
  useAppStore.setState({ messages: [message(3000, { read: false })] })
  const pane = await open('design')
  expect(pane.getView()).toMatchObject({ unread: { id: 'm3000', count: 1 }, startsAtUnread: true })
})

it('opens at the first of them, also when more have arrived than a page holds', async () => {
  history = [...numbered(1, 2900), ...numbered(2901, 3000).map((one) => ({ ...one, read: false }))]
  // The others came while there was no connection.
  useAppStore.setState({ messages: history.slice(2900, 2903), serverUnreadSeed: { design: 100 } })
  const pane = await open('design')
  // The newest page would begin at m2971, past the first unread message. The page is therefore
  // taken around that one, leaving more below.
  expect(pane.getView()).toMatchObject({ unread: { id: 'm2901', count: 100 }, startsAtUnread: true, anchor: null, hasMoreDown: true })
  await pane.loadOlderPage()
  expect(pane.getView()).toMatchObject({ unread: { id: 'm2901', count: 100 } })
})

it.each([
  ['stays above a new message that was asked for', 'm2951', 'm2951'],
  ['goes on to the next where another device has read the first', null, 'm2952'],
])('while the page loads, the line %s', async (_, pendingScrollMessageId, id) => {
  history = [...numbered(1, 2951), ...numbered(2952, 3000).map((one) => ({ ...one, read: false }))]
  // The store holds m2951 as unread, while the page will bring it as read. The line moves on to
  // m2952 unless m2951 is the message asked for.
  useAppStore.setState({ messages: [message(2951, { read: false }), ...history.slice(2951)], pendingScrollMessageId })
  const pane = await open('design')
  expect(pane.getView()).toMatchObject({ unread: { id }, startsAtUnread: true })
})

it.each([
  ['at a message that was asked for and lies above', 'm2951', 'm2951'],
  ['there, where what was asked for lies below', 'm2955', 'm2952'],
])('where the host names the first unread message, opens %s', async (_, pendingScrollMessageId, id) => {
  // The first fetch gets an ordinary page; the second names m2952 as the first unread message. The
  // opening takes whichever lies higher, that one or the message asked for.
  fetchMessages.mockImplementationOnce(async (query) => answer(query)).mockResolvedValueOnce([message(2952, { read: false })])
  useAppStore.setState({ pendingScrollMessageId })
  const pane = await open('design')
  expect(pane.getView().anchor).toEqual({ id, align: 'start' })
})

it('opens at a message that was asked for and read before the new ones came', async () => {
  useAppStore.setState({ messages: [message(2990, { read: false })], pendingScrollMessageId: 'm2989' })
  const pane = await open('design')
  expect(pane.getView().anchor).toEqual({ id: 'm2989', align: 'start' })
})

it('pushes the read cursor once after several messages were read', async () => {
  const pane = await open('design')
  // Drops what the opening itself may have pushed, so that only the reads count.
  updateSubscription.mockClear()
  for (const id of ['m2998', 'm2999', 'm3000']) {
    pane.noteRead(id)
    await vi.advanceTimersByTimeAsync(300)
  }
  // 900 ms have passed since the first read, but only 300 since the last: each read starts the
  // wait afresh.
  expect(updateSubscription).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(800)
  expect(updateSubscription).toHaveBeenCalledOnce()
})

// m3000 came at 3,000,000 ms, which is 00:50:00. The 999 microseconds reach to the end of that
// millisecond. Where the known cursor is already at 4,000,000 ms, 01:06:40, that later time is
// sent.
it.each([
  ['to the end of the newest message that was read', 1000, '1970-01-01T00:50:00.000999Z'],
  ['never back behind what another device has read', 4_000_000, '1970-01-01T01:06:40.000999Z'],
])('moves the read cursor %s', async (_case, known, last_read_at) => {
  const pane = await open('design')
  useAppStore.getState().applyChannelRead('design', 'han', new Date(known).toISOString())
  updateSubscription.mockClear()
  pane.noteRead('m3000')
  await vi.advanceTimersByTimeAsync(900)
  expect(updateSubscription.mock.calls).toEqual([['design', { last_read_at }]])
})

it('leaves unread what was not seen yet when a later reply is read in its thread', async () => {
  history = [...numbered(1, 10), message(11, { read: false }), message(12, { read: false })]
  const pane = await open('design')
  useAppStore.getState().upsertMessage(message(13, { reply_to_id: 'm1' }))
  updateSubscription.mockClear()
  pane.noteRead('m11')
  await vi.advanceTimersByTimeAsync(900)
  // The reply m13 is read already, yet the cursor stops at m11, since going to 13 seconds would
  // mark m12 as read too. Once m12 is read, it moves past both.
  expect(updateSubscription.mock.calls).toEqual([['design', { last_read_at: '1970-01-01T00:00:11.000999Z' }]])
  pane.noteRead('m12')
  await vi.advanceTimersByTimeAsync(900)
  expect(updateSubscription).toHaveBeenLastCalledWith('design', { last_read_at: '1970-01-01T00:00:13.000999Z' })
})

it('corrects an unread count of the server that nothing loaded explains', async () => {
  useAppStore.setState({ serverUnreadSeed: { design: 3 } })
  await open('design')
  // Once the host has completed the channel and no loaded message is unread, the cursor is pushed
  // without anything having been read.
  await vi.advanceTimersByTimeAsync(900)
  expect(updateSubscription).toHaveBeenCalledWith('design', { last_read_at: expect.any(String) })
})

it('says that the opening failed, and opens at the next try', async () => {
  fetchMessages.mockRejectedValueOnce(new Error('HTTP 503'))
  const pane = await open('design')
  expect(pane.getView().phase).toBe('failed')
  pane.reopen()
  // The failure is cleared before the new page is waited for, so the view changes at once.
  expect(pane.getView().phase).toBe('opening')
  await vi.advanceTimersByTimeAsync(20)
  expect(pane.span()).toEqual(['m2971', 'm3000'])
})

it('does not take the notification centre for a channel', async () => {
  await open('design')
  fetchMessages.mockClear()
  // This key stands for no conversation, but isn't empty either, so neither a page nor the direct
  // messages are loaded.
  useAppStore.getState().setCurrentChannel('__direct__')
  await vi.advanceTimersByTimeAsync(20)
  expect(fetchMessages).not.toHaveBeenCalled()
})
