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

export const cutOffText = '업로드가 끝나지 않았습니다. 다시 첨부해 주세요.'

/**
 * The chips for files that another window, or this one before it was loaded anew, has brought along. One without an outcome
 * is being uploaded there, or was cut off.
 */
export const restoredAttachments = (kept: unknown): ComposerAttachment[] =>
  readKept(kept).map((attachment) => ({
    ...attachment,
    uploading: !attachment.uploaded && attachment.error === undefined,
    error: attachment.uploaded ? undefined : attachment.error,
    previewUrl: isImage(attachment.mime) ? resolveServerMediaUrl(attachment.uploaded?.url) : undefined,
  }))
