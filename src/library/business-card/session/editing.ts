import { fromBase64 } from '~/foundation/files/base64'
import { resolveServerMediaUrl } from '~/foundation/server/media-url'
import { parseContactText } from '../../contact-text/free-text'
import { encodePng, loadCardImage } from '../image/card-image'
import { detectCardCornersOnServer, recognizeCardText } from '../image/card-services'
import { type CardQuad, wholeImageQuad } from '../image/quad'
import { warpQuad } from '../image/warp'
import { type BusinessCard, type CardRecord, cardRecordOf, contactFieldsOf } from '../storage/card'
import { ensureSchema } from '../storage/card-table'
import { storeCard } from '../storage/shared-cards'
import { uploadImage } from './capturing'
import type { CardEditorState, CardSession } from './card-session'

const photoUrlOf = (card: BusinessCard) => card.original_image_url ?? card.image_url
const photoAddressOf = (card: BusinessCard) => resolveServerMediaUrl(photoUrlOf(card)) ?? ''

const editorOf = (card: BusinessCard, img: HTMLImageElement, quad: CardQuad, croppedDataUrl: string | null): CardEditorState => ({
  img,
  pngBase64: '',
  quad,
  croppedDataUrl,
  ocrProgress: null,
  rawText: card.raw_ocr_text ?? '',
  fields: contactFieldsOf(card),
  originalUrl: photoUrlOf(card),
  existingId: card.id,
  existingKey: card.shared_key ?? undefined,
})

/** Not when the user has turned to another card, or begun to edit, while the photo was on its way. */
function isAwaited({ getState }: CardSession, card: BusinessCard): boolean {
  const { selected, editor } = getState()
  return selected?.id === card.id && !editor
}

/** The quad is not stored, so an edit begins with the whole photo. */
export async function openCardEditor(session: CardSession, card: BusinessCard): Promise<void> {
  if (!card.image_url) return session.setState({ textDialog: { kind: 'edit', card } })
  try {
    const img = await loadCardImage(photoAddressOf(card))
    if (!isAwaited(session, card)) return
    session.setState({ editor: editorOf(card, img, wholeImageQuad(img.naturalWidth, img.naturalHeight), img.src) })
  } catch (failure) {
    session.reportFailure('이미지 로드 실패: ', failure)
  }
}

export async function autoCropCard(session: CardSession, card: BusinessCard): Promise<void> {
  const { notify } = session.context
  notify('명함 영역 자동 감지 중…', 'info')
  try {
    const address = photoAddressOf(card)
    const { quad, detected } = await detectCardCornersOnServer(await (await fetch(address)).blob())
    const img = await loadCardImage(address)
    if (!isAwaited(session, card)) return
    session.setState({ editor: editorOf(card, img, quad, null) })
    notify(detected ? '명함 영역 감지됨 — 4 모서리 확인 후 저장' : '자동 감지 실패 — 4 모서리 수동 조정 후 저장', 'info')
  } catch (failure) {
    session.reportFailure('자동 크롭 실패: ', failure)
  }
}

/** What is recognised replaces every field, also those that were typed. */
export async function runCardOcr({ getState, changeEditor, reportFailure }: CardSession): Promise<void> {
  const { editor } = getState()
  if (!editor) return
  const { img, quad } = editor
  try {
    const cutOut = warpQuad(img, quad, 1000, 625)
    changeEditor(img, { croppedDataUrl: cutOut.toDataURL('image/png'), ocrProgress: { status: 'starting', progress: 0 } })
    const rawText = await recognizeCardText(cutOut, (ocrProgress) => changeEditor(img, { ocrProgress }))
    changeEditor(img, { rawText, fields: parseContactText(rawText), ocrProgress: null })
  } catch (failure) {
    reportFailure('OCR 실패: ', failure)
    changeEditor(img, { ocrProgress: null })
  }
}

async function uploadCapture(pngBase64: string): Promise<string | null> {
  if (!pngBase64) return null
  return (await uploadImage(new Blob([fromBase64(pngBase64)]), `card-original-${Date.now()}.png`)).url
}

async function uploadedRecordOf({ img, quad, fields, rawText, pngBase64, originalUrl, existingKey }: CardEditorState): Promise<CardRecord> {
  const original_image_url = originalUrl ?? (await uploadCapture(pngBase64))
  const cutOut = warpQuad(img, quad, 1200, 750)
  const { url, width, height } = await uploadImage(await encodePng(cutOut, '이미지 변환 실패'), `card-${Date.now()}.png`)
  return cardRecordOf({
    ...fields,
    shared_key: existingKey,
    image_url: url,
    image_width: width ?? cutOut.width,
    image_height: height ?? cutOut.height,
    original_image_url,
    raw_ocr_text: rawText,
  })
}

export async function saveEditedCard({ context, getState, setState, refreshCards, reportFailure }: CardSession): Promise<void> {
  const { editor, busy } = getState()
  if (!editor || busy) return
  setState({ busy: true })
  try {
    await ensureSchema(context)
    await storeCard(context, await uploadedRecordOf(editor))
    await refreshCards()
    // Another photo may have been pasted meanwhile.
    if (getState().editor?.img === editor.img) setState({ editor: null, showsDetail: false })
    context.notify('연락처 저장됨', 'success')
  } catch (failure) {
    reportFailure('저장 실패: ', failure)
  } finally {
    setState({ busy: false })
  }
}
