/*
 * Tells a tap from a swipe on a scrolling strip. Pointer down records where the press began, a
 * move or a scroll marks it as moved, and the click that follows is swallowed if it was. All
 * handlers must sit on the same element, because they share one press and compare that element's
 * scroll offsets.
 */
import { type MouseEvent, type PointerEvent, useRef } from 'react'
import { type Point, pointOf } from '~/foundation/geometry/measure'

interface Press {
  at: Point
  scrollLeft: number
  scrollTop: number
  hasMoved: boolean
}

/** Handlers for a strip that scrolls, so that the swipe which scrolls it does not also press what is under the finger. */
export function useDragClickGuard(threshold = 8) {
  // A ref, since nothing drawn depends on it and a move should not render again.
  const press = useRef<Press>(undefined)
  return {
    onPointerDown(event: PointerEvent<HTMLElement>) {
      const { scrollLeft, scrollTop } = event.currentTarget
      press.current = { at: pointOf(event), scrollLeft, scrollTop, hasMoved: false }
    },
    onPointerMove(event: PointerEvent<HTMLElement>) {
      if (!press.current) return
      const { x, y } = pointOf(event)
      // The larger of the two distances counts: with a threshold of 8, a shift of 8 is still a tap
      // and 9 is not. The mark stays even if the finger comes back.
      if (Math.max(Math.abs(x - press.current.at.x), Math.abs(y - press.current.at.y)) > threshold) press.current.hasMoved = true
    },
    onScroll() {
      if (press.current) press.current.hasMoved = true
    },
    // Runs in the capture phase, before the handlers of what lies inside. The press is cleared
    // first, so a later click without a pointer down, as from the keyboard, passes.
    onClickCapture(event: MouseEvent<HTMLElement>) {
      const ended = press.current
      press.current = undefined
      if (!ended) return
      const { scrollLeft, scrollTop } = event.currentTarget
      // The offsets are compared as well, which catches a scroll whose event has not arrived yet.
      if (!ended.hasMoved && scrollLeft === ended.scrollLeft && scrollTop === ended.scrollTop) return
      event.stopPropagation()
      event.preventDefault()
    },
  }
}
