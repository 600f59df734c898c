/*
 * Drags a rendered handle with simulated pointer events and checks the reported widths and the
 * page's cursor.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { PanelResizeHandle } from './PanelResizeHandle'

afterEach(cleanup)

// Moving the left edge right narrows the panel: 300 - 40 = 260, while 300 - 500 = -200 ends at the
// minimum of 200.
test.each([
  ['right', 40, 340],
  ['left', 40, 260],
  ['left', 500, 200],
  ['right', 500, 480],
] as const)('dragging the %s edge by %i pixels to the right makes 300 pixels %i', (side, moved, width) => {
  const onResize = vi.fn()
  const onCommit = vi.fn()
  render(<PanelResizeHandle side={side} width={300} min={200} max={480} onResize={onResize} onCommit={onCommit} onReset={() => {}} />)
  const handle = screen.getByRole('separator')
  handle.setPointerCapture = () => {}
  // A move before the press must not resize; it would add a second call to those compared below.
  fireEvent.pointerMove(handle, { clientX: 900 })
  fireEvent.pointerDown(handle, { clientX: 100 })
  fireEvent.pointerMove(handle, { clientX: 100 + moved })
  expect(document.body.style.cursor).toBe('col-resize')
  fireEvent.pointerUp(handle, { clientX: 100 + moved })
  expect([onResize.mock.calls, onCommit.mock.calls]).toEqual([[[width]], [[width]]])
  expect(document.body.style.cursor).toBe('')
})
