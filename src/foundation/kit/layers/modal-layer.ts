import { useEffect, useEffectEvent } from 'react'
import { enterLayer } from './floating'
import { lockPageScroll } from './scroll-lock'

/** Escape closes the dialog before anything on the page behind it sees the key; that page doesn't scroll meanwhile. */
export function useModalLayer(open: boolean, closeOnEsc: boolean, onClose: () => void) {
  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.isComposing || !closeOnEsc) return
    event.preventDefault()
    event.stopPropagation()
    onClose()
  })
  useEffect(() => {
    if (!open) return
    const layer = enterLayer()
    const unlock = lockPageScroll()
    const listener = (event: KeyboardEvent) => onKeyDown(event)
    document.addEventListener('keydown', listener, true)
    return () => {
      document.removeEventListener('keydown', listener, true)
      unlock()
      layer.leave()
    }
  }, [open])
}
