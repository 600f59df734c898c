import { isOnControl, usePointerDrag } from '~/foundation/geometry/pointer-drag'

/** The share of the finger's way that the card follows. */
const elasticity = 0.9
/** Pixels the finger must have gone up for the card to go. */
const dismissBeyond = 36

/** Lets a card be pushed up, not down. Let go early, it springs back. */
export function useSwipeUp(onDismiss: () => void) {
  return usePointerDrag((event) => {
    if (isOnControl(event)) return
    const { style } = event.currentTarget
    style.transition = 'none'
    return {
      onMove: ({ y }) => style.setProperty('translate', `0 ${Math.min(0, y) * elasticity}px`),
      onEnd: ({ y }, isCancelled) => {
        style.removeProperty('transition')
        if (!isCancelled && y < -dismissBeyond) onDismiss()
        else style.removeProperty('translate')
      },
    }
  })
}

/** A text that has more to scroll keeps the finger for itself; otherwise a push on it moves the card. */
export function scrollOrSwipe(text: HTMLElement | null) {
  if (text) text.style.touchAction = text.scrollHeight > text.clientHeight ? 'pan-y' : 'none'
}
