/*
 * Checks which payloads `messageCard` turns into a card and which it answers with null.
 */
import { expect, it } from 'vitest'
import { messageCard } from './card-records'

// The type and the payload key can differ, as with 'inventory_item' and `inventory`. Fields of the
// wrong kind vanish without costing the card, whereas the number 1284 of a report becomes text.
it.each([
  ['vault_file', { vault_file: { file_id: 'f1', size: '12' } }, { file_id: 'f1' }],
  ['inventory_item', { inventory: { title: '도면', kind: { nested: true } } }, { title: '도면' }],
  ['forwarded', { forward: { source: 'mail', original_body: '본문' } }, { original_body: '본문' }],
  ['report', { report: { kpis: [{ label: '예약', value: 1284 }, null] } }, { kpis: [{ label: '예약', value: '1284' }] }],
])('reads the card of a message of type %s and leaves out what is no such field', (msg_type, payload, record) => {
  // The round trip through JSON drops keys that are undefined.
  expect(JSON.parse(JSON.stringify(messageCard({ msg_type, payload })))).toEqual({ type: msg_type, record })
})

// A card needs a known type and a record under its key: the mail's subject lies beside the key,
// the secret is mere text.
it.each([
  ['standard', { report: {} }],
  ['mail_card', { subject: '키가 없음' }],
  ['secret', { secret: 'text' }],
  ['hologram', { hologram: {} }],
  ['report', null],
])('shows the text of a message of type %s without data of its type', (msg_type, payload) => {
  expect(messageCard({ msg_type, payload })).toBeNull()
})
