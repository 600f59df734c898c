import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { type Point, rectOf } from '~/foundation/geometry/measure'
import { type Anchor, type Placement, placeBeside } from './place-beside'

/** The element that something opens beside, or a point of the window, such as `pointOf` a right click. */
export type FloatingAnchor = Element | Point

function rectangleOf(anchor: FloatingAnchor): Anchor | null {
  if (!(anchor instanceof Element)) return { left: anchor.x, right: anchor.x, top: anchor.y, bottom: anchor.y }
  return anchor.isConnected ? rectOf(anchor) : null
}

/** Keeps a box of fixed position beside its anchor while the page scrolls or changes its size. */
export function useFloatingPosition(boxRef: RefObject<HTMLElement | null>, anchor: FloatingAnchor | null, placement: Placement) {
  useLayoutEffect(() => {
    const element = boxRef.current
    if (!element || !anchor) return
    const place = () => {
      const rectangle = rectangleOf(anchor)
      if (!rectangle) return
      const { left, top } = placeBeside(rectangle, { width: element.offsetWidth, height: element.offsetHeight }, placement)
      element.style.left = `${left}px`
      element.style.top = `${top}px`
    }
    place()
    const observer = new ResizeObserver(place)
    observer.observe(element)
    window.addEventListener('scroll', place, true)
    window.addEventListener('resize', place)
    return () => {
      observer.disconnect()
      window.removeEventListener('scroll', place, true)
      window.removeEventListener('resize', place)
    }
  }, [boxRef, anchor, placement])
}

/**
 * Calls back on a mouse press outside. The returned handler belongs on the box: React passes it the presses of everything
 * opened from inside too, wherever that is rendered, and these count as inside. The pointer event comes before the mouse event.
 */
export function usePressOutside(active: boolean, trigger: FloatingAnchor | null, onPressOutside: () => void) {
  const pressedInside = useRef(false)
  const press = useEffectEvent((event: MouseEvent) => {
    const onTrigger = trigger instanceof Element && event.target instanceof Node && trigger.contains(event.target)
    if (!pressedInside.current && !onTrigger) onPressOutside()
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

const openLayers: symbol[] = []

/** Menus, popovers and dialogs in the order they opened, so that Escape closes a menu before the dialog it stands in. */
export function enterLayer(): { isTop(): boolean; leave(): void } {
  const layer = Symbol()
  openLayers.push(layer)
  return {
    isTop: () => openLayers.at(-1) === layer,
    leave: () => void openLayers.splice(openLayers.indexOf(layer), 1),
  }
}

/** Escape closes the topmost menu or popover and nothing below it. */
export function useEscapeLayer(onEscape: () => void) {
  const closeTop = useEffectEvent(onEscape)
  useEffect(() => {
    const layer = enterLayer()
    const onKeyDown = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.isComposing || !layer.isTop()) return
      event.preventDefault()
      event.stopPropagation()
      closeTop()
    }
    // On the window, since dialogs take the key at the document.
    window.addEventListener('keydown', onKeyDown, true)
    return () => {
      window.removeEventListener('keydown', onKeyDown, true)
      layer.leave()
    }
  }, [])
}

/** What of the page itself Escape closes, in the order it opened. */
const openParts: symbol[] = []

/**
 * While `active`, Escape closes this part of the page: a panel, a search, a whole view. Of several the one opened last
 * goes first, and none while something lies above the page or a field wanted the key for itself.
 */
export function usePageEscape(active: boolean, onEscape: () => void) {
  const press = useEffectEvent(onEscape)
  useEffect(() => {
    if (!active) return
    const part = Symbol()
    openParts.push(part)
    const onKeyDown = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented) return
      if (openLayers.length > 0 || openParts.at(-1) !== part) return
      event.preventDefault()
      press()
    }
    window.addEventListener('keydown', onKeyDown)
    return () => {
      window.removeEventListener('keydown', onKeyDown)
      openParts.splice(openParts.indexOf(part), 1)
    }
  }, [active])
}
