/*
 * Pins what the leave form lets through as a plan, which message blocks submitting, and when two
 * forms count as one plan. The cases are variations of one single Thursday, checked against small
 * balances.
 */
import { expect, test } from 'vitest'
import { canSavePlan, changeLeaveForm, checkLeaveForm, createLeaveForm, isSamePlan, type LeaveForm } from './leave-form'

const balance = (remaining: number) => ({ granted: 15, used: 0, remaining, pending: 0 })
/**
 * Vacation from 5 to 10 March has 4 working days: 3 come from the company and 1 is left over, more
 * than the 0.5 of monthly leave here.
 */
const summary = { annual: balance(1.5), monthly: balance(0.5), company_vacation: balance(3) }
const thursday = createLeaveForm({ start: '2026-03-05' })

test.each<[Partial<LeaveForm>, boolean, string | undefined]>([
  [{ end: '' }, false, '기간을 선택하세요.'],
  [{ end: '2026-03-04' }, false, '종료일이 시작일보다 빠릅니다.'],
  [{ start: '2026-05-25' }, false, '선택 기간에 근무일(주말·공휴일 제외)이 없습니다.'],
  [{ end: '2026-03-06' }, true, '연차 잔여(1.5일)가 부족합니다. (필요 2일)'],
  [{ type: 'monthly', halfDay: 'pm' }, true, undefined],
  [{ type: 'vacation', end: '2026-03-10', personalSource: 'monthly' }, true, '월차 잔여(0.5일)가 부족합니다.'],
  [{ type: 'special', specialLabel: ' ' }, false, undefined],
])('%j can be kept as a plan: %s', (change, canSave, message) => {
  // The change matters for 25 May: it moves the end along, which would otherwise stay at 5 March
  // and give the message about a wrong order.
  const form = changeLeaveForm(thursday, change)
  const check = checkLeaveForm(form, summary)
  expect([canSavePlan(form, check), check.message]).toEqual([canSave, message])
})

test('without the balances the server decides', () => {
  expect(checkLeaveForm({ ...thursday, end: '2026-03-31' }, undefined).message).toBeUndefined()
})

test('a half day goes with a longer period, and does not come back', () => {
  const longer = changeLeaveForm({ ...thursday, halfDay: 'am' }, { end: '2026-03-06' })
  expect(changeLeaveForm(longer, { end: '2026-03-05' }).halfDay).toBeNull()
})

test('what the server trims or leaves out makes no other plan', () => {
  expect(isSamePlan({ ...thursday, reason: ' 이사 ', specialLabel: '공가' }, { ...thursday, reason: '이사' })).toBe(true)
  expect(isSamePlan(thursday, { ...thursday, end: '2026-03-06' })).toBe(false)
})
