/*
 * Shows all tooltips of the window in one shared bubble. Elements only carry a data attribute; the
 * document's listeners look up the nearest element that has it, and follow() starts a timer after
 * which show() fills and places the bubble. hide() cancels a waiting timer as well as a visible
 * bubble, so there is at most one anchor at a time.
 */
import { rectOf } from '~/foundation/geometry/measure'
import { placeBeside } from '../../geometry/place-beside'

/** The attribute that gives an element its tooltip, to be spread onto it. */
export function tooltip(text: string | undefined): { 'data-tooltip'?: string } {
  return text ? { 'data-tooltip': text } : {}
}

/** Rest before the first tooltip; the next one follows at once while people move along a row of buttons. */
const restMs = 450
const warmMs = 300

let bubble: HTMLDivElement | undefined
let anchor: Element | undefined
let timer = 0
let hiddenAt = 0

function createBubble(): HTMLDivElement {
  const element = document.createElement('div')
  element.id = 'tooltip'
  element.role = 'tooltip'
  element.className = 'tooltip'
  document.body.append(element)
  return element
}

function show(target: Element) {
  const text = target.getAttribute('data-tooltip')
  // The text or the element itself may have gone while the timer ran.
  if (!text || !target.isConnected) return
  bubble ??= createBubble()
  bubble.textContent = text
  // Has to come before measuring, as an element that isn't displayed has no size.
  bubble.hidden = false
  const { left, top } = placeBeside(rectOf(target), rectOf(bubble), 'bottom')
  bubble.style.left = `${left}px`
  bubble.style.top = `${top}px`
  // A description equal to the label would be announced twice.
  if (target.getAttribute('aria-label') !== text) target.setAttribute('aria-describedby', bubble.id)
}

function hide() {
  clearTimeout(timer)
  if (bubble && !bubble.hidden) {
    bubble.hidden = true
    // Set only if a bubble was visible, so a wait that was broken off doesn't speed up the next
    // tooltip.
    hiddenAt = Date.now()
  }
  if (anchor?.getAttribute('aria-describedby') === bubble?.id) anchor?.removeAttribute('aria-describedby')
  anchor = undefined
}

function follow(target: EventTarget | null, delay: number) {
  const next = target instanceof Element ? (target.closest('[data-tooltip]') ?? undefined) : undefined
  // Moving within the same anchor neither restarts the wait nor hides the bubble.
  if (next === anchor) return
  hide()
  anchor = next
  if (next) timer = window.setTimeout(show, delay, next)
}

// One set of listeners serves every tooltip of the window.
if (globalThis.document) {
  document.addEventListener('pointerover', (event) => {
    // 200 ms after a bubble was hidden the next one comes without delay; after 300 ms the full 450
    // ms apply again.
    if (event.pointerType === 'mouse') follow(event.target, Date.now() - hiddenAt < warmMs ? 0 : restMs)
  })
  document.addEventListener('focusin', (event) => {
    if (event.target instanceof Element && event.target.matches(':focus-visible')) follow(event.target, restMs)
  })
  document.documentElement.addEventListener('pointerleave', hide)
  // Captured because the scrolling of an inner element doesn't bubble up to the document.
  for (const change of ['focusout', 'pointerdown', 'keydown', 'scroll']) document.addEventListener(change, hide, true)
}
