import { dayMs as ganttDayMs } from '~/foundation/dates/durations'
import { weekdayLabels } from '~/foundation/dates/labels'
import { toYmd } from '~/foundation/dates/local-days'

/* The timeline counts whole days since 1970-01-01, in UTC. */

export interface DayRange {
  start: number
  end: number
}

export const dayIndexToDate = (day: number) => new Date(day * ganttDayMs)

export const dayIndexOf = (date: Date) => Math.floor(date.getTime() / ganttDayMs)

/** The day on the user's own calendar: in Korea, UTC is still at yesterday until nine in the morning. */
export const todayDayIndex = () => dayIndexOf(new Date(toYmd(new Date())))

/** "2026-03-05" */
export const dayIndexToIso = (day: number) => dayIndexToDate(day).toISOString().slice(0, -'T00:00:00.000Z'.length)

/** Only the first ten characters count. Null for what is no date, also for a 30 February, which `Date` would roll over. */
export function dateToDayIndex(text: string | null | undefined): number | null {
  const date = text?.slice(0, 10)
  const day = dayIndexOf(new Date(`${date}T00:00:00Z`))
  return !Number.isNaN(day) && dayIndexToIso(day) === date ? day : null
}

/** "2025.01.01 (수)" */
export const formatDayIndexLong = (day: number) =>
  `${dayIndexToIso(day).replaceAll('-', '.')} (${weekdayLabels[dayIndexToDate(day).getUTCDay()]})`

/** An item with one date lasts that day; one without has no range. */
export function toDayRange(startText: string | null, endText: string | null): DayRange | null {
  const end = dateToDayIndex(endText)
  const start = dateToDayIndex(startText) ?? end
  return start === null ? null : { start, end: end ?? start }
}

/** 0 at the range's start, 1 at its end. */
export const rangeFraction = (day: number, { start, end }: DayRange) => (day - start) / (end - start || 1)

/** What the chart shows: all items and today, with a margin. */
export function computeRange(ranges: readonly (DayRange | null)[], today = todayDayIndex()): DayRange {
  const days = ranges.flatMap((range) => (range ? [range.start, range.end] : []))
  if (days.length === 0) return { start: today - 30, end: today + 30 }
  const lowest = days.reduce((a, b) => Math.min(a, b), today)
  const highest = days.reduce((a, b) => Math.max(a, b), today)
  const margin = Math.max(7, Math.round((highest - lowest) * 0.05))
  return { start: lowest - margin, end: highest + margin }
}
