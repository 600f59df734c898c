import { expect, test } from 'vitest'
import { eventAt, idsOf, march } from '../events/test-events'
import { monthDays } from './month-days'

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
