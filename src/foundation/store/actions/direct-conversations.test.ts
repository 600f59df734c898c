/*
 * Checks how the list of direct conversations is built from messages and kept current in the app
 * store. `buildDirectConversations` is tested alone first and later serves as the measure for the
 * list that events have changed. The middle tests control when and how each reading is answered,
 * and so cover sign-out, answers out of order and conversations beyond the newest page. The last
 * ones go through `follow`, which starts listening, reads once and then lets a test emit events.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { rememberPeerName } from '~/foundation/people/peer-names'
import type { MessageQuery } from '~/platform/bridge/core'
import type { MessageRecord } from '~/platform/bridge/records'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useAppStore } from '../app-store'
import { sampleMessage } from '../testing/sample-message'
import { noteReadHere } from '../unread/uncounted'
import { announceUserChange } from '../user-change'
import { buildDirectConversations } from './direct-conversations'

/**
 * `follow` puts the real function here; without the call after each test, an old follower would
 * still react to the events of the next.
 */
let unfollow = () => {}
afterEach(() => unfollow())
beforeEach(() => {
  localStorage.clear()
  announceUserChange()
  useAppStore.setState(useAppStore.getInitialState())
})

/**
 * An unthreaded message outside any channel, from `id` to me; `more` comes last and so can
 * override each of these fields.
 */
const from = (id: string, received_at: number, more: Partial<MessageRecord> = {}) =>
  sampleMessage({ channel_slug: null, sender: { type: 'user', id }, target_users: ['me'], received_at, ...more })
/**
 * Neither my own tag nor the empty one names a peer, which leaves lee.
 */
const toLee = { target_users: ['me', '', 'lee'] }

it('gathers direct messages by the other person, latest first', () => {
  rememberPeerName('kim', '김서연')
  const latest = from('kim', 9)
  // Four of the eight count: kim's at 9, and lee's at 8, 7 and 6. The other four carry time 99, so
  // that wrongly counting one would also upset the order: a reply in a thread, a message to
  // myself, one without a sender and one in a channel. Lee has one unread, because the message at
  // 8 is mine and the one at 6 is read.
  const rows = buildDirectConversations(
    [
      from('me', 8, toLee),
      from('lee', 7, { sender: { type: 'user', id: 'lee', display_name: '이도윤' } }),
      latest,
      from('lee', 6, { read: true }),
      from('lee', 99, { reply_to_id: 'p' }),
      from('me', 99, { target_users: ['me'] }),
      from('nobody', 99, { sender: null, ...toLee }),
      from('lee', 99, { channel_slug: 'design' }),
    ],
    'me',
  )
  expect(rows).toMatchObject([
    { peer_tag: 'kim', display_name: '김서연', last_message: latest, last_at: 9, unread: 1, total: 1 },
    { peer_tag: 'lee', display_name: '이도윤', last_at: 8, unread: 1, total: 3 },
  ])
})

it('shows nobody the conversations of who signed out meanwhile', async () => {
  let answer = (_: MessageRecord[]) => {}
  standInApi({
    getSettings: async () => ({ user_tag: 'me' }),
    fetchMessages: () => new Promise((resolve) => (answer = resolve)),
  })
  const { setSettings, refreshDirectConversations } = useAppStore.getState()
  setSettings(await api.getSettings())
  const refreshed = refreshDirectConversations()
  // The sign-out falls between question and answer, so the messages arrive for a user who is no
  // longer there.
  setSettings(null)
  answer([from('lee', 1)])
  await refreshed
  expect(useAppStore.getState().directConversations).toEqual([])
})

it('keeps to the newest answer when an older one comes after it, or a newer one fails', async () => {
  const answers: { resolve(messages: MessageRecord[]): void; reject(): void }[] = []
  standInApi({
    getSettings: async () => ({ user_tag: 'me' }),
    fetchMessages: () => new Promise((resolve, reject) => answers.push({ resolve, reject })),
  })
  const { setSettings, refreshDirectConversations } = useAppStore.getState()
  setSettings(await api.getSettings())
  const refreshes = [refreshDirectConversations(), refreshDirectConversations(), refreshDirectConversations()]
  // The third and newest reading fails, the second then brings time 2, and the first comes last
  // with time 1. The list must stay at 2: a failure doesn't void the older answer, but a later
  // start outranks a later arrival.
  answers[2]?.reject()
  answers[1]?.resolve([from('lee', 2)])
  await Promise.all(refreshes.slice(1))
  answers[0]?.resolve([from('lee', 1)])
  await refreshes[0]
  expect(useAppStore.getState().directConversations).toMatchObject([{ last_at: 2 }])
})

it('keeps those listed whom the newest page no longer knows, and learns that they were read', async () => {
  // Kim's 1100 messages, from 5000 down to 3901, push both of lee's off the newest page.
  const messages = [
    ...Array.from({ length: 1100 }, (_, n) => from('kim', 5000 - n, { id: `kim${n}`, read: true })),
    from('lee', 20, { id: 'lee1' }),
    from('lee', 10, { id: 'lee2' }),
  ]
  // Pages as a server would: only messages older than `beforeMs`, if asked only those of one peer,
  // and at most `limit` of them, newest first.
  const fetchMessages = vi.fn(async ({ beforeMs = Number.POSITIVE_INFINITY, dmPeer, limit }: MessageQuery) =>
    messages.filter(({ received_at, sender }) => received_at < beforeMs && (!dmPeer || sender?.id === dmPeer)).slice(0, limit),
  )
  standInApi({
    getSettings: async () => ({ user_tag: 'me' }),
    fetchMessages,
    hydrateInbox: async () => ({ inserted: 0, updated: 0, has_more: false }),
    syncDmConversations: async () => ({ conversations: 0, inserted: 0 }),
  })
  const store = useAppStore.getState
  store().setSettings(await api.getSettings())
  const unread = () => store().directConversations.map((row) => [row.peer_tag, row.unread])
  await store().syncDmConversations()
  await vi.waitFor(
    () =>
      expect(unread()).toEqual([
        ['kim', 0],
        ['lee', 2],
      ]),
    5000,
  )

  // One of lee's messages is now read on the server, but no event says so.
  messages.splice(-2, 2, from('lee', 20, { id: 'lee1', read: true }), from('lee', 10, { id: 'lee2' }))
  // An ordinary refresh doesn't get as far back as lee, so the row must survive with its old count
  // of 2; only the recount below brings it to 1.
  await store().refreshDirectConversations()
  expect(unread()).toEqual([
    ['kim', 0],
    ['lee', 2],
  ])
  await store().recountOlderConversations()
  expect(unread()).toEqual([
    ['kim', 0],
    ['lee', 1],
  ])
})

/** The list follows a server that holds these messages, newest first; `read` may be replaced. */
async function follow(messages: MessageRecord[], read = vi.fn(async () => messages)) {
  standInApi({ getSettings: async () => ({ user_tag: 'me' }), fetchMessages: read })
  const { setSettings, followDirectConversations, refreshDirectConversations } = useAppStore.getState()
  setSettings(await api.getSettings())
  // Listening starts before the reading, so that nothing which arrives during it is lost.
  unfollow = followDirectConversations()
  await refreshDirectConversations()
  return { read, rows: () => useAppStore.getState().directConversations }
}

it('follows what happens to the messages as another reading would show it', async () => {
  const [lee, kim] = [from('lee', 2, { id: 'lee1' }), from('kim', 1, { id: 'kim1' })]
  const { read, rows } = await follow([lee, kim])
  const answer = from('me', 4, { id: 'answer', ...toLee })
  const late = from('kim', 3, { id: 'kim2' })
  // `late` is sent twice and must count once.
  for (const message of [late, late, answer]) emit(api.onMessage, message)
  emit(api.onMessage, from('kim', 9, { id: 'reply', reply_to_id: 'kim1' }))
  emit(api.onMessage, from('kim', 9, { id: 'elsewhere', channel_slug: 'design' }))
  emit(api.onReadSync, { notification_ids: ['lee1', 'kim1'], channel: null })
  emit(api.onMessageEdited, { notification_id: 'answer', body: '세 시에 봬요', edited_at: '' })
  // What a server would now return, newest first. Building the list from it gives the expected
  // rows, so following events and reading anew can't drift apart unnoticed.
  const messages = [{ ...answer, body: '세 시에 봬요', edited_at: '' }, late, { ...lee, read: true }, { ...kim, read: true }]
  await vi.waitFor(() => expect(rows()).toEqual(buildDirectConversations(messages, 'me')))
  // The one call is the reading in `follow`; all the changes came from events.
  expect(read).toHaveBeenCalledOnce()
})

it('counts what is read here without waiting for the server to announce it, and without another reading', async () => {
  const lee = from('lee', 2, { id: 'lee1' })
  const { read, rows } = await follow([lee, from('lee', 1, { id: 'lee2' })])
  noteReadHere(lee)
  await vi.waitFor(() => expect(rows()).toMatchObject([{ unread: 1, total: 2 }]))
  expect(read).toHaveBeenCalledOnce()
})

it.each([
  ['read elsewhere', () => emit(api.onReadSync, { notification_id: 'listed' })],
  ['read here, which no server need announce', () => noteReadHere(from('lee', 1, { id: 'listed' }))],
])('loses nothing and counts nothing twice of what comes while the list is being read: %s', async (_case, readListed) => {
  const [listed, late] = [from('lee', 1, { id: 'listed' }), from('lee', 2, { id: 'late' })]
  // Everything happens while the reading is still open: `listed` arrives both as an event and in
  // the answer, and is marked read before the answer brings its older copy. It must count once and
  // as read, which leaves `late` as the only unread one of two.
  const read = vi.fn(async () => {
    for (const message of [listed, late]) emit(api.onMessage, message)
    readListed()
    return [listed]
  })
  const { rows } = await follow([], read)
  expect(rows()).toMatchObject([{ last_message: late, unread: 1, total: 2 }])
})

it('reads the list again with the next message after a reading has failed', async () => {
  const { read, rows } = await follow([from('lee', 1)])
  // Set after the first reading has succeeded: the next one fails, and the one after it knows kim,
  // whom no event mentions. Kim's row therefore proves that the message led to a new reading.
  read.mockRejectedValueOnce(new Error('503')).mockResolvedValueOnce([from('lee', 3), from('kim', 2), from('lee', 1)])
  await useAppStore.getState().refreshDirectConversations()
  emit(api.onMessage, from('lee', 3, { id: 'next' }))
  await vi.waitFor(() => expect(rows().map(({ peer_tag }) => peer_tag)).toEqual(['lee', 'kim']))
})

it('keeps the numbers of a conversation that a thousand later messages have left behind, and its last message current', async () => {
  const { rows } = await follow([from('lee', 2, { id: 'last' }), from('lee', 1, { id: 'first' })])
  // The times run from 11 to 1110, all later than lee's 2 and 1.
  for (let n = 1; n <= 1100; n++) emit(api.onMessage, from('kim', 10 + n, { id: `kim${n}` }))
  // The edit concerns a message older than all 1100, and must still show in lee's row.
  emit(api.onMessageEdited, { notification_id: 'last', body: '세 시에 봬요', edited_at: '' })
  expect(rows()).toMatchObject([{ peer_tag: 'kim' }, { peer_tag: 'lee', unread: 2, last_message: { body: '세 시에 봬요' } }])
})
