/**
 * Under the app's own zoom the browser reports pointers, rectangles and the window in zoomed pixels, but reads styles
 * and reports `offsetWidth` or `scrollTop` in unzoomed ones. Everything here answers in the pixels that styles are written in.
 */

export interface Point {
  x: number
  y: number
}

export interface Size {
  width: number
  height: number
}

export interface Rect extends Size {
  left: number
  top: number
  right: number
  bottom: number
}

type PointerPosition = Pick<MouseEvent, 'clientX' | 'clientY'>

/** 1 also where the host zooms the whole window, which the page never notices. */
export const pageZoom = () => document.documentElement.currentCSSZoom || 1

export function windowSize(): Size {
  const zoom = pageZoom()
  return { width: window.innerWidth / zoom, height: window.innerHeight / zoom }
}

/** Where an element or a range of text is in the window. */
export function rectOf(target: Element | Range): Rect {
  const zoom = pageZoom()
  const { left, top, right, bottom, width, height } = target.getBoundingClientRect()
  return { left: left / zoom, top: top / zoom, right: right / zoom, bottom: bottom / zoom, width: width / zoom, height: height / zoom }
}

/** Where the pointer is in the window. */
export function pointOf({ clientX, clientY }: PointerPosition): Point {
  const zoom = pageZoom()
  return { x: clientX / zoom, y: clientY / zoom }
}

/** Where the pointer is, from the element's top left corner. */
export function pointIn(element: Element, pointer: PointerPosition): Point {
  const { x, y } = pointOf(pointer)
  const { left, top } = rectOf(element)
  return { x: x - left, y: y - top }
}
