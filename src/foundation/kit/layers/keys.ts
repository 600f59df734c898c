import { type KeyboardEvent as ReactKeyboardEvent, useEffect, useEffectEvent, useLayoutEffect } from 'react'
import { bringFocusIntoModal } from './focus'
import { dismissTop, hasKeyboard, layerAround, layerToDismiss, openPart, useOwnLayer } from './layer-stack'

/** True also for the key that ends a composition in Safari: it comes after the composition, marked only by its code. */
export function isComposing(press: Pick<KeyboardEvent, 'isComposing' | 'keyCode'>): boolean {
  return press.isComposing || press.keyCode === 229
}

const isEscape = (event: KeyboardEvent) => event.key === 'Escape' && !isComposing(event)

/** For a field with an Escape of its own, such as a rename: answers whether that is the key, and then nothing else closes. */
export function consumeEscape(event: ReactKeyboardEvent): boolean {
  if (!isEscape(event.nativeEvent)) return false
  event.preventDefault()
  return true
}

/**
 * While `active`, Escape closes this part of the page or of the layer it is rendered in: a panel, a search, a detail.
 * Of several the one opened last goes first, and none while something lies above or a field consumed the key.
 */
export function useEscape(active: boolean, onEscape: () => void): void {
  const layer = useOwnLayer()
  const close = useEffectEvent(onEscape)
  useEffect(() => {
    if (!active) return
    listenForLayerKeys()
    return openPart({ layer, dismissal: 'escape', close: () => close() })
  }, [active, layer])
}

/**
 * Hears the keys meant for the page or for the layer that the component is rendered in. They rest while something lies
 * above it, while the focus is in another window, and (but for Control and Command) while an input method composes.
 */
export function useShortcuts(onKeyDown: (event: KeyboardEvent) => void): void {
  const layer = useOwnLayer()
  const press = useEffectEvent(onKeyDown)
  // Before the page is painted, lest a quick press be lost.
  useLayoutEffect(() => {
    // Asked before anybody acts on the key: the Enter that answers a question is not also meant for what it uncovers.
    let isMine = false
    const ask = (event: KeyboardEvent) => {
      isMine = hasKeyboard(layer) && (!isComposing(event) || event.ctrlKey || event.metaKey)
    }
    const hear = (event: KeyboardEvent) => {
      if (isMine && !event.defaultPrevented) press(event)
    }
    window.addEventListener('keydown', ask, true)
    window.addEventListener('keydown', hear)
    return () => {
      window.removeEventListener('keydown', ask, true)
      window.removeEventListener('keydown', hear)
    }
  }, [layer])
}

function pressEscape(event: KeyboardEvent) {
  // A key that is held down closes one thing, not the form beneath it too.
  if (event.repeat || !dismissTop('escape')) return
  event.preventDefault()
  event.stopPropagation()
}

function beforeFields(event: KeyboardEvent) {
  if (event.key === 'Tab') bringFocusIntoModal(event)
  if (!isEscape(event)) return
  // A field beneath the layer may still have the focus, as with completions, but has no say.
  const layer = layerToDismiss('escape')
  if (layer && layer !== layerAround(event.target)) pressEscape(event)
}

function afterFields(event: KeyboardEvent) {
  if (isEscape(event) && !event.defaultPrevented) pressEscape(event)
}

/** One pair of listeners serves every layer of the window; asking again adds none. */
export function listenForLayerKeys(): void {
  document.addEventListener('keydown', beforeFields, true)
  document.addEventListener('keydown', afterFields)
}
