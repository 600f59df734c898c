/*
 * Drives `askText` and `askConfirmation` through the rendered dialogs and checks what their
 * promises resolve to. A test opens its question with `asked`, answers it by key or click, and
 * only then awaits the result. Fake timers are on throughout, because an answered question
 * unmounts its root in a timeout.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Modal } from './Modal'
import { askConfirmation, askText } from './prompts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  // Must run before the real timers return: the pending timeout unmounts the question's own root,
  // which `cleanup` doesn't know, and its dialog would otherwise stay for the next test.
  act(() => void vi.runAllTimers())
  vi.useRealTimers()
  cleanup()
})

/** Asks, and gives the promise without waiting for the answer. */
async function asked<Answer>(question: () => Promise<Answer>): Promise<{ answer: Promise<Answer> }> {
  let answer: Promise<Answer> | undefined
  await act(async () => {
    answer = question()
  })
  if (!answer) throw new Error('not asked')
  // Wrapped in an object, since an async function that returned the promise itself would wait for
  // an answer that the test has yet to give.
  return { answer }
}

const type = (text: string) => fireEvent.change(screen.getByRole('textbox'), { target: { value: text } })
const press = (key: string, more = {}) => fireEvent.keyDown(screen.getByRole('textbox'), { key, ...more })

test('a name is taken with Enter, without blanks around it, and never an empty one', async () => {
  const { answer } = await asked(() => askText({ title: '새 이름', initialValue: '디자인' }))
  type('  ')
  press('Enter')
  // Two blanks trim to '', so the Enter before this has answered nothing.
  expect(screen.getByRole<HTMLButtonElement>('button', { name: '확인' }).disabled).toBe(true)
  type(' 디자인팀 ')
  // An Enter that belongs to an input method's composition leaves the question open.
  press('Enter', { isComposing: true })
  expect(screen.getByRole('dialog')).toBeTruthy()
  press('Enter')
  expect(await answer).toBe('디자인팀')
})

test('an empty text is an answer where it means something', async () => {
  const { answer } = await asked(() => askText({ title: '링크 URL', initialValue: 'https://', allowEmpty: true }))
  type('')
  press('Enter')
  expect(await answer).toBe('')
})

test('Escape declines the question and leaves the dialog behind it open', async () => {
  const onClose = vi.fn()
  render(
    <Modal open onClose={onClose} title="역할 편집">
      내용
    </Modal>,
  )
  const { answer } = await asked(() => askConfirmation({ title: '이 역할을 보관할까요?' }))
  fireEvent.keyDown(document.body, { key: 'Escape' })
  expect(await answer).toBe(false)
  expect(onClose).not.toHaveBeenCalled()
})

test('a key that was meant for a text agrees to nothing that is asked in the middle of it', async () => {
  const { answer } = await asked(() => askConfirmation({ title: '합계를 바꿀까요?', comesLate: true }))
  const focused = document.activeElement ?? document.body
  // The browser makes a click of the key, unless it was taken.
  if (fireEvent.keyDown(focused, { key: 'Enter' })) fireEvent.click(focused)
  expect(await answer).toBe(false)
})

test('the confirming button agrees', async () => {
  const { answer } = await asked(() => askConfirmation({ title: '삭제할까요?', confirmLabel: '삭제', variant: 'danger' }))
  fireEvent.click(screen.getByRole('button', { name: '삭제' }))
  expect(await answer).toBe(true)
})
