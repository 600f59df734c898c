/*
 * Checks the board's dates, ages and greeting, with the clock fixed where a time is involved.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { seoulToday } from '~/foundation/dates/seoul-today'
import { formatPickAge } from './picks/labels'
import { greetingOf } from './rest-day/greeting'
import { formatAgoDays, formatDayLabelKo, shiftSeoulDate } from './seoul-day'

/**
 * Midnight in Korea as 1 March begins, so a day reckoned in UTC would still be 28 February. In Los
 * Angeles it is then 07:00 on the 28th.
 */
const now = Date.parse('2026-02-28T15:00:00Z')
const minutesAgo = (minutes: number) => new Date(now - minutes * 60_000).toISOString()

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

test('days are those of Korea, also on a device far west of it', () => {
  vi.stubEnv('TZ', 'America/Los_Angeles')
  vi.setSystemTime(now)
  expect(seoulToday()).toBe('2026-03-01')
  expect(formatDayLabelKo('2026-03-01')).toBe('3월 1일 (일)')
  expect([shiftSeoulDate('2026-03-01', -1), shiftSeoulDate('2026-12-31', 1)]).toEqual(['2026-02-28', '2027-01-01'])
})

// The columns are minutes, the age of an entry and that of a pick. The first row is a time five
// minutes ahead. In the last, 31 days back is 28 January in UTC but the 29th in Korea, hence a
// pattern that takes either.
test.each([
  [-5, '방금', '1분 전'],
  [59, '59분 전', '59분 전'],
  [60, '1시간 전', '1시간 전'],
  [47 * 60, '어제', '1일 전'],
  [48 * 60, '2일 전', '2일 전'],
  [31 * 24 * 60, '31일 전', expect.stringMatching(/^2026\.1\.2[89]$/)],
])('%i minutes ago, of an entry and of a pick', (minutes, entryAge, pickAge) => {
  vi.setSystemTime(now)
  expect([formatAgoDays(minutesAgo(minutes)), formatPickAge(minutesAgo(minutes))]).toEqual([entryAge, pickAge])
})

// A message of spaces and an empty weekday label both give way to the device's own words, and a
// name with "@" is left out of the heading.
test('a day off has its words without the server', () => {
  const blank = { is_rest: true, holiday: null, weekday_label: '', weather: null, message: { text: '  ' } }
  expect(greetingOf('2026-05-05', 'kim@firm.example', blank)).toEqual({
    dateLine: '5월 5일 화요일',
    holiday: '어린이날',
    heading: '오늘은 쉬어가세요',
    message: expect.stringMatching(/^알림은 잠시/),
    isServerMessage: false,
  })
  expect(greetingOf('2027-01-01', '한지우', null)).toMatchObject({
    heading: '한지우님, 오늘은 쉬어가세요',
    message: expect.stringMatching(/^충분히/),
  })
})
