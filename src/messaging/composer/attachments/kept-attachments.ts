import { resolveServerMediaUrl } from '~/foundation/server/media-url'
import { idOf, listOf, optional, recordOf, textOf } from '~/platform/bridge/json-fields'
import { readAttachment } from '~/platform/bridge/readers/messages'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { type ComposerAttachment, describeAttachment, isImage } from './attachment'

const readUploaded = (value: unknown): AttachmentRecord | undefined => (value ? readAttachment(value) : undefined)

const readKept = listOf(recordOf({ id: idOf, name: '', mime: '', size: 0, error: optional(textOf), uploaded: optional(readUploaded) }))

/** What outlives the window: never the file itself, nor the addresses that show it. */
export const keptAttachment = (attachment: ComposerAttachment) => {
  const { id, error, uploaded } = attachment
  return { id, ...describeAttachment(attachment), error, uploaded }
}

/**
 * The chips for files that another window, or this one before it was loaded anew, has brought along. An upload belongs to its
 * window: elsewhere its file is missing until it has arrived.
 */
export const restoredAttachments = (kept: unknown): ComposerAttachment[] =>
  readKept(kept).map((attachment) => ({
    ...attachment,
    uploading: false,
    error: attachment.uploaded ? undefined : (attachment.error ?? '업로드가 끝나지 않았습니다. 기다리거나 다시 첨부해 주세요.'),
    previewUrl: isImage(attachment.mime) ? resolveServerMediaUrl(attachment.uploaded?.url) : undefined,
  }))
