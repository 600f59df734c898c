/*
 * Checks the counting of working days, the split of a vacation between company and personal leave,
 * and the Korean calendar day behind the current year and the cancel action.
 */
import { expect, test, vi } from 'vitest'
import { seoulToday } from '~/foundation/dates/seoul-today'
import { offeredActions } from './mine/own-actions'
import { currentKstYear, splitCompanyVacation, workingDaysBetween } from './rules'

test('working days leave out weekends and holidays, and end after 400 days', () => {
  // Friday the 13th and Thursday the 19th remain: between them lie a weekend and three holidays.
  expect(workingDaysBetween('2026-02-13', '2026-02-19')).toEqual(['2026-02-13', '2026-02-19'])
  expect(workingDaysBetween('2026-03-06', '2026-03-05')).toEqual([])
  // 1 January 2026 is the first day looked at, so the 400th is 4 February 2027, though the period
  // runs on to December.
  expect(workingDaysBetween('2026-01-01', '2027-12-31').at(-1)).toBe('2027-02-04')
})

test.each([
  [4, 3, 10, [3, 1], undefined],
  [3, 2.5, 0.5, [2.5, 0.5], undefined],
  [2, -1, 10, [0, 2], undefined],
  [5, 1, 10, [1, 4], '회사 유급휴가 잔여(1일)가 부족합니다. 개인 연차/월차는 최대 2일까지만 더할 수 있습니다.'],
  [4, 3, 0.5, [3, 1], '연차 잔여(0.5일)가 부족합니다.'],
  [6, 3, 10, [0, 0], '유급휴가는 최대 5일입니다.'],
])('%d days of vacation with %d from the company and %d of annual leave', (days, company, annual, parts, message) => {
  const split = splitCompanyVacation(days, company, 'annual', annual)
  expect([split.company_days, split.personal_days]).toEqual(parts)
  expect([split.ok, split.message]).toEqual([!message, message])
})

test("the year, and the last day on which leave can be cancelled, are Korea's", () => {
  // 20:00 UTC is 05:00 of the next day in Korea, already 1 January 2027.
  vi.useFakeTimers({ now: Date.parse('2026-12-31T20:00Z') })
  const [year, today] = [currentKstYear(), seoulToday()]
  vi.useRealTimers()
  expect(year).toBe(2027)
  expect(offeredActions({ status: 'approved', start_date: '2026-12-31' }, today)).toEqual([])
  expect(offeredActions({ status: 'approved', start_date: '2027-01-01' }, today)).toEqual(['cancel'])
})
