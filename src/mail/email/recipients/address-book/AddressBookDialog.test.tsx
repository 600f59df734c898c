import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { AddressBookDialog } from './AddressBookDialog'

const contact = { id: '1', email: 'a@b.example', name: '소희', company: '가', phone: '1' }

/**
 * `list` is called at each search, so a test can change what is stored between two loads. `create`
 * never settles, which keeps a save of a new contact under way for as long as the test needs.
 */
function open(list = async () => [contact]) {
  const update = vi.fn(async () => ({}))
  standInApi({ mail: { contacts: { search: async () => ({ contacts: await list() }), update, create: () => new Promise(() => {}) } } })
  const onClose = vi.fn()
  render(<AddressBookDialog notify={vi.fn()} onPick={vi.fn()} onClose={onClose} />)
  return { update, onClose }
}
const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } })
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))
const phone = () => screen.getByLabelText<HTMLInputElement>('전화').value

test('a save sends the whole contact: what was typed, a colleague’s change of the rest, and null for what was emptied', async () => {
  let stored = contact
  const { update } = open(async () => [stored])
  fireEvent.click(await screen.findByRole('button', { name: '수정' }))
  type('전화', '2')
  type('회사', ' ')
  // Changed after the typing, so the form has to merge both: the new name from the store, the
  // phone from the user.
  stored = { ...contact, name: '소희 팀장' }
  emit(api.mail?.onContactsChanged, {})
  // The submit must wait for the refreshed name, or the old one would be sent.
  await screen.findByDisplayValue('소희 팀장')
  fireEvent.submit(screen.getByRole('form'))
  await vi.waitFor(() => expect(screen.queryByRole('form')).toBeNull())
  // The contact has no department or title, and these go out as null as well. The company was
  // overwritten with a single space, which counts as emptied.
  const rest = { email: 'a@b.example', name: '소희 팀장', department: null, title: null }
  expect(update).toHaveBeenCalledWith('1', { ...rest, company: null, phone: '2' })
})

test("the form of a contact names that contact's book, also while the other one is shown", async () => {
  open()
  fireEvent.click(await screen.findByRole('button', { name: '수정' }))
  // The form stays open across the change of tab and must still name the personal book. A new form
  // opened afterwards takes the tab that is shown.
  fireEvent.click(screen.getByRole('tab', { name: '공용' }))
  screen.getByText('개인 주소록에 저장')
  press('취소')
  press('추가')
  screen.getByText('전사 공용 주소록에 저장')
})

// Only a plain close discards the text. A bare unmount, a pick and a close in the middle of a save
// all keep it.
test.each([
  ['closed', false, ''],
  ['unmounted', false, '2'],
  ['closed by a pick', false, '2'],
  ['closed during a save', true, '2'],
])('what was typed for a new contact is there again after the dialog was %s: "%s"', async (how, isSaving, left) => {
  const { onClose } = open()
  press('추가')
  type('전화', '2')
  type('이메일*', 'c@b.example')
  if (isSaving) fireEvent.submit(screen.getByRole('form'))
  // The pick buttons are disabled until a contact is checked.
  if (how === 'closed by a pick') fireEvent.click(await screen.findByRole('checkbox'))
  if (how !== 'unmounted') {
    press(how === 'closed by a pick' ? '받는사람' : '닫기')
    expect(onClose).toHaveBeenCalled()
  }
  cleanup()
  open()
  // The shared book is looked at first, to show that the text kept for the personal one does not
  // turn up there. The second press of "추가" closes that empty form again.
  fireEvent.click(screen.getByRole('tab', { name: '공용' }))
  press('추가')
  expect(phone()).toBe('')
  press('추가')
  fireEvent.click(screen.getByRole('tab', { name: '개인' }))
  press('추가')
  expect(phone()).toBe(left)
})
