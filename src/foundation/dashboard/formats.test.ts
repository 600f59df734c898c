/*
 * Checks figures against the exact Korean texts, each row running one value through the
 * formatters.
 */
import { expect, it } from 'vitest'
import { formatKrw, formatKrwCompact, formatMetricValue, formatPercent } from './formats'

// The unit is chosen before rounding: 99,999,999 is below 1e8, so its 9,999.9999 becomes 10,000만
// and not 1억. 14,999 and 15,000 lie on either side of one and a half 만.
it.each([
  [undefined, '₩0', '₩0'],
  [Number.NaN, '₩0', '₩0'],
  [-0.4, '₩0', '₩0'],
  [9999, '₩9,999', '₩9,999'],
  [14_999, '₩14,999', '₩1만'],
  [15_000, '₩15,000', '₩2만'],
  [12_345_678, '₩12,345,678', '₩1,235만'],
  [99_999_999, '₩99,999,999', '₩10,000만'],
  [100_000_000, '₩100,000,000', '₩1억'],
  [115_000_000, '₩115,000,000', '₩1.2억'],
  [-250_000_000, '₩-250,000,000', '-₩2.5억'],
  [999_999_999_999, '₩999,999,999,999', '₩10000억'],
  [1_250_000_000_000, '₩1,250,000,000,000', '₩1.3조'],
  [1_234_567.6, '₩1,234,568', '₩123만'],
])('writes %d won as %s, in short %s', (amount, full, compact) => {
  expect([formatKrw(amount), formatKrwCompact(amount)]).toEqual([full, compact])
})

it.each([
  [0.1234, '12.3%'],
  [0.1235, '12.4%'],
  [0.5, '50%'],
  [1, '100%'],
  [-0.0804, '-8%'],
  [-0.0001, '0%'],
  [Number.POSITIVE_INFINITY, '—'],
  [null, '—'],
])('writes the ratio %d as %s', (ratio, text) => expect(formatPercent(ratio)).toBe(text))

// A missing value gives a dash even for krw, since it is caught before the unit is looked at.
it.each([
  [2.0, 'months', '2개월'],
  [1.5, 'months', '1.5개월'],
  [0.5, 'pct', '50%'],
  [1.256, 'ratio', '1.26'],
  [12.4, 'days', '12일'],
  [3, 'count', '3건'],
  [30_000, 'krw', '₩3만'],
  [7.25, 'points', '7.25'],
  [undefined, 'krw', '—'],
])('writes %d in the unit %s as %s', (value, unit, text) => expect(formatMetricValue(value, unit)).toBe(text))
