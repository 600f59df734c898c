/*
 * Turns a board entry's status, source and departure time into short Korean labels, with a tag
 * tone for the status badge.
 */
import { formatMonthDay } from '~/foundation/dates/labels'
import type { TagTone } from '~/foundation/kit/marks/Tag'
import type { StatusBoardEntry } from '~/platform/bridge/tool-records/status-board'

export const noDepartment = '부서 미지정'

/**
 * The source counts only for a posted entry; a status other than 'posted' or 'auto' reads as not
 * written.
 */
export function sourceBadge({ status, source }: Pick<StatusBoardEntry, 'status' | 'source'>): { label: string; tone: TagTone } {
  if (status === 'posted') return source === 'ai-assisted' ? { label: 'AI 작성', tone: 'violet' } : { label: '직접 작성', tone: 'emerald' }
  return status === 'auto' ? { label: '자동 요약', tone: 'sky' } : { label: '미작성', tone: 'slate' }
}

/** "2026년 3월 5일 퇴사"; empty for what is no time. */
export function departureDateText(departedAt: string | undefined): string {
  const date = new Date(departedAt ?? '')
  // Unparsable text makes an Invalid Date, whose time is NaN. The year is read in the runtime's
  // own time zone.
  return Number.isNaN(date.getTime()) ? '' : `${date.getFullYear()}년 ${formatMonthDay(date)} 퇴사`
}
