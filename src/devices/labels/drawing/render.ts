import type { LabelScene } from '../scene/label-scene'
import { canvasToDataUrl, type LabelCanvas, makeCanvas, surfaceOf } from './canvas'
import { applyDither } from './dither'
import { type Dots, imageDataToBits, rotateBitmap90 } from './dots'
import { drawLabelElement, fitsQrCode, toDots } from './draw-element'

/** How many dots a label has each way. */
export const labelDots = ({ width_mm, height_mm }: Pick<LabelScene, 'width_mm' | 'height_mm'>) => ({
  width: Math.round(toDots(width_mm)),
  height: Math.round(toDots(height_mm)),
})

async function drawScene(scene: LabelScene): Promise<LabelCanvas> {
  const { width, height } = labelDots(scene)
  const canvas = makeCanvas(width, height)
  const surface = surfaceOf(canvas)
  surface.fillStyle = 'white'
  surface.fillRect(0, 0, width, height)
  surface.fillStyle = 'black'
  surface.strokeStyle = 'black'
  for (const element of scene.elements) await drawLabelElement(surface, element)
  return canvas
}

function ditherCanvas(canvas: LabelCanvas, method: string): ImageData {
  const surface = surfaceOf(canvas)
  const pixels = surface.getImageData(0, 0, canvas.width, canvas.height)
  applyDither(pixels, method)
  surface.putImageData(pixels, 0, 0)
  return pixels
}

/**
 * The label as it was drawn, or with a dithering method as it will be printed. A code with too long a text is left out, which
 * only a print refuses.
 */
export async function drawLabel(scene: LabelScene, dither?: string): Promise<LabelCanvas> {
  const elements = scene.elements.filter((element) => element.type !== 'qr' || fitsQrCode(element))
  const canvas = await drawScene({ ...scene, elements })
  if (dither !== undefined) ditherCanvas(canvas, dither)
  return canvas
}

/** A PNG with all shades, for thumbnails. */
export const renderLabelPreview = async (scene: LabelScene): Promise<string> => canvasToDataUrl(await drawLabel(scene))

interface LabelBitmap {
  /** Rows as they run across the print head: a label that is not higher than wide is turned, its left edge first. */
  bits: Dots
  /** The same dots as a PNG, not turned. */
  previewDataUrl: string
  width_px: number
  height_px: number
}

export async function renderLabelBitmap(scene: LabelScene, dither: string): Promise<LabelBitmap> {
  const canvas = await drawScene(scene)
  const rows = imageDataToBits(ditherCanvas(canvas, dither))
  return {
    bits: scene.width_mm >= scene.height_mm ? rotateBitmap90(rows) : rows,
    previewDataUrl: await canvasToDataUrl(canvas),
    width_px: canvas.width,
    height_px: canvas.height,
  }
}
