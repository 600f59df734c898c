import { type RefObject, useLayoutEffect, useRef, useState } from 'react'

/**
 * Keeps a panel's handle at the middle of the visible window even where its panel is taller than the window or scrolled.
 * Attach the reference to the handle; the offset is its top within its positioned parent, none until measured.
 */
export function useCenteredHandleOffset<Handle extends HTMLElement>(margin = 24): [RefObject<Handle | null>, number | null] {
  const handle = useRef<Handle>(null)
  const [offset, setOffset] = useState<number | null>(null)

  useLayoutEffect(() => {
    const parent = handle.current?.offsetParent
    if (!parent) return
    const measure = () => {
      const { top, height } = parent.getBoundingClientRect()
      if (height <= 0) return
      setOffset(Math.round(Math.max(margin, Math.min(window.innerHeight / 2 - top, height - margin))))
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(parent)
    window.addEventListener('resize', measure)
    return () => {
      observer.disconnect()
      window.removeEventListener('resize', measure)
    }
  }, [margin])

  return [handle, offset]
}
