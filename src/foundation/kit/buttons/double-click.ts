import { type MouseEvent, useEffect, useRef } from 'react'

let pressed: WeakRef<EventTarget> | undefined

/** Where the page was last touched, and how far that is from the touch before. */
let touch = { x: 0, y: 0, distance: 0 }

/** To be told of every touch, since a double one may begin on something else than a button. */
export function noteTouch({ clientX: x, clientY: y }: PointerEvent): void {
  touch = { x, y, distance: Math.hypot(x - touch.x, y - touch.y) }
}

/**
 * Whether a click is the second of a double click that began elsewhere: the first one has put this button there, as "회수"
 * stands where "상신" stood, or the next row's "승인" where this one's was. Nobody has seen it yet.
 */
export function beganElsewhere({ detail, currentTarget, nativeEvent }: MouseEvent): boolean {
  const isSame = pressed?.deref() === currentTarget
  pressed = new WeakRef(currentTarget)
  const isTap = 'pointerType' in nativeEvent && nativeEvent.pointerType === 'touch'
  // Two buttons side by side can be tapped so fast that it counts as a double tap.
  return detail > 1 && !isSame && !(isTap && touch.distance > 12)
}

/**
 * For a button that is off while it works: whether a click is the second of a double click whose first one has been carried out
 * already. A quick server would post the same message twice.
 */
export function useRepeatedClick(isOff: boolean): (event: MouseEvent) => boolean {
  const wasOff = useRef(false)
  useEffect(() => {
    if (isOff) wasOff.current = true
  }, [isOff])
  return ({ detail }) => {
    const isRepeated = detail > 1 && wasOff.current
    wasOff.current = false
    return isRepeated
  }
}
