import { clamp } from '~/foundation/geometry/clamp'
/** Edge length of the square in which the photo is moved about, and of the photo that comes out. */
export const avatarCropViewport = 280
export const avatarOutputSize = 320

/** How often the smallest size fits into the largest. */
const zoomRange = 4

interface Size {
  width: number
  height: number
}

/** The photo lies centred on the square, moved by x and y. */
export interface Crop {
  scale: number
  x: number
  y: number
}

/** The scales between which the photo can be zoomed; at the smallest it just covers the square. */
export function scaleRange({ width, height }: Size): [smallest: number, largest: number] {
  const smallest = Math.max(avatarCropViewport / width, avatarCropViewport / height)
  return [smallest, smallest * zoomRange]
}

/** The nearest crop that leaves no edge of the square uncovered. */
export function coveringCrop(photo: Size, { scale, x, y }: Crop): Crop {
  const fitted = clamp(scale, ...scaleRange(photo))
  const reach = (length: number) => Math.max(0, (length * fitted - avatarCropViewport) / 2)
  const [reachX, reachY] = [reach(photo.width), reach(photo.height)]
  return { scale: fitted, x: clamp(x, -reachX, reachX), y: clamp(y, -reachY, reachY) }
}

/** Draws what the square shows onto a canvas of any size. */
export function drawCrop(context: CanvasRenderingContext2D, photo: HTMLImageElement, crop: Crop, background: string): void {
  const edge = context.canvas.width
  const enlargement = edge / avatarCropViewport
  const width = photo.naturalWidth * crop.scale * enlargement
  const height = photo.naturalHeight * crop.scale * enlargement
  context.fillStyle = background
  context.fillRect(0, 0, edge, edge)
  context.drawImage(photo, (edge - width) / 2 + crop.x * enlargement, (edge - height) / 2 + crop.y * enlargement, width, height)
}

/** Shows which part of the square round avatars will keep. */
export function drawCircleGuide(context: CanvasRenderingContext2D): void {
  const edge = context.canvas.width
  const enlargement = edge / avatarCropViewport
  const circle = new Path2D()
  circle.arc(edge / 2, edge / 2, (avatarCropViewport / 2 - 1) * enlargement, 0, 2 * Math.PI)
  const outside = new Path2D()
  outside.rect(0, 0, edge, edge)
  outside.addPath(circle)
  context.fillStyle = 'rgb(255 255 255 / 62%)'
  context.fill(outside, 'evenodd')
  context.strokeStyle = 'rgb(79 70 229 / 90%)'
  context.lineWidth = 2 * enlargement
  context.stroke(circle)
}
