import { useEffect, useEffectEvent } from 'react'

/** Where a row stands in the content that scrolls. */
interface RowPlace {
  top: number
  height: number
}

/**
 * Scrolls just so far that the selected row is in view, whenever another one is selected. `covered` is what a sticky header
 * takes of the view's upper edge.
 */
export function useRevealSelected(
  scroller: HTMLElement | null,
  selectedId: string | undefined,
  placeOf: (id: string) => RowPlace | undefined,
  covered: number,
): void {
  const reveal = useEffectEvent((id: string) => {
    const place = placeOf(id)
    if (!scroller || !place) return
    const lowest = place.top - covered
    const highest = place.top + place.height - scroller.clientHeight
    scroller.scrollTo({ top: Math.min(Math.max(scroller.scrollTop, highest), lowest) })
  })
  useEffect(() => {
    if (scroller && selectedId !== undefined) reveal(selectedId)
  }, [scroller, selectedId])
}
