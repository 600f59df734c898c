import { type PointerEvent, useRef } from 'react'

/** The share of the finger's way that the card follows. */
const elasticity = 0.9
/** Pixels the finger must have gone up for the card to go. */
const dismissBeyond = 36

/** Lets a card be pushed up, not down. Let go early, it springs back. */
export function useSwipeUp(onDismiss: () => void) {
  const start = useRef<number>(undefined)

  const offsetOf = (event: PointerEvent<HTMLElement>) => Math.min(0, event.clientY - (start.current ?? event.clientY))
  return {
    onPointerDown(event: PointerEvent<HTMLElement>) {
      if (event.target instanceof Element && event.target.closest('button')) return
      start.current = event.clientY
      event.currentTarget.setPointerCapture(event.pointerId)
      event.currentTarget.style.transition = 'none'
    },
    onPointerMove(event: PointerEvent<HTMLElement>) {
      if (start.current !== undefined) event.currentTarget.style.translate = `0 ${offsetOf(event) * elasticity}px`
    },
    onPointerUp(event: PointerEvent<HTMLElement>) {
      if (start.current === undefined) return
      const offset = offsetOf(event)
      start.current = undefined
      event.currentTarget.style.transition = ''
      if (offset < -dismissBeyond) onDismiss()
      else event.currentTarget.style.translate = ''
    },
    onPointerCancel(event: PointerEvent<HTMLElement>) {
      start.current = undefined
      event.currentTarget.style.transition = ''
      event.currentTarget.style.translate = ''
    },
  }
}

/** A text that has more to scroll keeps the finger for itself; otherwise a push on it moves the card. */
export function scrollOrSwipe(text: HTMLElement | null) {
  if (text) text.style.touchAction = text.scrollHeight > text.clientHeight ? 'pan-y' : 'none'
}
