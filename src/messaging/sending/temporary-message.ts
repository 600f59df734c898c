import type { SendMessageResult } from '~/platform/bridge/core'
import type { AppSettings, MessageRecord } from '~/platform/bridge/records'

type Sender = Pick<AppSettings, 'user_tag' | 'display_name'> | null

/** A message of mine as it stands in the list until the server has given it an id. */
export function createTemporaryMessage(content: Partial<MessageRecord>, me: Sender, now = Date.now()): MessageRecord {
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
    received_at: now,
    read: true,
    pending: true,
    ...content,
  }
}

export const unconfirmedSendText = '전송 결과를 확인하지 못했습니다 — 대화를 다시 열면 반영 여부가 확인됩니다'

export type SendOutcome = { kind: 'sent'; id: string } | { kind: 'queued'; waiting: number } | { kind: 'unconfirmed' }

/** An answer without an id and without `queued` leaves it open whether the message arrived. */
export function sendOutcome(answer: SendMessageResult | null | undefined): SendOutcome {
  if (answer?.notification_id) return { kind: 'sent', id: answer.notification_id }
  if (answer?.queued) return { kind: 'queued', waiting: answer.queued_count ?? 0 }
  return { kind: 'unconfirmed' }
}

/** What the outcome changes on the row, apart from the id that a sent one takes. */
export function settledRow(row: MessageRecord, outcome: SendOutcome): MessageRecord {
  if (outcome.kind === 'queued') return { ...row, pending: true, queued: true, error: null }
  return { ...row, pending: false, error: outcome.kind === 'unconfirmed' ? unconfirmedSendText : null }
}
