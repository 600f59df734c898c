import { useLayoutEffect, useRef } from 'react'

/** Tells whether the view is still there, or what it says of itself still true, for what ends after that. */
export function useIsOpen(isThere = true): () => boolean {
  const isOpen = useRef(false)
  useLayoutEffect(() => {
    isOpen.current = isThere
    return () => {
      isOpen.current = false
    }
  }, [isThere])
  return () => isOpen.current
}
