/*
 * Works out when a week's report is due and words the time left in Korean. `reportDeadline`
 * computes moment, remaining time and level together from a single `now`, so they agree;
 * `shortDeadlineLabel` then cuts a shorter label out of the finished text.
 */
import { dayMs, hourMs, minuteMs } from '~/foundation/dates/durations'
import { formatHm, toYmd } from '~/foundation/dates/local-days'
import { parseIsoWeek } from './weeks'

export interface ReportDeadline {
  deadline: Date
  /** Milliseconds; negative when it has passed. */
  remaining: number
  display: string
  level: 'normal' | 'soon' | 'overdue'
}

/** The local `hour` of the day that lies `dayOffset` days after the week's Monday. */
export function reportDeadline(period: string, dayOffset = 2, hour = 18, now = new Date()): ReportDeadline {
  const { start } = parseIsoWeek(period)
  // The week starts at midnight UTC, so its UTC date parts are read and placed in local time. For
  // 2026-W10, Monday 2 March plus 2 gives Wednesday 4 March, 18:00 local.
  const deadline = new Date(start.getUTCFullYear(), start.getUTCMonth(), start.getUTCDate() + dayOffset, hour)
  const remaining = deadline.getTime() - now.getTime()
  const ahead = remaining < dayMs ? 'soon' : 'normal'
  return { deadline, remaining, display: formatDeadlineText(deadline, remaining), level: remaining < 0 ? 'overdue' : ahead }
}

function formatDeadlineText(deadline: Date, remaining: number): string {
  const days = Math.ceil(Math.abs(remaining) / dayMs)
  const time = formatHm(deadline)
  if (remaining < 0) return days <= 1 ? '마감 지남' : `${days}일 지남`
  if (remaining < hourMs) return `${Math.ceil(remaining / minuteMs)}분 남음 · ${time}`
  // Subtracting `remaining` from the deadline gives back `now`.
  const isToday = toYmd(new Date(deadline.getTime() - remaining)) === toYmd(deadline)
  if (isToday) return `오늘 ${time}`
  return days === 1 ? `내일 ${time}` : `D-${days} · ${time}`
}

export function shortDeadlineLabel({ level, display }: ReportDeadline): string {
  if (level === 'overdue') return '지남'
  // Depends on the wording of `formatDeadlineText`; change both together.
  return /^(오늘|내일|D-\d+|\d+분(?= 남음))/.exec(display)?.[0] ?? display
}
