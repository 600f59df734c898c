import { type RefObject, useLayoutEffect } from 'react'
import { type Point, rectOf } from '~/foundation/geometry/measure'
import { type Anchor, type Placement, placeBeside } from '../../geometry/place-beside'

/** The element that something opens beside, or a point of the window, such as `pointOf` a right click. */
export type FloatingAnchor = Element | Point

function rectangleOf(anchor: FloatingAnchor): Anchor | null {
  if (!(anchor instanceof Element)) return { left: anchor.x, right: anchor.x, top: anchor.y, bottom: anchor.y }
  return anchor.isConnected ? rectOf(anchor) : null
}

/** Keeps a box of fixed position beside its anchor while the page scrolls or changes its size. */
export function useFloatingPosition(boxRef: RefObject<HTMLElement | null>, anchor: FloatingAnchor | null, placement: Placement) {
  useLayoutEffect(() => {
    const element = boxRef.current
    if (!element || !anchor) return
    const place = () => {
      const rectangle = rectangleOf(anchor)
      if (!rectangle) return
      const { left, top } = placeBeside(rectangle, { width: element.offsetWidth, height: element.offsetHeight }, placement)
      element.style.left = `${left}px`
      element.style.top = `${top}px`
    }
    place()
    const observer = new ResizeObserver(place)
    observer.observe(element)
    window.addEventListener('scroll', place, true)
    window.addEventListener('resize', place)
    return () => {
      observer.disconnect()
      window.removeEventListener('scroll', place, true)
      window.removeEventListener('resize', place)
    }
  }, [boxRef, anchor, placement])
}
