/*
 * Decides how a candidate's status, doubts, origin and times read on its card.
 */
import { formatMonthDayWeekday } from '~/foundation/dates/labels'
import { formatHalfDayTime } from '~/foundation/format/time'
import { timeTextOf } from '~/platform/bridge/json-fields'
import type { CalendarCandidate } from '~/platform/bridge/tool-records/calendar-candidates'

const surePercent = 70

export const isRegistered = ({ status }: CalendarCandidate) => status === 'saved' || status === 'edited'

/**
 * Compares the rounded percentage: 0.696 becomes 70 and passes, 0.694 becomes 69 and is marked.
 */
export function needsLook({ draft, parse_warnings, confidence }: CalendarCandidate): boolean {
  return draft.needs_confirmation || parse_warnings.length > 0 || Math.round(confidence * 100) < surePercent
}

/**
 * Any value not named here is labelled as the quick parser's.
 */
export function candidateSourceLabel(createdBy: string): string {
  if (createdBy === 'qwen-webllm') return 'Qwen 0.5B'
  return createdBy === 'manual' ? '수동 후보' : '빠른 파서'
}

/** "3월 5일 (목) 오후 03:00-오후 04:00" */
export function formatCandidateTime(startAt: string | null, endAt?: string | null): string {
  // Without a start the end is dropped as well. The end shows its time only, without a date.
  const [start, end] = [timeTextOf(startAt), timeTextOf(endAt)]
  if (!start) return '시간 확인 필요'
  const from = `${formatMonthDayWeekday(new Date(start))} ${formatHalfDayTime(new Date(start))}`
  return end ? `${from}-${formatHalfDayTime(new Date(end))}` : from
}
