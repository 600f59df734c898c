/*
 * Checks when the status strip asks the server for a report: once after a delay, and again on a
 * click if the report is too old. Fake timers drive the delay and the clock.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { OpsStatusIcons } from './OpsStatusIcons'
import { bareReport } from './testing/bare-report'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

/**
 * checkedAt is a function so that the report's age is reckoned when the fetch happens, on the fake
 * clock.
 */
function showStrip(checkedAt: () => string) {
  const status = vi.fn(async () => bareReport({ top: { checked_at: checkedAt() } }))
  standInApi({ system: { status } })
  return { status, ...render(<OpsStatusIcons />) }
}

test('a strip that goes at once asks nothing, and one left alone asks once', async () => {
  const passing = showStrip(() => '')
  // One millisecond short of the strip's delay of 1500 ms.
  await pass(1499)
  passing.unmount()
  await pass(1000)
  expect(passing.status).not.toHaveBeenCalled()

  const staying = showStrip(() => '')
  await pass(3_600_000)
  expect(staying.status).toHaveBeenCalledOnce()
})

// The first fetch is the automatic one. At 299 s the clicks add none; at 300 s, or with an
// unreadable time, two clicks together add just one.
test.each([
  ['gathered 299 s ago', () => new Date(Date.now() - 299_000).toISOString(), 1],
  ['gathered 300 s ago', () => new Date(Date.now() - 300_000).toISOString(), 2],
  ['without a valid time', () => 'soon', 2],
])('two quick clicks on a report %s', async (_, checkedAt, fetches) => {
  const { status } = showStrip(checkedAt)
  await pass(1500)
  const strip = screen.getByRole('button', { name: '서버 상태 상세 보기' })
  fireEvent.click(strip)
  fireEvent.click(strip)
  await act(() => vi.dynamicImportSettled())
  expect(status).toHaveBeenCalledTimes(fetches)
})
