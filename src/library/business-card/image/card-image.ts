import type { Pixels } from './quad'

/** Without credentials, so that its pixels may be read back; a stored image carries the token in its address. */
export function loadCardImage(address: string): Promise<HTMLImageElement> {
  return new Promise((resolve, reject) => {
    const image = Object.assign(new Image(), { crossOrigin: 'anonymous', alt: '' })
    image.onload = () => resolve(image)
    image.onerror = () => reject(new Error('image load failed'))
    image.src = address
  })
}

/** By an object address: a data address of a photo's megabytes takes longer to load than the photo to decode. */
export function loadCapturedImage(bytes: Blob): Promise<HTMLImageElement> {
  const address = URL.createObjectURL(bytes)
  return loadCardImage(address).finally(() => URL.revokeObjectURL(address))
}

export const createCanvas = (width: number, height: number): HTMLCanvasElement =>
  Object.assign(document.createElement('canvas'), { width, height })

/** The image at this size; nothing when the browser gives no drawing context. */
export function pixelsOf(image: HTMLImageElement, width: number, height: number): Pixels | undefined {
  const context = createCanvas(width, height).getContext('2d', { willReadFrequently: true })
  context?.drawImage(image, 0, 0, width, height)
  return context?.getImageData(0, 0, width, height)
}

export async function encodePng(canvas: HTMLCanvasElement, failureText: string): Promise<Blob> {
  const png = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'))
  if (!png) throw new Error(failureText)
  return png
}
