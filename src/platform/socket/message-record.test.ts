/*
 * Checks how raw message data becomes a record, both for pushed frames and for rows of the
 * server's lists. The signed-in user is mocked as kim and the clock is fixed, so that ownership
 * and fallback times have known results. toMessageRecord passes its fields on to
 * listMessageRecord, so the tests of pushed messages run through the code for listed ones too.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { listMessageRecord, toMessageRecord } from './message-record'

// Vitest lifts this above the imports, so message-record already gets the mocked identity. It
// decides `read`: a message from user kim counts as read.
vi.mock('~/platform/session/session-state', () => ({ getIdentity: () => ({ user_tag: 'kim' }) }))

const now = Date.UTC(2026, 0, 5)
const created = '2026-01-02T03:04:05.000Z'

// Only Date.now is replaced; Date.parse stays real, so the dates in the frames are still read
// properly.
beforeEach(() => {
  vi.spyOn(Date, 'now').mockReturnValue(now)
})

test('builds the record of a pushed message', () => {
  const attachment = { url: '/uploads/a.png', name: 'a.png', mime: 'image/png', size: 3, width: 10 }
  const data = { attachments: [attachment], target_users: ['lee'], camera: { id: 'c1' } }
  const notification = {
    notification_id: 'n1',
    channel_slug: null,
    sender: { type: 'user', id: 'kim', display_name: '김민준' },
    title: '',
    message: '네',
    created_at: created,
    data,
  }
  // The frame says nothing about being read; `read` is true because the sender is kim. The empty
  // title becomes null, and the missing priority and msg_type get their defaults.
  expect(toMessageRecord(notification)).toEqual({
    id: 'n1',
    channel_slug: null,
    sender: { type: 'user', id: 'kim', display_name: '김민준' },
    attachments: [attachment],
    title: null,
    body: '네',
    priority: 'normal',
    msg_type: 'standard',
    payload: data,
    received_at: Date.parse(created),
    read: true,
    muted: false,
    reply_to_id: null,
    target_users: ['lee'],
  })
  expect(toMessageRecord({ ...notification, notification_id: undefined })).toBeNull()
})

test('takes the sender from the card data where only that names it', () => {
  const data = { sender_type: 'service', sender_id: 12, sender_display_name: 'CI' }
  expect(toMessageRecord({ notification_id: 'n1', data })).toMatchObject({
    sender: { type: 'service', id: '12', display_name: 'CI' },
    read: false,
  })
  expect(toMessageRecord({ notification_id: 'n1' })).toMatchObject({ sender: null, read: false })
})

// A pushed message is dated by texts only, so the number 1 in created_at is passed over for
// sent_at, while a listed one accepts it. received_at counts for lists alone: the third row gives
// 7 there, but created_at when pushed. An unreadable date ends at the current time in both.
test.each([
  { times: { created_at: 1, sent_at: created }, pushed: Date.parse(created), listed: 1 },
  { times: { created_at: created }, pushed: Date.parse(created), listed: Date.parse(created) },
  { times: { received_at: 7, created_at: created }, pushed: Date.parse(created), listed: 7 },
  { times: { created_at: 'gestern' }, pushed: now, listed: now },
])('dates a message by $times', ({ times, pushed, listed }) => {
  expect(toMessageRecord({ notification_id: 'n1', ...times })?.received_at).toBe(pushed)
  expect(listMessageRecord({ id: 'n1', ...times })?.received_at).toBe(listed)
})

test('a listed message keeps what only lists know, and gets what every row relies on', () => {
  const listed = {
    id: 'm1',
    channel_slug: 'general',
    body: '안녕하세요',
    reply_count: 2,
    reactions: [],
    attachments: [{ url: '/uploads/a' }],
  }
  expect(listMessageRecord(listed)).toMatchObject({
    ...listed,
    sender: null,
    priority: 'normal',
    msg_type: 'standard',
    attachments: [{ url: '/uploads/a', name: '', mime: '', size: 0 }],
  })
  expect(listMessageRecord('m1')).toBeNull()
})
