import { toDatetimeLocal } from '~/foundation/dates/local-days'

const lastFieldTime = '9999-12-31T23:59'

/**
 * A time as a date field holds it, "2026-03-05T09:00"; empty when it can't be read. Other programs write "for ever" as the
 * end of the year 9999 in UTC, which east of Greenwich is in a year that no field can hold.
 */
export function toFieldTime(time: string | number | null | undefined): string {
  const date = new Date(time ?? Number.NaN)
  if (Number.isNaN(date.getTime())) return ''
  return date.getFullYear() > 9999 ? lastFieldTime : toDatetimeLocal(date)
}

export const dayPart = (fieldTime: string): string => fieldTime.slice(0, 10)
