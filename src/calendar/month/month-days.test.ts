/*
 * Checks on which days of the grid monthDays places an event, first by overlap and order, then for
 * all-day events made in one time zone and viewed in another.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { eventAt, idsOf, march } from '../events/test-events'
import { monthDays } from './month-days'

// 'night' ends exactly at midnight and still counts for the 5th, the day that begins then. The
// slice covers the 3rd to the 7th.
test('an event stands on every day it touches, all-day ones first, however far away its end is', () => {
  const days = monthDays(march('09:00'), [
    eventAt('night', '04 23:00', '05 00:00'),
    eventAt('forever', '04 09:00', '10:00', { end_at: '9999-12-31T00:00:00Z' }),
    eventAt('trip', '05 00:00', '06 23:59', { all_day: true }),
  ])
  // March 2026 begins on a Sunday.
  expect(days.slice(2, 7).map(({ events }) => idsOf(events))).toEqual([
    [],
    ['forever', 'night'],
    ['trip', 'forever', 'night'],
    ['trip', 'forever'],
    ['forever'],
  ])
})

// Start and end are in UTC. 25T15:00 is midnight of the 26th in Seoul, so a viewer in London must
// see the 26th, though it is still the 25th there.
test.each([
  ['Seoul', 'Europe/London', '25T15:00', '26T15:00', [26]],
  ['Seoul', 'America/New_York', '07T15:00', '09T15:00', [8, 9]],
  ['Seoul', 'Asia/Kolkata', '25T15:00', '26T15:00', [26]],
  ['New York', 'Asia/Seoul', '26T04:00', '27T04:00', [26]],
  ['London, where the clocks change,', 'Asia/Seoul', '28T00:00', '29T23:00', [28, 29]],
  ['a series of London, on that Sunday,', 'Europe/London', '29T00:00', '30T00:00', [29]],
])('whole days in %s are the same dates in %s', (_, zone, start, midnight, dates) => {
  // Has to come before the dates below, which are read in the local zone.
  vi.stubEnv('TZ', zone)
  onTestFinished(() => void vi.unstubAllEnvs())
  // The last second of the final day: 26T15:00 becomes 26T14:59:59.
  const end = new Date(Date.parse(`2026-03-${midnight}Z`) - 1000)
  const trip = eventAt('trip', '05 00:00', '05 00:00', { all_day: true, start_at: `2026-03-${start}Z`, end_at: end.toISOString() })
  const days = monthDays(march('09:00'), [trip]).filter(({ events }) => events.length > 0)
  expect(days.map(({ day }) => day.getDate())).toEqual(dates)
})
