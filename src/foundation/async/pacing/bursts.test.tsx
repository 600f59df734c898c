/*
 * Takes one mounted `useGatheredCall` through a burst, a wait, an immediate read and an unmount on
 * a fake clock. The call counts and the running interval carry over from step to step, so their
 * order matters.
 */
import { renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useGatheredCall } from './bursts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('the first change is read soon, those of the next seconds together, and none once the view has gone', () => {
  const read = vi.fn()
  const { result, unmount } = renderHook(() => useGatheredCall(read))
  const change = () => result.current()

  change()
  change()
  expect(read).not.toHaveBeenCalled()
  vi.advanceTimersByTime(300)
  expect(read).toHaveBeenCalledTimes(1)

  for (let changes = 0; changes < 10; changes++) {
    change()
    vi.advanceTimersByTime(100)
  }
  // The first read came at 250 ms and opened a 2000 ms interval. The clock now stands at 1300, so
  // these changes wait until 2250.
  expect(read).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(2000)
  expect(read).toHaveBeenCalledTimes(2)

  change()
  result.current.now()
  expect(read).toHaveBeenCalledTimes(3)
  vi.advanceTimersByTime(20_000)
  expect(read, 'reading at once has served the change too').toHaveBeenCalledTimes(3)

  change()
  unmount()
  vi.advanceTimersByTime(20_000)
  expect(read).toHaveBeenCalledTimes(3)
})
