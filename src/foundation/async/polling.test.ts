// @vitest-environment happy-dom

import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useDebounced } from './pacing/debounce'
import { usePolling } from './polling'

beforeEach(() => {
  vi.useFakeTimers()
  standInApi()
})
afterEach(() => void vi.useRealTimers())

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
const reconnect = () => emit(api.onWelcome, { subscriptions: [] })
function comeBack() {
  document.dispatchEvent(new Event('visibilitychange'))
  window.dispatchEvent(new Event('focus'))
}

test('polls by the clock, once on coming back and on reconnection; nothing outlives the view, not even a trailing run', async () => {
  const poll = vi.fn(() => new Promise((end) => setTimeout(end, 100)))
  const { unmount } = renderHook(() => usePolling(poll, 60_000))
  // The interval polls at 60 000 ms and the return at 61 000 makes the second poll. Its "focus"
  // adds none, as it follows "visibilitychange" within the same second.
  await pass(61_000)
  comeBack()
  await pass(2000)
  expect(poll).toHaveBeenCalledTimes(2)
  reconnect()
  // The first reconnection starts the third poll, and this one queues a run behind it. By the time
  // that run begins, the unmount has set `isStopped`, so it ends without polling.
  reconnect()
  unmount()
  comeBack()
  reconnect()
  await pass(120_000)
  expect(poll).toHaveBeenCalledTimes(3)
  expect(vi.getTimerCount()).toBe(0)
})

test('a hidden page asks nothing, and asks at once when it is seen again', async () => {
  const poll = vi.fn()
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  renderHook(() => usePolling(poll, 60_000))
  await pass(180_000)
  // A reconnection passes the same `document.hidden` check as the three interval ticks before it.
  reconnect()
  await pass(0)
  expect(poll).not.toHaveBeenCalled()
  hidden.mockRestore()
  comeBack()
  await pass(0)
  expect(poll).toHaveBeenCalledTimes(1)
})

test('a debounced value waits until the typing rests', async () => {
  const { result, rerender } = renderHook((text: string) => useDebounced(text, 200), { initialProps: '' })
  rerender('ㄱ')
  await pass(150)
  // Clears the timer that was due at 200 ms and starts another at 150, so the value settles at 350
  // ms.
  rerender('김')
  await pass(150)
  expect(result.current).toBe('')
  await pass(50)
  expect(result.current).toBe('김')
})
