import { clamp } from '~/foundation/geometry/clamp'
import type { Size } from '~/foundation/geometry/measure'
import type { CaretRect } from './caret-rect'

export const suggestPopupWidth = 280
export const suggestRowHeight = 36
export const suggestMaxRows = 6

/** What the popup needs beside its rows. */
const frameHeight = 32
const gap = 4
const edge = 8

/** Above the caret's line, or below it where the window ends; always inside the window's width. */
export function popupPosition(caret: CaretRect, itemCount: number, screen: Size): { left: number; top?: number; bottom?: number } {
  const left = clamp(caret.left, edge, screen.width - suggestPopupWidth - edge)
  const height = Math.min(itemCount, suggestMaxRows) * suggestRowHeight + frameHeight
  const hasRoomAbove = caret.top - height - gap >= edge
  return hasRoomAbove ? { left, bottom: screen.height - caret.top + gap } : { left, top: caret.top + caret.height + gap }
}
