// @vitest-environment happy-dom

import { expect, onTestFinished, test, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { followDays } from './new-day'

test("a window left open over midnight counts the new day's appointments, once", async () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 5, 23, 58) })
  onTestFinished(() => void vi.useRealTimers())
  const listEvents = vi.fn(async ({ start }: { start: string }) => Array(new Date(start).getDate()).fill({}))
  standInApi({
    getSettings: async () => ({ user_tag: 'jiwoo' }),
    calendar: { listEvents },
    tasks: { stats: async () => ({}), list: async () => ({ tasks: [] }) },
  })
  useAppStore.getState().setSettings(await api.getSettings())
  const unfollow = followDays()
  await vi.advanceTimersByTimeAsync(10 * 60_000)
  unfollow()
  expect([useAppStore.getState().calendarTodayCount, listEvents.mock.calls.length]).toEqual([6, 1])
})
