import { distanceToBottom, lowestVisible } from './scrolling'

/** So close to the end the reader counts as standing at it. */
const atBottomPx = 80
/** Messages that follow each other faster than this arrive at once; gliding would only make them late. */
const burstMs = 300

interface Row {
  element: Element
  /** Distance of its lower edge from the box's. */
  offset: number
}

const offsetIn = (box: HTMLElement, element: Element) => element.getBoundingClientRect().bottom - box.getBoundingClientRect().bottom

/** Browsers that hold on to what is in view do it also while a wheel or finger is still moving it; at the very top none does. */
const anchorsItself = globalThis.CSS?.supports?.('overflow-anchor', 'auto') ?? false

/** Keeps the view steady while rows come and go: at the newest message, or else at the row the reader has in view. */
export function createListPosition() {
  let following = true
  let anchor: Row | null = null
  let grownAt = 0

  /** Takes the view as it is now. `isEnd` tells that no newer messages exist below the list. Answers the lowest row in view. */
  function note(box: HTMLElement, rows: HTMLElement, isEnd: boolean): Element | null {
    following = isEnd && distanceToBottom(box) < atBottomPx
    const element = following ? rows.lastElementChild : lowestVisible(box, rows.children)
    anchor = element ? { element, offset: offsetIn(box, element) } : null
    return element ?? null
  }

  return {
    note,
    /** The newest message is in view, and what arrives will be. */
    isFollowing: () => following,
    isAtBottom: (box: HTMLElement) => distanceToBottom(box) < atBottomPx,
    /** Brings the noted view back after the rows have changed, before that is painted. */
    restore(box: HTMLElement, rows: HTMLElement): void {
      const held = anchor?.element.isConnected ? anchor : null
      if (following) follow(box, rows, held)
      else if (held && (!anchorsItself || box.scrollTop <= 0)) hold(box, held)
    },
    /** To be called when content has changed its height. */
    settle(box: HTMLElement): void {
      if (following) box.scrollTop = box.scrollHeight
    },
  }

  function follow(box: HTMLElement, rows: HTMLElement, last: Row | null): void {
    box.scrollTop = box.scrollHeight
    if (rows.lastElementChild === last?.element) return
    const now = performance.now()
    if (last && now - grownAt > burstMs) glideUp(rows, last.offset - offsetIn(box, last.element))
    grownAt = now
  }

  function hold(box: HTMLElement, { element, offset }: Row): void {
    const moved = offsetIn(box, element) - offset
    if (Math.abs(moved) > 1) box.scrollTop += moved
  }
}

export type ListPosition = ReturnType<typeof createListPosition>

/** Lets content that has just grown at its end glide up by that much instead of jumping. */
function glideUp(content: HTMLElement, distance: number): void {
  if (distance <= 0 || window.matchMedia('(prefers-reduced-motion: reduce)').matches) return
  content.animate([{ transform: `translateY(${distance}px)` }, { transform: 'none' }], {
    duration: 200,
    easing: 'cubic-bezier(0.22, 0.61, 0.36, 1)',
  })
}
