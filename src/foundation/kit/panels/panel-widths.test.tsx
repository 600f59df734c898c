/*
 * Checks how the sidebar width is read from local storage and written back, with its default and
 * limits applied.
 */
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, it } from 'vitest'
import { setSidebarWidth, useSidebarWidth } from './panel-widths'

beforeEach(() => localStorage.clear())

// A missing entry and text without a number give the default of 252; 600 and 20 are brought to the
// nearest limit.
it.each([
  [null, 252],
  ['wide', 252],
  ['600', 480],
  ['20', 200],
  ['300', 300],
])('reads the stored sidebar width %s as %i', (stored, width) => {
  if (stored !== null) localStorage.setItem('parlora:sidebar-width', stored)
  expect(renderHook(() => useSidebarWidth()).result.current).toBe(width)
})

it('shows a new width everywhere, in whole pixels and within its limits', () => {
  const { result } = renderHook(() => useSidebarWidth())
  act(() => setSidebarWidth(299.6))
  expect(result.current).toBe(300)
  act(() => setSidebarWidth(10_000))
  expect(result.current).toBe(480)
  expect(localStorage.getItem('parlora:sidebar-width')).toBe('480')
})
