import { clamp } from '~/foundation/geometry/clamp'
import type { Point } from '~/foundation/geometry/measure'
import { type Corner, resizeByCorner } from '../../../labels/editing/corner-resize'
import { elementExtent } from '../../../labels/scene/elements'
import type { BoxElement, LabelElement, LabelScene, LineElement } from '../../../labels/scene/label-scene'

/* What a gesture makes of an element, as it was when the gesture began, once the pointer has gone `by` so many millimetres. */

const shiftLine = (line: LineElement, by: Point): LineElement => ({
  ...line,
  x: line.x + by.x,
  y: line.y + by.y,
  x2: line.x2 + by.x,
  y2: line.y2 + by.y,
})

/** A box stays on the label; a line may run off it. */
export function moveElement(element: LabelElement, by: Point, { width_mm, height_mm }: LabelScene): LabelElement {
  if (element.type === 'line') return shiftLine(element, by)
  const { width, height } = elementExtent(element)
  return { ...element, x: clamp(element.x + by.x, 0, width_mm - width), y: clamp(element.y + by.y, 0, height_mm - height) }
}

/** By the arrow keys, also off the label. */
export function nudgeElement(element: LabelElement, by: Point): LabelElement {
  return element.type === 'line' ? shiftLine(element, by) : { ...element, x: element.x + by.x, y: element.y + by.y }
}

export function resizeElement(element: BoxElement, corner: Corner, by: Point, scene: LabelScene): LabelElement {
  const { width, height } = elementExtent(element)
  const { x, y, w, h } = resizeByCorner({ x: element.x, y: element.y, w: width, h: height }, corner, by, scene)
  return element.type === 'qr' ? { ...element, x, y, size: Math.max(w, h) } : { ...element, x, y, w, h }
}

export function moveLineEnd(line: LineElement, end: 'start' | 'end', to: Point, { width_mm, height_mm }: LabelScene): LineElement {
  const x = clamp(to.x, 0, width_mm)
  const y = clamp(to.y, 0, height_mm)
  return end === 'start' ? { ...line, x, y } : { ...line, x2: x, y2: y }
}
