// @vitest-environment happy-dom

import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import type { SendMessageResult } from '~/platform/bridge/core'
import type { MessageRecord } from '~/platform/bridge/records'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { createPanelMessages } from './panel-messages'

const direct = (fields: Partial<MessageRecord>) => sampleMessage({ channel_slug: null, sender: { type: 'user', id: 'seoyeon' }, ...fields })
/**
 * `target_users` is what places a message of mine in this conversation, as its sender is the same
 * in all of them. The given fields come last and can override each default.
 */
const mine = (fields: Partial<MessageRecord>) =>
  direct({ sender: { type: 'user', id: 'jiwoo' }, target_users: ['seoyeon'], read: true, ...fields })

/**
 * Read when the fetch is called, not when the mock is set up, so a test can fill it any time
 * before the load.
 */
let inbox: MessageRecord[] = []
/** The sends under way, in order; each is answered by the test. */
let sends: { answer(result: SendMessageResult): void; fail(reason: Error): void }[]
const markRead = vi.fn(async (_target: { id: string }) => ({ ok: true }))
const fetchMessages = vi.fn<() => Promise<MessageRecord[]>>()
const hydrateInbox = vi.fn<() => Promise<{ inserted: number; updated: number }>>()

// `mockReset` also drops one-time implementations that an earlier test left unused, so the
// defaults have to be given again. `markRead` is only cleared and keeps its implementation.
beforeEach(() => {
  markRead.mockClear()
  fetchMessages.mockReset().mockImplementation(async () => inbox)
  hydrateInbox.mockReset().mockResolvedValue({ inserted: 0, updated: 0 })
  inbox = []
  sends = []
  standInApi({
    fetchMessages,
    hydrateInbox,
    markRead,
    // The promise stays open until the test settles it, so echoes can be placed before or after
    // the answer.
    sendMessage: () => new Promise((answer, fail) => sends.push({ answer, fail })),
  })
  // Replaced because opening a panel calls it when hydration has brought something. The store's
  // state object is then overwritten in place: initial values first, so that the settings and this
  // stub win.
  const refreshDirectConversations = async () => {}
  Object.assign(useAppStore.getState(), useAppStore.getInitialState(), { settings: { user_tag: 'jiwoo' }, refreshDirectConversations })
})

/**
 * Does nothing until a panel is opened. The hook below calls it through a function, so that it
 * uses the value assigned by then and ends the subscriptions of that test.
 */
let close = () => {}
afterEach(() => close())

/**
 * A short timer lets the chained promises of a load, a hydration and a second load run through
 * first.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve, 30))

/**
 * The empty set means that this peer's history counts as not yet fetched, so each opening also
 * calls `hydrateInbox`.
 */
async function open() {
  const panel = createPanelMessages('seoyeon', 'jiwoo', new Set())
  close = panel.follow()
  await settled()
  return { panel, rows: () => panel.getState().rows, ids: () => panel.getState().rows.map(({ id }) => id) }
}
const written = { body: '네', attachments: [] }

// The message x comes from another person and the last one belongs to a channel, so both are left
// out. The one at 4 arrives before the one at 3, yet they end up in order of time.
it('shows one conversation, and what else arrives in it, in order', async () => {
  inbox = [
    direct({ id: 'b', received_at: 2 }),
    direct({ id: 'x', sender: { type: 'user', id: 'minjun' } }),
    mine({ id: 'a', received_at: 1 }),
  ]
  const { ids } = await open()
  emit(api.onMessage, direct({ id: 'd', received_at: 4 }))
  emit(api.onMessage, direct({ id: 'c', received_at: 3 }))
  emit(api.onMessage, direct({ id: 'elsewhere', channel_slug: 'design' }))
  expect(ids()).toEqual(['a', 'b', 'c', 'd'])
})

// If the echo comes first, m1 takes over the first pending row with this sender and body and ends
// its pending state, so m2 falls to the second; the answers then find their ids already held. If
// the answers come first, they give the rows these ids and the echoes merge by id. The client keys
// must survive both ways, as they are the keys of the rendered rows.
it.each(['before', 'after'])('keeps one row for each of two equal messages whose echoes come %s the answers', async (order) => {
  const { panel, rows, ids } = await open()
  void panel.send(written)
  void panel.send(written)
  const keys = rows().map(({ client_key }) => client_key)
  const echo = () => {
    for (const id of ['m1', 'm2']) emit(api.onMessage, mine({ id, body: '네' }))
  }
  if (order === 'before') echo()
  for (const [place, send] of sends.entries()) send.answer({ notification_id: `m${place + 1}` })
  await settled()
  if (order === 'after') echo()
  expect(ids()).toEqual(['m1', 'm2'])
  expect(rows().map(({ client_key, pending }) => [client_key, pending])).toEqual(keys.map((key) => [key, false]))
})

// A queued message keeps waiting, while an answer with neither an id nor a queue flag ends the
// waiting with a text saying that the send is unconfirmed.
it.each([
  [{ queued: true }, { pending: true }],
  [{}, { pending: false, error: unconfirmedSendText }],
])('settles a row by the answer %j', async (result, expected) => {
  const { panel, rows } = await open()
  void panel.send(written)
  sends[0]?.answer(result)
  await settled()
  expect(rows()).toMatchObject([expected])
})

// The second send carries the same request, which removes the failed row before the new one is
// added; hence one row at the end, not two.
it('shows why a message failed, and leaves its text to the composer, which sends it in place of the failed row', async () => {
  const { panel, rows } = await open()
  const first = panel.send(written)
  sends[0]?.fail(new Error('HTTP 503'))
  await expect(first).rejects.toThrow('HTTP 503')
  expect(rows()).toMatchObject([{ pending: false, error: 'HTTP 503' }])
  void panel.send(written)
  expect(rows()).toMatchObject([{ pending: true }])
})

// Message b is unread but mine, so it is never reported. The two simultaneous calls report c once,
// because the rows are flagged as read before the host is told.
it('marks what the other one writes as read once it was seen, and only then', async () => {
  inbox = [direct({ id: 'a' }), mine({ id: 'b', read: false })]
  const { panel } = await open()
  const read = () => markRead.mock.calls.map(([{ id }]) => id)
  await panel.markRead()
  emit(api.onMessage, direct({ id: 'c' }))
  await settled()
  expect(read()).toEqual(['a'])
  await Promise.all([panel.markRead(), panel.markRead()])
  expect(read()).toEqual(['a', 'c'])
})

// The first load gives b. During hydration c arrives and the host gains a, so a second load
// follows, and d arrives while that is under way. The second list holds a, b and c; d is kept
// because it was neither listed nor held when that load began.
it('keeps what was written and arrived while the host was filling its history', async () => {
  inbox = [direct({ id: 'b', received_at: 2 })]
  hydrateInbox.mockImplementation(async () => {
    emit(api.onMessage, direct({ id: 'c', received_at: 3 }))
    inbox = [direct({ id: 'a', received_at: 1 }), ...inbox]
    return { inserted: 1, updated: 0 }
  })
  // One-time implementations are used up in order: this one serves the load before hydration, the
  // next one the load after it.
  fetchMessages.mockImplementationOnce(async () => inbox)
  fetchMessages.mockImplementationOnce(async () => {
    emit(api.onMessage, direct({ id: 'd', received_at: 4 }))
    return [...inbox, direct({ id: 'c', received_at: 3 })]
  })
  expect((await open()).ids()).toEqual(['a', 'b', 'c', 'd'])
})

it('shows nothing more of a message that is deleted', async () => {
  inbox = [direct({ id: 'a', body: '비밀번호' })]
  const { rows } = await open()
  emit(api.onMessageDeleted, { notification_id: 'a', deleted_at: 'now' })
  expect(rows()).toMatchObject([{ body: '', deleted_at: 'now' }])
})

// The rejected first load leaves no rows, so the one checked at the end can only come from the
// second load. That runs because hydration reports one inserted message; with zero changes it
// would be skipped.
it('asks the host to fill its history also when the first load failed, and follows the end of a screen share', async () => {
  fetchMessages.mockRejectedValueOnce(new Error('offline'))
  hydrateInbox.mockResolvedValue({ inserted: 1, updated: 0 })
  inbox = [direct({ id: 'a', msg_type: 'screen_share', payload: { screen_share: { status: 'live' } } })]
  const { rows } = await open()
  emit(api.onMessageScreenShareEnded, { notification_id: 'a', ended_at: '2026-01-02T03:04:05Z' })
  expect(rows()).toMatchObject([{ payload: { screen_share: { status: 'ended' } } }])
})
