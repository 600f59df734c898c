import type { Point } from '~/foundation/geometry/measure'
import type { Direction } from './board'

const shortestPx = 24

/** Which way a finger has swiped; nothing for a mere tap. */
export function swipeDirection({ x, y }: Point): Direction | undefined {
  if (Math.abs(x) < shortestPx && Math.abs(y) < shortestPx) return undefined
  if (Math.abs(x) > Math.abs(y)) return x > 0 ? 'right' : 'left'
  return y > 0 ? 'down' : 'up'
}
