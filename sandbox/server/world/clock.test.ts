/*
 * Tests that moving the clock runs due tasks in order of time and awaits them, and that a moved
 * clock still fires later tasks by itself. The first test uses real time, the second fake timers,
 * which `afterEach` takes away again.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { createClock } from './clock'

const day = 86_400_000

afterEach(() => void vi.useRealTimers())

test('moving the clock runs what fell due, the earliest first, and waits for it', async () => {
  const clock = createClock()
  const start = clock.now()
  const done: string[] = []
  clock.at(start + 3 * day, () => done.push('too late'))
  clock.at(start + 2 * day, async () => {
    // Finishes only in a later turn of the event loop, so "second" is missing if `set` does not
    // wait for it.
    await new Promise(setImmediate)
    done.push('second')
  })
  clock.at(start + day, () => done.push('first'))
  const cancel = clock.at(start + day, () => done.push('cancelled'))
  cancel()
  await clock.set(start + 2 * day)
  clock.stop()
  expect(done).toEqual(['first', 'second'])
})

test.each([
  ['soon', 1000],
  ['later than a timeout can wait', 40 * day],
])('a moved clock runs on to a task that is due %s', async (_when, wait) => {
  vi.useFakeTimers()
  const clock = createClock()
  const task = vi.fn()
  // 40 days exceed the longest `setTimeout`, about 24.8 days, so the alarm must be set again on
  // the way.
  clock.at(clock.now() + day + wait, task)
  await clock.set(clock.now() + day)
  await vi.advanceTimersByTimeAsync(wait - 1)
  expect(task).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(task).toHaveBeenCalledOnce()
})
