import type { LocalEvents } from '~/platform/bridge/events'
import type { MessageRecord } from '~/platform/bridge/records'

/** What a deletion leaves of a message: nothing that it said. */
export function afterDeletion(message: MessageRecord, { deleted_at }: LocalEvents['message:deleted']): MessageRecord {
  return { ...message, body: '', title: null, attachments: [], deleted_at }
}

/** A deleted message stays deleted, whatever else is still on its way. */
export function afterEdit(message: MessageRecord, { body, edited_at }: LocalEvents['message:edited']): MessageRecord {
  return message.deleted_at ? message : { ...message, body, edited_at }
}
