import { expect, it } from 'vitest'
import { createTemporaryMessage } from '~/messaging/shared/temporary-message'
import type { MessageRecord } from '~/platform/bridge/records'
import { availableActions } from './available-actions'

const arrived: Partial<MessageRecord> = { id: 'm1', channel_slug: 'design', pending: false }

it.each<[string, Partial<MessageRecord>, { isSelf?: boolean; archived?: boolean }, string]>([
  ['mine', {}, {}, 'React Reply Copy Memo Pin Delete Edit'],
  ["somebody else's", {}, { isSelf: false }, 'React Reply Copy Memo Pin'],
  ['a direct message', { channel_slug: null }, {}, 'React Reply Copy Memo Delete Edit'],
  ['a reply', { reply_to_id: 'm0' }, {}, 'React Copy Memo Pin Delete Edit'],
  ['a card', { msg_type: 'report' }, {}, 'React Reply Copy Memo Pin Delete'],
  ['in an archived channel', {}, { archived: true }, 'Reply'],
  ['deleted', { deleted_at: '2026-03-12T01:00:00Z' }, {}, 'Memo'],
  ['being sent', { id: 'tmp_1', pending: true }, {}, ''],
  ['not sent', { id: 'tmp_1', error: 'offline' }, {}, 'Copy'],
])('offers for a message %s: %s', (_, change, { isSelf = true, archived = false }, expected) => {
  const message = createTemporaryMessage({ ...arrived, ...change }, null)
  const offered = Object.entries(availableActions(message, isSelf, archived)).filter(([, available]) => available)
  expect(offered.map(([name]) => name.replace('can', '')).join(' ')).toBe(expected)
})
