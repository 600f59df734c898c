/*
 * Opens a card's photo in an editor, reads the contact fields from the area inside its quad, and
 * saves the result. The editor state lives outside these functions and is found by its `img`, so a
 * result that arrives late goes to the editor it was started for. Opening and auto-cropping check
 * after their waits that the card is still wanted. A save first uploads a new cut-out if the quad
 * calls for one, then stores a new record or just the changes to an existing one.
 */
import { fromBase64 } from '~/foundation/files/base64'
import { renderImageToJpeg } from '~/foundation/images-to-pdf/render-image'
import { resolveServerMediaUrl } from '~/foundation/server/media-url'
import { parseContactText } from '../../contact-text/free-text'
import type { ParsedContact } from '../../contact-text/parsed-contact'
import { encodePng, loadCardImage } from '../image/card-image'
import { detectCardCornersOnServer, recognizeCardText } from '../image/card-services'
import { type CardQuad, wholeImageQuad } from '../image/quad'
import { warpQuad } from '../image/warp'
import { type BusinessCard, type CardRecord, cardRecordOf, withContactFields } from '../storage/card'
import { ensureSchema } from '../storage/card-table'
import { storeCard, storeCardChanges } from '../storage/shared-cards'
import { uploadImage } from './capturing'
import { type CardEditorState, type CardSession, useCardEditors } from './card-session'

const photoUrlOf = (card: BusinessCard) => card.original_image_url ?? card.image_url
const addressOf = (url: string) => resolveServerMediaUrl(url) ?? ''

const editorOf = (card: BusinessCard, img: HTMLImageElement, quad: CardQuad): CardEditorState => ({
  img,
  pngBase64: '',
  quad,
  croppedDataUrl: null,
  ocrProgress: null,
  rawText: card.raw_ocr_text ?? '',
  fields: {},
  originalUrl: photoUrlOf(card),
  existing: card,
})

/** Not when the user has turned to another card, or begun to edit, while the photo was on its way. */
function isAwaited({ getState }: CardSession, card: BusinessCard): boolean {
  const { selected, openPhoto } = getState()
  return selected?.id === card.id && !openPhoto
}

/** The editor that was left without a save or "취소", unless the card has another picture by now. */
const leftEditorOf = ({ id, image_url }: BusinessCard) =>
  useCardEditors.getState().list.find(({ existing }) => existing?.id === id && existing.image_url === image_url)

/** The quad is not stored, so an edit begins with the whole photo, and the card's picture stays while nobody moves a corner. */
export async function openCardEditor(session: CardSession, card: BusinessCard): Promise<void> {
  // A card without a picture has nothing to cut or read, so it is edited in the text dialog
  // instead.
  if (!card.image_url) return session.setState({ textDialog: { kind: 'edit', card } })
  const left = leftEditorOf(card)
  if (left) return session.showEditor(left)
  try {
    const img = await loadCardImage(addressOf(photoUrlOf(card)))
    if (!isAwaited(session, card)) return
    const quad = wholeImageQuad(img.naturalWidth, img.naturalHeight)
    // `keptQuad` is the same object as `quad`. `storeEdited` compares the two by identity, so an
    // unmoved quad means that the stored picture is kept and nothing is uploaded.
    session.showEditor({ ...editorOf(card, img, quad), keptQuad: quad, croppedDataUrl: addressOf(card.image_url) })
  } catch (failure) {
    session.reportFailure('이미지 로드 실패: ', failure)
  }
}

/** A phone stores an upright photo lying, with a note to turn it. The server measures the pixels as they lie. */
async function fetchAsShown(address: string): Promise<Blob> {
  const photo = await (await fetch(address)).blob()
  const source = { data: new Uint8Array(await photo.arrayBuffer()), mime: photo.type, name: '' }
  // There is no limit on the edge, because the quad measured on this copy is laid over the
  // full-size image that `autoCropCard` loads from the same address.
  const { jpeg } = await renderImageToJpeg(source, { quality: 0.9, maxEdge: Number.POSITIVE_INFINITY })
  return new Blob([new Uint8Array(jpeg)], { type: 'image/jpeg' })
}

export async function autoCropCard(session: CardSession, card: BusinessCard): Promise<void> {
  const { notify } = session.context
  notify('명함 영역 자동 감지 중…', 'info')
  try {
    const address = addressOf(photoUrlOf(card))
    const { quad, detected } = await detectCardCornersOnServer(await fetchAsShown(address))
    const img = await loadCardImage(address)
    if (!isAwaited(session, card)) return
    // No `keptQuad` is given here, so a save uploads the cut-out even if the detected corners are
    // accepted as they are.
    session.showEditor(editorOf(card, img, quad))
    notify(detected ? '명함 영역 감지됨 — 4 모서리 확인 후 저장' : '자동 감지 실패 — 4 모서리 수동 조정 후 저장', 'info')
  } catch (failure) {
    session.reportFailure('자동 크롭 실패: ', failure)
  }
}

/** The fields that a text changes: those it holds, and those that an earlier reading had filled. What somebody typed beside them stays. */
export function recognisedFields(fields: ParsedContact, rawText: string, earlierText: string): ParsedContact {
  // A field counts as filled by the earlier reading only while it still holds exactly that value.
  // Once somebody has corrected it, it no longer matches and isn't blanked.
  const earlier = Object.entries(parseContactText(earlierText)).filter(([field, value]) => Reflect.get(fields, field) === value)
  // The new text is spread last, so a field found in both readings gets its new value, and the
  // blank remains only where the new text has nothing for it.
  return { ...Object.fromEntries(earlier.map(([field]) => [field, ''])), ...parseContactText(rawText) }
}

export async function runCardOcr(
  { openEditor, changeEditor, reportFailure }: CardSession,
  fields: ParsedContact,
  takeFields: (recognised: ParsedContact, editor: CardEditorState) => void,
): Promise<void> {
  const editor = openEditor()
  if (!editor) return
  const { img, quad } = editor
  try {
    // The same 8:5 shape as the 1200 by 750 cut-out of a save, only smaller.
    const cutOut = warpQuad(img, quad, 1000, 625)
    changeEditor(img, { croppedDataUrl: cutOut.toDataURL('image/png'), ocrProgress: { status: 'starting', progress: 0 } })
    const rawText = await recognizeCardText(cutOut, (ocrProgress) => changeEditor(img, { ocrProgress }))
    changeEditor(img, { rawText, ocrProgress: null })
    // Looked up again, since the editor may have changed or gone during the recognition. If it is
    // gone, the fields are dropped.
    const open = useCardEditors.getState().list.find((other) => other.img === img)
    // `editor` was taken before the reading began, so its `rawText` stands for the earlier text.
    // This relies on `changeEditor` replacing the state and not altering that object.
    if (open) takeFields(recognisedFields(fields, rawText, editor.rawText), open)
  } catch (failure) {
    reportFailure('OCR 실패: ', failure)
    // Without this the editor would keep the last progress it was given, as if the reading were
    // still running.
    changeEditor(img, { ocrProgress: null })
  }
}

async function uploadCapture(pngBase64: string): Promise<string | null> {
  if (!pngBase64) return null
  return (await uploadImage(new Blob([fromBase64(pngBase64)]), `card-original-${Date.now()}.png`)).url
}

type Picture = Pick<CardRecord, 'image_url' | 'image_width' | 'image_height' | 'original_image_url'>

async function uploadedPictureOf({ img, quad, pngBase64, originalUrl }: CardEditorState): Promise<Picture> {
  // A photo that already has an address is not uploaded again; only a fresh capture is.
  const original_image_url = originalUrl ?? (await uploadCapture(pngBase64))
  const cutOut = warpQuad(img, quad, 1200, 750)
  const { url, width, height } = await uploadImage(await encodePng(cutOut, '이미지 변환 실패'), `card-${Date.now()}.png`)
  // The size comes from the upload's answer, and from the cut-out itself where the answer has
  // none.
  return { image_url: url, image_width: width ?? cutOut.width, image_height: height ?? cutOut.height, original_image_url }
}

async function storeEdited({ context }: CardSession, editor: CardEditorState, fields: ParsedContact, opened: ParsedContact): Promise<void> {
  const { existing, quad, keptQuad, rawText } = editor
  // With an empty object the spreads below leave the picture fields of the existing card as they
  // were.
  const picture = quad === keptQuad ? {} : await uploadedPictureOf(editor)
  const raw_ocr_text = rawText || null
  if (!existing) await storeCard(context, cardRecordOf({ ...fields, ...picture, raw_ocr_text }))
  else {
    const edited = cardRecordOf({ ...withContactFields(existing, fields), ...picture, raw_ocr_text })
    // The base is the stored card with the contact fields as the form opened them. If the title
    // was "과장" then and still is, it doesn't count as a change, and a colleague's newer title
    // stays.
    await storeCardChanges(context, withContactFields(existing, opened), edited)
  }
}

/** Answers whether it was saved. Of a stored card, only what differs from `opened` is. */
export async function saveEditedCard(session: CardSession, fields: ParsedContact, opened: ParsedContact = {}): Promise<boolean> {
  const { context, getState, setState } = session
  const editor = session.openEditor()
  // This return comes before the `try`, so a call refused because of a running save doesn't reach
  // `finally` and clear that save's `busy`.
  if (!editor || getState().busy) return false
  setState({ busy: true })
  try {
    await ensureSchema(context)
    await storeEdited(session, editor, fields, opened)
    await session.refreshCards()
    // Reached only when both storing and refreshing went through; a failure in either skips this,
    // and the editor isn't ended.
    session.endEditor(editor, false)
    session.saveFailures.takeBack(editor.img)
    context.notify('연락처 저장됨', 'success')
    return true
  } catch (failure) {
    session.saveFailures.add(editor.img, session.reportFailure('저장 실패: ', failure))
    return false
  } finally {
    setState({ busy: false })
  }
}
