import type { ReadSyncEvent, Unsubscribe } from '~/platform/bridge/events'
import { fieldsOf } from '~/platform/bridge/json-fields'
import type { AnnotationShape, MessageRecord } from '~/platform/bridge/records'

/** What a deletion leaves of a message: nothing that it said. */
export function afterDeletion(message: MessageRecord, deletedAt: string): MessageRecord {
  return { ...message, body: '', title: null, attachments: [], deleted_at: deletedAt, pinned_at: null, pinned_by: null }
}

/** A deleted message stays deleted, whatever else is still on its way. */
export function afterEdit(message: MessageRecord, body: string, editedAt: string | null): MessageRecord {
  return message.deleted_at ? message : { ...message, body, edited_at: editedAt }
}

export function afterAnnotating(message: MessageRecord, place: number, annotations: AnnotationShape[]): MessageRecord {
  return { ...message, attachments: message.attachments.map((one, index) => (index === place ? { ...one, annotations } : one)) }
}

function withCardFields(message: MessageRecord, key: string, fields: object): MessageRecord {
  const card = message.payload?.[key]
  return card ? { ...message, payload: { ...message.payload, [key]: { ...fieldsOf(card), ...fields } } } : message
}

export const afterScreenShare = (message: MessageRecord, endedAt: string) =>
  withCardFields(message, 'screen_share', { status: 'ended', ended_at: endedAt })

export const hasMailCard = (message: MessageRecord, cardId: string) => fieldsOf(message.payload?.mail_card).card_id === cardId

export const afterMailSummary = (message: MessageRecord, summary: string | null, status: string) =>
  withCardFields(message, 'mail_card', { summary, summary_status: status })

export type ReplyFields = Pick<MessageRecord, 'reply_count' | 'last_reply_at' | 'last_reply_by'>

export interface ParentReplyChange {
  reply_count_delta?: number
  last_reply_at?: string | null
  last_reply_by?: MessageRecord['last_reply_by']
}

/** A row whose last reply is not older than the new one came with a page that has counted it already. */
export function afterReplyChange<Row extends ReplyFields>(row: Row, change: ParentReplyChange): Row {
  const { reply_count_delta: delta = 0, last_reply_at = row.last_reply_at ?? null, last_reply_by = row.last_reply_by } = change
  if (delta > 0 && Date.parse(change.last_reply_at ?? '') <= Date.parse(row.last_reply_at ?? '')) return row
  return { ...row, reply_count: Math.max(0, (row.reply_count ?? 0) + delta), last_reply_at, last_reply_by }
}

/** Which messages an event of this or another window or device says are read. */
export function isReadBy(event: ReadSyncEvent): (message: MessageRecord) => boolean {
  if (event.notification_ids?.length) {
    const ids = new Set(event.notification_ids)
    return (message) => ids.has(message.id)
  }
  if (event.notification_id) return (message) => message.id === event.notification_id
  // Without a channel the event means the whole direct inbox.
  return (message) => (message.channel_slug || null) === (event.channel || null)
}

/** To be applied to every message of a list; it answers those that it is not about as they are. */
export type MessageChange = (message: MessageRecord) => MessageRecord

/** Tells of everything that happens to messages after they were posted, for lists that are kept outside the app store. */
export function followMessageChanges(onChange: (change: MessageChange) => void): Unsubscribe {
  const change = (id: string, changed: MessageChange) => onChange((message) => (message.id === id ? changed(message) : message))
  const on = <Event extends { notification_id: string }>(changed: (message: MessageRecord, event: Event) => MessageRecord) => {
    return (event: Event) => change(event.notification_id, (message) => changed(message, event))
  }
  const subscriptions = [
    api.onMessageDeleted?.(on((message, { deleted_at }) => afterDeletion(message, deleted_at))),
    api.onMessageEdited?.(on((message, { body, edited_at }) => afterEdit(message, body, edited_at))),
    api.onMessagePinned?.(on((message, { pinned_at, pinned_by }) => ({ ...message, pinned_at, pinned_by }))),
    api.onMessageUnpinned?.(on((message) => ({ ...message, pinned_at: null, pinned_by: null }))),
    api.onMessageReacted?.(on((message, { reactions }) => ({ ...message, reactions }))),
    api.onMessageScreenShareEnded?.(on((message, { ended_at }) => afterScreenShare(message, ended_at))),
    api.onAttachmentAnnotationsUpdated?.(
      on((message, event) => afterAnnotating(message, event.attachment_index, event.attachment?.annotations ?? [])),
    ),
    api.onMessageUpdate?.(on((message, event) => afterReplyChange(message, replyChangeOf(event)))),
    api.onMailCardSummarized?.(({ card_id, summary, summary_status }) =>
      onChange((message) => (hasMailCard(message, card_id) ? afterMailSummary(message, summary, summary_status) : message)),
    ),
    api.onThreadSubscription?.(({ parent_id, parent_deleted, parent_deleted_at }) => {
      if (parent_deleted) change(parent_id, (message) => afterDeletion(message, parent_deleted_at ?? new Date().toISOString()))
    }),
  ]
  return () => {
    for (const unsubscribe of subscriptions) unsubscribe?.()
  }
}

/** For a row null is a new value; in an event it means that nothing is known. */
export function replyChangeOf({ reply_count_delta, last_reply_at, last_reply_by }: ParentReplyChange): ParentReplyChange {
  return { reply_count_delta, last_reply_at: last_reply_at ?? undefined, last_reply_by: last_reply_by ?? undefined }
}
