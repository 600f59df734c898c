import { type RefCallback, useState } from 'react'
import { watchResize } from '~/foundation/window/watch-resize'

/** Reports the element's width in CSS pixels, whatever the app's zoom: at once, and after every change. A hidden element keeps its last. */
function watchWidth(element: HTMLElement, onWidth: (width: number) => void): () => void {
  const measure = () => {
    if (element.offsetWidth > 0) onWidth(element.offsetWidth)
  }
  measure()
  return watchResize(element, measure)
}

/**
 * The width of the element that gets the returned ref; null until it is measured, which is before the first paint.
 * For styles alone a container query (`@container`, `@max-md:`) is cheaper.
 */
export function useElementWidth(): [RefCallback<HTMLElement>, number | null] {
  const [width, setWidth] = useState<number | null>(null)
  const ref = (element: HTMLElement | null) => (element ? watchWidth(element, setWidth) : undefined)
  return [ref, width]
}

/** Whether the element that gets the returned ref is narrower than `limit`. Renders again only when the answer changes. */
export function useNarrowerThan(limit: number): [RefCallback<HTMLElement>, boolean] {
  const [isNarrower, setIsNarrower] = useState(false)
  const ref = (element: HTMLElement | null) => (element ? watchWidth(element, (width) => setIsNarrower(width < limit)) : undefined)
  return [ref, isNarrower]
}
