/*
 * Checks the rules for message actions as one table. Each case changes a basic message, joins the
 * results of the three functions and compares the names of everything allowed with a single
 * string, so an action too many fails as well as a missing one.
 */
import { expect, it } from 'vitest'
import { createTemporaryMessage } from '~/messaging/sending/temporary-message'
import type { MessageRecord } from '~/platform/bridge/records'
import { availableActions, isConvertible, isForwardable } from './available-actions'

/**
 * An ordinary message in a channel, already on the server. Cases list only what differs from it.
 */
const arrived: Partial<MessageRecord> = { id: 'm1', channel_slug: 'design', body: '점검 일정', pending: false }
const file = { url: '/a', name: '도면.pdf', mime: 'application/pdf', size: 1 }

// Two cases are easy to misread. Replying and forwarding ignore the archive, so both survive
// there. An unsent message has a temporary id but is not pending, so it can be copied, yet cannot
// get a memo.
it.each<[string, Partial<MessageRecord>, { isSelf?: boolean; archived?: boolean }, string]>([
  ['mine', {}, {}, 'React Reply Copy Memo Pin Delete Edit Forward Convert'],
  ["somebody else's", {}, { isSelf: false }, 'React Reply Copy Memo Pin Forward Convert'],
  ['a direct message', { channel_slug: null }, {}, 'React Reply Copy Memo Delete Edit Forward'],
  ['a reply', { reply_to_id: 'm0' }, {}, 'React Copy Memo Pin Delete Edit Forward Convert'],
  ['a card', { msg_type: 'report' }, {}, 'React Reply Copy Memo Pin Delete Convert'],
  ['a forwarded message', { msg_type: 'forwarded' }, {}, 'React Reply Copy Memo Pin Delete Forward Convert'],
  [
    'a forwarded message without a note',
    { msg_type: 'forwarded', body: '', payload: { forward: { original_body: '점검 일정' } } },
    {},
    'React Reply Copy Memo Pin Delete Forward',
  ],
  ['a notice to sign', { msg_type: 'ack_request' }, {}, 'React Reply Copy Memo Pin Delete'],
  ['only files', { body: ' ', attachments: [file] }, {}, 'React Reply Copy Memo Pin Delete Edit Forward'],
  ['in an archived channel', {}, { archived: true }, 'Reply Forward'],
  ['deleted', { deleted_at: '2026-03-12T01:00:00Z', body: '' }, {}, 'Memo'],
  ['being sent', { id: 'tmp_1', pending: true }, {}, 'Convert'],
  ['not sent', { id: 'tmp_1', error: 'offline' }, {}, 'Copy Convert'],
])('offers for a message %s: %s', (_, change, { isSelf = true, archived = false }, expected) => {
  const message = createTemporaryMessage({ ...arrived, ...change }, null)
  // The order of these keys is the order of names in the expected strings, with Delete before
  // Edit.
  const offered = Object.entries({
    ...availableActions(message, isSelf, archived),
    canForward: isForwardable(message),
    canConvert: isConvertible(message, archived),
  }).filter(([, available]) => available)
  expect(offered.map(([name]) => name.replace('can', '')).join(' ')).toBe(expected)
})
