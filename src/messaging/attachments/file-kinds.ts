import type { AttachmentRecord } from '~/platform/bridge/records'

/** An attachment and where it stands in its message's list, which is how the server and the image window name it. */
export interface PlacedAttachment {
  attachment: AttachmentRecord
  index: number
}

/** Pictures, videos and all other files, each in the order of the list. What `isNotShown` names is among the others, whatever it is. */
export function groupAttachments(
  attachments: AttachmentRecord[],
  isNotShown?: (file: AttachmentRecord) => boolean,
): Record<'pictures' | 'videos' | 'files', PlacedAttachment[]> {
  const placed = attachments.map((attachment, index) => ({ attachment, index }))
  const isPicture = ({ attachment }: PlacedAttachment) => attachment.mime.startsWith('image/') && !isNotShown?.(attachment)
  const isVideo = ({ attachment }: PlacedAttachment) => attachment.mime.startsWith('video/') && !isNotShown?.(attachment)
  return {
    pictures: placed.filter(isPicture),
    videos: placed.filter(isVideo),
    files: placed.filter((item) => !isPicture(item) && !isVideo(item)),
  }
}

const documentNames = new Set('pdf doc docx xls xlsx ppt pptx hwp hwpx odt ods odp rtf csv txt md html htm json xml'.split(' '))
const documentTypes =
  /^(application\/(pdf|msword|vnd\.ms-excel|vnd\.ms-powerpoint|rtf)$|text\/|application\/vnd\.(openxmlformats|oasis))|hwp/

/** Whether the document viewer knows this kind of file, by its name or its media type. */
function isPreviewableDocument(mime: string, name: string): boolean {
  return documentNames.has(name.slice(name.lastIndexOf('.') + 1).toLowerCase()) || documentTypes.test(mime)
}

/** Larger documents are downloaded. */
const previewLimitBytes = 100 * 1024 * 1024

export function canPreview({ mime, name, size }: AttachmentRecord): boolean {
  return size <= previewLimitBytes && isPreviewableDocument(mime, name)
}

/** The key under which the document viewer knows an upload: its path below "/uploads/". */
export function documentViewerKey(address: string): string {
  const path = /^https?:/i.test(address) && URL.canParse(address) ? new URL(address).pathname : address
  return path.replace(/^\/+/, '').replace(/^uploads\//, '')
}
