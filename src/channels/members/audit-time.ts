import { dayMs } from '~/foundation/dates/durations'
import { formatDateNumeric, formatTimeAgo } from '~/foundation/format/time'

/** When something happened to a channel: "3시간 전", after a week the whole date, as "2026. 3. 5.", since it may lie years back. */
export function relativeAuditTime(time: string): string {
  const date = new Date(time)
  if (Date.now() - date.getTime() < 7 * dayMs) return formatTimeAgo(date)
  return Number.isNaN(date.getTime()) ? '' : formatDateNumeric(date)
}
