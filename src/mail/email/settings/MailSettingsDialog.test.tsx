import { fireEvent, render, screen, within } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useMailStore } from '../store/mail-store'
import { MailSettingsDialog } from './MailSettingsDialog'

test('accounts that could not be read are asked for again, and no first one is set up', async () => {
  // The first call rejects and later ones give the account, so loadAccounts fails and the retry
  // button succeeds.
  const list = vi.fn(async () => [{ id: 'a', email: 'a@b.example' }]).mockRejectedValueOnce(new Error('끊김'))
  standInApi({ mail: { accounts: { list }, folders: async () => [], messages: { list: async () => [] }, sync: async () => ({}) } })
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  await useMailStore.getState().loadAccounts()
  render(<MailSettingsDialog notify={vi.fn()} onClose={vi.fn()} />)
  // The add form must stay away here: accounts that could not be read are not the same as having
  // none.
  expect(screen.queryByLabelText('이메일 주소')).toBeNull()
  screen.getByText('끊김')
  fireEvent.click(screen.getByRole('button', { name: '다시 시도' }))
  expect((await screen.findAllByText('a@b.example')).length).toBeGreaterThan(0)
})

test.each(['닫기', '뒤로'])('"%s" drops what was typed of a new account, with its password', async (leaving) => {
  standInApi({ mail: { accounts: { list: async () => [{ id: 'a', email: 'a@b.example' }] } } })
  await useMailStore.getState().loadAccounts()
  const open = () => {
    const view = render(<MailSettingsDialog notify={vi.fn()} onClose={vi.fn()} />)
    fireEvent.click(screen.getByRole('button', { name: '메일 계정 추가' }))
    return view
  }
  const closed = open()
  const fields = () => ['이메일 주소', '비밀번호'].map((label) => screen.getByLabelText<HTMLInputElement>(label))
  for (const field of fields()) fireEvent.change(field, { target: { value: 'b@b.example' } })
  fireEvent.click(screen.getByRole('button', { name: leaving }))
  // onClose is a mock, so the click leaves the dialog mounted; it is taken down by hand before the
  // second one opens.
  closed.unmount()
  open()
  expect(fields().map(({ value }) => value)).toEqual(['', ''])
})

test.each([
  ['its list', []],
  ['an account’s page', ['설정']],
])('closing the dialog from %s drops what was changed in the signature', async (_, presses) => {
  standInApi({ mail: { accounts: { list: async () => [{ id: 'a', email: 'a@b.example' }] } } })
  await useMailStore.getState().loadAccounts()
  const open = () => render(<MailSettingsDialog notify={vi.fn()} onClose={vi.fn()} />)
  const signature = () =>
    within(screen.getByRole('region', { name: '발신 서명' })).getByRole<HTMLInputElement>('checkbox', { name: '사용' })
  const closed = open()
  fireEvent.click(signature())
  expect(signature().checked).toBe(true)
  // From an account's page the signature editor is no longer mounted when 닫기 is pressed, so close
  // has to end its draft by the key prefix.
  for (const name of [...presses, '닫기']) fireEvent.click(screen.getByRole('button', { name }))
  closed.unmount()
  open()
  expect(signature().checked).toBe(false)
})
