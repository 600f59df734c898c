/*
 * Holds the texts, colours and number formats by which leave is shown. The tables are keyed by
 * type or status, so a new member of either union does not compile until it has an entry. The
 * formatters build on `formatDays` and `formatShortMd`.
 */
import { type TagTone, tagTones } from '~/foundation/kit/marks/Tag'
import type { LeaveRequest, LeaveStatus, LeaveSummary, LeaveType } from './records'

export const leaveTypeLabels: Record<LeaveType, string> = { annual: '연차', monthly: '월차', vacation: '유급휴가', special: '특별휴가' }

interface LeaveTypeStyle {
  /** Of its dots and chips. */
  tone: TagTone
  /** A day of the year calendar on which colleagues are away, and one on which the user is. */
  tile: string
  ownTile: string
}

/**
 * The class names are written out in full because Tailwind finds them by scanning the source;
 * names put together from a tone would get no styles.
 */
export const leaveTypeStyles: Record<LeaveType, LeaveTypeStyle> = {
  annual: { tone: 'emerald', tile: 'bg-emerald-100 text-emerald-800', ownTile: 'bg-emerald-700 font-bold text-white' },
  monthly: { tone: 'sky', tile: 'bg-sky-100 text-sky-800', ownTile: 'bg-sky-700 font-bold text-white' },
  vacation: { tone: 'violet', tile: 'bg-violet-100 text-violet-800', ownTile: 'bg-violet-600 font-bold text-white' },
  special: { tone: 'amber', tile: 'bg-amber-100 text-amber-800', ownTile: 'bg-amber-700 font-bold text-white' },
}

export const leaveStatusLabels: Record<LeaveStatus, string> = {
  draft: '계획',
  pending: '대기',
  approved: '승인',
  rejected: '반려',
  cancelled: '취소',
}

export const leaveStatusTones: Record<LeaveStatus, string> = {
  draft: tagTones.slate,
  pending: tagTones.amber,
  approved: tagTones.emerald,
  rejected: tagTones.rose,
  cancelled: 'border-slate-200 bg-slate-50 text-muted',
}

export interface BalanceKind {
  key: keyof LeaveSummary
  label: string
  color: string
  tone: TagTone
}

/**
 * The keys are fields of the summary and not leave types: vacation is `company_vacation` here, and
 * special leave has no entry.
 */
export const balanceKinds: readonly BalanceKind[] = [
  { key: 'annual', label: '연차', color: '#10b981', tone: 'emerald' },
  { key: 'monthly', label: '월차', color: '#0ea5e9', tone: 'sky' },
  { key: 'company_vacation', label: '유급휴가', color: '#8b5cf6', tone: 'violet' },
]

/**
 * 3 gives "3" and 2.5 gives "2.5"; finer fractions are rounded to one decimal.
 */
export const formatDays = (days: number): string => (Number.isInteger(days) ? String(days) : days.toFixed(1))

/** "3.5" for "2026-03-05". */
export const formatShortMd = (day: string): string => day.split('-').slice(1).map(Number).join('.')

export function formatLeaveRange({ start_date, end_date, half_day }: Pick<LeaveRequest, 'start_date' | 'end_date' | 'half_day'>): string {
  const start = formatShortMd(start_date)
  // Half days are settled first and ignore the end date: a morning on 2026-02-13 gives "2.13
  // 오전반차".
  if (half_day) return `${start} ${half_day === 'am' ? '오전반차' : '오후반차'}`
  // One day gives "2.13", several give "2.13 – 2.19".
  return start_date === end_date ? start : `${start} – ${formatShortMd(end_date)}`
}

/** "회사 3 + 연차 1" */
export function formatBreakdown({ breakdown }: Pick<LeaveRequest, 'breakdown'>): string | null {
  if (!breakdown) return null
  // A share of zero days becomes false and is filtered out, so two zero shares give an empty
  // string and not null.
  const { company_days, personal_days, personal_source } = breakdown
  return [
    company_days > 0 && `회사 ${formatDays(company_days)}`,
    personal_days > 0 && `${leaveTypeLabels[personal_source]} ${formatDays(personal_days)}`,
  ]
    .filter(Boolean)
    .join(' + ')
}

/** "4일 · 회사 3 + 연차 1" */
export const formatCharge = (request: LeaveRequest): string =>
  [`${formatDays(request.total_days)}일`, formatBreakdown(request)].filter(Boolean).join(' · ')
