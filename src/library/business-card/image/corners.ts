import type { Size } from '~/foundation/geometry/measure'
import { pixelsOf } from './card-image'
import { type CardPoint, type CardQuad, type Pixels, wholeImageQuad } from './quad'

const workingEdge = 512
const sampleSize = 4096

const scaleFor = ({ width, height }: Size) => Math.min(1, workingEdge / Math.max(width, height))

/** The gradient of the luminance by the Sobel operator; 0 along the border. */
function edgeStrengths({ width, height, data }: Pixels): Float32Array {
  const edges = new Float32Array(width * height)
  const luminance = edges.map((_, at) => 0.299 * (data[4 * at] ?? 0) + 0.587 * (data[4 * at + 1] ?? 0) + 0.114 * (data[4 * at + 2] ?? 0))
  const light = (x: number, y: number) => luminance[y * width + x] ?? 0
  const column = (x: number, y: number) => light(x, y - 1) + 2 * light(x, y) + light(x, y + 1)
  const row = (x: number, y: number) => light(x - 1, y) + 2 * light(x, y) + light(x + 1, y)
  for (let y = 1; y < height - 1; y++) {
    for (let x = 1; x < width - 1; x++) {
      edges[y * width + x] = Math.sqrt((column(x + 1, y) - column(x - 1, y)) ** 2 + (row(x, y + 1) - row(x, y - 1)) ** 2)
    }
  }
  return edges
}

/** The 80th percentile of a sample, which spares sorting them all. */
function strongEdgeThreshold(edges: Float32Array): number {
  const step = Math.max(1, Math.floor(edges.length / sampleSize))
  const sample = edges.filter((_, at) => at % step === 0).sort()
  return sample[Math.floor(sample.length * 0.8)] ?? 0
}

const distance = (from: CardPoint, to: CardPoint) => Math.hypot(to.x - from.x, to.y - from.y)

/** Of landscape shape, and covering at least half of the photo. */
function looksLikeCard([topLeft, topRight, bottomRight, bottomLeft]: CardQuad, photo: Size): boolean {
  const width = (distance(topLeft, topRight) + distance(bottomLeft, bottomRight)) / 2
  const height = (distance(topLeft, bottomLeft) + distance(topRight, bottomRight)) / 2
  const aspect = width / Math.max(1, height)
  const isLarge = width * height >= 0.5 * photo.width * photo.height && width >= 0.4 * photo.width && height >= 0.3 * photo.height
  return aspect >= 1.2 && aspect <= 2.2 && isLarge
}

/** The card in the working copy of a photo, in the photo's own pixels; nothing when there is no plausible one. */
export function findCardQuad(copy: Pixels, photo: Size): CardQuad | undefined {
  const { width, height } = copy
  const edges = edgeStrengths(copy)
  if (!edges.some(Boolean)) return undefined
  const threshold = strongEdgeThreshold(edges)
  const enlargement = 1 / scaleFor(photo)
  const [middleX, middleY] = [Math.ceil(width / 2), Math.ceil(height / 2)]

  /** The centre of a quadrant's strong edges, of which those near the photo's own corner weigh most. */
  function corner(vertical: 'top' | 'bottom', horizontal: 'left' | 'right'): CardPoint {
    const [isTop, isLeft] = [vertical === 'top', horizontal === 'left']
    const sum = { x: 0, y: 0, weight: 0 }
    for (let y = isTop ? 0 : middleY; y < (isTop ? middleY : height); y++) {
      for (let x = isLeft ? 0 : middleX; x < (isLeft ? middleX : width); x++) {
        if ((edges[y * width + x] ?? 0) < threshold) continue
        const weight = 1 / (1 + (isLeft ? x : width - x) + (isTop ? y : height - y))
        sum.x += x * weight
        sum.y += y * weight
        sum.weight += weight
      }
    }
    if (sum.weight === 0) return { x: (isLeft ? 0.1 : 0.9) * photo.width, y: (isTop ? 0.1 : 0.9) * photo.height }
    return { x: (sum.x / sum.weight) * enlargement, y: (sum.y / sum.weight) * enlargement }
  }

  const quad: CardQuad = [corner('top', 'left'), corner('top', 'right'), corner('bottom', 'right'), corner('bottom', 'left')]
  return looksLikeCard(quad, photo) ? quad : undefined
}

/** The card's corners, or else the photo's, which the user then moves by hand. */
export function detectCardCorners(image: HTMLImageElement): CardQuad {
  const photo = { width: image.naturalWidth, height: image.naturalHeight }
  const scaled = (edge: number) => Math.max(1, Math.round(edge * scaleFor(photo)))
  const copy = pixelsOf(image, scaled(photo.width), scaled(photo.height))
  return (copy && findCardQuad(copy, photo)) ?? wholeImageQuad(photo.width, photo.height)
}
