/*
 * Chooses where a bubble goes beside an element, from fixed room figures and not from the bubble's
 * measured size.
 */
import type { Rect, Size } from '~/foundation/geometry/measure'

const edge = 8
const bubbleRoom = { width: 380, below: 220, above: 94 }
const gap = 14

/** Below the element, or above it where the window ends. */
export function bubblePlace({ left, top, height }: Pick<Rect, 'left' | 'top' | 'height'>, screen: Size): { left: number; top: number } {
  // With a screen 800 high, top 500 and height 40 give 760, so the bubble goes below at 554; top
  // 560 gives 820, so it goes above at 466.
  const fitsBelow = top + height + bubbleRoom.below < screen.height
  return {
    left: Math.max(edge, Math.min(left, screen.width - bubbleRoom.width)),
    top: fitsBelow ? top + height + gap : Math.max(edge, top - bubbleRoom.above),
  }
}
