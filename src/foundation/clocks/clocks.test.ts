// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { useClockTick, useCurrentMinute } from './clock-tick'
import { fallbackTimeZones, listTimeZones, timeZoneCityName } from './time-zones'

// Views are unmounted first, so that their intervals are cleared on the same fake timers that set
// them.
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

// From 5,000 the ticks fall at 6,000 and 7,000; the half second left over changes nothing.
test('a clock ticks once a second and stops with its view', () => {
  vi.useFakeTimers({ now: 5_000 })
  const clock = renderHook(() => useClockTick())
  act(() => void vi.advanceTimersByTime(2_500))
  expect(clock.result.current).toBe(7_000)
  clock.unmount()
  expect(vi.getTimerCount()).toBe(0)
})

// The only tick comes at 60,500 and is rounded down to the minute, 60,000. It still reaches the
// second view after the first has left the shared timer.
test('the minute turns for all who show it at once, on a timer that ends with the last of them', () => {
  vi.useFakeTimers({ now: 59_500 })
  const first = renderHook(() => useCurrentMinute())
  const second = renderHook(() => useCurrentMinute())
  expect(vi.getTimerCount()).toBe(1)
  first.unmount()
  act(() => void vi.advanceTimersByTime(1_000))
  expect(second.result.current).toBe(60_000)
  second.unmount()
  expect(vi.getTimerCount()).toBe(0)
})

test('lists the zones of the platform, or the usual ones where it cannot', () => {
  // This zone is not among the fallback ones, so finding it proves that the platform's own list
  // was used.
  expect(listTimeZones()).toContain('Africa/Cairo')
  const supported = vi.spyOn(Intl, 'supportedValuesOf').mockReturnValue([])
  expect(listTimeZones()).toBe(fallbackTimeZones)
  supported.mockImplementation(() => {
    throw new RangeError()
  })
  expect(listTimeZones()).toBe(fallbackTimeZones)
})

// Only the part after the last slash counts. UTC has no slash, so it is kept whole.
test.each([
  ['America/Los_Angeles', 'Los Angeles'],
  ['America/Argentina/Buenos_Aires', 'Buenos Aires'],
  ['UTC', 'UTC'],
])('%s is the zone of %s', (zone, city) => {
  expect(timeZoneCityName(zone)).toBe(city)
})
