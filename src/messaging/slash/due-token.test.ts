/*
 * Checks the reading of due words against a faked clock, since the result depends on the current
 * time.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { parseDueToken } from './due-token'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

const thursdayMorning = '2026-03-12 10:00'

// Both the clock and the expected time are written in local time, so the table does not depend on
// the machine's zone. A weekday named on that same day means a week later. A date without a year
// may be up to one day past: 1-1 is 16 hours gone on 2 January and stays, but 40 hours gone on 3
// January and moves to 2027.
it.each([
  ['오늘', '2026-03-12 20:00', '2026-03-12 18:00'],
  ['내일', '2026-12-31 10:00', '2027-01-01 18:00'],
  ['모레', thursdayMorning, '2026-03-14 18:00'],
  ['금', thursdayMorning, '2026-03-13 18:00'],
  ['FRI', '2026-03-13 10:00', '2026-03-20 18:00'],
  ['일요일', thursdayMorning, '2026-03-15 18:00'],
  ['2026-07-12', thursdayMorning, '2026-07-12 18:00'],
  ['2026-07-12T15:00', thursdayMorning, '2026-07-12 15:00'],
  ['2026-2-30', thursdayMorning, '2026-03-02 18:00'],
  ['1-1', '2026-01-02 10:00', '2026-01-01 18:00'],
  ['1-1', '2026-01-03 10:00', '2027-01-01 18:00'],
  ['7-12 9:05', thursdayMorning, '2026-07-12 09:05'],
  ['9am', thursdayMorning, '2026-03-13 09:00'],
  ['9am', '2026-03-12 08:00', '2026-03-12 09:00'],
  ['12pm', thursdayMorning, '2026-03-12 12:00'],
  ['12am', thursdayMorning, '2026-03-13 00:00'],
  ['15:30', thursdayMorning, '2026-03-12 15:30'],
  ['25:00', thursdayMorning, '2026-03-13 01:00'],
])('reads "%s", typed at %s, as %s', (token, now, due) => {
  vi.setSystemTime(new Date(now))
  expect(parseDueToken(token)).toBe(new Date(due).toISOString())
})

it.each(['', 'someday', '12', '7/12', 'toString', '9:5'])('finds no time in "%s"', (token) => {
  expect(parseDueToken(token)).toBeUndefined()
})
