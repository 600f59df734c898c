import { type Fields, fieldsOf, textOf } from '~/platform/bridge/json-fields'
import { millisecondsOf, readMessage, readSender } from '~/platform/bridge/readers/messages'
import type { MessageRecord, MessageSender } from '~/platform/bridge/records'
import { getIdentity } from '~/platform/session/session-state'

/** The message of a pushed "notification" frame; nothing without an id. */
export function toMessageRecord(notification: unknown): MessageRecord | null {
  const fields = fieldsOf(notification)
  const { channel_slug, sender, title, priority, msg_type, reply_to_id, data } = fields
  return listMessageRecord({
    ...{ channel_slug, sender, title, priority, msg_type, reply_to_id, data },
    id: fields.notification_id,
    body: fields.message ?? fields.body,
    received_at: receivedAtOf(fields, Date.now()),
    muted: Boolean(fields.muted),
  })
}

/** A message as the server's lists carry it (conversation, pinned messages, feed); nothing without an id. */
export function listMessageRecord(raw: unknown): MessageRecord | null {
  const fields = fieldsOf(raw)
  const payload = fieldsOf(fields.payload ?? fields.data)
  const sender = readSender(fields.sender) ?? senderOfData(payload)
  const message = readMessage({
    ...fields,
    id: fields.id ?? fields.notification_id,
    sender,
    target_users: fields.target_users ?? payload.target_users,
    attachments: fields.attachments ?? payload.attachments,
    body: fields.body ?? fields.message,
    msg_type: fields.msg_type ?? payload.msg_type,
    payload,
    received_at: millisecondsOf(fields.received_at) ?? fields.created_at,
    read: Boolean(fields.read) || isOwn(sender),
    reply_to_id: fields.reply_to_id ?? payload.reply_to_id,
  })
  return message ?? null
}

/** Epoch milliseconds of an ISO text; anything else gives nothing. */
function parseServerTime(value: unknown): number | null {
  const time = Date.parse(textOf(value) ?? '')
  return Number.isNaN(time) ? null : time
}

function receivedAtOf(notification: Fields, now: number): number {
  return parseServerTime(notification.created_at) ?? parseServerTime(notification.sent_at) ?? now
}

const senderOfData = (data: Fields): MessageSender | null =>
  data.sender_type ? readSender({ type: data.sender_type, id: data.sender_id, display_name: data.sender_display_name }) : null

/** A message this user sent from another device needs no reading. */
function isOwn(sender: MessageSender | null): boolean {
  return sender?.type === 'user' && sender.id !== '' && sender.id === getIdentity()?.user_tag
}
