/*
 * Runs the readers of typed days, times and moments over tables of input and expected text, where
 * undefined means refused. A reading that hangs on the current day gets a fixed `today`, so the
 * results do not change with the clock.
 */
import { expect, it } from 'vitest'
import { readDay, readDayAndTime, readTime } from './typed-dates'

/**
 * Months count from 0: this is 28 December 2026, so late that a day without a year often falls
 * into the next one.
 */
const today = new Date(2026, 11, 28)

// With no day in the field, a passed day may lie three months back, to 2026-09-28: "10/12" stays
// in 2026, "4/12" goes to 2027. "2026" alone splits into month 20 and day 26, which is no day.
it.each([
  ['20260312', '2026-03-12'],
  ['260312', '2026-03-12'],
  ['2026. 3. 2.', '2026-03-02'],
  ['2026년 3월 12일', '2026-03-12'],
  ['２０２６－０３－１２', '2026-03-12'],
  ['4/12', '2027-04-12'],
  ['10/12', '2026-10-12'],
  ['내일', '2026-12-29'],
  ['2028-02-29', '2028-02-29'],
  ['2026-02-29', undefined],
  ['2026-13-01', undefined],
  ['2026-03', undefined],
  ['2026', undefined],
])('reads the day "%s" as %s', (typed, day) => expect(readDay(typed, { today })).toBe(day))

// Neighbouring rows differ by one condition. Beside 2027-01-10, "12/28" of 2027 is over nine
// months ahead and 2026-12-28 has not passed, so 2026 is taken; "12/27" has passed there and stays
// in 2027. The last row needs no `today`, since `since` settles the year without it.
it.each([
  ['1/5', { today }, '2027-01-05'],
  ['0105', { today, looksBack: true }, '2026-01-05'],
  ['12/28', { today, day: '2027-01-10' }, '2026-12-28'],
  ['12/27', { today, day: '2027-01-10' }, '2027-12-27'],
  ['12/27', { today, day: '2027-01-10', looksBack: true }, '2026-12-27'],
  ['12/20', { today: new Date(2027, 0, 3) }, '2027-12-20'],
  ['12/20', { today: new Date(2027, 0, 3), looksBack: true }, '2026-12-20'],
  ['1/5', { today, day: '2025-12-30', looksBack: true }, '2026-01-05'],
  ['4/12', { today, looksBack: true }, '2026-04-12'],
  ['4/12', { today, day: '2026-06-30' }, '2026-04-12'],
  ['2/10', { today, day: '2027-08-20' }, '2027-02-10'],
  ['2/29', { today: new Date(2027, 11, 1) }, '2028-02-29'],
  ['10/1', { today: new Date(2027, 0, 20), looksBack: true }, '2026-10-01'],
  ['1/20', { today: new Date(2027, 0, 20), looksBack: true }, '2027-01-20'],
  ['10/31', { today: new Date(2027, 0, 31), looksBack: true, since: '2026-10-01' }, '2026-10-31'],
  ['11/30', { today: new Date(2026, 10, 15), looksBack: true, since: '2026-11-01' }, '2026-11-30'],
  ['10/31', { today: new Date(2026, 10, 15), looksBack: true, since: '2026-11-01' }, '2026-10-31'],
  ['1/31', { today, looksBack: true, since: '2026-12-01' }, '2027-01-31'],
  ['11/30', { today: new Date(2026, 10, 15), looksBack: true, since: '' }, '2026-11-30'],
  ['12/31', { today: new Date(2027, 0, 3), looksBack: true, since: '' }, '2026-12-31'],
  ['12/31', { today: new Date(2027, 0, 3), since: '2026-12-03' }, '2026-12-31'],
  ['1/5', { since: '2026-12-03' }, '2027-01-05'],
])('takes "%s" in %j for a day of the year that is meant', (typed, reading, day) => expect(readDay(typed, reading)).toBe(day))

// "930" is hour 9 because the hour takes as few digits as it can; "1530" only fits with two.
it.each([
  ['9', '09:00'],
  ['15', '15:00'],
  ['930', '09:30'],
  ['1530', '15:30'],
  ['15시 5분', '15:05'],
  ['오후 3시 반', '15:30'],
  ['오전 12:10', '00:10'],
  ['12pm', '12:00'],
  ['24:00', undefined],
  ['9:60', undefined],
])('reads the time "%s" as %s', (typed, time) => expect(readTime(typed)).toBe(time))

// A bare "15" is refused because it could be a day as well.
it.each([
  ['2026-03-12 15:00', '2026-03-12T15:00'],
  ['202603121500', '2026-03-12T15:00'],
  ['3월 12일 오후 3시', '2026-03-12T15:00'],
  ['2026. 3. 12.', '2026-03-12T09:00'],
  ['3/12 15', '2026-03-12T15:00'],
  ['12/12 15', '2026-12-12T15:00'],
  ['2026-03-12 25:00', undefined],
  ['14:30', '2026-05-04T14:30'],
  ['오후 2시', '2026-05-04T14:00'],
  ['15', undefined],
])('reads the moment "%s" as %s', (typed, moment) => expect(readDayAndTime(typed, '09:00', { day: '2026-05-04', today })).toBe(moment))
