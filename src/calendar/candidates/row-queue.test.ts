/*
 * Drives the queue with fake timers and with requests that stay open until the test itself
 * resolves them.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { createRowQueue } from './row-queue'

test('rows are asked for once the list rests, two at a time, and not after they have left', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const asked = new Map<string, () => void>()
  const enqueue = createRowQueue((id) => new Promise((resolve) => asked.set(id, resolve)))
  const [, , leaveC] = ['a', 'b', 'c', 'd'].map(enqueue)
  expect(asked.size).toBe(0)

  await vi.runAllTimersAsync()
  expect([...asked.keys()]).toEqual(['a', 'b'])
  // c leaves while it still waits for a place, so finishing a lets d through although c asked
  // first.
  leaveC?.()
  asked.get('a')?.()
  await vi.runAllTimersAsync()
  expect([...asked.keys()]).toEqual(['a', 'b', 'd'])
})
