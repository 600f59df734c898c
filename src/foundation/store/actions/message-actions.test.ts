/*
 * Checks the message actions of the app store from outside: each case fills the store, calls
 * actions and reads the state they leave behind. The clock stands still and the user is always the
 * same, so that the age and the sender of a row are what a case says they are. The first half is
 * about which rows outlive a page of the server and in what order. The rest follows changes of
 * single messages into threads and the list of threads, and what falls out when a list is full.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { MessageRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useAppStore } from '../app-store'
import { sampleMessage } from '../testing/sample-message'

const store = useAppStore.getState
/**
 * All times count back from here: the newest message of the page, 30 seconds old, has a
 * `received_at` of 9_970_000.
 */
const now = 10_000_000
const secondsAgo = (seconds: number) => now - seconds * 1000
const mine = { type: 'user', id: 'jiwoo' } as const

beforeEach(async () => {
  // This fakes `Date` too, which the merge reads to tell how old a message of mine is.
  vi.useFakeTimers({ now })
  // The cases share one store, so the rows of one would otherwise still be there in the next.
  useAppStore.setState(useAppStore.getInitialState())
  standInApi({ getSettings: async () => ({ user_tag: 'jiwoo' }) })
  // The merge knows my own rows by `user_tag`. It has to equal the id in `mine`, or a sent message
  // of a minute ago would be dropped.
  store().setSettings(await api.getSettings())
})
afterEach(() => void vi.useRealTimers())

const ids = () => store().messages.map((message) => message.id)

/** The server's page: the newest message is 30 seconds old, and one text of mine is known to it. */
const page = [
  sampleMessage({ id: 'newest', received_at: secondsAgo(30) }),
  sampleMessage({ id: 'mine', sender: mine, body: '네', received_at: secondsAgo(300) }),
]
const failed = { id: 'tmp_1', sender: mine, error: '전송 실패' }
/**
 * Pending as well as queued: being queued is looked at first, so such a row can still give way to
 * its like on the page.
 */
const queued = { id: 'tmp_1', sender: mine, pending: true, queued: true }
const to = (peer: string) => ({ channel_slug: null, target_users: [peer] })
const picture = { url: '/uploads/b.png', name: 'b.png', mime: 'image/png', size: 1 }

// The last value tells whether the row stays. The newest message of the page draws the line at 30
// seconds: a row of 29 stays, one of 31 goes. For messages of mine the cases of 60 and 180 seconds
// lie on either side of `settlingMs`. Failed and queued rows go by their likes instead of their
// age.
it.each<[string, Partial<MessageRecord>, boolean]>([
  ['a row still being sent', { pending: true, received_at: 0 }, true],
  ['what arrived after the page was read', { received_at: secondsAgo(29) }, true],
  ['what the page should hold but lacks', { received_at: secondsAgo(31) }, false],
  ['my message of a minute ago', { sender: mine, received_at: secondsAgo(60) }, true],
  ['my message of three minutes ago', { sender: mine, received_at: secondsAgo(180) }, false],
  ['a failed row that the server has after all', { ...failed, received_at: secondsAgo(310) }, false],
  ['a failed row whose like was said long before', { ...failed, received_at: secondsAgo(179) }, true],
  ['a failed row whose like went to another channel', { ...failed, channel_slug: 'lunch', received_at: secondsAgo(310) }, true],
  ['a failed row whose like went to another person', { ...failed, ...to('minjun'), received_at: secondsAgo(310) }, true],
  ['a failed row with another picture', { ...failed, attachments: [picture], received_at: secondsAgo(310) }, true],
  ['a failed row that nobody ever said', { ...failed, body: '아니요', received_at: 0 }, true],
  ['a row that has left the queue', { ...queued, received_at: secondsAgo(310) }, false],
  ['a row in the queue whose like was said just before', { ...queued, received_at: secondsAgo(290) }, true],
])('a page of the server decides about %s', (_case, row, stays) => {
  store().setMessages([sampleMessage({ id: 'row', ...row })])
  // Has the sender and the words of the failed row to minjun, so that the other person is what
  // keeps the two apart.
  const direct = sampleMessage({ id: 'direct', sender: mine, ...to('harin'), received_at: secondsAgo(300) })
  store().replaceMessagesFromSnapshot([...page, direct])
  // The three messages of the page are there in either case; a fourth is the row under test.
  expect(ids()).toHaveLength(stays ? 4 : 3)
})

// `mine` has a row of its own from the start, so it is not taken for the late arrival of `tmp_1`.
// If that row got lost on the way, the last page would bring `mine` as an unknown message and
// `tmp_1` would be compared with it.
it('keeps a failed row whose like was sent just before, also after another channel was open or the store was full', () => {
  store().setMessages([sampleMessage({ ...failed, body: '네', received_at: secondsAgo(290) }), ...page])
  store().replaceMessagesFromSnapshot([sampleMessage({ id: 'elsewhere', channel_slug: 'lunch', received_at: now })])
  // Two thousand rows are as many as the store holds, so these press on everything that was there
  // before.
  store().receiveMessages(Array.from({ length: 2000 }, (_, n) => sampleMessage({ id: `m${n}`, channel_slug: 'lunch' })))
  store().replaceMessagesFromSnapshot(page)
  expect(ids()).toEqual(['newest', 'tmp_1', 'mine'])
})

// At equal times the page comes first: `same time` is 30 seconds old like `newest` and lands right
// behind it.
it('puts the rows it keeps in their places among those of the page', () => {
  const pending = { pending: true, sender: mine }
  store().setMessages([
    sampleMessage({ id: 'old', ...pending, received_at: secondsAgo(200) }),
    sampleMessage({ id: 'same time', ...pending, received_at: secondsAgo(30) }),
    sampleMessage({ id: 'new', ...pending, received_at: now }),
  ])
  store().replaceMessagesFromSnapshot(page)
  expect(ids()).toEqual(['new', 'newest', 'same time', 'old', 'mine'])
})

// `other` is newer than `parent` and is dropped all the same, so it is the open thread that saves
// the row.
it('keeps the message that the open thread hangs from, however far back it lies', () => {
  store().setMessages([sampleMessage({ id: 'other', received_at: 1 }), sampleMessage({ id: 'parent', received_at: 0 })])
  store().openThread('parent')
  store().replaceMessagesFromSnapshot(page)
  expect(ids()).toEqual(['newest', 'mine', 'parent'])
})

// The page brings `mine` without a key. It must get back `tmp_1`, the key its row had before the
// swap.
it('keeps the row of a message that was sent from here', () => {
  store().setMessages([sampleMessage({ id: 'tmp_1', client_key: 'tmp_1', sender: mine, pending: true })])
  store().swapMessageId('tmp_1', 'mine')
  store().replaceMessagesFromSnapshot(page)
  expect(store().messages.map((message) => message.client_key)).toEqual([undefined, 'tmp_1'])
})

// A message that is already there moves to the front without making the list longer, so `m1999`
// stays. Only a new one pushes it out.
it('drops the oldest beyond two thousand', () => {
  store().setMessages(Array.from({ length: 2000 }, (_, n) => sampleMessage({ id: `m${n}` })))
  store().upsertMessage(sampleMessage({ id: 'm5', body: '고친 글' }))
  expect([ids().length, ids()[0], ids().at(-1)]).toEqual([2000, 'm5', 'm1999'])
  store().upsertMessage(sampleMessage({ id: 'new' }))
  expect([ids().length, ids()[0], ids().at(-1)]).toEqual([2000, 'new', 'm1998'])
})

// In the second case the echo `s1` came before the answer to the sending. One row with that id may
// remain, and its body shows that it is the one written here.
it.each([
  ['alone', ['tmp_1']],
  ['with its echo there already', ['s1', 'other', 'tmp_1']],
])('gives a sent row its server id: %s', (_case, rows) => {
  store().setMessages(rows.map((id) => sampleMessage({ id, body: id, pending: id === 'tmp_1' })))
  store().swapMessageId('tmp_1', 's1')
  expect(store().messages.filter((row) => row.id === 's1')).toMatchObject([{ body: 'tmp_1', pending: false, error: null }])
})

// Without a temporary row to take its place, the row with the server's id must not be removed as
// an echo.
it('leaves a message alone whose temporary row is gone', () => {
  store().setMessages([sampleMessage({ id: 's1' })])
  store().swapMessageId('tmp_1', 's1')
  expect(ids()).toEqual(['s1'])
})

// `toBe` compares identity: rows and threads that a change does not concern have to remain the
// same objects.
it('changes a message also in its thread, and leaves every other row as it was', () => {
  const [parent, reply, other] = [sampleMessage({ id: 'p' }), sampleMessage({ id: 'r', reply_to_id: 'p' }), sampleMessage({ id: 'o' })]
  store().setMessages([parent, reply])
  store().setThreadReplies('p', [reply])
  store().setThreadReplies('q', [other])
  const before = store()

  store().applyMessageEdit('r', '고친 글', null)
  expect([store().messages[1]?.body, store().threadReplies.p?.[0]?.body]).toEqual(['고친 글', '고친 글'])
  expect(store().messages[0]).toBe(parent)
  expect(store().threadReplies.q).toBe(before.threadReplies.q)

  // An edit that comes after the deletion must not bring text back, nor replace `threadReplies` by
  // an equal copy.
  store().markMessageDeleted('r', '2026-03-05T00:00:00Z')
  const { threadReplies } = store()
  store().applyMessageEdit('r', '되살아난 글', null)
  expect(store().messages[1]?.body).toBe('')
  expect(store().threadReplies).toBe(threadReplies)
})

// The list of threads has a preview of its own, which would go on showing the text if only the
// message were emptied.
it('a deleted message says nothing in the list of threads either, until it is restored', () => {
  const message = sampleMessage({ id: 'p', body: '비밀' })
  const thread = { parent_id: 'p', parent: { id: 'p', title: null, body_preview: '비밀', deleted: false }, unread_count: 0 }
  store().setThreadInbox([thread])
  store().markMessageDeleted('p', '2026-03-05T00:00:00Z')
  expect(store().threadInbox).toEqual([{ ...thread, parent: { id: 'p', title: null, body_preview: '', deleted: true } }])
  store().restoreMessage(message)
  expect(store().threadInbox).toEqual([thread])
})

// The card is found by its `card_id`, not by the id of a message. `note` shows that the rest of
// the payload survives.
it('changes the card of a mail wherever it was shared', () => {
  const card = (id: string) => sampleMessage({ id, payload: { mail_card: { card_id: id, subject: '견적' }, note: 1 } })
  store().setMessages([card('c1'), card('c2'), sampleMessage({ id: 'plain' })])
  store().setThreadReplies('p', [card('c1')])
  store().applyMailCardSummary('c1', '세 줄 요약', 'ready')
  const summarised = { mail_card: { card_id: 'c1', subject: '견적', summary: '세 줄 요약', summary_status: 'ready' }, note: 1 }
  expect(store().messages.map((message) => message.payload)).toEqual([summarised, card('c2').payload, null])
  expect(store().threadReplies.p?.[0]?.payload).toEqual(summarised)
})

// Marking `m200` a second time takes no new place, so `m1` is still in. `m201` is the 201st and
// pushes it out.
it('highlights the last two hundred to arrive', () => {
  for (let n = 1; n <= 200; n++) store().markArrived(`m${n}`)
  store().markArrived('m200')
  expect(store().recentlyArrived.has('m1')).toBe(true)
  store().markArrived('m201')
  expect([store().recentlyArrived.size, store().recentlyArrived.has('m1')]).toEqual([200, false])
})

// 2000 arrivals, `shown` and the failed row make 2002, so two must go. They are `lunch0` and
// `lunch1`, though `shown` stands behind them in the list.
it('drops rows of other conversations first when it is full, and never one that is unsent', () => {
  const arrivals = (slug: string) =>
    Array.from({ length: 2000 }, (_, n) => sampleMessage({ id: `${slug}${n}`, channel_slug: slug, received_at: now + n }))
  useAppStore.setState({ currentChannel: 'design' })
  store().setMessages([sampleMessage({ id: 'shown' }), sampleMessage({ ...failed, channel_slug: 'sales' })])
  store().receiveMessages(arrivals('lunch'))
  expect(ids()).toHaveLength(2000)
  expect(ids().slice(-3)).toEqual(['lunch2', 'shown', 'tmp_1'])

  useAppStore.setState({ currentChannel: 'quiet' })
  // The lunch rows are later than this page's newest message, so the merge keeps them beside it.
  // `old` must stay even so, as it belongs to the channel now open.
  store().replaceMessagesFromSnapshot([sampleMessage({ id: 'old', channel_slug: 'quiet', received_at: 1 })])
  expect(ids()).toContain('old')

  // Now the open channel alone would fill the store. Its own oldest row, `quiet0`, gives way to
  // the unsent one.
  store().receiveMessages(arrivals('quiet'))
  expect(ids()).toHaveLength(2000)
  expect(ids().slice(-2)).toEqual(['quiet1', 'tmp_1'])
})
