/*
 * Turns a calendar view and a cursor date into the period to load, the days to draw, the heading
 * and the next cursor. One table holds what differs between the views, and the exported functions
 * look their view up there, so the loaded range and the drawn days share one start and one length.
 */
import { formatMonthDayWeekday, formatWeekRange, formatYearMonth } from '~/foundation/dates/labels'
import { addDays, addMonths, monthGridStart, startOfDay, startOfWeek } from '~/foundation/dates/local-days'
import type { DateRange } from '../service'

export const calendarViews = ['month', 'week', 'day', 'timeline', 'agenda'] as const
export type CalendarView = (typeof calendarViews)[number]

/** How a view makes its period of the cursor. */
interface Period {
  start(cursor: Date): Date
  days: number
  title(cursor: Date): string
  step(cursor: Date, direction: number): Date
}

const addWeeks = (cursor: Date, weeks: number) => addDays(cursor, 7 * weeks)
const oneDay: Period = { start: startOfDay, days: 1, title: formatMonthDayWeekday, step: addDays }

/**
 * The month takes 42 days, six whole weeks from the start of its grid, so it reaches into the
 * neighbouring months. The agenda lists 70 days but steps by 7, so two neighbouring periods share
 * 63 days.
 */
const periods: Record<CalendarView, Period> = {
  month: { start: monthGridStart, days: 42, title: formatYearMonth, step: addMonths },
  week: { start: startOfWeek, days: 7, title: (cursor) => formatWeekRange(startOfWeek(cursor)), step: addWeeks },
  day: oneDay,
  timeline: oneDay,
  agenda: { start: startOfDay, days: 70, title: () => '다가오는 일정', step: addWeeks },
}

/** From midnight to midnight. */
export function calendarViewRange(view: CalendarView, cursor: Date): DateRange {
  const start = periods[view].start(cursor)
  return { start: start.toISOString(), end: addDays(start, periods[view].days).toISOString() }
}

/** A week or day comes with its month, since the panel beside it lists what is next. */
export const loadedRange = (view: CalendarView, cursor: Date): DateRange =>
  calendarViewRange(view === 'week' || view === 'day' ? 'month' : view, cursor)

export function periodDays(view: CalendarView, cursor: Date): Date[] {
  const start = periods[view].start(cursor)
  return Array.from({ length: periods[view].days }, (_, day) => addDays(start, day))
}

export const periodTitle = (view: CalendarView, cursor: Date): string => periods[view].title(cursor)

/** Back, to today, or on. */
export type Step = -1 | 0 | 1

/**
 * Zero gives the present moment whatever the view and cursor are.
 */
export const stepCursor = (view: CalendarView, cursor: Date, step: Step): Date =>
  step === 0 ? new Date() : periods[view].step(cursor, step)
