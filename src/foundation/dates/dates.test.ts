/*
 * Checks calendar steps, month grids, labels and rest days, mostly by comparing local date texts.
 * Dates are built from texts without a zone, so they are read in the device's zone. Where the zone
 * matters, a test sets TZ itself.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { isRestDay } from './holidays'
import { formatMonthDayWeekday, formatWeekRange } from './labels'
import { addDays, addMonths, monthGrid, startOfWeek, toDatetimeLocal, toYmd } from './local-days'

// A zone set by one test must not reach the next.
afterEach(() => void vi.unstubAllEnvs())

const at = (text: string) => new Date(text)

it.each([
  ['2026-01-31T09:05', 1, '2026-02-28T09:05'],
  ['2028-01-31T09:05', 1, '2028-02-29T09:05'],
  ['2026-05-31T23:59', -1, '2026-04-30T23:59'],
  ['2026-03-15T00:00', 12, '2027-03-15T00:00'],
  ['2026-01-15T00:00', -2, '2025-11-15T00:00'],
])('%s and %i months is %s', (from, months, to) => {
  const date = at(from)
  expect(toDatetimeLocal(addMonths(date, months))).toBe(to)
  // The argument must come out unchanged, since addMonths works on a copy.
  expect(toDatetimeLocal(date)).toBe(from)
})

it('keeps the time of day when clocks change', () => {
  // New York skips an hour in the night to 8 March 2026, so adding 24 hours to 09:00 would give
  // 10:00.
  vi.stubEnv('TZ', 'America/New_York')
  expect(toDatetimeLocal(addDays(at('2026-03-07T09:00'), 1))).toBe('2026-03-08T09:00')
  expect(
    monthGrid(at('2026-03-20T12:00'))
      .flat()
      .every((day) => day.getHours() === 0),
  ).toBe(true)
})

// 1 March 2026 is a Sunday and opens its own grid; 1 January is a Thursday, so that grid starts
// four days earlier, on 28 December.
it.each([
  ['2026-03-20', '2026-03-01', '2026-04-11'],
  ['2026-01-31', '2025-12-28', '2026-02-07'],
])('the month of %s is rendered from %s to %s', (day, first, last) => {
  const weeks = monthGrid(at(`${day}T18:00`))
  expect(weeks.map((week) => week.length)).toEqual([7, 7, 7, 7, 7, 7])
  expect([weeks[0]?.[0], weeks[5]?.[6]].map((cell) => cell && toYmd(cell))).toEqual([first, last])
})

it('begins weeks on Sunday', () => {
  expect(toDatetimeLocal(startOfWeek(at('2026-03-07T23:00')))).toBe('2026-03-01T00:00')
  expect(toDatetimeLocal(startOfWeek(at('2026-03-08T23:00')))).toBe('2026-03-08T00:00')
})

// Only the months are compared, so the week into a new year is labelled without years.
it.each([
  ['2026-03-01', '2026년 3월 1–7일'],
  ['2026-11-29', '11월 29일 – 12월 5일'],
  ['2026-12-27', '12월 27일 – 1월 2일'],
])('labels the week from %s', (day, label) => expect(formatWeekRange(at(`${day}T00:00`))).toBe(label))

it('pads keys, not labels', () => {
  expect([toYmd(at('2026-01-05T00:00')), formatMonthDayWeekday(at('2026-01-05T00:00'))]).toEqual(['2026-01-05', '1월 5일 (월)'])
})

// Zones on both sides of UTC show that the weekday is taken from the key and not from the device's
// clock.
describe.each(['Asia/Seoul', 'UTC', 'America/Los_Angeles'])('on a device in %s', (zone) => {
  it.each([
    ['2026-03-02', true, 'a substitute holiday'],
    ['2026-03-03', false, 'a Tuesday'],
    ['2026-03-07', true, 'a Saturday'],
    ['2026-03-08', true, 'a Sunday'],
    ['2028-01-01', true, 'a Saturday beyond the table'],
    ['2028-01-03', false, 'a Monday beyond the table'],
    ['2027-02-09', false, 'no substitute is known for 2027'],
    ['2026-02-29', false, 'no date, and 1 March is a Sunday'],
    ['2026-03', false, 'a month'],
  ])('%s is a rest day: %s, %s', (day, rests) => {
    vi.stubEnv('TZ', zone)
    expect(isRestDay(day)).toBe(rests)
  })
})
