import { useEffect, useEffectEvent, useRef } from 'react'
import type { FloatingAnchor } from './floating'
import { isBlocked, useOwnLayer } from './layer-stack'

/**
 * Calls back on a mouse press outside. The returned handler belongs on the box: React passes it the presses of everything
 * opened from inside too, wherever that is rendered, and these count as inside. So does a dialog that lies above.
 * The pointer event comes before the mouse event.
 */
export function usePressOutside(active: boolean, trigger: FloatingAnchor | null, onPressOutside: () => void) {
  const layer = useOwnLayer()
  const pressedInside = useRef(false)
  const press = useEffectEvent((event: MouseEvent) => {
    const onTrigger = trigger instanceof Element && event.target instanceof Node && trigger.contains(event.target)
    if (!pressedInside.current && !onTrigger && !isBlocked(layer)) onPressOutside()
  })
  useEffect(() => {
    if (!active) return
    const reset = () => {
      pressedInside.current = false
    }
    const onPress = (event: MouseEvent) => press(event)
    window.addEventListener('pointerdown', reset, true)
    window.addEventListener('mousedown', onPress, true)
    return () => {
      window.removeEventListener('pointerdown', reset, true)
      window.removeEventListener('mousedown', onPress, true)
    }
  }, [active])
  return () => {
    pressedInside.current = true
  }
}
