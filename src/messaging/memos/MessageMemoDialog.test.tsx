/*
 * Drives the memo dialog through its text field and checks the stored memo, the toast and whether
 * the dialog asked to close. Each test starts from the same stored memo for one user, with the
 * dialog already rendered.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { clearToasts, getToasts } from '~/foundation/toast/toast'
import { MessageMemoDialog } from './MessageMemoDialog'
import { setMemoOwner, setMessageMemo } from './memo-store'

const onClose = vi.fn()
const memo = () => useAppStore.getState().messageMemos.m1

beforeEach(() => {
  localStorage.clear()
  // Setting the owner that is already set does nothing, so going through null makes the next line
  // read the emptied storage instead of keeping the memos of the test before.
  setMemoOwner(null)
  setMemoOwner('kim')
  setMessageMemo('m1', '예전 메모')
  onClose.mockClear()
  clearToasts()
  render(<MessageMemoDialog open onClose={onClose} messageId="m1" preview="점검 일정" />)
})
afterEach(cleanup)

const field = () => screen.getByRole<HTMLTextAreaElement>('textbox')
const saveWith = (key: object) => fireEvent.keyDown(field(), { key: 'Enter', ...key })

it.each([
  ['a text without the blanks around it', '  새 메모 ', '새 메모', '메모를 저장했습니다.'],
  ['nothing for only blanks', '   ', undefined, '메모를 삭제했습니다.'],
  ['the longest text', `${'가'.repeat(2000)}  `, '가'.repeat(2000), '메모를 저장했습니다.'],
  ['no longer one', '가'.repeat(2001), '예전 메모', '메모는 2000자까지 가능합니다.'],
])('saves %s', (_, typed, stored, text) => {
  fireEvent.change(field(), { target: { value: typed } })
  // Neither an Enter that belongs to text composition nor a plain Enter may save, so the old memo
  // must still be there afterwards.
  saveWith({ ctrlKey: true, isComposing: true })
  saveWith({})
  expect(memo()).toBe('예전 메모')
  saveWith({ ctrlKey: true })
  expect(memo()).toBe(stored)
  expect(getToasts().at(-1)?.message).toBe(text)
  // Only the row with 2001 characters keeps the old memo, and there the dialog has to stay open so
  // that the text can be cut down.
  expect(onClose).toHaveBeenCalledTimes(stored === '예전 메모' ? 0 : 1)
})

it.each([
  ['"취소"', () => fireEvent.click(screen.getByText('취소'))],
  ['Escape', () => fireEvent.keyDown(field(), { key: 'Escape' })],
])('has what was typed again when its row has gone meanwhile, and forgets it with %s', (_, close) => {
  fireEvent.change(field(), { target: { value: '반쯤 쓴 메모' } })
  // Unmounting without closing leaves the draft in place, which the second render must pick up.
  cleanup()
  render(<MessageMemoDialog open onClose={onClose} messageId="m1" />)
  expect(field().value).toBe('반쯤 쓴 메모')
  close()
  // The dialog is still rendered because `open` is fixed here, so the field shows the stored memo
  // once the draft has ended.
  expect(field().value).toBe('예전 메모')
})
