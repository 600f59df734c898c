import { isRestDay } from '~/foundation/dates/holidays'

const dayMs = 86_400_000

/** The days from the first to the last, both included, that are neither weekend nor public holiday. Days are keys such as "2026-03-05". */
export function workingDaysBetween(first: string, last: string): string[] {
  const start = Date.parse(first)
  const length = (Date.parse(last) - start) / dayMs + 1
  return Array.from({ length }, (_, days) => new Date(start + days * dayMs).toISOString().slice(0, 10)).filter((day) => !isRestDay(day))
}
