/*
 * Loads the pictures, makes one PDF of them, uploads it and sends a message that carries it,
 * announcing each stage through `onStatus`. The stages run strictly in turn and a failure in one
 * rejects the whole call. If the target channel is the open conversation, a temporary row stands
 * in the store until the outcome of the delivery settles or removes it.
 */
import { deliverMessage } from '~/foundation/conversations/deliver-message'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import { formatUploadSize } from '~/foundation/format/bytes'
import { imagesToPdf, type PdfBuildOptions } from '~/foundation/images-to-pdf/images-to-pdf'
import { pdfSendLimitBytes } from '~/foundation/images-to-pdf/pdf-rules'
import type { SourceImage } from '~/foundation/images-to-pdf/render-image'
import { useAppStore } from '~/foundation/store/app-store'
import { loadBytes } from '~/messaging/attachments/saving'
import { createTemporaryMessage, settledRow } from '~/messaging/sending/temporary-message'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { pictureDocumentName } from './pdf-name'

interface PdfPosting extends Pick<PdfBuildOptions, 'layout' | 'quality' | 'maxEdge'> {
  pictures: AttachmentRecord[]
  /** The slug of the channel it goes to. */
  channel: string
  /** Becomes the message's text. */
  note: string
}

export interface PostedPdf {
  pageCount: number
  /** Pictures that could not be loaded or read. */
  leftOut: number
}

/** Makes one document of the pictures and posts it. Fails with a text for the user. */
export async function postPicturesAsPdf(posting: PdfPosting, onStatus: (text: string) => void): Promise<PostedPdf> {
  // What remains in `pages` is the layout, quality and longest edge, passed to the builder as they
  // came.
  const { pictures, channel, note, ...pages } = posting
  onStatus('이미지 불러오는 중…')
  const images = await loadPictures(pictures)
  if (images.length === 0) throw new Error('이미지를 불러오지 못했습니다')

  onStatus('PDF 생성 중…')
  // Named after all the pictures asked for, even those that did not load: if 'b.png' of three is
  // missing, the name is still "a-외2.pdf".
  const name = pictureDocumentName(pictures)
  const { bytes, pageCount, size } = await imagesToPdf(images, { ...pages, title: name, createdAt: new Date() })
  // Only the finished document has a known size, so this comes after the build, but before
  // anything is uploaded. Exactly the limit still passes.
  if (size > pdfSendLimitBytes) {
    throw new Error(`PDF 가 너무 큽니다 (${formatUploadSize(size)}). '경량' 품질로 다시 시도하세요`)
  }

  onStatus('채널에 등록 중…')
  const { url, name: storedName, mime, size: storedSize } = await api.uploadFile({ data: bytes, name, mime: 'application/pdf' })
  await send(channel, note.trim() || `${pageCount}개 이미지 PDF`, { url, name: storedName, mime, size: storedSize })
  // Covers both pictures that did not load and those the builder skipped, on the basis of one page
  // for each picture.
  return { pageCount, leftOut: pictures.length - pageCount }
}

async function loadPictures(pictures: AttachmentRecord[]): Promise<SourceImage[]> {
  const images: SourceImage[] = []
  // Loaded one after another, which keeps the order of the pages; a picture without bytes is
  // passed over instead of failing the rest.
  for (const picture of pictures) {
    const bytes = await loadBytes(picture)
    if (bytes) images.push({ ...bytes, name: picture.name })
  }
  return images
}

/** In the open conversation the message shows at once. A queued one counts as sent; an answer that confirms nothing does not. */
async function send(channel: string, body: string, attachment: AttachmentRecord): Promise<void> {
  const { currentChannel, settings, upsertMessage, swapMessageId, removeMessage } = useAppStore.getState()
  const row = createTemporaryMessage({ channel_slug: channel, body, attachments: [attachment] }, settings)
  // Decided once, before the delivery: if the user moves to another conversation meanwhile, the
  // row that was added is still the one settled or removed.
  const isShown = currentChannel === channel
  if (isShown) upsertMessage(row)
  try {
    const outcome = await deliverMessage({ channel, body, attachments: [attachment] })
    // Thrown inside the `try`, so the `catch` below takes the temporary row away just as for a
    // refused delivery.
    if (outcome.kind === 'unconfirmed') throw new Error(unconfirmedSendText)
    if (!isShown) return
    if (outcome.kind === 'sent') swapMessageId(row.id, outcome.id)
    else upsertMessage(settledRow(row, outcome))
  } catch (failure) {
    if (isShown) removeMessage(row.id)
    throw failure
  }
}
