import type { CaretRect } from './caret-rect'

export const suggestPopupWidth = 280
export const suggestRowHeight = 36
export const suggestMaxRows = 6

/** Head and foot of the popup together. */
const frameHeight = 32
const gap = 4
const edge = 8

/** Above the caret's line, or below it where the window ends; always inside the window's width. */
export function popupPosition(caret: CaretRect, itemCount: number, windowWidth: number): { left: number; top: number } {
  const height = Math.min(itemCount, suggestMaxRows) * suggestRowHeight + frameHeight
  const above = caret.top - height - gap
  return {
    left: Math.max(edge, Math.min(caret.left, windowWidth - suggestPopupWidth - edge)),
    top: above < edge ? caret.top + caret.height + gap : above,
  }
}
