/*
 * Paints a rectangle of one colour with its name in the middle, and hands it out as a PNG. Both
 * exports go through the same canvas and differ only in the form of the result, a data URL or
 * bytes. Where there is no drawing context, both give an empty result instead of failing.
 */
import { parseHexColor } from './colour'

/** The label's share of the height. */
const labelHeight = 0.42

function labelColor(color: string): string {
  // Only six digits are weighed. Any other text, such as "navy" or "#abc", gets a white label.
  const rgb = /^#?[\da-f]{6}$/i.test(color) ? parseHexColor(color) : undefined
  // This weighs the encoded channels, not linear light as isLightColor does. A grey of 128 comes
  // to 0.502 and gets the dark label.
  return rgb && (0.2126 * rgb.r + 0.7152 * rgb.g + 0.0722 * rgb.b) / 255 > 0.5 ? '#222' : '#fff'
}

/** Fills the surface with the colour and writes its name in the middle. */
function drawColorSwatch(surface: CanvasRenderingContext2D, color: string, width: number, height: number): void {
  surface.fillStyle = color
  surface.fillRect(0, 0, width, height)
  const label = color.toUpperCase()
  surface.fillStyle = labelColor(color)
  surface.font = `600 ${Math.round(height * labelHeight)}px system-ui, -apple-system, sans-serif`
  surface.textBaseline = 'middle'
  // The width is measured with the font set above, so the font has to come first.
  surface.fillText(label, (width - surface.measureText(label).width) / 2, height / 2)
}

function swatchCanvas(color: string, width: number, height: number): HTMLCanvasElement | undefined {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const surface = canvas.getContext('2d')
  if (!surface) return undefined
  drawColorSwatch(surface, color, width, height)
  return canvas
}

/** Empty where nothing can be drawn, as are the bytes. */
export const swatchDataUrl = (color: string, width: number, height: number): string =>
  swatchCanvas(color, width, height)?.toDataURL('image/png') ?? ''

export async function swatchPngBytes(color: string, width: number, height: number): Promise<Uint8Array<ArrayBuffer>> {
  const canvas = swatchCanvas(color, width, height)
  // toBlob passes null when the image can't be made, which ends in the same empty bytes as a
  // missing canvas.
  const file = await new Promise<Blob | null>((resolve) => (canvas ? canvas.toBlob(resolve, 'image/png') : resolve(null)))
  return file ? new Uint8Array(await file.arrayBuffer()) : new Uint8Array()
}
