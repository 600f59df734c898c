/*
 * Checks the wording of times, days and sizes, and which library entries count as editable text.
 * The clock stands still at one local moment, from which the expected texts of the relative times
 * and day labels follow. Sizes and media types don't depend on it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { formatBytes, formatFileSize, formatUploadSize } from './bytes'
import { groupByReceivedDay } from './days'
import { isEditableTextItem } from './library-items'
import {
  formatDateTimeLong,
  formatDateTimeShort,
  formatDayLabel,
  formatMediaClock,
  formatRelativeTime,
  formatTimeAgo,
  formatTimeHHmm,
} from './time'

/**
 * Months count from 0. The parts are read as local time, as the formatters do, so the expected
 * texts don't hang on the machine's time zone.
 */
const at = (...parts: [number, number, number, number?, number?]) => new Date(...parts).getTime()
const now = at(2026, 0, 2, 9, 5)

// The formatters fall back on `Date.now()`, so the clock has to be faked before each test.
beforeEach(() => void vi.useFakeTimers({ now }))
afterEach(() => void vi.useRealTimers())

const minute = 60_000
const hour = 60 * minute
const day = 24 * hour

// The rows sit on both sides of each threshold. A time still to come has a negative age and reads
// as "방금"; from exactly seven days on the date takes over.
it.each([
  [-hour, '방금'],
  [minute - 1, '방금'],
  [minute, '1분 전'],
  [hour - 1, '59분 전'],
  [hour, '1시간 전'],
  [day - 1, '23시간 전'],
  [day, '1일 전'],
  [7 * day - 1, '6일 전'],
  [7 * day, '12월 26일'],
])('words what happened %i ms ago as %s', (elapsed, text) => {
  expect(formatRelativeTime(now - elapsed)).toBe(text)
  expect(formatTimeAgo(new Date(now - elapsed).toISOString())).toBe(text)
})

it('words no time for what is no date', () => expect(formatTimeAgo('어제쯤')).toBe(''))

// Calendar days decide, not hours: 23:59 on January 1 is only about nine hours back, yet "어제". The
// year appears once it differs from that of `now`, and midnight is written as 12, not 0.
it.each([
  [at(2026, 0, 2, 0, 0), '오늘', '00:00', '2026년 1월 2일 오전 12:00'],
  [at(2026, 0, 1, 23, 59), '어제', '1월 1일 23:59', '2026년 1월 1일 오후 11:59'],
  [at(2025, 11, 31, 12, 30), '2025년 12월 31일 (수)', '2025년 12월 31일 12:30', '2025년 12월 31일 오후 12:30'],
  [at(2026, 0, 4, 7, 3), '1월 4일 (일)', '1월 4일 07:03', '2026년 1월 4일 오전 07:03'],
])('labels %i', (ms, dayLabel, short, long) => {
  expect([formatDayLabel(ms), formatDateTimeShort(ms), formatDateTimeLong(ms)]).toEqual([dayLabel, short, long])
})

it('groups messages by local day, in the order given', () => {
  const times = [at(2026, 0, 2, 0, 1), at(2026, 0, 2, 8, 0), at(2026, 0, 1, 23, 59), at(2025, 11, 27, 10, 0)]
  const groups = groupByReceivedDay(times.map((received_at) => ({ received_at })))
  expect(groups.map(({ label, items }) => [label, items.map((item) => formatTimeHHmm(item.received_at))])).toEqual([
    ['오늘, 2026년 1월 2일 금요일', ['00:01', '08:00']],
    ['어제, 2026년 1월 1일 목요일', ['23:59']],
    ['2025년 12월 27일 토요일', ['10:00']],
  ])
})

// 10240 bytes are exactly 10 KB, no longer below 10, so the short form drops the decimal. Uploads
// round 1.5 KB to "2 KB" and stop at MB, which makes 5 GB "5120.0 MB".
it.each([
  [0, '', '0 B', ''],
  [1023, '1023B', '1023 B', '1023 B'],
  [1024, '1.0KB', '1.0 KB', '1 KB'],
  [1536, '1.5KB', '1.5 KB', '2 KB'],
  [10_240, '10KB', '10.0 KB', '10 KB'],
  [1024 ** 2, '1.0MB', '1.0 MB', '1.0 MB'],
  [5 * 1024 ** 3, '5.0GB', '5.0 GB', '5120.0 MB'],
  [5000 * 1024 ** 3, '5000GB', '5000.0 GB', '5120000.0 MB'],
])('writes the size %i short as %j, beside an attachment as %j, on its way as %j', (bytes, short, attached, onItsWay) => {
  expect([formatBytes(bytes), formatFileSize(bytes), formatUploadSize(bytes)]).toEqual([short, attached, onItsWay])
})

it('writes sizes in the form a screen asks for', () => {
  // Decimals go by unit: none for KB, one for MB, two for GB. TB has no entry of its own and takes
  // the last.
  const form = { decimals: [0, 1, 2], largest: 'TB', unknown: '-', zero: '0B' } as const
  const sizes = [undefined, Number.NaN, -1, 0, 1536, 1.5 * 1024 ** 3, 2048 * 1024 ** 4]
  expect(sizes.map((size) => formatBytes(size, form))).toEqual(['-', '-', '-', '0B', '2KB', '1.50GB', '2048.00TB'])
})

// Seconds are cut off, not rounded, and 4505 is 75 * 60 + 5.
it.each([
  [65.9, '1:05'],
  [4505, '75:05'],
  [-3, '0:00'],
  [Number.POSITIVE_INFINITY, '0:00'],
])('shows %d seconds of a recording as %s', (seconds, clock) => expect(formatMediaClock(seconds)).toBe(clock))

// Either the media type or the name's ending is enough. "html" without a dot is no ending, and
// "openxmlformats" doesn't count as XML.
it.each([
  ['text/x-log', 'server', true],
  ['application/vnd.api+json', 'data', true],
  ['application/octet-stream', 'NOTES.TXT', true],
  [null, 'deploy.yml', true],
  [undefined, 'notes.txt.zip', false],
  ['image/png', 'html', false],
  ['application/vnd.openxmlformats-officedocument.wordprocessingml.document', '보고서.docx', false],
])('takes %s "%s" for text: %s', (mime, name, editable) => expect(isEditableTextItem(mime, name)).toBe(editable))
