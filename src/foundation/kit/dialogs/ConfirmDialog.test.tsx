/*
 * Drives the confirm dialog and the confirm popover through keys and clicks while the test decides
 * when their answer ends. `pendingAnswer` supplies a promise that stays open until it is resolved
 * or rejected, so that the busy state in between can be looked at. Ending it inside an async `act`
 * lets React finish the resulting updates before the next expectation.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { ConfirmPopover } from '../popups/ConfirmPopover'
import { ConfirmDialog } from './ConfirmDialog'

afterEach(cleanup)

const pressEnter = (on: Element = document.body) => fireEvent.keyDown(on, { key: 'Enter' })
const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name })

/** A confirmation that ends when the test says so. */
function pendingAnswer() {
  // Placeholders until the promise replaces them. Its executor runs at once, so the object
  // returned below already holds the real functions.
  let resolve = () => {}
  let reject = (_: Error) => {}
  const answer = new Promise<void>((yes, no) => {
    resolve = yes
    reject = no
  })
  return { resolve, reject, onConfirm: vi.fn(() => answer) }
}

test('confirms once however often Enter is pressed, stays shut to everything meanwhile, then closes', async () => {
  const { onConfirm, resolve } = pendingAnswer()
  const onClose = vi.fn()
  render(<ConfirmDialog open title="보관할까요?" onConfirm={onConfirm} onClose={onClose} />)
  pressEnter()
  // Comes while the first answer is still pending.
  pressEnter()
  expect(onConfirm).toHaveBeenCalledOnce()
  expect(button('취소').disabled).toBe(true)
  // `ConfirmDialog` drops a close while it is busy, whichever way the close was asked for.
  fireEvent.keyDown(document.body, { key: 'Escape' })
  expect(onClose).not.toHaveBeenCalled()
  await act(async () => resolve())
  expect(onClose).toHaveBeenCalledOnce()
})

test('Enter keeps its own meaning in a text area, on another button, while a syllable is composed and while held', () => {
  const onConfirm = vi.fn()
  render(
    <ConfirmDialog open title="반려할까요?" onConfirm={onConfirm} onClose={() => {}}>
      <textarea aria-label="사유" />
    </ConfirmDialog>,
  )
  pressEnter(screen.getByLabelText('사유'))
  // The cancel button lacks `data-confirm`, so Enter on it is left to that button.
  pressEnter(button('취소'))
  fireEvent.keyDown(document.body, { key: 'Enter', isComposing: true })
  // The confirm button is not among the places with an Enter of their own, so here only the check
  // for a repeated key holds the answer back.
  fireEvent.keyDown(button('확인'), { key: 'Enter', repeat: true })
  expect(onConfirm).not.toHaveBeenCalled()
})

test('an answer that comes after the question was closed does not close the next question', async () => {
  const { onConfirm, resolve } = pendingAnswer()
  const onClose = vi.fn()
  const dialog = (open: boolean) => <ConfirmDialog open={open} title="삭제할까요?" onConfirm={onConfirm} onClose={onClose} />
  const { rerender } = render(dialog(true))
  pressEnter()
  rerender(dialog(false))
  // The same instance opens again while its first promise is still pending, so the busy state and
  // the right to close must belong to one opening, not to the component.
  rerender(dialog(true))
  expect(button('확인').disabled).toBe(false)
  await act(async () => resolve())
  expect(onClose).not.toHaveBeenCalled()
})

test('a popover opens from its trigger without pressing the row around it, and stays when the answer fails', async () => {
  const onRow = vi.fn()
  const { onConfirm, reject } = pendingAnswer()
  const failures: unknown[] = []
  const onFailure = (reason: unknown) => failures.push(reason)
  // The popover leaves a failed answer unhandled for the caller to report; this listener collects
  // it.
  process.on('unhandledRejection', onFailure)
  render(
    // biome-ignore lint/a11y: stands for a clickable row
    <div onClick={onRow}>
      <ConfirmPopover title="메시지 삭제" onConfirm={onConfirm}>
        <button type="button">지우기</button>
      </ConfirmPopover>
    </div>,
  )
  fireEvent.click(button('지우기'))
  fireEvent.click(button('삭제'))
  await act(async () => {
    reject(new Error('권한이 없습니다'))
    // Node reports an unhandled rejection only after the pending promise callbacks have run, so a
    // timer's turn has to pass first.
    await new Promise((resolve) => setTimeout(resolve))
  })
  // Before the expectations, so that a failing one does not leave the listener behind for later
  // tests.
  process.off('unhandledRejection', onFailure)
  expect(failures).toEqual([new Error('권한이 없습니다')])
  expect(button('삭제').disabled).toBe(false)
  // React passes clicks up the component tree, even out of a portal, so the click on the confirm
  // button could have reached the row too.
  expect(onRow).not.toHaveBeenCalled()

  // No longer busy after the failure, the popover closes again by a press outside.
  fireEvent.mouseDown(document.body)
  expect(screen.queryByRole('dialog')).toBeNull()
})
