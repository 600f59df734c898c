/*
 * Turns request bodies into leave plans, guards them against clashes, and shapes stored leaves for
 * the client. planOf reads a body through dayOf and gives a draft with its working days already
 * worked out. refuseOverlap compares those working days with the same person's other leaves.
 * recordsOf goes the other way, from leaves to the client's snake_case records, with totals and
 * labels added. Bad input is thrown as a Refusal with an HTTP status, so a caller that gets a
 * value back can use it.
 */
import { type Leave, leaveTypeLabels } from '../../../company/leave'
import { dayMs } from '../../../company/seoul-time'
import { workingDaysBetween } from '../../../company/working-days'
import { Refusal } from '../../../refusal'
import { type Fields, oneOf, requiredText, textOf, timeOf } from '../../../request-fields'
import type { World } from '../../../world/world'
import { totalDays } from './balances'

export const statusLabels = { draft: '계획', pending: '대기', approved: '승인', rejected: '반려', cancelled: '취소' }

/**
 * A value must equal the UTC day of the time it parses to. That round trip refuses a timestamp
 * with hours, and a day such as 2026-02-31 that would roll over into March.
 */
export function dayOf(value: unknown): string {
  const time = timeOf(value)
  const day = time === undefined ? undefined : new Date(time).toISOString().slice(0, 10)
  if (!day || day !== value) throw new Refusal(400, '날짜가 올바르지 않습니다.')
  return day
}

/** The plan that a body describes. A vacation's days are split later. */
export function planOf(id: string, tag: string, body: Fields): Leave {
  const type = oneOf(['annual', 'monthly', 'vacation', 'special'], body.type)
  if (!type) throw new Refusal(400, '휴가 종류가 올바르지 않습니다.')
  const [startDate, endDate] = [dayOf(body.start_date), dayOf(body.end_date)]
  if (endDate < startDate) throw new Refusal(400, '종료일이 시작일보다 빠릅니다.')
  // The difference leaves out the first day: 2026-01-01 to 2027-01-01 is exactly 365 days and
  // passes, one day more is refused.
  if (Date.parse(endDate) - Date.parse(startDate) > 365 * dayMs) throw new Refusal(400, '휴가는 1년을 넘을 수 없습니다.')
  const workingDays = workingDaysBetween(startDate, endDate)
  if (workingDays.length === 0) throw new Refusal(400, '선택한 기간에 근무일이 없습니다.')
  const halfDay = oneOf(['am', 'pm'], body.half_day) ?? null
  if (halfDay && (startDate !== endDate || type === 'vacation' || type === 'special')) {
    throw new Refusal(400, '반차는 하루짜리 연차나 월차에만 쓸 수 있습니다.')
  }
  // Any value but 'monthly', a missing one included, falls back to annual. Only a vacation keeps
  // the choice, in its breakdown.
  const personalSource = body.personal_source === 'monthly' ? 'monthly' : 'annual'
  return {
    id,
    tag,
    type,
    specialLabel: type === 'special' ? requiredText(body, 'special_label', '특별휴가의 종류가 필요합니다.') : null,
    status: 'draft',
    startDate,
    endDate,
    halfDay,
    workingDays,
    reason: textOf(body.reason)?.trim() ?? '',
    decisionNote: '',
    breakdown: type === 'vacation' ? { companyDays: 0, personalDays: 0, personalSource } : null,
  }
}

/** A morning and an afternoon of the same day go together. */
export function refuseOverlap(leave: Leave, all: Iterable<Leave>): void {
  // Clashes are sought on working days, so two leaves that share only a day off don't collide. A
  // morning still clashes with a whole day, since a null halfDay on either side counts as the full
  // day. The leave's own id is skipped, so a stored leave can be checked again after a change.
  const other = [...all].find(
    ({ id, tag, status, halfDay, workingDays }) =>
      id !== leave.id &&
      tag === leave.tag &&
      status !== 'rejected' &&
      status !== 'cancelled' &&
      (!halfDay || !leave.halfDay || halfDay === leave.halfDay) &&
      workingDays.some((day) => leave.workingDays.includes(day)),
  )
  if (other) throw new Refusal(409, `${other.startDate}에 시작하는 휴가(${statusLabels[other.status]})와 기간이 겹칩니다.`)
}

/** As the client gets them, the earliest first. */
export function recordsOf(world: World, leaves: Leave[]) {
  // toSorted copies, so the caller's array keeps its order.
  return leaves
    .toSorted((a, b) => a.startDate.localeCompare(b.startDate))
    .map((leave) => ({
      id: leave.id,
      user_tag: leave.tag,
      display_name: world.people.get(leave.tag)?.name ?? leave.tag,
      type: leave.type,
      type_label: leaveTypeLabels[leave.type],
      special_label: leave.specialLabel,
      status: leave.status,
      start_date: leave.startDate,
      end_date: leave.endDate,
      half_day: leave.halfDay,
      total_days: totalDays(leave),
      working_days: leave.workingDays,
      reason: leave.reason,
      decision_note: leave.decisionNote,
      breakdown: leave.breakdown && {
        company_days: leave.breakdown.companyDays,
        personal_days: leave.breakdown.personalDays,
        personal_source: leave.breakdown.personalSource,
      },
    }))
}
