import { useLayoutEffect, useRef } from 'react'

/** For what can outlast its view, such as a save: tells whether the view is still there, and `isThere` still true. */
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
