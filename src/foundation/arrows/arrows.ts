import { type Stretch, touches } from '~/foundation/scrolling/viewport'

export interface ArrowStyle {
  /** The id of its arrowhead. */
  marker: string
  stroke: string
  dash?: string
  width: number
  opacity: number
  /** How far it runs on to the right before it turns. */
  lead: number
}

/** Between the rows of a chart: from the end of one to the start of another. */
export interface Arrow {
  key: string | number
  style: ArrowStyle
  fromX: number
  fromY: number
  elbowX: number
  toX: number
  toY: number
}

/** Out to the elbow, up or down to the target's row, and into the target. */
export const legsOf = ({ fromX, fromY, elbowX, toX, toY }: Arrow) => [
  { x1: fromX, y1: fromY, x2: elbowX, y2: fromY },
  { x1: elbowX, y1: fromY, x2: elbowX, y2: toY },
  { x1: elbowX, y1: toY, x2: toX, y2: toY },
]

export const crosses = (arrow: Arrow, across: Stretch, down: Stretch): boolean =>
  legsOf(arrow).some(({ x1, y1, x2, y2 }) => touches(across, x1, x2) && touches(down, y1, y2))
