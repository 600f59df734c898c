/*
 * Checks how requests are filtered and spread over days, and how the entries of one day are
 * reduced to a single look. Both tests share the requests below, which pass through the real
 * reader first.
 */
import { expect, test } from 'vitest'
import { listOf } from '~/platform/bridge/json-fields'
import { leaveTypeOrder, readLeaveRequest } from '../records'
import { type CalendarFilter, indexByDay, summarizeDay } from './day-index'

/**
 * Only the two ends are working days, so the 17th lies inside the period and must still be missing
 * from the index.
 */
const period = { start_date: '2026-02-13', end_date: '2026-02-19', working_days: ['2026-02-13', '2026-02-19'] }
/**
 * The third has an unknown type and is dropped on reading, so no expected list names it.
 */
const requests = listOf(readLeaveRequest)([
  { ...period, id: 'a', user_tag: 'ara', type: 'annual', status: 'pending' },
  { ...period, id: 'b', user_tag: 'bom', type: 'vacation', status: 'approved' },
  { ...period, id: 'malformed', user_tag: 'dan', type: 'sabbatical', status: 'approved' },
])
const everything: CalendarFilter = { types: leaveTypeOrder, includePending: true, userTags: [] }

test.each<[Partial<CalendarFilter>, string[]]>([
  [{}, ['a', 'b']],
  [{ includePending: false }, ['b']],
  [{ types: ['annual'] }, ['a']],
  [{ userTags: ['bom'] }, ['b']],
])('with %o a working day shows %j, and a holiday in between nobody', (change, ids) => {
  const index = indexByDay(requests, { ...everything, ...change })
  expect(index.get('2026-02-19')?.map(({ id }) => id)).toEqual(ids)
  expect(index.has('2026-02-17')).toBe(false)
})

test('approved leave colours a day before leave that waits', () => {
  // The pending request comes first, so 'vacation' shows that approval beats order.
  expect(summarizeDay(requests, 'ara')).toEqual({ type: 'vacation', isTentative: false, isMine: true })
  expect(summarizeDay(requests.slice(0, 1), 'bom')).toEqual({ type: 'annual', isTentative: true, isMine: false })
})
