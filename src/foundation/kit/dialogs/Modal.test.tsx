/*
 * Checks where the focus goes when a `Modal` opens and closes, and which layer Escape reaches. The
 * clock is faked, so delayed focusing and leaving happen only when `settle` moves it on; what is
 * expected before that call must happen at once.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Menu } from '../popups/Menu'
import { Modal } from './Modal'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  // Unmounts while the clock is still the fake one that the components' timers were set on.
  cleanup()
  vi.useRealTimers()
})

/**
 * Longer than the slowest leaving, 260 ms on the narrow layout.
 */
const settle = () => act(() => void vi.advanceTimersByTime(300))
const press = (key: string, options = {}) => fireEvent.keyDown(document.activeElement ?? document.body, { key, ...options })
/**
 * `||` and not `??`: an input's text is an empty string, and its label is wanted then.
 */
const focused = () => document.activeElement?.textContent || document.activeElement?.getAttribute('aria-label')

function Page({ open, onClose = () => {}, autoFocus = false }: { open: boolean; onClose?(): void; autoFocus?: boolean }) {
  return (
    <>
      <button type="button">열기</button>
      <Modal open={open} onClose={onClose} title="이름 변경" footer={<button type="button">저장</button>}>
        <input aria-label="이름" autoFocus={autoFocus} />
      </Modal>
    </>
  )
}

test('the focus enters the dialog, and returns where it was', () => {
  const { rerender } = render(<Page open={false} />)
  // The page is first drawn closed, so that the opener has the focus before the dialog appears.
  screen.getByText('열기').focus()
  rerender(<Page open />)
  settle()
  expect(focused()).toBe('닫기')
  rerender(<Page open={false} />)
  // Before `settle`: the focus returns at once, while the dialog is still leaving.
  expect(focused()).toBe('열기')
  settle()
  expect(screen.queryByRole('dialog')).toBeNull()
})

test('a field with autofocus keeps the focus, and the opener still gets it back', () => {
  const { rerender } = render(<Page open={false} autoFocus />)
  screen.getByText('열기').focus()
  rerender(<Page open autoFocus />)
  settle()
  // By now the field has taken the focus, so the opener must have been noted before that.
  expect(focused()).toBe('이름')
  rerender(<Page open={false} autoFocus />)
  expect(focused()).toBe('열기')
})

test('Escape in a menu closes the menu and leaves the dialog it stands in', () => {
  const [closeDialog, closeMenu] = [vi.fn(), vi.fn()]
  const dialog = (menuOpen: boolean) => (
    <Modal open onClose={closeDialog} title="설정">
      {menuOpen && <Menu anchor={document.body} onClose={closeMenu} items={[{ label: '삭제', onSelect() {} }]} />}
    </Modal>
  )
  const { rerender } = render(dialog(false))
  // Opened second, so that the menu lies above the dialog. Neither mock changes a prop, so both
  // stay open and one Escape shows which of them was asked.
  rerender(dialog(true))
  settle()
  press('Escape')
  expect(closeMenu).toHaveBeenCalledOnce()
  expect(closeDialog).not.toHaveBeenCalled()
})
