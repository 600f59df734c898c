import { pdfFileName } from '~/foundation/images-to-pdf/pdf-rules'
import type { AttachmentRecord } from '~/platform/bridge/records'

/** "a.png" alone becomes "a.pdf", with two more pictures "a-외2.pdf". */
export function pictureDocumentName(pictures: AttachmentRecord[]): string {
  const first = pictures[0]?.name.replace(/\.[^.]*$/, '') || 'images'
  return pdfFileName(pictures.length > 1 ? `${first}-외${pictures.length - 1}` : first)
}
