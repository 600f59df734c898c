import { type Rect, rectOf } from '~/foundation/geometry/measure'

const measureMs = 350

/** Tells where the element is, now and whenever it moves, until the returned function is called. */
export function followTarget(selector: string | undefined, onMove: (rect: Rect | undefined) => void): () => void {
  let frame = 0
  let isShown = false
  const measure = () => {
    frame = 0
    const element = selector && document.querySelector(selector)
    // It may be further down in its pane, or come later.
    if (element && !isShown) element.scrollIntoView({ block: 'nearest' })
    isShown = Boolean(element)
    onMove(element && isInPane(element) ? rectOf(element) : undefined)
  }
  const measureSoon = () => {
    frame ||= requestAnimationFrame(measure)
  }
  measure()
  const timer = setInterval(measure, measureMs)
  // Panes scroll by themselves, and such events don't bubble.
  window.addEventListener('scroll', measureSoon, { capture: true, passive: true })
  window.addEventListener('resize', measureSoon)
  return () => {
    clearInterval(timer)
    cancelAnimationFrame(frame)
    window.removeEventListener('scroll', measureSoon, { capture: true })
    window.removeEventListener('resize', measureSoon)
  }
}

/** Once its pane has scrolled away from it, the light would fall on something else. */
function isInPane(element: Element): boolean {
  let pane = element.parentElement
  while (pane && getComputedStyle(pane).overflowY === 'visible') pane = pane.parentElement
  if (!pane) return true
  const { top, height } = rectOf(element)
  const frame = rectOf(pane)
  const middle = top + height / 2
  return frame.top < middle && middle < frame.bottom
}
