/*
 * Turns grouped items into places on the chart: tops from the order of the rows, horizontal places
 * from the time range and the chart width. `layOutTimeline` comes first, since the bars, the
 * arrows and the cut to the view work on its rows. Tops count from the first row and leave out the
 * chart's header.
 */
import type { Arrow, ArrowStyle } from '~/foundation/arrows/arrows'
import { type Stretch, touches } from '~/foundation/scrolling/viewport'
import type { VisionItem } from '../data/records'
import type { PriorityGroup } from '../items/groups'
import { type TimelineRange, timelineFraction } from './scale'
import { computeItemSpan, type VisionItemSpan } from './spans'

export const timelineRowHeight = 36
const groupGap = 8

export interface TimelineItemRow {
  top: number
  item: VisionItem
  span: VisionItemSpan
}

export interface TimelineGroupRow {
  top: number
  group: PriorityGroup
}

export interface TimelineRows {
  groups: TimelineGroupRow[]
  items: TimelineItemRow[]
  /**
   * Includes the gap below the last group.
   */
  height: number
}

/** A header and then a row for each item. Empty groups are left out. */
export function layOutTimeline(groups: readonly PriorityGroup[], now: number): TimelineRows {
  const rows: TimelineRows = { groups: [], items: [], height: 0 }
  for (const group of groups) {
    if (group.items.length === 0) continue
    rows.groups.push({ top: rows.height, group })
    for (const item of group.items) {
      // `height` stands at the top of the row placed last, so it moves on before each item and
      // once more after the group. Two groups of one item each have headers at 0 and 80, items at
      // 36 and 116, and a height of 160.
      rows.height += timelineRowHeight
      rows.items.push({ top: rows.height, item, span: computeItemSpan(item, now) })
    }
    rows.height += timelineRowHeight + groupGap
  }
  return rows
}

export const rowsWithin = <Row extends { top: number }>(rows: readonly Row[], stretch: Stretch) =>
  rows.filter(({ top }) => touches(stretch, top, top + timelineRowHeight))

const shortestBar = 8

/** Left edge and width of an item's bar, in a chart of that width. */
export function placeBar({ start, end }: VisionItemSpan, range: TimelineRange, chartWidth: number) {
  const left = timelineFraction(start, range) * chartWidth
  // Half a day in a range of 100 days on 1000 px would be 5 wide, and gets 8.
  return { left, width: Math.max(shortestBar, timelineFraction(end, range) * chartWidth - left) }
}

export const dependencyArrow: ArrowStyle = {
  marker: 'vision-dependency',
  stroke: '#64748b',
  dash: '3 3',
  width: 1.5,
  opacity: 0.7,
  lead: 12,
}

/** From the end of each dependency to the start of the item that waits for it, as far as both are shown. */
export function dependencyArrows(rows: readonly TimelineItemRow[], range: TimelineRange, chartWidth: number): Arrow[] {
  const rowById = new Map(rows.map((row) => [row.item.id, row]))
  const xOf = (time: number) => timelineFraction(time, range) * chartWidth
  const centreOf = ({ top }: TimelineItemRow) => top + timelineRowHeight / 2
  // The set keeps a dependency that is listed twice from giving two arrows with the same key.
  return rows.flatMap((row) =>
    [...new Set(row.item.dependencies)].flatMap((id) => {
      const source = rowById.get(id)
      if (!source) return []
      const fromX = xOf(source.span.end)
      const toX = xOf(row.span.start)
      // The elbow lies 12 px after the dependency's end or 6 before the waiting item, whichever is
      // further right. From 400 to 200 it is at 412, and the arrow turns back.
      return {
        key: `${id} ${row.item.id}`,
        style: dependencyArrow,
        fromX,
        fromY: centreOf(source),
        elbowX: Math.max(fromX + dependencyArrow.lead, toX - 6),
        toX,
        toY: centreOf(row),
      }
    }),
  )
}
