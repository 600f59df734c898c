import { type RefCallback, useState } from 'react'
import { watchResize } from '~/foundation/window/watch-resize'

/** The height of the element that gets the returned ref, in the pixels of styles; null until it is measured. */
export function useElementHeight(): [RefCallback<HTMLElement>, number | null] {
  const [height, setHeight] = useState<number | null>(null)
  const ref = (element: HTMLElement | null) => {
    if (!element) return
    const measure = () => setHeight(element.offsetHeight)
    measure()
    return watchResize(element, measure)
  }
  return [ref, height]
}
