/** How grey becomes black and white dots, with the names that people choose by. */
export const ditherLabels = {
  threshold: '단순 임계값',
  bayer: 'Bayer 4×4',
  'floyd-steinberg': 'Floyd-Steinberg',
  atkinson: 'Atkinson',
}
export type DitherMethod = keyof typeof ditherLabels

export const ditherMethods = Object.keys(ditherLabels).filter((name): name is DitherMethod => name in ditherLabels)
export const usualDither: DitherMethod = 'atkinson'

/** By the pixel's column, then by its row. */
const bayerMatrix4 = [
  [15, 135, 45, 165],
  [195, 75, 225, 105],
  [60, 180, 30, 150],
  [240, 120, 210, 90],
]

/** In whole parts of a thousand, so that a plain grey keeps its value. */
export const lumaOf = (data: Uint8ClampedArray, offset: number): number =>
  (299 * (data[offset] ?? 0) + 587 * (data[offset + 1] ?? 0) + 114 * (data[offset + 2] ?? 0)) / 1000

type Pixels = Pick<ImageData, 'data' | 'width' | 'height'>

function paint({ data }: Pixels, pixel: number, isBlack: boolean): void {
  data.fill(isBlack ? 0 : 255, pixel * 4, pixel * 4 + 3)
}

/** Makes every pixel black or white, and leaves its alpha. An unknown method changes nothing. */
export function applyDither(pixels: Pixels, method: string, threshold = 128): void {
  if (method === 'floyd-steinberg') diffuse(pixels, 16, floydSteinberg)
  if (method === 'atkinson') diffuse(pixels, 8, atkinson)
  if (method !== 'threshold' && method !== 'bayer') return
  const { data, width, height } = pixels
  for (let y = 0, pixel = 0; y < height; y++) {
    for (let x = 0; x < width; x++, pixel++) {
      const luma = lumaOf(data, pixel * 4)
      const grey = method === 'bayer' ? Math.floor((luma + (bayerMatrix4[x % 4]?.[y % 4] ?? 0)) / 2) : luma
      paint(pixels, pixel, grey < threshold)
    }
  }
}

/** Who gets how many shares of a pixel's error: so many columns to the right, so many rows below. */
type Share = readonly [right: number, below: number, shares: number]

const floydSteinberg: Share[] = [
  [1, 0, 7],
  [-1, 1, 3],
  [0, 1, 5],
  [1, 1, 1],
]
const atkinson: Share[] = [
  [1, 0, 1],
  [2, 0, 1],
  [-1, 1, 1],
  [0, 1, 1],
  [1, 1, 1],
  [0, 2, 1],
]

/** What a pixel gains or loses by becoming black or white goes on to its neighbours; a share beyond the edge is lost. */
function diffuse(pixels: Pixels, parts: number, shares: Share[]): void {
  const { data, width, height } = pixels
  // Rounds and holds each value within a byte by itself.
  const greys = new Uint8ClampedArray(width * height)
  for (let pixel = 0; pixel < greys.length; pixel++) greys[pixel] = lumaOf(data, pixel * 4)

  for (let y = 0, pixel = 0; y < height; y++) {
    for (let x = 0; x < width; x++, pixel++) {
      const grey = greys[pixel] ?? 0
      const isBlack = grey < 129
      paint(pixels, pixel, isBlack)
      const error = Math.floor((grey - (isBlack ? 0 : 255)) / parts)
      if (error === 0) continue
      for (const [right, below, times] of shares) {
        if (x + right < 0 || x + right >= width || y + below >= height) continue
        const neighbour = pixel + right + below * width
        greys[neighbour] = (greys[neighbour] ?? 0) + error * times
      }
    }
  }
}
