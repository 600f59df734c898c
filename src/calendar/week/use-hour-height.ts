import { useLayoutEffect, useRef, useState } from 'react'
import { watchResize } from '~/foundation/window/watch-resize'
import { weekGridMetrics } from './day-layout'

const firstHourInView = 8

/**
 * A tall body fits the whole day. A low one scrolls, and starts at the beginning of the working day. Nothing until the body,
 * still empty, has been measured, so that a full week is laid out only once.
 */
export function useHourHeight() {
  const bodyRef = useRef<HTMLDivElement>(null)
  const hasScrolled = useRef(false)
  const [hourHeight, setHourHeight] = useState<number>()

  useLayoutEffect(() => {
    const body = bodyRef.current
    if (!body) return
    const measure = () => setHourHeight(Math.max(weekGridMetrics.leastHourHeight, Math.floor(body.clientHeight / 24)))
    measure()
    return watchResize(body, measure)
  }, [])

  useLayoutEffect(() => {
    const body = bodyRef.current
    if (!body || !hourHeight || hasScrolled.current || 24 * hourHeight <= body.clientHeight) return
    body.scrollTop = firstHourInView * hourHeight
    hasScrolled.current = true
  }, [hourHeight])

  return { bodyRef, hourHeight }
}
