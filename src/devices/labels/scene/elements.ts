import { clamp } from '~/foundation/geometry/clamp'
import type { Size } from '~/foundation/geometry/measure'
import type { LabelElement, LabelScene } from './label-scene'

/** A clear pixel: an image without a picture must not keep the label from being drawn. */
export const noPicture = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7'

function newElementId(): string {
  return `el_${Math.random().toString(36).slice(2, 10)}_${Date.now().toString(36)}`
}

/** Half millimetres are what the fields step by. */
const toHalf = (millimetres: number) => Math.round(millimetres * 2) / 2

/** A new element in the middle of the label, as large as suits it. */
export function createLabelElement(type: LabelElement['type'], { width_mm, height_mm }: LabelScene): LabelElement {
  const id = newElementId()
  const centred = (width: number, height: number) => {
    const w = Math.max(toHalf(width), 1)
    const h = Math.max(toHalf(height), 1)
    return { x: Math.max((width_mm - w) / 2, 0), y: Math.max((height_mm - h) / 2, 0), w, h }
  }
  const shorter = Math.min(width_mm, height_mm)
  if (type === 'text') {
    // Its three letters fit on one line of a narrow label too; a point is a good third of a millimetre.
    const fontSize = clamp(Math.floor(Math.min(shorter, (width_mm * 0.8) / 1.1)), 6, 16)
    const oneLine = fontSize * 0.45
    const look = { fontFamily: 'sans-serif', fontSize, bold: false, italic: false, align: 'center', rotation: 0 } as const
    return { id, type, ...centred(width_mm * 0.8, oneLine), text: '텍스트', ...look }
  }
  if (type === 'qr') {
    const { x, y, w } = centred(shorter * 0.7, shorter * 0.7)
    return { id, type, x, y, size: Math.max(w, 2), data: '', errorCorrection: 'M' }
  }
  if (type === 'image') return { id, type, ...centred(shorter * 0.7, shorter * 0.7), dataUrl: noPicture, threshold: 128, invert: false }
  if (type === 'rect') return { id, type, ...centred(width_mm * 0.8, height_mm * 0.7), stroke: 0.5, fill: false }
  return { id, type, x: width_mm * 0.1, y: height_mm / 2, x2: width_mm * 0.9, y2: height_mm / 2, stroke: 0.5 }
}

/** Of what has no box of its own, nothing. */
export function elementExtent(element: LabelElement): Size {
  if (element.type === 'line') return { width: 0, height: 0 }
  return element.type === 'qr' ? { width: element.size, height: element.size } : { width: element.w, height: element.h }
}

/** The element fitted into a label of another size: a corner stays on it, and what would stand out is cut. */
export function clampLabelElement(element: LabelElement, width_mm: number, height_mm: number): LabelElement {
  const { type } = element
  if (type === 'line') {
    const across = (at: number) => clamp(at, 0, width_mm)
    const down = (at: number) => clamp(at, 0, height_mm)
    return { ...element, x: across(element.x), x2: across(element.x2), y: down(element.y), y2: down(element.y2) }
  }
  const x = clamp(element.x, 0, Math.max(0, width_mm - 1))
  const y = clamp(element.y, 0, Math.max(0, height_mm - 1))
  const extent = elementExtent(element)
  const w = Math.min(extent.width, width_mm - x)
  const h = Math.min(extent.height, height_mm - y)
  return type === 'qr' ? { ...element, x, y, size: Math.min(w, h) } : { ...element, x, y, w, h }
}
