import { isSame } from '~/foundation/edits/changed-fields'
import { formatDays, leaveTypeLabels } from '../labels'
import type { HalfDay, LeaveRequest, LeaveRequestBody, LeaveSummary, LeaveType, PersonalSource } from '../records'
import { leaveDayCount, splitCompanyVacation, type VacationSplit, workingDaysBetween } from '../rules'

export interface LeaveForm {
  type: LeaveType
  start: string
  end: string
  halfDay: HalfDay | null
  personalSource: PersonalSource
  specialLabel: string
  reason: string
}

/** A period from the calendar, a plan to edit, or nothing. */
export interface LeaveFormStart {
  start?: string
  end?: string
  edited?: LeaveRequest
  /** The same plan as this window knows it since, and its row in the list not yet. */
  newest?: LeaveForm
}

/** For what is typed into the form of a plan. */
export const planDraftKey = (id: string) => `leave:${id}`

/** Whether leave of this kind can be taken by half days. */
export const comesInHalves = ({ type }: LeaveForm): boolean => type === 'annual' || type === 'monthly'

export const allowsHalfDay = (form: LeaveForm): boolean => form.start !== '' && form.start === form.end && comesInHalves(form)

/** The end follows a start that passes it, and a half day goes when it is no longer possible. */
export function changeLeaveForm(form: LeaveForm, change: Partial<LeaveForm>): LeaveForm {
  const next = { ...form, ...change }
  if (change.start && next.end < change.start) next.end = change.start
  return allowsHalfDay(next) ? next : { ...next, halfDay: null }
}

export function createLeaveForm({ start = '', end = start, edited, newest }: LeaveFormStart): LeaveForm {
  if (newest) return newest
  const form: LeaveForm = { type: 'annual', start, end, halfDay: null, personalSource: 'annual', specialLabel: '', reason: '' }
  if (!edited) return form
  return changeLeaveForm(form, {
    type: edited.type,
    start: edited.start_date,
    end: edited.end_date,
    halfDay: edited.half_day,
    personalSource: edited.breakdown?.personal_source ?? 'annual',
    specialLabel: edited.special_label,
    reason: edited.reason,
  })
}

export interface LeaveCheck {
  days: number
  /** Why it can't be submitted. */
  message?: string
  split?: VacationSplit
}

/** Without the balances every period with working days passes, and the server decides. */
export function checkLeaveForm({ type, start, end, halfDay, personalSource }: LeaveForm, summary: LeaveSummary | undefined): LeaveCheck {
  const days = leaveDayCount(workingDaysBetween(start, end), halfDay)
  if (!start || !end) return { days, message: '기간을 선택하세요.' }
  if (start > end) return { days, message: '종료일이 시작일보다 빠릅니다.' }
  if (days === 0) return { days, message: '선택 기간에 근무일(주말·공휴일 제외)이 없습니다.' }
  if (!summary || type === 'special') return { days }
  if (type === 'vacation') {
    const split = splitCompanyVacation(days, summary.company_vacation.remaining, personalSource, summary[personalSource].remaining)
    return { days, split, message: split.message }
  }
  const { remaining } = summary[type]
  if (days <= remaining) return { days }
  return { days, message: `${leaveTypeLabels[type]} 잔여(${formatDays(remaining)}일)가 부족합니다. (필요 ${formatDays(days)}일)` }
}

/** A plan may exceed the balance. */
export const canSavePlan = (form: LeaveForm, { days }: LeaveCheck): boolean =>
  days > 0 && (form.type !== 'special' || form.specialLabel.trim() !== '')

export function leaveBodyOf(form: LeaveForm, submit: boolean): LeaveRequestBody {
  return {
    type: form.type,
    start_date: form.start,
    end_date: form.end,
    half_day: form.halfDay,
    personal_source: form.type === 'vacation' ? form.personalSource : undefined,
    special_label: form.type === 'special' ? form.specialLabel.trim() : undefined,
    reason: form.reason.trim() || undefined,
    submit,
  }
}

/** Whether both would be stored alike. */
export const isSamePlan = (one: LeaveForm, other: LeaveForm): boolean => isSame(leaveBodyOf(one, false), leaveBodyOf(other, false))
