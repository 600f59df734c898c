import { clamp } from '~/foundation/geometry/clamp'
import { performanceDimensions } from '../metrics'

interface Point {
  x: number
  y: number
}

/** Degrees run clockwise from the right, since the screen's y points down. */
function onCircle(centre: Point, radius: number, degrees: number): Point {
  const angle = (degrees * Math.PI) / 180
  return { x: centre.x + radius * Math.cos(angle), y: centre.y + radius * Math.sin(angle) }
}

export const pointList = (points: readonly Point[]) => points.map(({ x, y }) => `${x},${y}`).join(' ')

/** The upper half of a circle, filled from its left end as far as the score goes. */
export function gaugeShape(score: number, size: number) {
  const height = size * 0.62
  const centre = { x: size / 2, y: height - 6 }
  const radius = size / 2 - 16
  const at = (fraction: number) => onCircle(centre, radius, 180 + fraction * 180)
  // No arc is more than half a circle, so it is always the small one.
  const arcTo = ({ x, y }: Point) => `M ${centre.x - radius} ${centre.y} A ${radius} ${radius} 0 0 1 ${x} ${y}`
  const end = at(clamp(score / 100, 0, 1))
  return { height, track: arcTo(at(1)), arc: arcTo(end), end }
}

/** The place of a score on a dimension's axis, or some pixels beyond it. The first axis points up. */
export function radarPoint(size: number, axis: number, score: number, beyond = 0): Point {
  const radius = size / 2 - 34
  return onCircle({ x: size / 2, y: size / 2 }, (score / 100) * radius + beyond, -90 + (axis * 360) / performanceDimensions.length)
}

const trendMargin = 6

/** Two or more scores on the scale from 0 to 100, which widens for those outside it. */
export function trendPoints(scores: readonly number[], width: number, height: number): (Point & { score: number })[] {
  const low = Math.min(0, ...scores)
  const high = Math.max(100, ...scores)
  return scores.map((score, place) => ({
    score,
    x: trendMargin + (place * (width - 2 * trendMargin)) / (scores.length - 1),
    y: trendMargin + (height - 2 * trendMargin) * (1 - (score - low) / (high - low)),
  }))
}
