import { type MouseEvent, useLayoutEffect, useRef, useState } from 'react'
import { isBlocked, layerAround, topModal } from './layer-stack'

const controls = 'button, input, select, textarea, [contenteditable="true"], [tabindex]'
const tabStops = `${controls}, a[href], summary, iframe, audio[controls], video[controls]`
const passedOver = ':disabled, [tabindex="-1"], [data-focus-guard]'

function findAll(layer: HTMLElement, selector: string): HTMLElement[] {
  return [...layer.querySelectorAll<HTMLElement>(selector)].filter((element) => !element.matches(passedOver))
}

/** Only the browser knows what is hidden, inert or gone, so each is tried in turn. Answers whether one took the focus. */
function focusAny(candidates: readonly (HTMLElement | null | undefined)[], options?: FocusOptions): boolean {
  return candidates.some((candidate) => {
    candidate?.focus(options)
    return candidate === document.activeElement
  })
}

const boxOf = (layer: HTMLElement) => layer.querySelector<HTMLElement>('[role="dialog"], [role="alertdialog"]')

/** Unless a field with autofocus has taken the focus already. */
export function focusInitially(layer: HTMLElement, target: 'first' | 'box'): void {
  if (layer.contains(document.activeElement)) return
  if (target === 'box' || !focusAny(findAll(layer, controls))) boxOf(layer)?.focus({ preventScroll: true })
}

/** The `ref` of a box that scrolls: a text with nothing to stop at takes the focus itself, so that keys can scroll it. */
export function reachWithKeys(box: HTMLElement | null): void {
  if (box && box.scrollHeight > box.clientHeight && findAll(box, tabStops).length === 0) box.tabIndex = 0
}

export function focusEdge(layer: HTMLElement, edge: 'first' | 'last'): void {
  const stops = findAll(layer, tabStops)
  focusAny([...(edge === 'first' ? stops : stops.reverse()), boxOf(layer)])
}

/** Tab leads into the topmost modal layer when the focus is beneath it, or nowhere. */
export function bringFocusIntoModal(tab: KeyboardEvent): void {
  const modal = topModal()
  if (!modal || !isBlocked(layerAround(document.activeElement)?.id ?? null)) return
  tab.preventDefault()
  focusEdge(modal.element, tab.shiftKey ? 'last' : 'first')
}

/**
 * What has the focus, and in case that goes: its row, or the next one if it is a row itself, and what had the focus before its
 * layer opened (that of a menu's entry).
 */
function currentOpeners(): HTMLElement[] {
  const focused = document.activeElement
  if (!(focused instanceof HTMLElement) || focused === document.body) return []
  const row = focused.parentElement?.closest<HTMLElement>('[tabindex="0"]')
  const nextRows = focused.matches('[data-list-row]') ? [focused.nextElementSibling, focused.previousElementSibling] : []
  const others = [row, ...nextRows, ...(layerAround(focused)?.openers ?? [])]
  return [focused, ...others.filter((one) => one instanceof HTMLElement)]
}

/** Where the focus was when `open` last became true. Read while rendering: by the time effects run, autofocus has moved it. */
export function useOpeners(open: boolean): readonly HTMLElement[] {
  const [seen, setSeen] = useState(() => ({ open, openers: open ? currentOpeners() : [] }))
  if (seen.open !== open) setSeen({ open, openers: open ? currentOpeners() : seen.openers })
  return seen.openers
}

/**
 * For a field that takes the focus by itself, as when its conversation opens: beneath a modal layer it gets it only when that
 * closes, or what is typed into a dialog would go to the field behind it.
 */
export function focusWhenFree(field: HTMLElement, takeFocus: () => void): void {
  const modal = topModal()
  if (!modal || !isBlocked(layerAround(field)?.id ?? null)) {
    takeFocus()
    return
  }
  modal.openers = [field, ...modal.openers]
  // Also puts the caret where it belongs.
  field.addEventListener('focus', () => takeFocus(), { once: true })
}

/** Whether the focus is nowhere, or in something that is leaving. */
export function isFocusLost(): boolean {
  const focused = document.activeElement
  return !focused || focused === document.body || focused.closest('[inert]') !== null
}

/** To the first of these that can take it, and else into the modal layer that is now on top. */
export function returnFocus(openers: readonly HTMLElement[]): void {
  const modal = topModal()
  const reachable = openers.filter((opener) => !isBlocked(layerAround(opener)?.id ?? null))
  focusAny([...reachable, modal && boxOf(modal.element)], { preventScroll: true })
}

/**
 * For a button that is off while it works, and loses the focus by that: it has it again afterwards, or, once it is gone, what
 * the focus returns to then. Gives what is to hear of each click.
 */
export function useFocusAfterWork(isOff: boolean): (click: MouseEvent<HTMLElement>) => void {
  const pressed = useRef<HTMLElement>(null)
  // Some browsers take the focus away as soon as the button is off, which is before any effect.
  const openers = useOpeners(isOff)
  useLayoutEffect(() => {
    if (!isOff || !pressed.current || pressed.current !== openers[0]) return
    // Whoever clicks into the page meanwhile has gone on: the next Space is to scroll there, not to press this again.
    const goOn = () => {
      pressed.current = null
    }
    window.addEventListener('pointerdown', goOn, true)
    return () => {
      window.removeEventListener('pointerdown', goOn, true)
      // By then whatever goes together with the button is off the page too.
      queueMicrotask(() => {
        if (pressed.current && isFocusLost()) returnFocus(openers)
      })
    }
  }, [isOff, openers])
  return ({ currentTarget }) => {
    pressed.current = currentTarget
  }
}
