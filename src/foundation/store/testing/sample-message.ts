import type { MessageRecord } from '~/platform/bridge/records'

/** A channel message from a colleague, for tests; the fields that matter are given. */
export function sampleMessage(fields: Partial<MessageRecord>): MessageRecord {
  return {
    id: 'm1',
    channel_slug: 'design',
    sender: { type: 'user', id: 'seoyeon' },
    title: null,
    body: '네',
    priority: 'normal',
    msg_type: 'standard',
    payload: null,
    attachments: [],
    received_at: 1000,
    read: false,
    ...fields,
  }
}
