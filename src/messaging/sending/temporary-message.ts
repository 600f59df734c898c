import { type SendOutcome, unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import type { AppSettings, MessageRecord } from '~/platform/bridge/records'

type Sender = Pick<AppSettings, 'user_tag' | 'display_name'> | null

/** A message of mine as it stands in the list until the server has given it an id. */
export function createTemporaryMessage(content: Partial<MessageRecord>, me: Sender): MessageRecord {
  const id = `tmp_${Math.random().toString(36).slice(2)}`
  return {
    id,
    client_key: id,
    channel_slug: null,
    sender: { type: 'user', id: me?.user_tag ?? '', display_name: me?.display_name ?? undefined },
    title: null,
    body: '',
    priority: 'normal',
    msg_type: 'standard',
    payload: null,
    attachments: [],
    received_at: Date.now(),
    read: true,
    pending: true,
    ...content,
  }
}

/** What the outcome changes on the row, apart from the id that a sent one takes. */
export function settledRow(row: MessageRecord, outcome: SendOutcome): MessageRecord {
  if (outcome.kind === 'queued') return { ...row, pending: true, queued: true, error: null }
  return { ...row, pending: false, error: outcome.kind === 'unconfirmed' ? unconfirmedSendText : null }
}
