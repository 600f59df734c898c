/*
 * Checks that 400 calls in a row open one AudioContext, and that after the timer has run it is
 * closed and the next call opens another.
 */
import { expect, test, vi } from 'vitest'
import { toastChime } from './toast-chime'

test('notices that come together sound once', () => {
  vi.useFakeTimers()
  const close = vi.fn()
  const AudioContext = vi.fn(
    class {
      close = close
    },
  )
  vi.stubGlobal('AudioContext', AudioContext)
  for (let notice = 0; notice < 400; notice++) toastChime()
  expect(AudioContext).toHaveBeenCalledOnce()
  vi.runAllTimers()
  toastChime()
  expect(AudioContext).toHaveBeenCalledTimes(2)
  expect(close).toHaveBeenCalledOnce()
})
