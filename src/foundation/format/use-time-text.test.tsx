/*
 * Shows a relative time in a component and moves a fake clock on, to see that `useTimeText`
 * rewrites the text by itself and stops its shared interval once nobody listens.
 */
import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { formatRelativeTime } from './time'
import { useTimeText } from './use-time-text'

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

function Age({ of }: { of: number }) {
  return <time>{useTimeText(() => formatRelativeTime(of))}</time>
}

it('goes with the time while it is shown, and needs no timer afterwards', () => {
  vi.useFakeTimers({ now: 1_000_000 })
  const view = render(<Age of={1_000_000} />)
  expect(screen.getByRole('time').textContent).toBe('방금')
  // Five ticks of the one-minute interval; `act` lets React render them before the text is read.
  act(() => void vi.advanceTimersByTime(5 * 60_000))
  expect(screen.getByRole('time').textContent).toBe('5분 전')
  view.unmount()
  expect(vi.getTimerCount()).toBe(0)
})
