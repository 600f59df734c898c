import { rectOf, windowSize } from '../geometry/measure'
import { isNarrow } from '../window/viewport'

/** What shares the window's bottom right corner, from the lowest up. What comes and goes most often stands highest. */
const slots = ['version', 'notices', 'toasts'] as const
type Slot = (typeof slots)[number]

const edge = 16
/** Above the phone's tab bar. */
const phoneEdge = 64
const gap = 8

const occupants = new Map<Slot, HTMLElement>()
const messageFields = new Set<HTMLElement>()

/** How high the message fields beneath the corner reach. One in the upper half of the window is no floor to stand on. */
function floorHeight(): number {
  const { height } = windowSize()
  const left = Math.min(...[...occupants.values()].map((element) => rectOf(element).left + paddingOf(element, 'paddingLeft')))
  const reaches = [...messageFields]
    .map(rectOf)
    .filter((field) => field.height > 0 && field.right > left && field.bottom > height / 2)
    .map((field) => height - field.top + gap)
  return Math.max(isNarrow() ? phoneEdge : edge, ...reaches)
}

/** An occupant's padding is room for shadows, and may lie over its neighbours. */
const paddingOf = (element: HTMLElement, side: 'paddingTop' | 'paddingBottom' | 'paddingLeft') =>
  Number.parseFloat(getComputedStyle(element)[side]) || 0

function arrange() {
  if (occupants.size === 0) return
  let floor = floorHeight()
  for (const slot of slots) {
    const element = occupants.get(slot)
    if (!element) continue
    const bottom = floor - paddingOf(element, 'paddingBottom')
    element.style.bottom = `calc(${bottom}px + var(--spacing-safe-bottom))`
    element.style.maxHeight = `calc(100% - ${bottom}px)`
    floor = bottom + element.offsetHeight - paddingOf(element, 'paddingTop') + gap
  }
}

/** In the next frame, since arranging changes sizes that are being watched. */
const arrangeSoon = () => occupants.size > 0 && requestAnimationFrame(arrange)

function follow(element: HTMLElement, forget: () => void): () => void {
  const observer = new ResizeObserver(arrangeSoon)
  observer.observe(element)
  // A field also moves without changing its size: with the window, and when its panel has slid in.
  const moves = ['resize', 'transitionend', 'animationend']
  for (const move of moves) window.addEventListener(move, arrangeSoon)
  arrange()
  return () => {
    observer.disconnect()
    forget()
    if (occupants.size + messageFields.size === 0) for (const move of moves) window.removeEventListener(move, arrangeSoon)
    arrange()
  }
}

function occupy(slot: Slot) {
  return (element: HTMLElement | null) => {
    if (!element) return
    occupants.set(slot, element)
    return follow(element, () => occupants.delete(slot))
  }
}

/** The `ref` for each box of fixed position in the corner. It sets the box's `bottom` and `max-height`, so that none hides another. */
export const inCorner = { version: occupy('version'), notices: occupy('notices'), toasts: occupy('toasts') }

export const isInCorner = (element: Element): boolean => [...occupants.values()].some((occupant) => occupant.contains(element))

/** The `ref` for a message field or a bar of buttons at the foot: whatever is in the corner stays above it. */
export function keepClearOfCorner(field: HTMLElement | null) {
  if (!field) return
  messageFields.add(field)
  return follow(field, () => messageFields.delete(field))
}
