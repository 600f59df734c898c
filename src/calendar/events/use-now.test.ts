// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { useNow } from './use-now'

test('the time of the last drawing stands, until another day is today', () => {
  // Months count from 0: this is 10 March, ten minutes before midnight.
  vi.useFakeTimers({ now: new Date(2031, 2, 10, 23, 50) })
  onTestFinished(() => void vi.useRealTimers())
  const now = renderHook(() => useNow()).result
  // The clock is now at 23:58, still the same day.
  act(() => void vi.advanceTimersByTime(8 * 60_000))
  expect(now.current).toEqual(new Date(2031, 2, 10, 23, 50))
  // Eleven minutes in all: 00:01 on the 11th.
  act(() => void vi.advanceTimersByTime(3 * 60_000))
  expect(now.current.getDate()).toBe(11)
})
