import { dayMs } from '~/foundation/dates/durations'
import { twoDigits } from '~/foundation/dates/local-days'
import { formatMediaClock, formatMonthDayNumeric, formatTimeAgo } from '~/foundation/format/time'

/** "2분 5초", "59초" */
export function formatCallDuration(seconds: number): string {
  const minutes = Math.floor(seconds / 60)
  const rest = `${Math.floor(seconds % 60)}초`
  return minutes > 0 ? `${minutes}분 ${rest}` : rest
}

/** "1:15"; empty for what is no number. */
export const formatTranscriptOffset = (seconds: number | undefined): string =>
  Number.isFinite(seconds) ? formatMediaClock(seconds ?? 0) : ''

/** "방금", "5분 전", "3시간 전", then "3. 5." */
export function callRelativeTime(time: string): string {
  const date = new Date(time)
  return Date.now() - date.getTime() >= dayMs ? formatMonthDayNumeric(date) : formatTimeAgo(date)
}

/** "03:25"; minutes go on counting past the hour. */
export function formatCallClock(seconds: number): string {
  return `${twoDigits(Math.floor(seconds / 60))}:${twoDigits(Math.floor(seconds % 60))}`
}
