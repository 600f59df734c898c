import { dayMs } from '~/foundation/dates/durations'
import { addDays, twoDigits } from '~/foundation/dates/local-days'

/** Monday is 1, Sunday 7. */
const isoWeekday = (utcDay: number) => new Date(utcDay).getUTCDay() || 7

/** "2026-W01": the ISO week of the date's local calendar day. A week belongs to the year of its Thursday. */
export function isoWeekId(date = new Date()): string {
  const day = Date.UTC(date.getFullYear(), date.getMonth(), date.getDate())
  const thursday = day + (4 - isoWeekday(day)) * dayMs
  const year = new Date(thursday).getUTCFullYear()
  const week = Math.ceil(((thursday - Date.UTC(year, 0, 1)) / dayMs + 1) / 7)
  return `${year}-W${twoDigits(week)}`
}

/** The newest first. */
export function recentIsoWeeks(count = 12, from = new Date()): string[] {
  return Array.from({ length: count }, (_, back) => isoWeekId(addDays(from, -7 * back)))
}

/** From Monday's first to Sunday's last millisecond, in UTC. A week number beyond the year rolls over. */
export function parseIsoWeek(period: string): { period: string; start: Date; end: Date } {
  const [, year, week] = /^(\d{4})-W(\d{2})$/.exec(period) ?? []
  if (!year) throw new Error(`Invalid period: ${period}`)
  const january4 = Date.UTC(Number(year), 0, 4)
  const start = january4 + (1 - isoWeekday(january4) + (Number(week) - 1) * 7) * dayMs
  return { period, start: new Date(start), end: new Date(start + 7 * dayMs - 1) }
}

const monthAndDay = (date: Date) => `${date.getUTCMonth() + 1}월 ${date.getUTCDate()}일`

/** "3월 2일 ~ 8일", "12월 29일 ~ 1월 4일"; what is no week id stands for itself. */
export function weekRangeLabel(period: string): string {
  try {
    const { start, end } = parseIsoWeek(period)
    return `${monthAndDay(start)} ~ ${start.getUTCMonth() === end.getUTCMonth() ? `${end.getUTCDate()}일` : monthAndDay(end)}`
  } catch {
    return period
  }
}
