import { rectOf } from '~/foundation/geometry/measure'
/* Geometry of a list: `box` scrolls and ends with the newest row, `rows` holds the rows and is their offset parent. */

/** What the reader sees, in pixels from the top of the first row. */
export interface View {
  top: number
  bottom: number
}

export const distanceToBottom = (box: HTMLElement): number => box.scrollHeight - box.clientHeight - box.scrollTop

export function rowAt(rows: HTMLElement, index: number): HTMLElement | undefined {
  const row = rows.children[index]
  return row instanceof HTMLElement ? row : undefined
}

/** How many rows begin above that height. */
export function countAbove(rows: HTMLElement, edge: number): number {
  let low = 0
  let high = rows.children.length
  while (low < high) {
    const middle = (low + high) >> 1
    if ((rowAt(rows, middle)?.offsetTop ?? 0) < edge) low = middle + 1
    else high = middle
  }
  return low
}

export function viewOf(box: HTMLElement, rows: HTMLElement): View {
  const top = box.scrollTop - rows.offsetTop
  return { top, bottom: top + box.clientHeight }
}

const allowsMotion = () => !window.matchMedia('(prefers-reduced-motion: reduce)').matches

/** Brings an element to an edge or the middle of the box. Only a short way is glided: rows rendered on a long one would break it off. */
export function scrollToElement(box: HTMLElement, element: Element, align: 'start' | 'center' | 'end', smooth: boolean): void {
  const view = rectOf(box)
  const target = rectOf(element)
  const offset = {
    start: target.top - view.top,
    center: (target.top + target.bottom - view.top - view.bottom) / 2,
    end: target.bottom - view.bottom,
  }[align]
  const glides = smooth && Math.abs(offset) < box.clientHeight && allowsMotion()
  box.scrollTo({ top: box.scrollTop + offset, behavior: glides ? 'smooth' : 'instant' })
}

/** Lets rows that have just been moved up by that much glide there instead of jumping. */
export function glideUp(rows: HTMLElement, distance: number): void {
  if (distance <= 0 || !allowsMotion()) return
  rows.animate([{ transform: `translateY(${distance}px)` }, { transform: 'none' }], {
    duration: 200,
    easing: 'cubic-bezier(0.22, 0.61, 0.36, 1)',
  })
}
