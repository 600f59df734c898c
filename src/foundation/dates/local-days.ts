/**
 * Calendar arithmetic in the device's time zone. Days are counted by the calendar, never in spans of 24 hours, so the time of
 * day stays what it was when clocks change. Nothing here changes its arguments.
 */

/** A point in time: a date, epoch milliseconds or an ISO date-time text. */
type DateInput = Date | number | string

export function startOfDay(date: DateInput): Date {
  const day = new Date(date)
  day.setHours(0, 0, 0, 0)
  return day
}

export function endOfDay(date: DateInput): Date {
  const day = new Date(date)
  day.setHours(23, 59, 59, 999)
  return day
}

export function addDays(date: DateInput, days: number): Date {
  const moved = new Date(date)
  moved.setDate(moved.getDate() + days)
  return moved
}

/** 31 January and a month is the last day of February. */
export function addMonths(date: DateInput, months: number): Date {
  const moved = new Date(date)
  const day = moved.getDate()
  moved.setDate(1)
  moved.setMonth(moved.getMonth() + months)
  const daysInMonth = new Date(moved.getFullYear(), moved.getMonth() + 1, 0).getDate()
  moved.setDate(Math.min(day, daysInMonth))
  return moved
}

export function isSameDay(a: Date, b: Date): boolean {
  return a.getFullYear() === b.getFullYear() && a.getMonth() === b.getMonth() && a.getDate() === b.getDate()
}

/** "05" */
export const twoDigits = (value: number) => String(value).padStart(2, '0')

/** The day's key, "2026-03-05". Keys sort and compare as plain text. */
export function toYmd(date: Date): string {
  return `${String(date.getFullYear()).padStart(4, '0')}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`
}

/** "09:05" */
export function formatHm(date: Date): string {
  return `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`
}

/** What a date-time field takes: "2026-03-05T09:05". */
export function toDatetimeLocal(date: Date): string {
  return `${toYmd(date)}T${formatHm(date)}`
}

/** A record's moment as a date-time field holds it, and back: the field has local time, the record UTC. */
export const momentToField = (moment: string | null): string => (moment ? toDatetimeLocal(new Date(moment)) : '')
export const momentFromField = (local: string): string | null => (local ? new Date(local).toISOString() : null)

/** The Sunday on or before the day. */
export function startOfWeek(date: DateInput): Date {
  const day = startOfDay(date)
  return addDays(day, -day.getDay())
}

export function monthGridStart(date: Date): Date {
  return startOfWeek(new Date(date.getFullYear(), date.getMonth(), 1))
}

/** Six weeks from Sunday to Saturday, which hold the whole month whatever day it begins on. */
export function monthGrid(date: Date): Date[][] {
  const start = monthGridStart(date)
  return Array.from({ length: 6 }, (_, week) => Array.from({ length: 7 }, (_, weekday) => addDays(start, week * 7 + weekday)))
}
