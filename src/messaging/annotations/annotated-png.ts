import { drawAnnotationShape } from '~/foundation/annotations/draw-shape'
import type { AttachmentBytes } from '~/foundation/images-to-pdf/attachment-bytes'
import { decodeImage } from '~/foundation/images-to-pdf/render-image'
import type { AnnotationShape } from '~/platform/bridge/records'

/**
 * The picture with its marks burnt in, at exactly the given size, so that they stay where the editor put them; nothing when
 * that can't be done.
 */
export async function exportAnnotatedPng(
  picture: AttachmentBytes,
  shapes: readonly AnnotationShape[],
  width: number,
  height: number,
): Promise<Uint8Array<ArrayBuffer> | undefined> {
  if (width <= 0 || height <= 0) return
  try {
    const decoded = await decodeImage(picture.data, picture.mime)
    try {
      const canvas = document.createElement('canvas')
      canvas.width = width
      canvas.height = height
      const context = canvas.getContext('2d')
      if (!context) return
      context.drawImage(decoded.picture, 0, 0, width, height)
      for (const shape of shapes) drawAnnotationShape(context, shape)
      const png = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'))
      return png ? new Uint8Array(await png.arrayBuffer()) : undefined
    } finally {
      decoded.release()
    }
  } catch (failure) {
    console.warn('[annotate] export failed', failure)
  }
}

/** "scan.final.jpg" becomes "scan.final-annotated.png". */
export const annotatedFileName = (name: string) => `${name.replace(/\.[^.]*$/, '')}-annotated.png`
