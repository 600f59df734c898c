import { type Fields, fieldsOf, textOf } from '~/platform/bridge/json-fields'
import type { AttachmentRecord, MessageRecord, MessageSender, Priority } from '~/platform/bridge/records'
import { getIdentity } from '~/platform/session/session-state'

/** The message of a pushed "notification" frame; nothing without an id. */
export function toMessageRecord(notification: unknown): MessageRecord | null {
  const fields = fieldsOf(notification)
  const id = idOf(fields.notification_id)
  if (!id) return null
  const data = fieldsOf(fields.data)
  const sender = senderOf(fields.sender) ?? senderOfData(data)
  const targets = targetsOf(data.target_users)
  return {
    id,
    channel_slug: textOf(fields.channel_slug) ?? null,
    sender,
    attachments: attachmentsOf(data.attachments),
    title: textOf(fields.title) ?? null,
    body: String(fields.message ?? fields.body ?? ''),
    priority: priorityOf(fields.priority),
    msg_type: String(fields.msg_type ?? data.msg_type ?? 'standard'),
    payload: data,
    received_at: receivedAtOf(fields, Date.now()),
    read: isOwn(sender),
    muted: Boolean(fields.muted),
    reply_to_id: idOf(fields.reply_to_id ?? data.reply_to_id) ?? null,
    ...(targets && { target_users: targets }),
  }
}

/**
 * A message as the server's lists carry it (conversation, pinned messages, feed); nothing without an id. What only lists
 * know, such as reactions and reply counts, stays as it is.
 */
export function listMessageRecord(raw: unknown): MessageRecord | null {
  const fields = fieldsOf(raw)
  const id = idOf(fields.id ?? fields.notification_id)
  if (!id) return null
  const payload = fieldsOf(fields.payload ?? fields.data)
  const sender = senderOf(fields.sender) ?? senderOfData(payload)
  const targets = targetsOf(fields.target_users ?? payload.target_users)
  return {
    ...fields,
    id,
    channel_slug: textOf(fields.channel_slug) ?? null,
    sender,
    attachments: attachmentsOf(fields.attachments ?? payload.attachments),
    title: textOf(fields.title) ?? null,
    body: String(fields.body ?? fields.message ?? ''),
    priority: priorityOf(fields.priority),
    msg_type: String(fields.msg_type ?? payload.msg_type ?? 'standard'),
    payload,
    received_at: listTime(fields.received_at) ?? listTime(fields.created_at) ?? Date.now(),
    read: Boolean(fields.read) || isOwn(sender),
    reply_to_id: idOf(fields.reply_to_id ?? payload.reply_to_id) ?? null,
    ...(targets && { target_users: targets }),
  }
}

/** Epoch milliseconds of an ISO text; anything else gives nothing. */
export function parseServerTime(value: unknown): number | null {
  const time = Date.parse(textOf(value) ?? '')
  return Number.isNaN(time) ? null : time
}

export function receivedAtOf(notification: Fields, now: number): number {
  return parseServerTime(notification.created_at) ?? parseServerTime(notification.sent_at) ?? now
}

/** Lists carry either milliseconds or an ISO text. */
const listTime = (value: unknown): number | null => (typeof value === 'number' && value > 0 ? value : parseServerTime(value))

const idOf = (value: unknown): string | undefined => (typeof value === 'number' ? String(value) : textOf(value))

const priorityOf = (value: unknown): Priority => (value === 'low' || value === 'high' ? value : 'normal')

function senderOf(value: unknown): MessageSender | null {
  const { type, id, display_name } = fieldsOf(value)
  if (!type && !id) return null
  return { type: type === 'service' ? 'service' : 'user', id: idOf(id) ?? '', display_name: textOf(display_name) ?? null }
}

const senderOfData = (data: Fields): MessageSender | null =>
  data.sender_type ? senderOf({ type: data.sender_type, id: data.sender_id, display_name: data.sender_display_name }) : null

/** A message this user sent from another device needs no reading. */
function isOwn(sender: MessageSender | null): boolean {
  return sender?.type === 'user' && sender.id !== '' && sender.id === getIdentity()?.user_tag
}

const targetsOf = (value: unknown): string[] | undefined => (Array.isArray(value) ? value.map(String) : undefined)

/** What another client attached reaches us unchecked; rows rely on these four fields. */
function attachmentsOf(value: unknown): AttachmentRecord[] {
  if (!Array.isArray(value)) return []
  return value.map((entry: unknown) => {
    const fields = fieldsOf(entry)
    return {
      ...fields,
      url: textOf(fields.url) ?? '',
      name: textOf(fields.name) ?? '',
      mime: textOf(fields.mime) ?? '',
      size: typeof fields.size === 'number' ? fields.size : 0,
    }
  })
}
