import { useLayoutEffect, useState } from 'react'
import { rectOf, type Size } from '~/foundation/geometry/measure'
import { watchResize } from '~/foundation/window/watch-resize'

/** What slides are designed for. */
const designSize = { width: 1280, height: 720 }
const smallestScale = 0.5

export const deckScale = ({ width, height }: Size) =>
  Math.max(smallestScale, Math.min(width / designSize.width, height / designSize.height))

/** By how much the slide in this box is larger than it was designed. A box that is not shown leaves it as it was. */
export function useDeckScale(box: HTMLElement | null): number {
  const [scale, setScale] = useState(1)
  useLayoutEffect(() => {
    if (!box) return
    const measure = () => {
      const size = rectOf(box)
      if (size.width > 0 && size.height > 0) setScale(deckScale(size))
    }
    measure()
    return watchResize(box, measure)
  }, [box])
  return scale
}
