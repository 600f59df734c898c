/*
 * Gives group headings and items their vertical places, and picks out the rows within a stretch or
 * on a given day. The tops that layOutRows assigns are what centreOf and rowsWithin build on, both
 * assuming the one fixed row height.
 */
import { type Stretch, touches } from '~/foundation/scrolling/viewport'
import type { GanttNode } from '../records'
import { type DayRange, toDayRange } from './days'
import type { GanttGroup } from './grouping'

const ganttRowHeight = 32
const ganttGroupGap = 6

export interface ItemRow {
  top: number
  node: GanttNode
  /** Null for an item without dates. */
  days: DayRange | null
}

export interface GroupRow {
  top: number
  group: GanttGroup
}

export interface Rows {
  groups: GroupRow[]
  items: ItemRow[]
  height: number
}

/**
 * The running height is the top of the row placed last until the group closes. With two items the
 * heading lies at 0, the items at 32 and 64, and the next heading at 64 + 32 + 6 = 102.
 */
export function layOutRows(groups: GanttGroup[]): Rows {
  const rows: Rows = { groups: [], items: [], height: 0 }
  for (const group of groups) {
    rows.groups.push({ top: rows.height, group })
    for (const node of group.nodes) {
      rows.height += ganttRowHeight
      rows.items.push({ top: rows.height, node, days: toDayRange(node.start, node.end) })
    }
    rows.height += ganttRowHeight + ganttGroupGap
  }
  return rows
}

export const centreOf = (row: ItemRow) => row.top + ganttRowHeight / 2

export const rowsWithin = <Row extends { top: number }>(rows: Row[], stretch: Stretch) =>
  rows.filter(({ top }) => touches(stretch, top, top + ganttRowHeight))

/**
 * Both ends count, so an item with a single date covers exactly that day.
 */
export const coversDay = ({ days }: ItemRow, day: number) => days !== null && days.start <= day && day <= days.end

export const itemsOfDay = (rows: ItemRow[], day: number): GanttNode[] => rows.filter((row) => coversDay(row, day)).map(({ node }) => node)
