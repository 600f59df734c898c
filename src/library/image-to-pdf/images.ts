/*
 * Turns picked files and pictures handed over from a conversation into entries of one shape, and
 * makes previews and list edits from them. The edits return a new array instead of changing the
 * given one, because the session tells a change by comparing the arrays by identity.
 */
import { toBase64 } from '~/foundation/files/base64'
import { fetchAttachmentBytes } from '~/foundation/images-to-pdf/attachment-bytes'
import { renderImageToJpeg, type SourceImage } from '~/foundation/images-to-pdf/render-image'
import { useAppStore } from '~/foundation/store/app-store'
import { listOf, optional, orElse, type Read, recordOf, recordOrDefaults, textOf } from '~/platform/bridge/json-fields'

export interface PdfImageEntry extends SourceImage {
  id: string
  rotate: number
}

/**
 * Keeps ids apart when several entries are made within the same millisecond.
 */
let counter = 0

function imageEntry(name: string, mime: string, data: SourceImage['data']): PdfImageEntry {
  // A File has an empty type when the browser cannot tell it, hence || and not ??.
  return { id: `img_${Date.now()}_${counter++}`, name: name || 'image', mime: mime || 'image/png', data, rotate: 0 }
}

export async function readImageFile(file: File): Promise<PdfImageEntry> {
  return imageEntry(file.name, file.type, new Uint8Array(await file.arrayBuffer()))
}

/** What the tool is opened with from a conversation. */
export const readHandOver = recordOrDefaults({
  preselected: listOf(recordOf({ url: '', name: '', mime: orElse(textOf, 'image/png') })),
  title: optional(textOf),
})

/** Those that arrive, in their order. */
export async function fetchHandedImages(pictures: Read<typeof readHandOver>['preselected']): Promise<PdfImageEntry[]> {
  const { settings } = useAppStore.getState()
  const entries: PdfImageEntry[] = []
  for (const picture of pictures) {
    // A picture without a url is skipped before any fetch.
    const bytes = picture.url && (await fetchAttachmentBytes(picture, settings?.server_url ?? '', settings?.client_token ?? ''))
    if (bytes) entries.push(imageEntry(picture.name, bytes.mime, bytes.data))
  }
  return entries
}

/** A small copy for the tile, since fifty photos decoded at full size take gigabytes. Empty for a broken picture. */
export async function previewOf(image: PdfImageEntry): Promise<string> {
  try {
    // The preview leaves the turn out, so it stays valid when turnImage changes the angle under
    // the same id.
    const { jpeg } = await renderImageToJpeg({ ...image, rotate: 0 }, { quality: 0.8, maxEdge: 400 })
    return `data:image/jpeg;base64,${await toBase64(new Blob([new Uint8Array(jpeg)]))}`
  } catch {
    return ''
  }
}

/** A place outside the list changes nothing. */
export function moveImage(images: PdfImageEntry[], from: number, to: number): PdfImageEntry[] {
  const moved = images[from]
  // Returning the same array lets the session see that nothing changed and keep its built
  // document.
  if (!moved || to === from || to < 0 || to >= images.length) return images
  // The target is the place in the finished list: moving 0 to 2 in [a, b, c] gives [b, c] and then
  // [b, c, a].
  return images.toSpliced(from, 1).toSpliced(to, 0, moved)
}

export function turnImage(images: PdfImageEntry[], id: string): PdfImageEntry[] {
  // A quarter turn at a time, where 270 + 90 = 360 wraps to 0.
  return images.map((image) => (image.id === id ? { ...image, rotate: (image.rotate + 90) % 360 } : image))
}
