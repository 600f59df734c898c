import type { MailAttachmentPart } from '~/platform/bridge/tool-records/mail'
import { fileNamePart } from '../frame/file-name'
import type { InlineImageReference } from '../frame/images'

// SVG is left out: it can carry script.
const imageType = /^image\/(png|jpe?g|gif|webp|bmp|tiff?|x-icon|vnd\.microsoft\.icon)$/i
const imageName = /\.(png|jpe?g|gif|webp|bmp|tiff?|ico)$/i

export const isImageAttachment = ({ mime, filename }: MailAttachmentPart) => imageType.test(mime) || imageName.test(filename)

/** A nameless inline part is a picture of the body. */
export const isListedAttachment = ({ disposition, filename }: MailAttachmentPart) => disposition !== 'inline' || filename !== ''

const normaliseContentId = (id: string) => id.replace(/^<|>$/g, '').trim().toLowerCase()
const normaliseAttachmentName = (name: string) => fileNamePart(name.trim()).trim().toLowerCase()

/** Mail programs refer to an embedded picture by its content id, by its file name, or by a content id that is the file name. */
export function findInlineImagePart(
  parts: readonly MailAttachmentPart[],
  { cid, name }: InlineImageReference,
): MailAttachmentPart | undefined {
  const fetchable = parts.filter((part) => part.partId)
  const contentId = normaliseContentId(cid ?? '')
  const byContentId = contentId ? fetchable.find((part) => normaliseContentId(part.contentId) === contentId) : undefined
  if (byContentId || !name) return byContentId
  const named = (wanted: string) => (wanted ? fetchable.find((part) => normaliseAttachmentName(part.filename) === wanted) : undefined)
  return named(normaliseAttachmentName(name)) ?? named(contentId)
}
