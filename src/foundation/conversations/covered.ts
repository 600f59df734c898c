import type { Rect } from '~/foundation/geometry/measure'
import { layerAround } from '~/foundation/kit/layers/layer-stack'
import { isInCorner } from '~/foundation/toast/corner'

/** Texts begin at the left: what lies further to the right leaves a message readable. */
const textPx = 240

/** A menu, a toast or a notice is gone in a moment, and what it announces may be the very message beneath it. */
const isPassing = (element: Element) => layerAround(element)?.kind === 'popup' || isInCorner(element)

/**
 * Whether a dialog, a window or a panel lies over the text of an element. Asked is at one height of its part that is in
 * view, which is given in the pixels of the browser.
 */
export function isCovered(element: Element, inView: Pick<Rect, 'left' | 'top' | 'width' | 'height'>, height: number): boolean {
  const x = inView.left + Math.min(inView.width / 2, textPx)
  const topmost = document.elementsFromPoint(x, inView.top + inView.height * height).find((one) => !isPassing(one))
  return topmost !== undefined && !element.contains(topmost)
}
