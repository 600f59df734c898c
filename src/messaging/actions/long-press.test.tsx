/*
 * Drives useLongPress with fake timers and synthetic pointer events on a row that also owns a
 * button rendered elsewhere in the page. Each test starts with a pointerdown, moves the clock and
 * then counts calls of the two mocks. The hook keeps its press in one module variable, which
 * outlives a test, but the next pointerdown replaces it.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { createPortal } from 'react-dom'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useLongPress } from './long-press'

const onLongPress = vi.fn()
const onClick = vi.fn()

/** A row with a link, and the sheet that it opened above the page. */
function Row() {
  // React passes events from the portal up to the row's handlers, although the sheet's button sits
  // under document.body in the DOM. That difference is what the sheet cases rely on.
  return (
    <div data-testid="row" {...useLongPress(onLongPress)}>
      <button type="button" onClick={onClick}>
        link
      </button>
      {createPortal(
        <button type="button" onClick={onClick}>
          sheet
        </button>,
        document.body,
      )}
    </div>
  )
}

// The clock must be faked before a press starts, since the hook's setTimeout would otherwise run
// in real time.
beforeEach(() => {
  vi.useFakeTimers()
  onLongPress.mockClear()
  onClick.mockClear()
  render(<Row />)
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const on = (name: string) => screen.getByRole('button', { name })
const down = (name: string, event: object = {}) =>
  fireEvent.pointerDown(on(name), { pointerType: 'touch', clientX: 100, clientY: 100, ...event })

// The tolerance of 10 pixels is inclusive and applies to each axis: moves of 10 and 10 still fire,
// while 11 on one axis cancels.
it.each<[string, (row: HTMLElement) => void, number]>([
  ['a finger that trembles', (row) => fireEvent.pointerMove(row, { clientX: 110, clientY: 90 }), 1],
  ['a finger that scrolls', (row) => fireEvent.pointerMove(row, { clientX: 100, clientY: 111 }), 0],
  ['a finger that lets go', (row) => fireEvent.pointerUp(row), 0],
  ['a press that the browser takes over', (row) => fireEvent.pointerCancel(row), 0],
])('%s', (_, meanwhile, times) => {
  down('link')
  // The delay is 450 ms by default, so the gesture falls 1 ms before the timer is due and the last
  // step would fire it.
  vi.advanceTimersByTime(449)
  meanwhile(screen.getByTestId('row'))
  vi.advanceTimersByTime(1)
  expect(onLongPress).toHaveBeenCalledTimes(times)
})

it('does not mind the other mouse button', () => {
  down('link', { pointerType: 'mouse', button: 2 })
  vi.advanceTimersByTime(500)
  expect(onLongPress).not.toHaveBeenCalled()
})

// The first click uses up the fired press, so the second one reaches the button.
it.each(['link', 'sheet'])('swallows the click that ends it, on the %s under the finger, and no other', (under) => {
  down('link')
  vi.advanceTimersByTime(500)
  fireEvent.click(on(under))
  expect(onClick).not.toHaveBeenCalled()
  fireEvent.click(on(under))
  expect(onClick).toHaveBeenCalledOnce()
})

it('lets people hold what it opened as long as they like', () => {
  down('link')
  vi.advanceTimersByTime(500)
  // A pointerdown on the sheet forgets the fired press but starts no new one, as its target is not
  // within the row's DOM. The click that follows therefore goes through.
  down('sheet')
  vi.advanceTimersByTime(500)
  fireEvent.click(on('sheet'))
  expect(onLongPress).toHaveBeenCalledOnce()
  expect(onClick).toHaveBeenCalledOnce()
})
