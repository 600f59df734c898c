/*
 * Turns touches inside the mail's frame into zoom and scrolling of the boxes around it. `start`
 * records a pinch's distance and zoom or a single finger's place, `move` works from that record,
 * and `end` clears it once no finger is left.
 */
import type { FrameFit } from './fit'

/** Up to this zoom one finger scrolls as it does everywhere. */
const panFromZoom = 1.01

type Gesture = { kind: 'pinch'; distance: number; zoom: number } | { kind: 'pan'; x: number; y: number }

// In screen coordinates, since the frame's own change under the fingers while it is scaled.
const distanceOf = (a: Touch, b: Touch) => Math.hypot(a.screenX - b.screenX, a.screenY - b.screenY)
const panFrom = ({ screenX, screenY }: Touch): Gesture => ({ kind: 'pan', x: screenX, y: screenY })

/**
 * The search begins above `element` and passes over boxes that may scroll but have nothing to
 * scroll.
 */
function verticalScrollerAround(element: HTMLElement): HTMLElement | null {
  for (let box = element.parentElement; box; box = box.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(box).overflowY) && box.scrollHeight > box.clientHeight) return box
  }
  return null
}

/** Two fingers zoom the mail; one moves it while it is enlarged. */
export function followTouches(page: Document, outer: HTMLElement, fit: FrameFit, signal: AbortSignal): void {
  let gesture: Gesture | null = null

  function start({ touches }: TouchEvent) {
    const [first, second] = Array.from(touches)
    if (!first || touches.length > 2) return
    gesture = second ? { kind: 'pinch', distance: distanceOf(first, second), zoom: fit.zoomFactor() } : panFrom(first)
  }

  function move(event: TouchEvent) {
    const [first, second] = Array.from(event.touches)
    if (!first || event.touches.length > 2) return
    if (gesture?.kind === 'pinch' && second && gesture.distance > 0) {
      event.preventDefault()
      // Counted from the start of the pinch, so errors don't add up: fingers going from 100 to 150
      // apart at zoom 0.8 give 1.2.
      fit.zoomTo((gesture.zoom * distanceOf(first, second)) / gesture.distance)
    } else if (gesture?.kind === 'pan' && !second && fit.zoomFactor() > panFromZoom) {
      event.preventDefault()
      outer.scrollLeft -= first.screenX - gesture.x
      verticalScrollerAround(outer)?.scrollBy(0, gesture.y - first.screenY)
      // The next move scrolls only by the way from here.
      gesture = panFrom(first)
    }
  }

  function end({ touches }: TouchEvent) {
    // A finger left over from a pinch moves nothing until a new touch starts.
    if (touches.length === 0) gesture = null
  }

  page.addEventListener('touchstart', start, { signal, passive: true })
  // In a passive listener `preventDefault` has no effect, and the browser would scroll as well.
  page.addEventListener('touchmove', move, { signal, passive: false })
  page.addEventListener('touchend', end, { signal })
}
