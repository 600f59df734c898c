/*
 * Checks `relativeAuditTime` against a fixed clock, on both sides of the seven-day limit: one
 * second short still reads as an age, exactly seven days as a date.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { relativeAuditTime } from './audit-time'

const second = 1000
const day = 24 * 60 * 60 * second
/**
 * Months count from zero, so this is 12 March, in local time.
 */
const now = new Date(2026, 2, 12, 10, 0).getTime()

beforeEach(() => vi.useFakeTimers({ now }))
afterEach(() => vi.useRealTimers())

it.each([
  [-5 * second, '방금'],
  [90 * second, '1분 전'],
  [7 * day - second, '6일 전'],
  [7 * day, '2026. 3. 5.'],
  [365 * day, '2025. 3. 12.'],
])('%i ms ago reads as %s', (elapsed, text) => expect(relativeAuditTime(new Date(now - elapsed).toISOString())).toBe(text))

it('has no words for what is no time', () => expect(relativeAuditTime('어제쯤')).toBe(''))
