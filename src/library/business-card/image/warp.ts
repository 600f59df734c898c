import { createCanvas, pixelsOf } from './card-image'
import type { CardQuad, Pixels } from './quad'

/** Fills the output with the nearest pixels of the bilinear blend of the corners. What lies outside the source is left as it is. */
export function warpPixels(source: Pixels, [p0, p1, p2, p3]: CardQuad, output: Pixels): void {
  for (let row = 0; row < output.height; row++) {
    const v = row / (output.height - 1)
    for (let column = 0; column < output.width; column++) {
      const u = column / (output.width - 1)
      const x = Math.round((1 - u) * (1 - v) * p0.x + u * (1 - v) * p1.x + u * v * p2.x + (1 - u) * v * p3.x)
      const y = Math.round((1 - u) * (1 - v) * p0.y + u * (1 - v) * p1.y + u * v * p2.y + (1 - u) * v * p3.y)
      if (x < 0 || x >= source.width || y < 0 || y >= source.height) continue
      const from = 4 * (y * source.width + x)
      const to = 4 * (row * output.width + column)
      for (let channel = 0; channel < 3; channel++) output.data[to + channel] = source.data[from + channel] ?? 0
      output.data[to + 3] = 255
    }
  }
}

/** The quad cut out into an upright rectangle; blank when the browser gives no drawing context. */
export function warpQuad(image: HTMLImageElement, quad: CardQuad, width = 800, height = 500): HTMLCanvasElement {
  const canvas = createCanvas(width, height)
  const context = canvas.getContext('2d')
  const source = context && pixelsOf(image, image.naturalWidth, image.naturalHeight)
  if (!source) return canvas
  const output = context.createImageData(width, height)
  warpPixels(source, quad, output)
  context.putImageData(output, 0, 0)
  return canvas
}
