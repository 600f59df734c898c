/** Geometry of the list's scroll box, whose end is the newest message. */

export const distanceToBottom = (box: HTMLElement): number => box.scrollHeight - box.clientHeight - box.scrollTop

export const distanceToTop = (box: HTMLElement): number => box.scrollTop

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
  box.scrollTo({ top: box.scrollHeight, behavior: allowsMotion() ? 'smooth' : 'instant' })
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
