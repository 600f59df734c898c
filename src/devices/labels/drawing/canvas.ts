import { toBase64 } from '~/foundation/files/base64'

export type LabelCanvas = OffscreenCanvas | HTMLCanvasElement
export type LabelSurface = OffscreenCanvasRenderingContext2D | CanvasRenderingContext2D

/** Off the page where the platform can draw there. */
export function makeCanvas(width: number, height: number): LabelCanvas {
  if ('OffscreenCanvas' in globalThis) return new OffscreenCanvas(width, height)
  return Object.assign(document.createElement('canvas'), { width, height })
}

/** Always one whose pixels are read back: the others may smooth edges differently, and the preview is to show what is printed. */
export function surfaceOf(canvas: LabelCanvas): LabelSurface {
  const surface: LabelSurface | null =
    'convertToBlob' in canvas
      ? canvas.getContext('2d', { willReadFrequently: true })
      : canvas.getContext('2d', { willReadFrequently: true })
  if (!surface) throw new Error('이 화면에서는 라벨을 그릴 수 없습니다')
  return surface
}

export const blobToDataUrl = async (blob: Blob): Promise<string> => `data:${blob.type};base64,${await toBase64(blob)}`

export async function canvasToDataUrl(canvas: LabelCanvas): Promise<string> {
  return 'convertToBlob' in canvas ? blobToDataUrl(await canvas.convertToBlob()) : canvas.toDataURL('image/png')
}

export async function loadLabelImage(address: string): Promise<HTMLImageElement> {
  const image = new Image()
  image.src = address
  try {
    await image.decode()
  } catch {
    throw new Error('이미지를 불러올 수 없습니다')
  }
  return image
}
