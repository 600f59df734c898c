import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { announceUserChange } from '~/foundation/store/user-change'
import { getToasts } from '~/foundation/toast/toast'
import { createTemporaryMessage } from '~/messaging/sending/temporary-message'
import type { MessageRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { InlineMessageEditor } from './InlineMessageEditor'

beforeEach(announceUserChange)

/**
 * `change` overrides fields of the message, whose saved text is '세 시' by default. The message is
 * put in the store too, since the optimistic edit is applied there and not to the prop.
 */
function openEditor(editMessage: (id: string, text: string) => Promise<object>, change: Partial<MessageRecord> = {}) {
  const message = createTemporaryMessage({ id: 'm1', pending: false, body: '세 시', ...change }, null)
  useAppStore.setState({ messages: [message] })
  const edit = vi.fn(editMessage)
  standInApi({ editMessage: edit })
  const onClose = vi.fn()
  const { unmount } = render(<InlineMessageEditor message={message} onClose={onClose} />)
  const field = screen.getByRole<HTMLTextAreaElement>('textbox')
  return {
    unmount,
    edit,
    onClose,
    field,
    // Replaces the whole value in one event; it does not add to what is there.
    type: (text: string) => fireEvent.change(field, { target: { value: text } }),
    // The async `act` lets the promises started by the key settle, so the checks after it see the
    // finished save.
    press: (key: object) => act(async () => void fireEvent.keyDown(field, key)),
  }
}

const inStore = () => useAppStore.getState().messages[0]

it('saves with Enter, but not with the one that ends a syllable, and shows what the server made of it', async () => {
  const saved = { body: '네 시 ', edited_at: '2026-03-12T01:00:00Z' }
  const { type, press, edit, onClose } = openEditor(async () => saved)
  type('네 시 ')
  // Neither this Enter, which belongs to the input method, nor the one with Shift may save.
  await press({ key: 'Enter', isComposing: true })
  await press({ key: 'Enter', shiftKey: true })
  expect(edit).not.toHaveBeenCalled()
  await press({ key: 'Enter' })
  expect(edit).toHaveBeenCalledExactlyOnceWith('m1', '네 시 ')
  expect(inStore()).toMatchObject(saved)
  expect(onClose).toHaveBeenCalledOnce()
})

// The store goes back to '세 시' without an edit time, while the draft still feeds the field, so the
// user can try again.
it('puts the old text back when it could not be saved, and keeps the new one in the field', async () => {
  const { type, press, field, onClose } = openEditor(() => Promise.reject(new Error('HTTP 500')))
  type('네 시')
  await press({ key: 'Enter' })
  expect(inStore()).toMatchObject({ body: '세 시', edited_at: null })
  expect(field.value).toBe('네 시')
  expect(onClose).not.toHaveBeenCalled()
  expect(getToasts().at(-1)?.message).toBe('메시지 수정 실패: HTTP 500')
})

// Unchanged text counts as saved without a call, blank text cannot be saved, and empty text is
// allowed once the message has a file.
it.each<[string, string, Partial<MessageRecord>, { saved: boolean; closed: boolean }]>([
  ['the same text', '세 시', {}, { saved: false, closed: true }],
  ['no text', ' ', {}, { saved: false, closed: false }],
  ['no text beside a file', '', { attachments: [{ url: '/a', name: 'a', mime: '', size: 1 }] }, { saved: true, closed: true }],
])('with %s', async (_, text, change, { saved, closed }) => {
  const { type, press, edit, onClose } = openEditor(async () => ({}), change)
  type(text)
  await press({ key: 'Enter' })
  expect(edit).toHaveBeenCalledTimes(saved ? 1 : 0)
  expect(onClose).toHaveBeenCalledTimes(closed ? 1 : 0)
})

it('has its text again after the row has left the page, until that is given up', async () => {
  const first = openEditor(async () => ({}))
  first.type('네 시')
  first.unmount()
  const second = openEditor(async () => ({}))
  expect(second.field.value).toBe('네 시')
  screen.getByText('저장하지 않은 변경이 있습니다')
  // `onClose` is a mock and leaves the editor mounted. Escape ends the draft, so the third editor
  // starts from the message's own text.
  await second.press({ key: 'Escape' })
  second.unmount()
  expect(openEditor(async () => ({})).field.value).toBe('세 시')
})
