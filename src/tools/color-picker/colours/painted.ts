import { parseHexColor, type RgbColor } from './colour'

const white: RgbColor = { r: 255, g: 255, b: 255 }

/** What a text looks like as a colour on white: hexadecimal, or as a style sheet takes it ("navy"). Nonsense is white. */
export function paintedColor(text: string): RgbColor {
  const known = parseHexColor(text)
  if (known) return known
  const canvas = document.createElement('canvas')
  canvas.width = canvas.height = 1
  const drawing = canvas.getContext('2d')
  if (!drawing) return white
  for (const style of ['white', text]) {
    // A style that is no colour leaves the one before.
    drawing.fillStyle = style
    drawing.fillRect(0, 0, 1, 1)
  }
  const [r = 255, g = 255, b = 255] = drawing.getImageData(0, 0, 1, 1).data
  return { r, g, b }
}
