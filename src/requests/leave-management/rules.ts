/*
 * Counts the working days of a leave period, splits a vacation between company and personal leave,
 * and searches and sorts the people of the leave roster. A period becomes a list of days, then a
 * number, and for a vacation that number is split by the remaining balances. A refused split says
 * so in its message instead of throwing.
 */
import { isRestDay } from '~/foundation/dates/holidays'
import { addDays, toYmd } from '~/foundation/dates/local-days'
import { seoulToday } from '~/foundation/dates/seoul-today'
import { clamp } from '~/foundation/geometry/clamp'
import { dayOf } from '~/foundation/kit/date-fields/typed-dates'
import { leaveTypeLabels } from './labels'
import type { HalfDay, LeaveBreakdown, LeaveRosterRow, PersonalSource } from './records'

/* These rules only guide the user before a request is sent. The server's count is the one that holds. */

export const maxPaidVacationDays = 5
export const maxCompanyVacationDays = 3
export const maxPersonalTopUpDays = 2

/**
 * Bounds the loop below, so a mistyped far end can't make it walk through centuries.
 */
const longestPeriod = 400

export const currentKstYear = (): number => Number(seoulToday().slice(0, 4))

/** Both ends count. Of a longer period only the first 400 days are looked at. */
export function workingDaysBetween(start: string, end: string): string[] {
  if (!start || !end) return []
  const first = dayOf(start)
  const days: string[] = []
  for (let offset = 0; offset < longestPeriod; offset++) {
    const day = toYmd(addDays(first, offset))
    // Dates written year first sort as text in calendar order. A start after the end stops here at
    // once and gives an empty list.
    if (day > end) break
    if (!isRestDay(day)) days.push(day)
  }
  return days
}

/**
 * A half day counts only when exactly one working day is left: with two days it is ignored and the
 * count is 2.
 */
export const leaveDayCount = (workingDays: string[], halfDay: HalfDay | null): number =>
  halfDay && workingDays.length === 1 ? 0.5 : workingDays.length

export interface VacationSplit extends LeaveBreakdown {
  ok: boolean
  /** Why not. */
  message?: string
}

/** The company pays what it can of a vacation; the rest comes out of the person's own annual or monthly leave. */
export function splitCompanyVacation(
  days: number,
  companyRemaining: number,
  source: PersonalSource,
  personalRemaining: number,
): VacationSplit {
  const nothing = { ok: false, company_days: 0, personal_days: 0, personal_source: source }
  if (days < 1) return { ...nothing, message: '근무일이 없습니다.' }
  if (days > maxPaidVacationDays) return { ...nothing, message: `유급휴가는 최대 ${maxPaidVacationDays}일입니다.` }

  // A negative balance gives 0 company days. With 2.5 days remaining, a vacation of 3 takes 2.5
  // here and leaves 0.5 for personal leave.
  const company_days = clamp(days, 0, Math.min(companyRemaining, maxCompanyVacationDays))
  const split = { ...nothing, company_days, personal_days: days - company_days }
  if (split.personal_days > maxPersonalTopUpDays) {
    const message = `회사 유급휴가 잔여(${companyRemaining}일)가 부족합니다. 개인 연차/월차는 최대 ${maxPersonalTopUpDays}일까지만 더할 수 있습니다.`
    return { ...split, message }
  }
  if (split.personal_days > personalRemaining)
    return { ...split, message: `${leaveTypeLabels[source]} 잔여(${personalRemaining}일)가 부족합니다.` }
  return { ...split, ok: true }
}

/**
 * Without a grant the ratio is 0 instead of a division by zero, and use beyond the grant stays at
 * 1.
 */
export const usageRatio = (used: number, granted: number): number => (granted > 0 ? clamp(used / granted, 0, 1) : 0)

export type Employee = Pick<LeaveRosterRow, 'user_tag' | 'display_name'>

/**
 * An empty search matches every row, as every string includes the empty one.
 */
export function searchEmployees<Row extends Employee>(rows: readonly Row[], search: string): Row[] {
  const text = search.trim()
  return rows.filter(({ display_name, user_tag }) => display_name.includes(text) || user_tag.includes(text))
}

const korean = new Intl.Collator('ko')

export const sortedByName = <Row extends Employee>(rows: readonly Row[]): Row[] =>
  rows.toSorted((a, b) => korean.compare(a.display_name, b.display_name))
