/*
 * Turns values into the SVG paths and labels of a pie or donut. Positions are counted in turns,
 * from 0 to 1, and pointAt converts them to coordinates. slicesOf adds up the shares and slicePath
 * joins the outer and inner arcs to one outline.
 */
import { plot, plotHeight, plotWidth, positiveSum } from './geometry'

export const pieCentre = { x: plot.left + plotWidth / 2, y: plot.top + plotHeight / 2 }
const outerRadius = Math.min(plotWidth, plotHeight) / 2 - 6

/** Turns run clockwise from the top. */
function pointAt(turn: number, radius: number) {
  // Sine for x and minus cosine for y put turn 0 at the top and 0.25 at the right.
  const angle = turn * 2 * Math.PI
  return { x: pieCentre.x + radius * Math.sin(angle), y: pieCentre.y - radius * Math.cos(angle) }
}

function place(turn: number, radius: number): string {
  const { x, y } = pointAt(turn, radius)
  return `${x.toFixed(2)} ${y.toFixed(2)}`
}

/** In two halves: an arc that ends where it begins draws nothing. */
function arc(from: number, to: number, radius: number): string {
  // The large-arc flag can stay 0, since a half never exceeds 180°. The sweep flag follows the
  // direction, so the inner arc runs back against the outer one.
  const half = (end: number) => `A ${radius} ${radius} 0 0 ${to > from ? 1 : 0} ${place(end, radius)}`
  return `${place(from, radius)} ${half((from + to) / 2)} ${half(to)}`
}

function slicePath(from: number, share: number, innerRadius: number): string {
  const outer = arc(from, from + share, outerRadius)
  // A radius of 0 gives the centre, so a plain pie slice ends in a point.
  const inner = innerRadius > 0 ? arc(from + share, from, innerRadius) : place(0, 0)
  // A full circle gets two closed outlines instead of one joined by a seam. They run in opposite
  // directions, which leaves the hole unfilled.
  return share < 1 ? `M ${outer} L ${inner} Z` : `M ${outer} Z M ${inner} Z`
}

/** The slices that cover something, each with its place among the values. */
export function slicesOf(values: number[], isDonut: boolean) {
  const total = positiveSum(values)
  const innerRadius = isDonut ? outerRadius * 0.58 : 0
  return values.flatMap((value, index) => {
    // Comes before the divisions: once a value is positive, `total` can't be 0.
    if (value <= 0) return []
    // A slice begins where the positive values before it end: for [1, 0, 3] the last runs from
    // 0.25 to 1.
    const from = positiveSum(values.slice(0, index)) / total
    const share = value / total
    const middle = pointAt(from + share / 2, (innerRadius + outerRadius) / 2)
    const label = share > 0.06 ? { x: middle.x, y: middle.y + 3, text: `${Math.round((value * 100) / total)}%` } : undefined
    return { index, path: slicePath(from, share, innerRadius), label }
  })
}
