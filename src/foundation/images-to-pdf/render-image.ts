/*
 * Turns a picture file into a JPEG page. `renderImageToJpeg` decodes the bytes, works out the
 * scaled size, draws the picture turned on a canvas and encodes that. Decoding tries the bitmap
 * decoder first and an image element second, and both give a `DecodedImage` whose `release` must
 * be called once drawing is over. Failures are thrown, so the caller decides whether to skip the
 * picture.
 */
import type { JpegPage } from '~/foundation/pdf/pdf-writer'

export interface SourceImage {
  /** The picture's file as it is. */
  data: Uint8Array<ArrayBuffer>
  /** "image/png" when empty. */
  mime: string
  name: string
  /** Quarter turns clockwise, in degrees. */
  rotate?: number
}

interface DecodedImage {
  picture: CanvasImageSource
  width: number
  height: number
  /** Gives the memory back. */
  release(): void
}

/** For what the bitmap decoder refuses, such as SVG. */
async function loadImageElement(file: Blob): Promise<DecodedImage> {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    await image.decode()
  } catch {
    throw new Error('이미지 디코드 실패')
  } finally {
    // The object URL keeps the blob alive until it is revoked, so this runs whether decoding
    // worked or not.
    URL.revokeObjectURL(image.src)
  }
  // An element has nothing to close; the empty `release` lets callers treat both kinds alike.
  return { picture: image, width: image.naturalWidth, height: image.naturalHeight, release: () => {} }
}

export async function decodeImage(data: BlobPart, mime: string): Promise<DecodedImage> {
  const file = new Blob([data], { type: mime || 'image/png' })
  try {
    const bitmap = await createImageBitmap(file)
    return { picture: bitmap, width: bitmap.width, height: bitmap.height, release: () => bitmap.close() }
  } catch {
    return loadImageElement(file)
  }
}

async function canvasToJpegBytes(canvas: HTMLCanvasElement, quality: number): Promise<Uint8Array<ArrayBuffer>> {
  // `toBlob` reports through a callback and gives null when the canvas cannot be encoded.
  const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
  if (!file) throw new Error('JPEG 인코딩 실패')
  return new Uint8Array(await file.arrayBuffer())
}

/** Turns the picture, brings its longest edge down to `maxEdge` and puts it on white. It is never enlarged. */
export async function renderImageToJpeg(image: SourceImage, { quality, maxEdge }: { quality: number; maxEdge: number }): Promise<JpegPage> {
  const decoded = await decodeImage(image.data, image.mime)
  try {
    const { width, height } = decoded
    // An SVG without a size of its own can report 0, which would leave nothing to scale.
    if (!width || !height) throw new Error('빈 이미지')
    const scale = Math.min(1, maxEdge / Math.max(width, height))
    // A very thin picture could round to 0 pixels, and a canvas without width or height cannot be
    // encoded.
    const scaled = (edge: number) => Math.max(1, Math.round(edge * scale))
    const drawn = { width: scaled(width), height: scaled(height) }
    const rotate = image.rotate ?? 0
    const canvas = document.createElement('canvas')
    // After 90 or 270 degrees the picture lies on its side, so the canvas swaps the edges. With
    // `maxEdge` 2400, 4000x3000 is drawn at 2400x1800 on a canvas of 1800x2400.
    canvas.width = rotate % 180 ? drawn.height : drawn.width
    canvas.height = rotate % 180 ? drawn.width : drawn.height

    const context = canvas.getContext('2d')
    if (!context) throw new Error('canvas 2d 컨텍스트 불가')
    // JPEG has no transparency; without the white ground, clear areas would come out black.
    context.fillStyle = '#ffffff'
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.imageSmoothingQuality = 'high'
    // The origin moves to the middle before the turn, and the picture is drawn centred on it. In
    // the other order the shift would be turned as well and the picture would leave the canvas.
    context.translate(canvas.width / 2, canvas.height / 2)
    context.rotate((rotate * Math.PI) / 180)
    context.drawImage(decoded.picture, -drawn.width / 2, -drawn.height / 2, drawn.width, drawn.height)
    return { jpeg: await canvasToJpegBytes(canvas, quality), cw: canvas.width, ch: canvas.height }
  } finally {
    // Runs after encoding and also when a step above throws, so a failed picture does not hold on
    // to its bitmap.
    decoded.release()
  }
}
