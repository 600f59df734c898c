import { expect, it } from 'vitest'
import { groupByReceivedDay } from '~/foundation/format/days'
import { createTemporaryMessage } from '~/messaging/sending/temporary-message'
import type { MessageRecord } from '~/platform/bridge/records'
import { buildEntries, type EntryOptions, findMatch } from './entries'

const noon = new Date(2026, 2, 5, 12).getTime()
const minutes = (count: number) => noon + count * 60_000

const message = (id: string, received_at: number, fields: Partial<MessageRecord> = {}) =>
  createTemporaryMessage({ id, client_key: undefined, received_at, sender: { type: 'user', id: 'lee' }, ...fields }, null)

function entriesOf(messages: MessageRecord[], options: Partial<EntryOptions> = {}) {
  return buildEntries(groupByReceivedDay(messages), {
    selfUserTag: 'han',
    firstUnreadId: null,
    firstUnreadCount: 0,
    searchQuery: '',
    grouping: 'grouped',
    ...options,
  })
}

const bot = { type: 'service' as const, id: 'lee' }

it.each<[string, MessageRecord, boolean, Partial<EntryOptions>?]>([
  ['four minutes later', message('b', minutes(4)), true],
  ['five minutes later', message('b', minutes(5)), false],
  ['four minutes later, with a line above it', message('b', minutes(4)), true, { firstUnreadId: 'b' }],
  ['by somebody else', message('b', minutes(1), { sender: { type: 'user', id: 'kim' } }), false],
  ['by a service of the same id', message('b', minutes(1), { sender: bot }), false],
  ['when every message shows its writer', message('b', minutes(4)), false, { grouping: 'per-message' }],
])('joins a message to the one above: %s', (_, second, joined, options) => {
  const last = entriesOf([message('a', noon), second], options).at(-1)
  expect(last).toMatchObject({ kind: 'msg', compact: joined })
})

it('begins each day afresh and puts the line above the first unread message', () => {
  const midnight = new Date(2026, 2, 6).getTime()
  const messages = [message('a', midnight - 60_000), message('b', midnight + 60_000), message('c', midnight + 120_000)]
  const entries = entriesOf(messages, { firstUnreadId: 'c', firstUnreadCount: 1 })
  expect(entries.map((entry) => (entry.kind === 'msg' ? [entry.message.id, entry.compact] : entry.kind))).toEqual([
    'date',
    ['a', false],
    'date',
    ['b', false],
    'unread-divider',
    ['c', true],
  ])
})

it('counts search matches through title and body over the whole list, but none behind a card', () => {
  const messages = [
    message('a', noon, { title: '배포', body: '배포, 배포' }),
    message('b', minutes(1), { body: '배포', msg_type: 'report', payload: { report: {} } }),
    message('c', minutes(2), { body: '배포 배포' }),
  ]
  const entries = entriesOf(messages, { searchQuery: '배포' })
  expect([0, 2, 3, 4, 5].map((index) => findMatch(entries, index)?.message.id)).toEqual(['a', 'a', 'c', 'c', undefined])
})
