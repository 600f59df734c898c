/*
 * Defines the zoom levels, chooses one that fits a given width, and produces the labelled ticks of
 * the time scale. buildTicks narrows the range to the part wanted, lets tickCandidates step
 * through it in days, weeks or months, and drops a candidate that lies before the part. Days are
 * counted as in the day helpers, and calendar fields are read in UTC throughout.
 */
import { type DayRange, dayIndexOf, dayIndexToDate } from './days'

/** The most detailed first. */
export const ganttZoomLevels = [
  { key: 'day', label: '일', pxPerDay: 26 },
  { key: 'week', label: '주', pxPerDay: 9 },
  { key: 'month', label: '월', pxPerDay: 3 },
  { key: 'quarter', label: '분기', pxPerDay: 1.15 },
  { key: 'year', label: '년', pxPerDay: 0.5 },
] as const

export type Zoom = (typeof ganttZoomLevels)[number]['key']
export type ZoomChoice = Zoom | 'auto'

const levelOf = (zoom: string) => ganttZoomLevels.find(({ key }) => key === zoom)

/**
 * A key that is not in the table gets the month's density here and itself as its label below.
 */
export const zoomPxPerDay = (zoom: string): number => levelOf(zoom)?.pxPerDay ?? 3
export const zoomLabel = (zoom: string): string => levelOf(zoom)?.label ?? zoom

/** The most detailed level that shows all days without scrolling. */
export function autoZoomLevel(days: number, availableWidth: number): Zoom {
  if (days <= 0 || availableWidth <= 0) return 'month'
  return ganttZoomLevels.find(({ pxPerDay }) => days * pxPerDay <= availableWidth)?.key ?? 'year'
}

export interface TimelineTick {
  day: number
  major: boolean
  label: string
}

const ganttPad2 = (value: number) => String(value).padStart(2, '0')
const fullYear = (date: Date) => String(date.getUTCFullYear()).padStart(4, '0')
const ganttShortYear = (date: Date) => fullYear(date).slice(2)
const monthLabel = (date: Date) => `${ganttShortYear(date)}.${ganttPad2(date.getUTCMonth() + 1)}`

/**
 * The ticks of the range, or those of its `part` in view: a range of thousands of years has millions. The part changes
 * nothing about a tick.
 */
export function buildTicks(range: DayRange, zoom: string, part: DayRange = range): TimelineTick[] {
  // The part may reach past the range, so both ends are cut to it.
  const span = { start: Math.max(range.start, part.start), end: Math.min(range.end, part.end) }
  // Weeks and months are stepped from the beginning of their unit, which can lie before the span.
  return tickCandidates(span, zoom, range.start).filter(({ day }) => day >= span.start)
}

function tickCandidates(span: DayRange, zoom: string, rangeStart: number): TimelineTick[] {
  switch (zoom) {
    case 'day':
      return everyNthDay(span, 1).map((day) => {
        const date = dayIndexToDate(day)
        const major = date.getUTCDate() === 1
        return { day, major, label: major ? monthLabel(date) : String(date.getUTCDate()) }
      })
    case 'week':
      return everyNthDay({ ...span, start: mondayOf(span.start) }, 7).map((day) => {
        const date = dayIndexToDate(day)
        // A month's first Monday falls on one of the dates 1 to 7. The other test uses the start
        // of the whole range, not of the span, or scrolling would change which ticks are major.
        const major = date.getUTCDate() <= 7 || day === rangeStart
        return { day, major, label: major ? monthLabel(date) : `${date.getUTCMonth() + 1}/${date.getUTCDate()}` }
      })
    case 'month':
      return monthTicks(span, 1, monthLabel)
    case 'quarter':
      // The months here are 0, 3, 6 and 9, so April gives 3 / 3 + 1 = Q2.
      return monthTicks(span, 3, (date) => `${fullYear(date)} Q${date.getUTCMonth() / 3 + 1}`)
    default:
      return monthTicks(span, 12, fullYear)
  }
}

/**
 * getUTCDay counts from Sunday as 0: a Sunday goes back six days, a Monday none.
 */
const mondayOf = (day: number) => day - ((dayIndexToDate(day).getUTCDay() + 6) % 7)

/**
 * Both ends are included. Where the end lies before the start the length is zero or less, and the
 * list is empty.
 */
const everyNthDay = ({ start, end }: DayRange, step: number) =>
  Array.from({ length: Math.floor((end - start) / step) + 1 }, (_, index) => start + index * step)

/** Steps one date along, since `Date.UTC` would take the year 26 for 1926. */
function monthTicks({ start, end }: DayRange, months: number, labelOf: (date: Date) => string): TimelineTick[] {
  const date = dayIndexToDate(start)
  // Goes back to the first day of the unit: by quarters, 31 December becomes 1 October. Being on
  // day 1 also keeps the steps below from skipping a month, as 31 January plus a month would.
  date.setUTCMonth(date.getUTCMonth() - (date.getUTCMonth() % months), 1)
  const ticks: TimelineTick[] = []
  // The same date object moves on each time, so a tick must take its number and text before the
  // step.
  for (; dayIndexOf(date) <= end; date.setUTCMonth(date.getUTCMonth() + months)) {
    ticks.push({ day: dayIndexOf(date), major: date.getUTCMonth() === 0, label: labelOf(date) })
  }
  return ticks
}
