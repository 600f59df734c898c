import { type FocusEvent, useLayoutEffect, useRef } from 'react'

/**
 * The focus goes along to a detail that covers its list, and comes back when the detail takes it away with itself.
 * The detail's pane gets the ref and `tabIndex={-1}`, the list's pane the handler as `onFocusCapture`.
 */
export function useDetailFocus(isOpen: boolean, coversList: boolean) {
  const detailRef = useRef<HTMLDivElement>(null)
  const lastInList = useRef<HTMLElement>(null)
  useLayoutEffect(() => {
    const focused = document.activeElement
    if (coversList && !detailRef.current?.contains(focused)) detailRef.current?.focus({ preventScroll: true })
    if (!isOpen && (focused === document.body || focused === detailRef.current)) lastInList.current?.focus({ preventScroll: true })
  }, [coversList, isOpen])

  const onFocusInList = (event: FocusEvent<HTMLElement>) => {
    if (event.currentTarget.contains(event.target)) lastInList.current = event.target
  }
  return { detailRef, onFocusInList }
}
