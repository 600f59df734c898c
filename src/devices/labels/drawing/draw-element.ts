/*
 * Draws a single label element, converting its millimetres to printer dots. Text, rectangles and
 * lines go straight onto the given surface, in the colours that the caller has set there. QR codes
 * and pictures are first rendered on a canvas of their own and then copied over at a whole-dot
 * position. Drawing is asynchronous because fonts and pictures may have to be waited for.
 */
import { create as createQrCode } from 'qrcode'
import type { ImageElement, LabelElement, QrElement, TextElement } from '../scene/label-scene'
import { type LabelCanvas, type LabelSurface, makeCanvas, surfaceOf } from './canvas'
import { lumaOf } from './dither'
import { fontsFor } from './korean-font'
import { pictureAt } from './pictures'
import { wrapTextLines } from './text-lines'

/** The resolution of every label printer. */
export const dotsPerMm = 8
/**
 * Font sizes are in points: size 10 becomes 10 * 8 / 2.83, about 28.3 dots.
 */
export const pointsPerMm = 2.83
export const lineHeight = 1.15

export const toDots = (millimetres: number): number => millimetres * dotsPerMm
/** For what has pixels of its own, and so needs a whole number of them. */
const toWholeDots = (millimetres: number) => Math.max(1, Math.round(toDots(millimetres)))

/** Draws in the surface's own black. */
export async function drawLabelElement(surface: LabelSurface, element: LabelElement): Promise<void> {
  const x = toDots(element.x)
  const y = toDots(element.y)
  // What has pixels of its own lies on whole dots: between them it would blur, and a scanner could not read the code.
  const place = (canvas: LabelCanvas) => surface.drawImage(canvas, Math.round(x), Math.round(y))
  if (element.type === 'text') await drawText(surface, element)
  else if (element.type === 'qr') place(drawQrCode(element))
  else if (element.type === 'image') place(await drawGreyPicture(element))
  else if (element.type === 'rect') {
    const [w, h] = [toDots(element.w), toDots(element.h)]
    if (element.fill) surface.fillRect(x, y, w, h)
    // A canvas ignores a line width of 0 and would stroke with the width set before. The outline
    // is centred on the edge: 0.5 mm makes 4 dots, 2 of them outside the rectangle.
    if (element.stroke > 0) {
      surface.lineWidth = toDots(element.stroke)
      surface.strokeRect(x, y, w, h)
    }
  } else if (element.type === 'line') {
    // Even a stroke of 0 leaves a line one dot wide. The square cap lengthens it by half its width
    // at both ends.
    surface.lineWidth = Math.max(1, toDots(element.stroke))
    surface.lineCap = 'square'
    surface.beginPath()
    surface.moveTo(x, y)
    surface.lineTo(toDots(element.x2), toDots(element.y2))
    surface.stroke()
  }
}

async function drawText(surface: LabelSurface, element: TextElement): Promise<void> {
  const { text, fontFamily, fontSize, bold, italic, align, rotation } = element
  const w = toDots(element.w)
  const h = toDots(element.h)
  const size = (fontSize * dotsPerMm) / pointsPerMm
  // Waited for before the surface's state is changed; from save to restore nothing else can draw
  // in between.
  const fonts = await fontsFor(text, fontFamily || 'sans-serif')
  surface.save()
  surface.font = `${italic ? 'italic' : 'normal'} ${bold ? 'bold' : 'normal'} ${size}px ${fonts}`
  surface.textBaseline = 'top'
  // With the origin at the centre of the box, the text turns about that point, and its top left
  // corner becomes (-w/2, -h/2).
  surface.translate(toDots(element.x) + w / 2, toDots(element.y) + h / 2)
  surface.rotate((rotation * Math.PI) / 180)
  // Needs the font set above, since widths are measured with it. Lines beyond the height of the
  // box are still drawn.
  for (const [place, line] of wrapTextLines(surface, text, w).entries()) {
    // In a box 160 dots wide, a line of 100 leaves room for 60: it starts 0, 30 or 60 dots in for
    // left, center and right.
    const room = align === 'left' ? 0 : w - surface.measureText(line).width
    surface.fillText(line, -w / 2 + (align === 'center' ? room / 2 : room), -h / 2 + place * size * lineHeight)
  }
  surface.restore()
}

export const tooLongForQrCode = 'QR 코드에 담기에는 글이 너무 깁니다'

function modulesOf({ data, errorCorrection }: Pick<QrElement, 'data' | 'errorCorrection'>) {
  try {
    // The library throws on empty text, hence the space, and also on text that is too long, which
    // is answered with undefined.
    return createQrCode(data || ' ', { errorCorrectionLevel: errorCorrection }).modules
  } catch {
    return undefined
  }
}

/** Whether a code of the largest size holds the text. */
export const fitsQrCode = (element: Pick<QrElement, 'data' | 'errorCorrection'>): boolean => modulesOf(element) !== undefined

/** Without a quiet zone, and every pixel either black or white. */
function drawQrCode(element: QrElement): LabelCanvas {
  const modules = modulesOf(element)
  if (!modules) throw new Error(tooLongForQrCode)
  const { size } = element
  const side = toWholeDots(size)
  const canvas = makeCanvas(side, side)
  const surface = surfaceOf(canvas)
  surface.fillStyle = 'white'
  surface.fillRect(0, 0, side, side)
  surface.fillStyle = 'black'
  // Each module ends exactly where the next begins, so rounding leaves no gaps or overlaps. With
  // 21 modules on 100 dots the edges are 0, 5, 10, 15, 20, 24 and so on up to 100: modules differ
  // in width by a dot at most.
  const edge = (module: number) => Math.ceil((module * side) / modules.size)
  for (let row = 0; row < modules.size; row++) {
    for (let column = 0; column < modules.size; column++) {
      if (!modules.get(row, column)) continue
      const [left, top] = [edge(column), edge(row)]
      surface.fillRect(left, top, edge(column + 1) - left, edge(row + 1) - top)
    }
  }
  return canvas
}

async function drawGreyPicture({ dataUrl, w, h, invert }: ImageElement): Promise<LabelCanvas> {
  const picture = await pictureAt(dataUrl)
  const [width, height] = [toWholeDots(w), toWholeDots(h)]
  const canvas = makeCanvas(width, height)
  const surface = surfaceOf(canvas)
  surface.imageSmoothingQuality = 'high'
  surface.drawImage(picture, 0, 0, width, height)
  const pixels = surface.getImageData(0, 0, width, height)
  const { data } = pixels
  for (let offset = 0; offset < data.length; offset += 4) {
    // Must be read before the fill below overwrites the colours it is computed from.
    const luma = lumaOf(data, offset)
    const isClear = (data[offset + 3] ?? 0) < 128
    // Pixels less than half opaque become white, even when inverting, so a transparent background
    // does not print black. Otherwise a luma of 200 stays 200, or becomes 55 when inverted.
    data.fill(isClear ? 255 : invert ? 255 - luma : luma, offset, offset + 3)
    data[offset + 3] = 255
  }
  surface.putImageData(pixels, 0, 0)
  return canvas
}
