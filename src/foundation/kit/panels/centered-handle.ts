import { type RefObject, useLayoutEffect, useRef, useState } from 'react'
import { clamp } from '~/foundation/geometry/clamp'
import { rectOf, windowSize } from '~/foundation/geometry/measure'

/**
 * Keeps a panel's handle at the middle of the visible window even where its panel is taller than the window or scrolled.
 * Attach the reference to the handle; the offset is its top within its positioned parent, none until measured.
 */
export function useCenteredHandleOffset<Handle extends HTMLElement>(margin = 24): [RefObject<Handle | null>, number | null] {
  const handle = useRef<Handle>(null)
  const [offset, setOffset] = useState<number | null>(null)

  useLayoutEffect(() => {
    const element = handle.current
    if (!element) return
    const measure = () => {
      const parent = element.offsetParent
      if (!parent) return
      observer.observe(parent)
      const { top, height } = rectOf(parent)
      if (height > 0) setOffset(Math.round(clamp(windowSize().height / 2 - top, margin, height - margin)))
    }
    // The observer's first call comes when the page has been laid out anyway; measuring here would lay it out once more.
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    window.addEventListener('resize', measure)
    return () => {
      observer.disconnect()
      window.removeEventListener('resize', measure)
    }
  }, [margin])

  return [handle, offset]
}
