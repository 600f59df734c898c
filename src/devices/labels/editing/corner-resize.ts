import { clamp } from '~/foundation/geometry/clamp'
import type { Point } from '~/foundation/geometry/measure'
import type { LabelScene } from '../scene/label-scene'

export const corners = ['nw', 'ne', 'sw', 'se'] as const
export type Corner = (typeof corners)[number]

interface Box extends Point {
  w: number
  h: number
}

/** Where a corner's handle stands, in percent of its box, and how the pointer looks over it. */
export const cornerPlaces: Record<Corner, { left: string; top: string; cursor: string }> = {
  nw: { left: '0%', top: '0%', cursor: 'nwse-resize' },
  ne: { left: '100%', top: '0%', cursor: 'nesw-resize' },
  sw: { left: '0%', top: '100%', cursor: 'nesw-resize' },
  se: { left: '100%', top: '100%', cursor: 'nwse-resize' },
}

/** The box after one of its corners was dragged by so many millimetres. It keeps at least one each way, and a place on the label. */
export function resizeByCorner({ x, y, w, h }: Box, corner: Corner, by: Point, { width_mm, height_mm }: LabelScene): Box {
  const isLeft = corner === 'nw' || corner === 'sw'
  const isTop = corner === 'nw' || corner === 'ne'
  return {
    x: isLeft ? clamp(x + by.x, 0, x + w - 1) : x,
    w: isLeft ? clamp(w - by.x, 1, width_mm) : clamp(w + by.x, 1, width_mm - x),
    y: isTop ? clamp(y + by.y, 0, y + h - 1) : y,
    h: isTop ? clamp(h - by.y, 1, height_mm) : clamp(h + by.y, 1, height_mm - y),
  }
}
