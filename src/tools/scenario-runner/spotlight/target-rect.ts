import { type Rect, rectOf } from '~/foundation/geometry/measure'

const measureMs = 350

/** Tells where the element is, now and whenever it moves, until the returned function is called. */
export function followTarget(selector: string | undefined, onMove: (rect: Rect | undefined) => void): () => void {
  let frame = 0
  const measure = () => {
    frame = 0
    const element = selector && document.querySelector(selector)
    onMove(element ? rectOf(element) : undefined)
  }
  const measureSoon = () => {
    frame ||= requestAnimationFrame(measure)
  }
  // It may be further down in its pane.
  if (selector) document.querySelector(selector)?.scrollIntoView({ block: 'nearest' })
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
