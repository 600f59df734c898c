import { decode as decodeJpeg } from 'jpeg-js'
import { PNG } from 'pngjs'

type Pair = [x: number, y: number]

interface Picture {
  width: number
  height: number
  data: Uint8Array
}

/** The sum over red, green and blue from which a pixel is no longer the background. */
const leastDifference = 120

/** By its content: every picture comes as "card.png". */
function decode(bytes: Buffer): Picture | undefined {
  try {
    return bytes[0] === 0xff ? decodeJpeg(bytes, { useTArray: true }) : PNG.sync.read(bytes)
  } catch {
    return undefined
  }
}

/** Of what differs from the top left pixel, the points nearest to the picture's corners, clockwise. */
function extremePoints({ width, height, data }: Picture): Pair[] {
  const directions: Pair[] = [
    [-1, -1],
    [1, -1],
    [1, 1],
    [-1, 1],
  ]
  const extremes = directions.map((direction): { direction: Pair; reach: number; point?: Pair } => ({ direction, reach: -Infinity }))
  const difference = (at: number, channel: number) => Math.abs((data[4 * at + channel] ?? 0) - (data[channel] ?? 0))
  for (let at = 0; at < width * height; at++) {
    if (difference(at, 0) + difference(at, 1) + difference(at, 2) < leastDifference) continue
    const point: Pair = [at % width, Math.floor(at / width)]
    for (const extreme of extremes) {
      const reach = point[0] * extreme.direction[0] + point[1] * extreme.direction[1]
      if (reach > extreme.reach) Object.assign(extreme, { reach, point })
    }
  }
  return extremes.flatMap(({ point }) => (point ? [point] : []))
}

/** A card on a plain background; else the whole picture. Nothing for what is neither PNG nor JPEG. */
export function findCorners(bytes: Buffer): { quad: Pair[]; detected: boolean } | undefined {
  const picture = decode(bytes)
  if (!picture) return undefined
  const quad = extremePoints(picture)
  if (new Set(quad.map(String)).size === 4) return { quad, detected: true }
  const { width, height } = picture
  return {
    quad: [
      [0, 0],
      [width, 0],
      [width, height],
      [0, height],
    ],
    detected: false,
  }
}
