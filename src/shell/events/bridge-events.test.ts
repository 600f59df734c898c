// @vitest-environment happy-dom

import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { showCurrentConversation } from '~/foundation/conversations/shown-conversation'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import { beginReading, noteReadHere } from '~/foundation/store/unread/uncounted'
import { announceUserChange } from '~/foundation/store/user-change'
import { getToasts } from '~/foundation/toast/toast'
import type { MessageRecord } from '~/platform/bridge/records'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { followBridge } from './bridge-events'

/**
 * Called afresh for each reading, since a state object that was kept would not show later changes.
 */
const store = useAppStore.getState

/** Pages of the server, newest message first, as the bridge answers them. */
let history: MessageRecord[] = []
/**
 * A page is the first three messages strictly older than beforeMs, or the newest three without it.
 * With m10 to m1, the first page is m10 to m8, and beforeMs 8 then gives m7 to m5.
 */
const fetchMessages = vi.fn(async ({ beforeMs = Number.POSITIVE_INFINITY }: { beforeMs?: number }) =>
  history.filter((message) => message.received_at < beforeMs).slice(0, 3),
)
/**
 * getSettings reads this variable at each call, so a test can change who is signed in halfway
 * through.
 */
let account = {}
const dismissToasts = vi.fn()
/**
 * Only "design" is subscribed, so a list that has been loaded must yield exactly one subscription.
 */
const fetchChannels = vi.fn(async () => [
  { slug: 'design', name: '디자인', subscription: { subscribed: true } },
  { slug: 'lunch', name: '점심' },
])

let unfollow: () => void

beforeEach(async () => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  // Resetting the store does not reach what modules remember outside it; that is left to the
  // announcement of a user change.
  announceUserChange()
  history = []
  account = { user_tag: 'jiwoo', client_token: 't1' }
  useAppStore.setState({ ...useAppStore.getInitialState(), currentChannel: 'design' })
  standInApi({
    mail: {},
    threads: {},
    tasks: { stats: async () => ({}), list: async () => ({ tasks: [] }) },
    fetchMessages,
    fetchChannels,
    dismissToasts,
    getSettings: async () => account,
    syncDmConversations: async () => ({}),
    hydrateInbox: async () => ({}),
  })
  // The api must stand before this line, and the user must be in the store before events are
  // followed, since many of them mean something else for a colleague than for oneself.
  store().setSettings(await api.getSettings())
  unfollow = followBridge({ onTransitionToMain: () => undefined })
})
afterEach(async () => {
  unfollow()
  await vi.runAllTimersAsync()
  vi.useRealTimers()
})

const ids = () => store().messages.map((message) => message.id)

it('takes in a burst with a few changes, in order, and an edit finds its message', () => {
  // Counts how often the list is replaced, not how many messages it gains: 200 arrivals may cause
  // four replacements at most.
  let changes = 0
  const unsubscribe = useAppStore.subscribe((state, previous) => {
    if (state.messages !== previous.messages) changes++
  })
  for (let n = 1; n <= 200; n++) emit(api.onMessage, sampleMessage({ id: `m${n}`, received_at: n }))
  // The edit follows at once, without time passing, so m200 may still be waiting in the burst. It
  // must be found all the same.
  emit(api.onMessageEdited, { notification_id: 'm200', body: '고친 글', edited_at: '' })
  unsubscribe()

  expect(changes).toBeLessThan(5)
  expect(ids().slice(0, 3)).toEqual(['m200', 'm199', 'm198'])
  expect(store().messages[0]?.body).toBe('고친 글')
  vi.advanceTimersByTime(2000)
  expect(store().recentlyArrived.size).toBe(0)
})

it('has a message read that is still waiting in a burst, and lets the burst wait when another one is read', () => {
  for (const id of ['m1', 'm2', 'm3']) emit(api.onMessage, sampleMessage({ id, read: false }))
  const announceRead = (id: string) => emit(api.onReadSync, { notification_id: id })
  // After this m1 is in the list while m2 and m3 still wait. Reading m3 then brings in the rest,
  // with m2 left unread.
  announceRead('m1')
  expect(ids()).toEqual(['m1'])
  announceRead('m3')
  expect(store().messages.map(({ read }) => read)).toEqual([true, false, true])
})

it('gives a queued row the id of its echo', () => {
  // A queued row takes over the id of the server. A row that is pending but not queued keeps its
  // own id for now, as the test about the server's time shows.
  const row = sampleMessage({ id: 'tmp_1', sender: { type: 'user', id: 'jiwoo' }, pending: true, queued: true })
  store().setMessages([row])
  emit(api.onMessage, { ...row, id: 's1', pending: false })
  expect(store().messages).toMatchObject([{ id: 's1', pending: false }])
})

it('dismisses the notice of a message that is on screen, and only of that', () => {
  const leave = showCurrentConversation(document.body)
  emit(api.onMessage, sampleMessage({ id: 'seen' }))
  emit(api.onMessage, sampleMessage({ id: 'elsewhere', channel_slug: 'lunch' }))
  vi.advanceTimersByTime(100)
  leave()
  emit(api.onMessage, sampleMessage({ id: 'behind another view' }))
  vi.advanceTimersByTime(100)
  // One call, with one argument, a list of one id. The message for "lunch" and the one that came
  // after leave() must not appear here.
  expect(dismissToasts.mock.calls).toEqual([[['seen']]])
})

// The second case names a channel as well, yet only "b" is marked: an id is narrower and wins. A
// channel of null stands for the direct inbox, which is not the same as no channel at all.
it.each([
  ['a list of messages', { notification_ids: ['a', 'd2'] }, ['a', 'd2']],
  ['one message, whatever its channel', { notification_id: 'b', channel: 'design' }, ['b']],
  ['a whole channel', { channel: 'design' }, ['a', 'b']],
  ['the direct inbox', { channel: null }, ['d1', 'd2']],
])('marks read what was read elsewhere: %s', (_case, event, expected) => {
  const direct = { channel_slug: null }
  store().setMessages([
    sampleMessage({ id: 'a' }),
    sampleMessage({ id: 'b' }),
    sampleMessage({ id: 'd1', ...direct }),
    sampleMessage({ id: 'd2', ...direct }),
  ])
  emit(api.onReadSync, event)
  expect(store().messages.flatMap((message) => (message.read ? [message.id] : []))).toEqual(expected)
})

it('asks for an older direct conversation only when what was read may be of it', async () => {
  const from = (id: string, received_at: number) =>
    sampleMessage({ id, received_at, channel_slug: null, sender: { type: 'user', id: 'kim' }, target_users: ['jiwoo'] })
  history = [from('new', 9)]
  store().setMessages([...history, sampleMessage({ id: 'in a channel', received_at: 1 })])
  const last_message = from('old', 2)
  // The list knows this conversation by its last message alone; that message is not among those in
  // the store.
  const old = { peer_tag: 'lee', display_name: 'lee', last_message, last_at: 2, unread: 1, total: 1 }
  await store().refreshDirectConversations()
  const asked = async (read: () => void) => {
    // Each round starts with the same list and a cleared mock, so an earlier lookup cannot count
    // for a later one.
    useAppStore.setState({ directConversations: [old] })
    fetchMessages.mockClear()
    read()
    await vi.runAllTimersAsync()
    // A question about one direct conversation is told from other fetches by its dmPeer field.
    return fetchMessages.mock.calls.some(([query]) => 'dmPeer' in query)
  }
  const announceRead = (notification_id: string) => () => emit(api.onReadSync, { notification_id })
  // Both ids belong to messages in the store, so it is plain that they are not of the older
  // conversation. The id "old" is unknown there, and therefore worth a question.
  for (const id of ['new', 'in a channel']) expect(await asked(announceRead(id))).toBe(false)
  expect(await asked(announceRead('old'))).toBe(true)
  // No announcement may come back to the window that has read it.
  expect(await asked(() => noteReadHere(last_message))).toBe(true)
})

it('returns from a long absence without a hole, and keeps what the user was reading', async () => {
  history = Array.from({ length: 10 }, (_, n) => sampleMessage({ id: `m${10 - n}`, received_at: 10 - n }))
  const failed = sampleMessage({ id: 'tmp_1', received_at: 1, error: '전송 실패', body: '안 간 글' })
  // The window still has m3, m2 and m1. Pages of three bring m10 to m8, m7 to m5 and m4 to m2, and
  // the last one overlaps with what is held, so no hole remains. The failed row stays, and the
  // message of "lunch" is not part of the open conversation.
  store().setMessages([...history.slice(7), failed, sampleMessage({ id: 'other', channel_slug: 'lunch', received_at: 1 })])

  emit(api.onWsReconnected, {})
  await vi.runAllTimersAsync()
  expect(ids()).toEqual(['m10', 'm9', 'm8', 'm7', 'm6', 'm5', 'm4', 'm3', 'm2', 'm1', 'tmp_1'])
  // The conversation lies behind another view.
  expect(dismissToasts).not.toHaveBeenCalled()
})

it('gives my message the time of the server, whether its echo comes before the answer or after', () => {
  const mine = { sender: { type: 'user', id: 'jiwoo' } } as const
  // Here the echo comes first: the row keeps its temporary id but takes the time 5 in place of its
  // own 1.
  store().setMessages([sampleMessage({ id: 'tmp_1', pending: true, received_at: 1, ...mine })])
  emit(api.onMessage, sampleMessage({ id: 'm1', received_at: 5, ...mine }))
  expect(store().messages).toMatchObject([{ id: 'tmp_1', received_at: 5 }])
  // Here the answer came first and gave the row its real id. The echo must then correct the time
  // without adding a second row.
  store().setMessages([sampleMessage({ id: 'm1', received_at: 1, ...mine })])
  emit(api.onMessage, sampleMessage({ id: 'm1', received_at: 5, ...mine }))
  expect(store().messages).toMatchObject([{ id: 'm1', received_at: 5 }])
})

it('keeps a quiet direct conversation that the newest direct messages do not reach', async () => {
  const direct = { channel_slug: null }
  store().setCurrentChannel('dm:minjun')
  store().setMessages([sampleMessage({ id: 'old', received_at: 1, sender: { type: 'user', id: 'minjun' }, ...direct })])
  // The answer covers direct messages with everyone, so the absence of "old" from it does not mean
  // that the message is gone.
  history = [sampleMessage({ id: 'new', received_at: 9, ...direct })]
  emit(api.onWsReconnected, {})
  await vi.runAllTimersAsync()
  expect(ids()).toEqual(['new', 'old'])
})

it('drops the answer of a reconnection when another conversation is open by then', async () => {
  history = [sampleMessage({ id: 'late' })]
  emit(api.onWsReconnected, {})
  // The fetch has begun but its promise has not settled, so the answer arrives with "lunch" open
  // and must not be put into its list.
  store().setCurrentChannel('lunch')
  await vi.runAllTimersAsync()
  expect(ids()).toEqual([])
})

it('fetches the channel list once more, however many changes come while it is being fetched', async () => {
  for (let n = 0; n < 5; n++) emit(api.onWelcome, { subscriptions: [] })
  await vi.runAllTimersAsync()
  // The first change starts a fetch, and the other four share a single one after it, which sees
  // whatever changed in the meantime.
  expect(fetchChannels).toHaveBeenCalledTimes(2)
  expect(store().subscriptions).toEqual([{ channel_slug: 'design' }])
})

/** The server may tell of the counts first. */
function changeCounts(message?: MessageRecord): void {
  // Without a channel_slug the event says only that some counts differ. A message that follows
  // explains why, and the list need not be read.
  emit(api.onSubscriptionUpdated, { user_tag: 'jiwoo' })
  if (message) emit(api.onMessage, message)
}

function changeCountsTwice(): void {
  changeCounts()
  // Shorter than the pause that the list waits for, so both changes must end in one reading.
  vi.advanceTimersByTime(1500)
  changeCounts()
}

// The number is how many times the channel list may be fetched within two seconds of the event.
it.each([
  ['a channel of mine is muted elsewhere', () => emit(api.onSubscriptionUpdated, { channel_slug: 'design', user_tag: 'jiwoo' }), 1],
  ['I join a channel', () => emit(api.onSubscriptionCreated, { channel_slug: 'lunch', user_tag: 'jiwoo' }), 1],
  ['a colleague joins one', () => emit(api.onSubscriptionCreated, { channel_slug: 'lunch', user_tag: 'seoyeon' }), 0],
  ['a colleague leaves one', () => emit(api.onSubscriptionDeleted, { channel_slug: 'lunch', user_tag: 'seoyeon' }), 0],
  ['counts have changed, and nothing says why', () => changeCounts(), 1],
  ['counts go on changing, and nothing says why', () => changeCountsTwice(), 1],
  ['counts have changed by a message', () => changeCounts(sampleMessage({})), 0],
])('reads the channel list only when that tells something new: %s', async (_case, happen, readings) => {
  happen()
  await vi.advanceTimersByTimeAsync(2000)
  expect(fetchChannels).toHaveBeenCalledTimes(readings)
})

/** Reads along for a minute: the server tells each time that counts have changed, and maybe what was read, before it answers. */
async function readAlong(messages: MessageRecord[], isAnnounced: boolean): Promise<void> {
  // The reading is begun before the server's announcement and noted as done after it, as when the
  // announcement overtakes the answer. Forty messages at 1.5 seconds each make the minute.
  for (const message of messages) {
    beginReading(message)
    if (isAnnounced) emit(api.onReadSync, { notification_id: message.id })
    noteReadHere(message)
    changeCounts()
    await vi.advanceTimersByTimeAsync(1500)
  }
}

/**
 * From m0 at time 1 to m39 at time 40, so the last element is the newest.
 */
const arrived = Array.from({ length: 40 }, (_, n) => sampleMessage({ id: `m${n}`, received_at: n + 1 }))

// The numbers are the unread count of the last list and the readings expected. With 0 the window
// has counted all forty itself and can do without the list. With 40 it cannot tell which ones the
// list had counted. Reading just m39 leaves 39 older ones whose state is open.
it.each([
  ['messages that came after the last list', arrived, 0, 0],
  ['messages that the last list has counted', arrived, 40, 1],
  ['the newest message, which leaves unread ones behind', arrived.slice(-1), 0, 1],
])('reads the channel list at most once for %s, when reading has paused', async (_case, messages, listed, readings) => {
  for (const isAnnounced of [false, true]) {
    for (const message of arrived) emit(api.onMessage, message)
    await vi.advanceTimersByTimeAsync(5000)
    // Set after the arrivals have settled, so that no fetch of their own can replace the count
    // under test.
    useAppStore.setState({ serverUnreadSeed: { design: listed } })
    fetchChannels.mockClear()
    await readAlong(messages, isAnnounced)
    // Nothing may be fetched while messages are read every 1.5 seconds; the one reading belongs to
    // the five quiet seconds after it.
    expect(fetchChannels).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(5000)
    expect(fetchChannels).toHaveBeenCalledTimes(readings)
    // Clears what was remembered of the first round, so that the second, with announcements,
    // starts from nothing.
    announceUserChange()
  }
})

it('corrects its counts some minutes after messages have changed them, once', async () => {
  // Messages explain these changes, so nothing is fetched at once. One late reading within ten
  // minutes makes up for small errors, however many changes there were.
  for (let changes = 0; changes < 20; changes++) changeCounts(sampleMessage({}))
  await vi.advanceTimersByTimeAsync(10 * 60_000)
  expect(fetchChannels).toHaveBeenCalledTimes(1)
})

it.each([
  ['personal', 'dm:harin'],
  ['display', 'design'],
])('a notice that is chosen on a %s screen leads to %s', (display_mode, conversation) => {
  // The same event leads to the peer's direct conversation or leaves "design" open as it was,
  // depending on this setting alone.
  Object.assign(store(), { settings: { display_mode } })
  emit(api.onNavigateMessage, { message_id: 'm1', peer_tag: 'harin' })
  expect(store().currentChannel).toBe(conversation)
})

it('leaves a channel, but not the view, when I am taken out of it, and neither when a colleague is', () => {
  store().setView('browse')
  emit(api.onSubscriptionDeleted, { channel_slug: 'design', user_tag: 'seoyeon' })
  expect(store().currentChannel).toBe('design')
  emit(api.onSubscriptionDeleted, { channel_slug: 'design', user_tag: 'jiwoo' })
  expect(store()).toMatchObject({ currentChannel: null, view: 'browse' })
})

it('closes the conversations of a user whose session has expired', async () => {
  // Fills the channels and subscriptions first; otherwise finding them empty at the end would
  // prove nothing.
  emit(api.onWelcome, { subscriptions: [] })
  await vi.runAllTimersAsync()
  // The account changes before the event, because the settings in the store afterwards are the
  // ones read from here.
  account = { user_tag: '', client_token: '' }
  emit(api.onLoggedOut, {})
  await vi.runAllTimersAsync()
  expect(store()).toMatchObject({ channels: [], subscriptions: [], currentChannel: null, settings: { client_token: '' } })
})

// A new_count of 0 falls back to unseen, so the first text says 3. With a new_count of 1 the
// unseen 8 plays no part, and silent suppresses the toast whatever the count.
it.each([
  [{ new_count: 0, unseen: 3 }, ['새 메일 3통 도착']],
  [{ new_count: 1, unseen: 8 }, ['새 메일이 도착했습니다']],
  [{ new_count: 2, silent: true }, []],
])('announces mail %j', async (event, texts) => {
  // Toasts live outside the store and may remain from an earlier case, so only those that were not
  // there before are compared.
  const before = new Set(getToasts().map((item) => item.id))
  emit(api.mail?.onNewMail, event)
  expect(getToasts().flatMap((item) => (before.has(item.id) ? [] : [item.message]))).toEqual(texts)
})

it('tries a failed catch-up again with growing pauses, back to where the gap began, and only while the connection stands', async () => {
  history = [9, 8, 7, 6, 5, 4, 3, 2, 1].map((n) => sampleMessage({ id: `m${n}`, received_at: n }))
  store().setMessages(history.slice(-1))
  const failOnce = () => fetchMessages.mockRejectedValueOnce(new Error('HTTP 503'))
  failOnce()
  failOnce()
  emit(api.onWsReconnected, {})
  // This message arrives during the gap and becomes the newest one held. The catch-up must still
  // go back to m1, where the gap began, or m2 to m8 would be missing.
  emit(api.onMessage, sampleMessage({ id: 'm9', received_at: 9 }))
  // The first try comes at once, the second fails as well, and the third comes between 2.9 and 3.1
  // seconds, which fits pauses of one and then two seconds. It needs three pages for all nine
  // messages.
  await vi.advanceTimersByTimeAsync(2900)
  expect(fetchMessages).toHaveBeenCalledTimes(2)
  await vi.advanceTimersByTimeAsync(200)
  expect(ids()).toHaveLength(9)

  fetchMessages.mockClear()
  failOnce()
  emit(api.onWsReconnected, {})
  // The connection drops before the next try is due, so a whole minute passes without a second
  // call.
  emit(api.onConnectionState, 'disconnected')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(fetchMessages).toHaveBeenCalledOnce()
})
