import { useEffect, useEffectEvent, useRef } from 'react'
import { useShortcuts } from '~/foundation/kit/layers/keys'

interface GameKeys {
  /** Gets the physical key, and answers whether the game uses it. `isRepeated` while it is only held down. */
  onPress(code: string, isRepeated: boolean): boolean
  onRelease?(code: string): void
  /** The window has lost the keyboard, and no release will be heard. */
  onLeave?(): void
}

const isIn = (target: EventTarget | null, selector: string) => target instanceof Element && target.closest(selector) !== null

/** The keys of the whole window, but for those meant for a text field or for a button that was reached with Tab. */
export function useGameKeys(active: boolean, { onPress, onRelease, onLeave }: GameKeys): void {
  // A button that was clicked keeps the focus, but the next Space is the game's again.
  const isTabbing = useRef(false)

  useShortcuts((event) => {
    if (event.key === 'Tab') isTabbing.current = true
    if (!active || event.ctrlKey || event.metaKey || event.altKey) return
    if (isIn(event.target, 'input, textarea, select, [contenteditable]')) return
    const pressesButton = event.code === 'Space' || event.code === 'Enter'
    if (pressesButton && isTabbing.current && isIn(event.target, 'button, a')) return
    if (onPress(event.code, event.repeat)) event.preventDefault()
  })

  const release = useEffectEvent((event: KeyboardEvent) => onRelease?.(event.code))
  const leave = useEffectEvent(() => onLeave?.())
  useEffect(() => {
    const onKeyUp = (event: KeyboardEvent) => release(event)
    const onBlur = () => leave()
    const onPointerDown = () => {
      isTabbing.current = false
    }
    window.addEventListener('keyup', onKeyUp)
    window.addEventListener('blur', onBlur)
    window.addEventListener('pointerdown', onPointerDown, true)
    return () => {
      window.removeEventListener('keyup', onKeyUp)
      window.removeEventListener('blur', onBlur)
      window.removeEventListener('pointerdown', onPointerDown, true)
    }
  }, [])
}
