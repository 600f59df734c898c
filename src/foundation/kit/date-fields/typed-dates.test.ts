import { expect, it } from 'vitest'
import { readDay, readDayAndTime, readTime } from './typed-dates'

const today = new Date(2026, 11, 31)

it.each([
  ['20260312', '2026-03-12'],
  ['260312', '2026-03-12'],
  ['2026. 3. 2.', '2026-03-02'],
  ['2026년 3월 12일', '2026-03-12'],
  ['２０２６－０３－１２', '2026-03-12'],
  ['3/12', '2026-03-12'],
  ['내일', '2027-01-01'],
  ['2028-02-29', '2028-02-29'],
  ['2026-02-29', undefined],
  ['2026-13-01', undefined],
  ['2026-03', undefined],
  ['2026', undefined],
])('reads the day "%s" as %s', (typed, day) => expect(readDay(typed, today)).toBe(day))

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
