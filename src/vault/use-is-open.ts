import { useLayoutEffect, useRef } from 'react'

/** Tells whether the view is still there, for what ends after it has gone. */
export function useIsOpen(): () => boolean {
  const isOpen = useRef(false)
  useLayoutEffect(() => {
    isOpen.current = true
    return () => {
      isOpen.current = false
    }
  }, [])
  return () => isOpen.current
}
