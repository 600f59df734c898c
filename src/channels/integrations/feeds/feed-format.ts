/*
 * Turns the stored state, schedule and times of a feed integration into the short Korean texts and
 * colors that the interface shows. The functions are independent and keep no state, though the
 * next-run text falls back to the short date format once a run is a day or more away.
 */
import { minuteMs } from '~/foundation/dates/durations'
import { formatDateTimeNumeric } from '~/foundation/format/time'
import type { TagTone } from '~/foundation/kit/marks/Tag'
import type { FeedIntegration, FeedRunStatus } from '~/platform/bridge/namespaces/integrations'

/**
 * The order decides: a stopped integration reads as stopped even with failures counted, and a
 * running count wins over the last status.
 */
export function feedIntegrationStatus({ active, consecutive_failures, last_status }: FeedIntegration): { text: string; tone: TagTone } {
  if (!active) return { text: '중지', tone: 'slate' }
  if (consecutive_failures > 0) return { text: `오류 ×${consecutive_failures}`, tone: 'rose' }
  return last_status === 'error' ? { text: '오류', tone: 'rose' } : { text: '활성', tone: 'emerald' }
}

export function describeFeedSchedule({ schedule_kind, interval_minutes, daily_times, timezone }: FeedIntegration): string {
  if (schedule_kind === 'interval') return `${interval_minutes}분마다`
  return daily_times?.length ? `매일 ${daily_times.join(', ')} (${timezone})` : '매일 (시각 미설정)'
}

/** "26. 3. 5. 오전 09:05" */
export function formatShortDateTime(time: string): string {
  const date = new Date(time)
  return `${String(date.getFullYear()).slice(-2)}. ${formatDateTimeNumeric(date.getTime())}`
}

/** "12분 후", "3시간 5분 후", from a day on the date. */
export function formatNextRunIn(time: string | null | undefined): string {
  const next = Date.parse(time ?? '')
  if (!time || Number.isNaN(next)) return '-'
  const wait = next - Date.now()
  if (wait <= 0) return '곧 실행'
  // Rounding comes before the split into hours, so 59 min 36 s becomes 60 and reads "1시간 후", not
  // "60분 후".
  const minutes = Math.round(wait / minuteMs)
  if (minutes < 60) return `${minutes}분 후`
  const hours = Math.floor(minutes / 60)
  if (hours >= 24) return formatShortDateTime(time)
  return `${hours}시간 ${minutes % 60 ? `${minutes % 60}분 ` : ''}후`
}

/**
 * The Record type makes the compiler demand an entry for each status in the union.
 */
export const feedRunStatusLabels: Record<FeedRunStatus, { label: string; color: string }> = {
  ok: { label: '게시', color: 'text-emerald-700' },
  unchanged: { label: '변경 없음', color: 'text-muted' },
  error: { label: '오류', color: 'text-rose-700' },
}
