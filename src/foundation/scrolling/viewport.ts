import { useLayoutEffect, useState } from 'react'
import { watchResize } from '~/foundation/window/watch-resize'

/** Pixels of what scrolls, from one edge to the other. */
export interface Stretch {
  from: number
  to: number
}

export const touches = ({ from, to }: Stretch, one: number, other: number) => Math.max(one, other) >= from && Math.min(one, other) <= to

const overscan = 256

/** What is rendered around a view. It moves in steps, so that most scrolling renders nothing. */
const renderedFrom = (offset: number) => (Math.floor(offset / overscan) - 1) * overscan
const renderedStretch = (from: number, viewSize: number): Stretch => ({ from, to: from + viewSize + 3 * overscan })

/** The size of the scrolling area, less its scroll bars, and the part of its content that is to be rendered. */
export function useViewport(scroller: HTMLElement | null) {
  const [width, setWidth] = useState(900)
  const [height, setHeight] = useState(600)
  useLayoutEffect(() => {
    if (!scroller) return
    const measure = () => {
      setWidth(scroller.clientWidth)
      setHeight(scroller.clientHeight)
    }
    measure()
    return watchResize(scroller, measure)
  }, [scroller])

  const left = useScrolled(scroller, renderedLeft)
  const top = useScrolled(scroller, renderedTop)
  return { width, height, across: renderedStretch(left, width), down: renderedStretch(top, height) }
}

const renderedLeft = (scroller: HTMLElement) => renderedFrom(scroller.scrollLeft)
const renderedTop = (scroller: HTMLElement) => renderedFrom(scroller.scrollTop)
const scrollLeftOf = (scroller: HTMLElement) => scroller.scrollLeft

export const useScrollLeft = (scroller: HTMLElement | null) => useScrolled(scroller, scrollLeftOf)

/** Browsers tell of scrolling once a frame at most. */
function useScrolled(scroller: HTMLElement | null, read: (scroller: HTMLElement) => number): number {
  const [value, setValue] = useState(0)
  useLayoutEffect(() => {
    if (!scroller) return
    const follow = () => setValue(read(scroller))
    // After an empty result the scroller is a new one, which starts at the top without telling.
    follow()
    scroller.addEventListener('scroll', follow, { passive: true })
    return () => scroller.removeEventListener('scroll', follow)
  }, [scroller, read])
  return value
}
