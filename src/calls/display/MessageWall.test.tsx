/*
 * Checks that the day headings move on with the clock although no message arrives.
 */
import { act, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { MessageWall } from './MessageWall'

// Fake timers would otherwise stay in place for whatever runs next.
afterEach(() => vi.useRealTimers())

test('a wall that hangs over night knows in the morning that its messages are from yesterday', async () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 5, 23, 50) })
  standInApi({})
  useAppStore.setState({ messages: [sampleMessage({ channel_slug: 'notice', received_at: Date.now() })] })
  render(<MessageWall slug="notice" />)
  expect(screen.getByRole('heading').textContent).toMatch(/^오늘, /)
  // Fifteen minutes after 23:50 it is 00:05 of the next day. Inside act, React applies the update
  // before the heading is read.
  await act(() => vi.advanceTimersByTimeAsync(15 * 60_000))
  expect(screen.getByRole('heading').textContent).toMatch(/^어제, /)
})
