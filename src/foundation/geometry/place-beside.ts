import { clamp } from '~/foundation/geometry/clamp'
import { type Size, windowSize } from '~/foundation/geometry/measure'
export type Placement = 'bottom' | 'bottom-start' | 'bottom-end' | 'top' | 'top-start' | 'top-end' | 'left' | 'right'

/** What a floating element stands beside: an element's rectangle, or a point as one without size. */
export interface Anchor {
  left: number
  top: number
  right: number
  bottom: number
}

const gap = 6
const edge = 8

/**
 * Where the top left corner of a floating box goes, in window coordinates. A box that would leave the window changes to
 * the other side of its anchor where there is more room, and is then pushed back inside.
 */
export function placeBeside(anchor: Anchor, box: Size, placement: Placement, screen: Size = windowSize()): { left: number; top: number } {
  const [side, align] = placement.split('-')
  const rooms = { top: anchor.top, bottom: screen.height - anchor.bottom, left: anchor.left, right: screen.width - anchor.right }
  const pick = (near: keyof typeof rooms, far: keyof typeof rooms, needed: number) =>
    rooms[near] < needed + gap + edge && rooms[far] > rooms[near] ? far : near

  let left: number
  let top: number
  if (side === 'left' || side === 'right') {
    const chosen = side === 'left' ? pick('left', 'right', box.width) : pick('right', 'left', box.width)
    left = chosen === 'left' ? anchor.left - gap - box.width : anchor.right + gap
    top = anchor.top
  } else {
    const chosen = side === 'top' ? pick('top', 'bottom', box.height) : pick('bottom', 'top', box.height)
    top = chosen === 'top' ? anchor.top - gap - box.height : anchor.bottom + gap
    if (align === 'start') left = anchor.left
    else if (align === 'end') left = anchor.right - box.width
    else left = (anchor.left + anchor.right - box.width) / 2
  }
  return { left: clamp(left, edge, screen.width - box.width - edge), top: clamp(top, edge, screen.height - box.height - edge) }
}
