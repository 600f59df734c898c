import type { Point } from '~/platform/bridge/records'

/** In the order of the toolbar; the first one is chosen at first. */
export const annotationPalette = ['#ef4444', '#f97316', '#facc15', '#22c55e', '#3b82f6', '#000000', '#ffffff']

/** In pixels of the picture. */
export const annotationStrokeWidths = [2, 4, 8]

export const annotationFontFamily = 'system-ui, -apple-system, "Segoe UI", "Pretendard Variable", sans-serif'

/** The tip of an arrow's head and its two other corners; nothing for an arrow too short to have a direction. */
export function arrowHead(start: Point, end: Point, width: number): [tip: Point, left: Point, right: Point] | null {
  if (Math.hypot(end.x - start.x, end.y - start.y) < 1) return null
  const backwards = Math.atan2(start.y - end.y, start.x - end.x)
  const corner = (turn: number) => ({
    x: end.x + 4 * width * Math.cos(backwards + turn),
    y: end.y + 4 * width * Math.sin(backwards + turn),
  })
  return [end, corner(-Math.PI / 6), corner(Math.PI / 6)]
}

export interface Box {
  x: number
  y: number
  width: number
  height: number
}

/** The box with the two points as opposite corners, whichever way it was drawn. */
export function boxBetween(start: Point, end: Point): Box {
  return {
    x: Math.min(start.x, end.x),
    y: Math.min(start.y, end.y),
    width: Math.abs(end.x - start.x),
    height: Math.abs(end.y - start.y),
  }
}

/** The box that keeps a text readable on any picture. */
export function textBox(pos: Point, fontSize: number, textWidth: number): Box {
  const inset = 0.2 * fontSize
  return { x: pos.x - inset, y: pos.y - fontSize, width: textWidth + 2 * inset, height: fontSize + 1.5 * inset }
}

/** What lies behind a text: white, but dark behind a white one. */
export const textBoxColor = (textColor: string, opacity: number) =>
  textColor === '#ffffff' ? `rgb(15 23 42 / ${opacity})` : `rgb(255 255 255 / ${opacity})`
