import { clamp } from '~/foundation/geometry/clamp'
import { entryOf } from '~/foundation/store/entry-of'
import type { GanttLink } from '../records'
import { type TimeAxis, xOfDay } from './axis'
import { centreOf, type ItemRow, type Stretch, touches } from './rows'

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

const dependencyStyle: ArrowStyle = { marker: 'ug-arrow', stroke: '#94a3b8', dash: '3 3', width: 1.4, opacity: 0.7, lead: 10 }

const linkStyle = (kind: string, stroke: string, dash?: string): ArrowStyle => ({
  marker: `ug-arrow-${kind}`,
  stroke,
  dash,
  width: 1.8,
  opacity: 0.85,
  lead: 12,
})

const ganttLinkStyles = {
  depends_on: linkStyle('depends_on', '#6366f1'),
  blocks: linkStyle('blocks', '#dc2626'),
  relates: linkStyle('relates', '#0ea5e9', '4 3'),
  impacts: linkStyle('impacts', '#f59e0b', '4 3'),
}

export const arrowStyles = [dependencyStyle, ...Object.values(ganttLinkStyles)]

export interface Arrow {
  key: number
  style: ArrowStyle
  fromX: number
  fromY: number
  elbowX: number
  toX: number
  toY: number
}

/** Dependencies, then cross links; only those with both ends among the rows. A link of an unknown kind looks like a dependency. */
export function routeArrows(rows: ItemRow[], links: GanttLink[], axis: TimeAxis): Arrow[] {
  const rowById = new Map(rows.map((row) => [row.node.id, row]))
  const wanted = [
    ...rows.flatMap(({ node }) => node.dependsOn.map((id) => ({ from: id, to: node.id, style: dependencyStyle }))),
    ...links.map((link) => ({ from: link.from_node, to: link.to_node, style: entryOf(ganttLinkStyles, link.kind) ?? dependencyStyle })),
  ]
  return wanted.flatMap(({ from, to, style }, key) => {
    const [source, target] = [rowById.get(from), rowById.get(to)]
    if (!source || !target) return []
    const fromX = source.days ? xOfDay(axis, source.days.end) : 0
    const toX = target.days ? xOfDay(axis, target.days.start) : 0
    return { key, style, fromX, fromY: centreOf(source), elbowX: Math.max(fromX + style.lead, toX - 6), toX, toY: centreOf(target) }
  })
}

export const arrowPath = ({ fromX, fromY, elbowX, toX, toY }: Arrow) => `M ${fromX} ${fromY} H ${elbowX} V ${toY} H ${toX}`

/** Whether one of its three legs passes through the area. */
export function crosses({ fromX, fromY, elbowX, toX, toY }: Arrow, across: Stretch, down: Stretch): boolean {
  const passes = (x1: number, x2: number, y1: number, y2: number) => touches(across, x1, x2) && touches(down, y1, y2)
  return passes(fromX, elbowX, fromY, fromY) || passes(elbowX, elbowX, fromY, toY) || passes(elbowX, toX, toY, toY)
}

/** More than an arrowhead, so that nothing shows of where an arrow was cut. */
const cutMargin = 20

/** The same within the area, and no longer than need be: the browser works out every dash of a line, in view or not. */
export function cutTo(arrow: Arrow, across: Stretch, down: Stretch): Arrow {
  const within = ({ from, to }: Stretch, value: number) => clamp(value, from - cutMargin, to + cutMargin)
  return {
    ...arrow,
    fromX: within(across, arrow.fromX),
    elbowX: within(across, arrow.elbowX),
    toX: within(across, arrow.toX),
    fromY: within(down, arrow.fromY),
    toY: within(down, arrow.toY),
  }
}
