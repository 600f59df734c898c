import type { AttachmentRecord } from '~/platform/bridge/records'
import { type Fields, isFields } from '../request-fields'

/** The attachments of a message that somebody sends: what the upload answered, sent back unchanged. */
export function readAttachments(value: unknown): AttachmentRecord[] {
  return Array.isArray(value) ? value.filter(isFields).filter(isAttachment) : []
}

function isAttachment(fields: Fields): fields is Fields & AttachmentRecord {
  return (
    typeof fields.url === 'string' && typeof fields.name === 'string' && typeof fields.mime === 'string' && typeof fields.size === 'number'
  )
}
