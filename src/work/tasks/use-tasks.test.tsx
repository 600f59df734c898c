import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import type { TaskChoice } from './list/task-tabs'
import { useTasks } from './use-tasks'

// The debounce waits on timers, which the test moves by hand.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('the tabs are counted once for each change, press and save, and not while somebody types', async () => {
  let total = 0
  let counts = 0
  const list = async ({ status }: { status?: string }) => {
    // Only the count of done tasks sends a single `status`; the lists send `statuses`. One such
    // call therefore stands for one round of counting.
    if (status === 'done') counts += 1
    return { tasks: [], total }
  }
  standInApi({ tasks: { list } })
  const choice: TaskChoice = { tab: 'mine', sort: '-updated_at', search: '' }
  const view = renderHook((chosen: TaskChoice) => useTasks('me', chosen, console), { initialProps: choice })
  // 1000 ms is well past the 250 ms for which events are gathered.
  const settle = () => act(() => vi.advanceTimersByTimeAsync(1000))
  const addTask = () => {
    total += 1
    emit(api.onTaskEvent, { type: 'task.created' })
  }
  await settle()
  expect(counts, 'at the start').toBe(1)

  addTask()
  await settle()
  expect(view.result.current.counts?.mine).toBe(1)
  expect(counts, 'for a colleague’s task').toBe(2)

  addTask()
  // Reloading at once takes over the wait begun by the event, so both together add one count, from
  // 2 to 3.
  await act(() => view.result.current.tasks.reload())
  expect(view.result.current.counts?.mine).toBe(2)
  await settle()
  expect(counts, 'for one of their own').toBe(3)

  // The search isn't part of what the counts depend on, but the tab is.
  view.rerender({ ...choice, search: '할일' })
  await settle()
  expect(counts, 'while typing').toBe(3)
  view.rerender({ ...choice, tab: 'done' })
  await settle()
  expect(counts, 'for another tab').toBe(4)
})
