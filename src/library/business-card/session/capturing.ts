/*
 * Takes in card photos from files, the clipboard or a phone upload. A single file or a pasted
 * image opens in the editor and is not stored yet, while several files and phone uploads are
 * stored at once as unrecognised cards to be read later. The exported operations that take a
 * session tell the user of failures through it.
 */
import { toBase64 } from '~/foundation/files/base64'
import { sameUserGuard } from '~/foundation/store/user-change'
import { errorMessage } from '~/platform/bridge/errors'
import { loadCapturedImage } from '../image/card-image'
import { detectCardCorners } from '../image/corners'
import { type UploadedPhoto, unrecognisedCardOf } from '../storage/card'
import { storeCard } from '../storage/shared-cards'
import type { CardSession } from './card-session'

export const isImageType = (type: string): boolean => type.startsWith('image/')

export async function uploadImage(image: Blob, name: string): Promise<UploadedPhoto> {
  return api.uploadFile({ data: await image.arrayBuffer(), name, mime: image.type || 'image/png' })
}

async function openImageInEditor(session: CardSession, image: Blob): Promise<void> {
  // Both must succeed before the editor is shown, so a photo that cannot be decoded leaves no
  // half-filled editor behind.
  const [img, pngBase64] = await Promise.all([loadCapturedImage(image), toBase64(image)])
  // Without `existing`, the editor counts as a new capture. Text and fields start empty because
  // nothing has been read yet.
  session.showEditor({
    img,
    pngBase64,
    quad: detectCardCorners(img),
    croppedDataUrl: null,
    ocrProgress: null,
    rawText: '',
    fields: {},
  })
}

/** A single photo goes to the editor, and nothing is stored until that saves. */
export const captureImage = (session: CardSession, image: Blob): Promise<void> =>
  openImageInEditor(session, image).catch((failure) => {
    session.context.log.warn('이미지 열기 실패', errorMessage(failure))
    session.context.notify('이미지를 읽을 수 없습니다', 'error')
  })

async function registerBatch({ context, setState, refreshCards }: CardSession, images: File[]): Promise<void> {
  // Taken before the first await, so that it stands for the user who started the batch.
  const isSameUser = sameUserGuard()
  const total = images.length
  let failed = 0
  for (const [place, image] of images.entries()) {
    // Asked again before each photo, so that the remaining ones are not started for another user.
    if (!isSameUser()) return
    // `done` counts the photos already tried, failed ones included: three images show 0, 1 and 2
    // of 3, and then the progress disappears.
    setState({ batch: { done: place, total } })
    try {
      // One photo at a time, and the card is stored only after its upload succeeded. The place in
      // the fallback name keeps two unnamed photos of the same millisecond apart.
      await storeCard(context, unrecognisedCardOf(await uploadImage(image, image.name || `card-${Date.now()}-${place}.png`)))
    } catch {
      // One failure does not stop the rest. With 2 of 5 failed, the notice speaks of 3 stored and
      // 2 failed.
      failed += 1
    }
  }
  setState({ batch: null })
  await refreshCards()
  if (failed > 0) context.notify(`${total - failed}개 등록 · ${failed}개 실패`, 'warn')
  else context.notify(`${total}개 연락처 등록됨 — ‘편집’에서 ‘텍스트 추출’을 누르세요`, 'success')
}

export async function registerCardImages(session: CardSession, files: File[]): Promise<void> {
  // Other files are dropped without a notice as long as there is at least one image among them.
  const images = files.filter(({ type }) => isImageType(type))
  const [first] = images
  if (!first) session.context.notify('이미지 파일이 없습니다', 'warn')
  else if (images.length === 1) await captureImage(session, first)
  else await registerBatch(session, images)
}

export async function registerPhoneUpload(session: CardSession, photo: UploadedPhoto): Promise<void> {
  try {
    await storeCard(session.context, unrecognisedCardOf(photo))
    await session.refreshCards()
  } catch (failure) {
    session.reportFailure('모바일 업로드 처리 실패: ', failure)
  }
}

export async function pasteImageFromClipboard(session: CardSession): Promise<void> {
  try {
    for (const item of await navigator.clipboard.read()) {
      const type = item.types.find(isImageType)
      // The first item that offers an image wins. `return await` keeps a failure to open it inside
      // this try, so it is reported as a failed paste; that is also why `captureImage`, which
      // catches errors itself, is not used.
      if (type) return await openImageInEditor(session, await item.getType(type))
    }
    session.context.notify('클립보드에 이미지 없음', 'warn')
  } catch (failure) {
    session.reportFailure('붙여넣기 실패: ', failure)
  }
}
