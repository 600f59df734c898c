/*
 * Follows `oneAtATime` with a rest of 1000 ms through three runs on a fake clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { oneAtATime } from './one-at-a-time'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('calls during the rest after a run are served together, and no answer waits for the rest', async () => {
  const task = vi.fn(async () => undefined)
  const ask = oneAtATime(task, 1000)

  await ask()
  // Both calls get the same promise: the first sets `following`, and the second finds it there.
  const later = [ask(), ask()]
  await vi.advanceTimersByTimeAsync(900)
  expect(task).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(100)
  await Promise.all(later)
  expect(task).toHaveBeenCalledTimes(2)

  // Lets the second run's rest end. Otherwise the next `ask` would wait for a clock that nobody
  // moves.
  await vi.advanceTimersByTimeAsync(1000)
  await ask()
  expect(task).toHaveBeenCalledTimes(3)
})
