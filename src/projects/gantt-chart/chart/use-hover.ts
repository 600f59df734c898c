import { useEffect, useRef, useState } from 'react'
import type { Point } from '~/foundation/geometry/measure'

/** Where the pointer is in the chart, and the day there. */
export interface Hover extends Point {
  day: number
}

/** Follows the pointer with one update a frame. */
export function useHover() {
  const [hover, setHover] = useState<Hover | null>(null)
  const frame = useRef(0)
  useEffect(() => () => cancelAnimationFrame(frame.current), [])

  function trackHoverDay(next: Hover | null) {
    cancelAnimationFrame(frame.current)
    if (next) frame.current = requestAnimationFrame(() => setHover(next))
    else setHover(null)
  }
  return [hover, trackHoverDay] as const
}
