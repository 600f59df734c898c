import { dayMs, hourMs, minuteMs } from '~/foundation/dates/durations'
import { formatMonthDay, formatMonthDayWeekday } from '~/foundation/dates/labels'
import { addDays, formatHm, isSameDay, twoDigits } from '~/foundation/dates/local-days'

/** Times as people here read them, in local time. Written out, because the platform's Korean texts differ between browsers. */

/** "오늘" and "어제"; nothing for any other day. */
export function nearDayName(date: Date, now: number): '오늘' | '어제' | undefined {
  if (isSameDay(date, new Date(now))) return '오늘'
  return isSameDay(date, addDays(now, -1)) ? '어제' : undefined
}

/** "09:05" */
export function formatTimeHHmm(ms: number): string {
  return formatHm(new Date(ms))
}

const yearPrefix = (date: Date, now: number) => (date.getFullYear() === new Date(now).getFullYear() ? '' : `${date.getFullYear()}년 `)

/** "오늘", "어제", "3월 5일 (목)", with the year in front when it is another one than now's. */
export function formatDayLabel(ms: number, now = Date.now()): string {
  const date = new Date(ms)
  return nearDayName(date, now) ?? yearPrefix(date, now) + formatMonthDayWeekday(date)
}

/** "09:05" today, else "3월 5일 09:05". */
export function formatDateTimeShort(ms: number, now = Date.now()): string {
  const date = new Date(ms)
  const time = formatHm(date)
  return nearDayName(date, now) === '오늘' ? time : `${yearPrefix(date, now)}${formatMonthDay(date)} ${time}`
}

/** "오전 09:05" */
export function formatHalfDayTime(date: Date): string {
  const half = date.getHours() < 12 ? '오전' : '오후'
  const [, minutes] = formatHm(date).split(':')
  return `${half} ${twoDigits(date.getHours() % 12 || 12)}:${minutes}`
}

/** "2026년 3월 5일 오전 09:05" */
export function formatDateTimeLong(ms: number): string {
  const date = new Date(ms)
  return `${date.getFullYear()}년 ${formatMonthDay(date)} ${formatHalfDayTime(date)}`
}

/** "3월 5일 오전 09:05", for what a file or an entry of the library has gone through; empty for what is no date. */
export function formatLibraryDate(time: string | number | Date): string {
  const date = new Date(time)
  return Number.isNaN(date.getTime()) ? '' : `${formatMonthDay(date)} ${formatHalfDayTime(date)}`
}

/** "3. 5." */
export function formatMonthDayNumeric(date: Date): string {
  return `${date.getMonth() + 1}. ${date.getDate()}.`
}

/** "2026. 3. 5." */
export function formatDateNumeric(date: Date): string {
  return `${date.getFullYear()}. ${formatMonthDayNumeric(date)}`
}

/** "3. 5. 오전 09:05", for histories with many rows. */
export function formatDateTimeNumeric(ms: number): string {
  const date = new Date(ms)
  return `${formatMonthDayNumeric(date)} ${formatHalfDayTime(date)}`
}

/** "2026. 3. 5. 오후 3:07:09" */
export function formatExactTime(date: Date): string {
  return `${formatDateNumeric(date)} ${formatHalfDayTime(date).replace(' 0', ' ')}:${twoDigits(date.getSeconds())}`
}

/** "방금", "5분 전", "3시간 전", "40일 전" */
export function formatElapsed(ms: number): string {
  const elapsed = Date.now() - ms
  if (elapsed < minuteMs) return '방금'
  if (elapsed < hourMs) return `${Math.floor(elapsed / minuteMs)}분 전`
  if (elapsed < dayMs) return `${Math.floor(elapsed / hourMs)}시간 전`
  return `${Math.floor(elapsed / dayMs)}일 전`
}

/** The same for a week, then the date. */
export function formatRelativeTime(ms: number): string {
  return Date.now() - ms < 7 * dayMs ? formatElapsed(ms) : formatMonthDay(new Date(ms))
}

/** The same for a date as records carry it; empty for what is no date. */
export function formatTimeAgo(date: string | number | Date): string {
  const ms = new Date(date).getTime()
  return Number.isNaN(ms) ? '' : formatRelativeTime(ms)
}

/** A position or length in a recording, "1:05"; minutes go on counting past the hour. */
export function formatMediaClock(seconds: number): string {
  if (!Number.isFinite(seconds) || seconds < 0) return '0:00'
  const whole = Math.floor(seconds)
  return `${Math.floor(whole / 60)}:${twoDigits(whole % 60)}`
}
