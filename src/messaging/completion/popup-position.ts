import type { CaretRect } from './caret-rect'

export const suggestPopupWidth = 280
export const suggestRowHeight = 36
export const suggestMaxRows = 6

/** What the popup needs beside its rows. */
const frameHeight = 32
const gap = 4
const edge = 8

interface Size {
  width: number
  height: number
}

/** Above the caret's line, or below it where the window ends; always inside the window's width. */
export function popupPosition(caret: CaretRect, itemCount: number, screen: Size): { left: number; top?: number; bottom?: number } {
  const left = Math.max(edge, Math.min(caret.left, screen.width - suggestPopupWidth - edge))
  const height = Math.min(itemCount, suggestMaxRows) * suggestRowHeight + frameHeight
  const hasRoomAbove = caret.top - height - gap >= edge
  return hasRoomAbove ? { left, bottom: screen.height - caret.top + gap } : { left, top: caret.top + caret.height + gap }
}
