/*
 * Decides what a press on the label meets, in millimetres throughout. Lines are measured by their
 * distance to the point, other elements by their box.
 */
import { clamp } from '~/foundation/geometry/clamp'
import type { Point } from '~/foundation/geometry/measure'
import { elementExtent } from '../../../labels/scene/elements'
import type { LabelElement, LineElement } from '../../../labels/scene/label-scene'

const distance = (one: Point, other: Point) => Math.hypot(one.x - other.x, one.y - other.y)

function segmentDistance(point: Point, start: Point, end: Point): number {
  const [dx, dy] = [end.x - start.x, end.y - start.y]
  const lengthSquared = dx * dx + dy * dy
  // A line without length would divide by zero below, so it counts as a point.
  if (lengthSquared === 0) return distance(point, start)
  // The share of the way along the line where the point is nearest, held between the ends. For a
  // line from x 10 to 30, a press at x 31.1 gives 1.055, cut to 1, and so a distance of 1.1.
  const along = clamp(((point.x - start.x) * dx + (point.y - start.y) * dy) / lengthSquared, 0, 1)
  return distance(point, { x: start.x + along * dx, y: start.y + along * dy })
}

const endOf = ({ x2, y2 }: LineElement): Point => ({ x: x2, y: y2 })

/** In millimetres. A thin line is hit from a little way off. */
export function labelElementHitTest(element: LabelElement, point: Point): boolean {
  if (element.type === 'line') return segmentDistance(point, element, endOf(element)) <= Math.max(1, element.stroke)
  const { width, height } = elementExtent(element)
  const { x, y } = element
  return point.x >= x && point.x <= x + width && point.y >= y && point.y <= y + height
}

/** The end of the line that lies within the radius, the nearer one of the two. */
export function pickLineEndpoint(line: LineElement, point: Point, radius: number): 'start' | 'end' | undefined {
  const toStart = distance(point, line)
  const toEnd = distance(point, endOf(line))
  // On a tie the start wins. The radius itself is already outside.
  if (toStart < radius && toStart <= toEnd) return 'start'
  return toEnd < radius ? 'end' : undefined
}
