import { type PointerEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import type { RequestPeriod } from './day-index'

export interface DayRange {
  start: string
  end: string
}

/** The day key of the cell in which an event happened. */
export const dayAt = ({ target }: { target: EventTarget }): string | undefined =>
  (target instanceof Element && target.closest('[data-day]')?.getAttribute('data-day')) || undefined

const rangeOf = (a: string, b: string): DayRange => (a <= b ? { start: a, end: b } : { start: b, end: a })

/** A range that is dragged over cells with `data-day`, and reported when the pointer is let go anywhere in the window. */
export function useDayDrag(onDragged: RequestPeriod | undefined) {
  const [range, setRange] = useState<DayRange | null>(null)
  // The release can come before the render that shows the last move.
  const dragRef = useRef<{ anchor: string; current: string }>(null)

  const dragTo = (anchor: string, current: string) => {
    dragRef.current = { anchor, current }
    setRange(rangeOf(anchor, current))
  }
  const release = useEffectEvent(() => {
    const dragged = dragRef.current && rangeOf(dragRef.current.anchor, dragRef.current.current)
    dragRef.current = null
    setRange(null)
    if (dragged) onDragged?.(dragged.start, dragged.end)
  })
  const isDragging = range !== null
  useEffect(() => {
    if (!isDragging) return
    const listening = new AbortController()
    for (const event of ['pointerup', 'pointercancel']) window.addEventListener(event, () => release(), { signal: listening.signal })
    return () => listening.abort()
  }, [isDragging])

  return {
    range,
    onPointerDown(event: PointerEvent) {
      const day = dayAt(event)
      if (!day || event.button !== 0 || !event.isPrimary) return
      event.preventDefault()
      // A finger is captured by the cell it lands on, and would enter no other.
      if (event.target instanceof Element) event.target.releasePointerCapture(event.pointerId)
      dragTo(day, day)
    },
    onPointerOver(event: PointerEvent) {
      const day = dayAt(event)
      if (day && dragRef.current && event.isPrimary) dragTo(dragRef.current.anchor, day)
    },
  }
}
