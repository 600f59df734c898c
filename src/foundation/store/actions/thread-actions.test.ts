import { beforeEach, expect, it } from 'vitest'
import { useAppStore } from '../app-store'
import { sampleMessage } from '../testing/sample-message'

const store = useAppStore.getState

beforeEach(() => useAppStore.setState(useAppStore.getInitialState()))

const pending = (id: string, body: string) => sampleMessage({ id, body, reply_to_id: 'p', pending: true })
const replies = () => store().threadReplies.p?.map((reply) => reply.id)

it('settles the row of a reply by its echo, and only by an equal one', () => {
  store().appendThreadReply('p', pending('tmp_1', '네'))
  store().appendThreadReply('p', pending('tmp_2', '네'))
  store().appendThreadReply('p', pending('tmp_3', '아니요'))
  expect(replies()).toEqual(['tmp_1', 'tmp_2', 'tmp_3'])
  store().appendThreadReply('p', sampleMessage({ id: 's1', body: '네', reply_to_id: 'p' }))
  expect(replies()).toEqual(['tmp_3', 's1'])
})

it('counts replies at the parent and in the inbox, never below nothing', () => {
  const by = { id: 'lee', display_name: '이도윤', at: '2026-03-05T00:00:00Z' }
  store().setMessages([sampleMessage({ id: 'p', reply_count: 1, last_reply_at: by.at, last_reply_by: by })])
  store().setThreadInbox([{ parent_id: 'p', unread_count: 0 }])

  store().updateParentReplyMeta('p', { reply_count_delta: -2 })
  expect(store().messages[0]).toMatchObject({ reply_count: 0, last_reply_at: by.at, last_reply_by: by })
  store().updateParentReplyMeta('p', { reply_count_delta: 3, last_reply_at: null, last_reply_by: null })
  expect(store().messages[0]).toMatchObject({ reply_count: 3, last_reply_at: null, last_reply_by: null })
  expect(store().threadInbox[0]).toMatchObject({ reply_count: 3 })
})

it('takes the replies of a channel as the server counts them, and stays as it is when nothing is new', () => {
  const untouched = sampleMessage({ id: 'other' })
  store().setMessages([sampleMessage({ id: 'p' }), untouched])
  const meta = { id: 'p', reply_count: 2, last_reply_at: '2026-03-05T00:00:00Z', last_reply_by: { id: 'lee', display_name: '이도윤' } }
  store().setChannelReplyMeta([meta])
  expect(store().messages[0]).toMatchObject({ ...meta, last_reply_by: { ...meta.last_reply_by, at: meta.last_reply_at } })
  expect(store().messages[1]).toBe(untouched)

  const settled = store()
  store().setChannelReplyMeta([meta])
  expect(store()).toBe(settled)
})

it('moves the total of unread replies by what is new in a thread', () => {
  store().setThreadTotalUnread(5)
  store().setThreadInbox([
    { parent_id: 'p', unread_count: 3 },
    { parent_id: 'q', unread_count: 2 },
  ])
  store().setThreadUnread('p', 1)
  expect([store().threadTotalUnread, store().threadInbox[0]?.unread_count]).toEqual([3, 1])
  store().setThreadUnread('unseen', 4)
  expect(store().threadTotalUnread).toBe(7)
  store().setThreadTotalUnread(0)
  store().setThreadUnread('q', 0)
  expect(store().threadTotalUnread).toBe(0)
})

it('leaves a muted thread out of the total, and takes it in again', () => {
  store().setThreadInbox([{ parent_id: 'p', unread_count: 3 }])
  store().setThreadTotalUnread(5)
  const totals = [true, true, false].map((muted) => {
    store().setThreadMuted('p', muted)
    return store().threadTotalUnread
  })
  expect(totals).toEqual([2, 2, 5])
  store().setThreadMuted('p', true)
  store().setThreadUnread('p', 9)
  expect(store().threadTotalUnread).toBe(2)
})
