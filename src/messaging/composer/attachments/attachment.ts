import type { AttachmentRecord } from '~/platform/bridge/records'

export const maxAttachments = 6
export const maxAttachmentBytes = 600 * 1024 ** 2

/** A file on its way into the message, shown as a chip. */
export interface ComposerAttachment {
  /** Tells the chips of one composer apart. */
  id: string
  /** The local file; absent for a file that came from the phone, which has `name`, `mime` and `size` instead. */
  file?: File
  name?: string
  mime?: string
  size?: number
  /** Images only. */
  previewUrl?: string
  uploading: boolean
  /** Ends its upload. */
  removal?: AbortController
  /** From 0 to 1, once the first report has come. */
  progress?: number
  /** Why it cannot be sent. Nothing is sent until the chip is removed. */
  error?: string
  uploaded?: AttachmentRecord
}

export function createAttachmentId(): string {
  return `att_${Math.random().toString(36).slice(2)}`
}

export function isImage(mime: string): boolean {
  return mime.startsWith('image/')
}

export function describeAttachment({ file, uploaded, name, mime, size }: ComposerAttachment): { name: string; mime: string; size: number } {
  if (file) return { name: file.name, mime: file.type, size: file.size }
  return uploaded ?? { name: name ?? '', mime: mime ?? '', size: size ?? 0 }
}

/** The records of the chips that can be sent, in the order they are shown. */
export function uploadedRecords(attachments: readonly ComposerAttachment[]): AttachmentRecord[] {
  return attachments.flatMap(({ uploaded }) => uploaded ?? [])
}

/** A message waits until every chip is ready to go with it. */
export function blocksSending(attachments: readonly ComposerAttachment[]): boolean {
  return attachments.some(({ uploading, error }) => uploading || error !== undefined)
}
