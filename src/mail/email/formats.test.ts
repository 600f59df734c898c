/*
 * Checks list dates against a fixed local time, so the cases hold on any day and in any time zone.
 */
import { expect, test } from 'vitest'
import { formatListDate } from './formats'

test.each([
  ['2026-03-12T15:07', '오후 03:07'],
  ['2026-03-11T23:59', '3월 11일'],
  ['2025-03-12T15:07', '25년 3월 12일'],
  ['어제', ''],
  ['', ''],
])('the list shows %s as "%s"', (date, shown) => {
  expect(formatListDate(date, new Date('2026-03-12T18:00'))).toBe(shown)
})
