import { type MouseEvent, useEffect, useRef } from 'react'

/** The last press: on which button, and where. */
let last: { button: WeakRef<EventTarget>; x: number; y: number } | undefined

/**
 * Whether a click is the second of a double click that began elsewhere: the first one has put this button there, as "회수"
 * stands where "상신" stood, or the next row's "승인" where this one's was. Nobody has seen it yet.
 */
export function beganElsewhere({ detail, currentTarget, clientX: x, clientY: y, nativeEvent }: MouseEvent): boolean {
  const isSame = last?.button.deref() === currentTarget
  const isTap = 'pointerType' in nativeEvent && nativeEvent.pointerType === 'touch'
  // Two buttons side by side can be tapped so fast that it counts as a double tap.
  const isAside = isTap && !(last && Math.hypot(x - last.x, y - last.y) <= 12)
  last = { button: new WeakRef(currentTarget), x, y }
  return detail > 1 && !isSame && !isAside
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
