/**
 * Geometry of the list's scroll box. Its content hangs from the bottom edge (a reversed column): `scrollTop` is 0 at the
 * newest message and negative above it. What is added or changes height further up therefore moves nothing in view.
 */

export const distanceToBottom = (box: HTMLElement): number => -box.scrollTop

export const distanceToTop = (box: HTMLElement): number => box.scrollHeight - box.clientHeight + box.scrollTop

const allowsMotion = () => !window.matchMedia('(prefers-reduced-motion: reduce)').matches

/** Brings an element to an edge or the middle of the box. Only a short way is glided: rows drawn on a long one would break it off. */
export function scrollToElement(box: HTMLElement, element: Element, align: 'start' | 'center' | 'end', smooth: boolean): void {
  const view = box.getBoundingClientRect()
  const target = element.getBoundingClientRect()
  const offset = {
    start: target.top - view.top,
    center: (target.top + target.bottom - view.top - view.bottom) / 2,
    end: target.bottom - view.bottom,
  }[align]
  const glides = smooth && Math.abs(offset) < box.clientHeight && allowsMotion()
  box.scrollTo({ top: box.scrollTop + offset, behavior: glides ? 'smooth' : 'instant' })
}

export function scrollToEnd(box: HTMLElement): void {
  box.scrollTo({ top: 0, behavior: allowsMotion() ? 'smooth' : 'instant' })
}

/** The lowest row that has begun above the box's lower edge. */
export function lowestVisible(box: HTMLElement, rows: ArrayLike<Element>): Element | undefined {
  const edge = box.getBoundingClientRect().bottom
  let low = 0
  let high = rows.length
  while (low < high) {
    const middle = (low + high) >> 1
    if ((rows[middle]?.getBoundingClientRect().top ?? 0) < edge) low = middle + 1
    else high = middle
  }
  return rows[low - 1]
}
