import { clamp } from '~/foundation/geometry/clamp'
import type { Size } from '~/foundation/geometry/measure'
import type { ScreenRect } from '~/foundation/store/state'

export const cardWidth = 232
/** Room that the card is given below its upper edge; a taller one moves up further. */
const usualHeight = 200
const gap = 8

/** The card stands to the right of what was clicked, else to its left, and inside the window. */
export function placeUserCard(anchor: ScreenRect, screen: Size): { left: number; top: number } {
  const right = anchor.left + anchor.width + gap
  const fitsRight = right + cardWidth <= screen.width - gap
  const left = fitsRight ? right : anchor.left - cardWidth - gap
  return {
    left: clamp(left, gap, screen.width - cardWidth - gap),
    top: clamp(anchor.top, gap, screen.height - usualHeight - gap),
  }
}
