/*
 * Turns task data into the short Korean texts shown in lists: names for status and priority, a due
 * label with a tone, and a relative time. The due label is chosen by a chain of early returns that
 * goes from past to today to this week to later, so each test relies on the ones above it.
 */
import { dayMs } from '~/foundation/dates/durations'
import { weekdayLabels } from '~/foundation/dates/labels'
import { isSameDay, twoDigits } from '~/foundation/dates/local-days'
import { formatMonthDayNumeric, formatTimeAgo } from '~/foundation/format/time'
import type { TaskPriority, TaskRecord, TaskStatus } from '~/platform/bridge/tool-records/tasks'

export const longestTitle = 200
export const longestDescription = 8000

export const statusLabels: Record<TaskStatus, string> = { todo: '대기', in_progress: '진행', done: '완료', cancelled: '취소' }
export const priorityLabels: Record<TaskPriority, string> = { high: '높음', normal: '보통', low: '낮음' }

export const isActive = (status: TaskStatus): boolean => status === 'todo' || status === 'in_progress'

export type DueTone = 'none' | 'overdue' | 'today' | 'soon' | 'later'

export function formatDueLabel(
  { due_at, status }: Pick<TaskRecord, 'due_at' | 'status'>,
  now = Date.now(),
): { text: string; tone: DueTone } {
  if (!due_at) return { text: '', tone: 'none' }
  const due = new Date(due_at)
  const monthAndDay = formatMonthDayNumeric(due)
  // A finished or cancelled task can't be late, so it gets its plain date before the clock is
  // looked at.
  if (!isActive(status)) return { text: monthAndDay, tone: 'later' }

  const remainder = due.getTime() - now
  if (remainder < 0) {
    // Counts full 24-hour spans, not calendar days: 30 hours late gives 1, and 5 hours late gives
    // 0.
    const daysPast = Math.floor(-remainder / dayMs)
    if (daysPast === 0) return { text: '지남 (오늘 일찍)', tone: 'overdue' }
    return { text: daysPast < 7 ? `${daysPast}일 지남` : monthAndDay, tone: 'overdue' }
  }
  if (isSameDay(due, new Date(now))) return { text: `오늘 ${due.getHours()}:${twoDigits(due.getMinutes())}`, tone: 'today' }
  // At exactly 7 days the weekday would be today's own name again, so from there the date is
  // shown.
  if (remainder < 7 * dayMs) return { text: weekdayLabels[due.getDay()] ?? '', tone: 'soon' }
  return { text: monthAndDay, tone: 'later' }
}

/** "방금", "5분 전", "3시간 전", "6일 전", then "3. 5." */
export function taskTimeAgo(time: string): string {
  const date = new Date(time)
  return Date.now() - date.getTime() >= 7 * dayMs ? formatMonthDayNumeric(date) : formatTimeAgo(date)
}
