import { clamp } from '~/foundation/geometry/clamp'
import type { TimelineRow } from '~/platform/bridge/tool-records/calendar'
import { hoursAfter } from '../events/spans'
import { timelineItems } from './timeline-items'

export const timelineMetrics = {
  laneHeight: 24,
  allDayStrip: 22,
  extraRowHeight: 8,
  leastBarWidth: 12,
  mostAllDayItems: 4,
  mostPeopleFetched: 80,
}

/** The hours that are shown, and their scale. */
export interface TimeAxis {
  dayStartMs: number
  winStartHour: number
  winEndHour: number
  pxPerHour: number
}

/** The working hours, widened for whatever begins earlier or ends later on that same day. */
export function hourWindow(rows: readonly TimelineRow[], dayStartMs: number): [start: number, end: number] {
  const timed = rows.flatMap(({ events, busy }) => timelineItems(events, busy)).filter((item) => !item.isAllDay)
  const starts = timed.map(({ start }) => Math.floor(hoursAfter(dayStartMs, start))).filter((hour) => hour >= 0)
  const ends = timed.map(({ end }) => Math.ceil(hoursAfter(dayStartMs, end))).filter((hour) => hour <= 24)
  return [Math.min(7, ...starts), Math.max(21, ...ends)]
}

export const axisWidth = ({ winStartHour, winEndHour, pxPerHour }: TimeAxis): number => (winEndHour - winStartHour) * pxPerHour

const unboundedX = (time: number, axis: TimeAxis) => (hoursAfter(axis.dayStartMs, time) - axis.winStartHour) * axis.pxPerHour

/** A time outside the shown hours stands at the nearer edge. */
export const xOfTime = (time: number, axis: TimeAxis): number => clamp(unboundedX(time, axis), 0, axisWidth(axis))

/** None while the present is outside the shown hours. */
export function xOfNow(now: Date, axis: TimeAxis): number | undefined {
  const x = unboundedX(now.getTime(), axis)
  return x >= 0 && x <= axisWidth(axis) ? x : undefined
}

/** To the nearest half hour. */
export function timeAtX(x: number, { dayStartMs, winStartHour, pxPerHour }: TimeAxis): Date {
  const halfHours = Math.round((winStartHour + x / pxPerHour) * 2)
  return new Date(new Date(dayStartMs).setHours(0, halfHours * 30))
}
