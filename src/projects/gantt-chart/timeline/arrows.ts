/*
 * Works out the arrows between the rows of the chart, from the items' own dependencies and from
 * the cross links. Each arrow leaves the end of its source, bends once at an elbow and enters the
 * start of its target. The styles are exported as a list as well, so that all their markers can be
 * known before any arrow is routed.
 */
import type { Arrow, ArrowStyle } from '~/foundation/arrows/arrows'
import { entryOf } from '~/foundation/store/entry-of'
import type { GanttLink } from '../records'
import { type TimeAxis, xOfDay } from './axis'
import { centreOf, type ItemRow } from './rows'

/**
 * `lead` is the least distance that an arrow runs to the right before it bends.
 */
const dependencyStyle: ArrowStyle = { marker: 'ug-arrow', stroke: '#94a3b8', dash: '3 3', width: 1.4, opacity: 0.7, lead: 10 }

/**
 * Each kind names a marker of its own, apart from that of the dependencies.
 */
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

/** Dependencies, then cross links; only those with both ends among the rows. A link of an unknown kind looks like a dependency. */
export function routeArrows(rows: ItemRow[], links: GanttLink[], axis: TimeAxis): Arrow[] {
  const rowById = new Map(rows.map((row) => [row.node.id, row]))
  // `dependsOn` names the items that come before, so those arrows run from the named item to the
  // one that holds the list.
  const wanted = [
    ...rows.flatMap(({ node }) => node.dependsOn.map((id) => ({ from: id, to: node.id, style: dependencyStyle }))),
    ...links.map((link) => ({ from: link.from_node, to: link.to_node, style: entryOf(ganttLinkStyles, link.kind) ?? dependencyStyle })),
  ]
  // The key is the position in `wanted`, before arrows without a row are dropped, so it stays
  // unique.
  return wanted.flatMap(({ from, to, style }, key) => {
    const [source, target] = [rowById.get(from), rowById.get(to)]
    if (!source || !target) return []
    // A row without days counts as x 0. The elbow lies 6 before the target unless that is too
    // close to the source: with lead 10, an arrow from 100 to 200 bends at 194, and one from 100
    // back to 90 bends at 110.
    const fromX = source.days ? xOfDay(axis, source.days.end) : 0
    const toX = target.days ? xOfDay(axis, target.days.start) : 0
    return { key, style, fromX, fromY: centreOf(source), elbowX: Math.max(fromX + style.lead, toX - 6), toX, toY: centreOf(target) }
  })
}
