import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useMailStore } from '../store/mail-store'
import { MailSettingsDialog } from './MailSettingsDialog'

test('accounts that could not be read are asked for again, and no first one is set up', async () => {
  const list = vi.fn(async () => [{ id: 'a', email: 'a@b.example' }]).mockRejectedValueOnce(new Error('끊김'))
  standInApi({ mail: { accounts: { list }, folders: async () => [], messages: { list: async () => [] }, sync: async () => ({}) } })
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  await useMailStore.getState().loadAccounts()
  render(<MailSettingsDialog notify={vi.fn()} onClose={vi.fn()} />)
  expect(screen.queryByLabelText('이메일 주소')).toBeNull()
  screen.getByText('끊김')
  fireEvent.click(screen.getByRole('button', { name: '다시 시도' }))
  expect((await screen.findAllByText('a@b.example')).length).toBeGreaterThan(0)
})

test('a typed password is only dropped after a question, and the rest of the form is there again', async () => {
  standInApi({ mail: { accounts: { list: async () => [] } } })
  useMailStore.setState({ accounts: [], error: null })
  const onClose = vi.fn()
  const open = () => render(<MailSettingsDialog notify={vi.fn()} onClose={onClose} />)
  const closed = open()
  const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } })
  type('이메일 주소', 'a@b.example')
  type('비밀번호', 'p')
  fireEvent.click(screen.getByRole('button', { name: '닫기' }))
  fireEvent.click(await screen.findByRole('button', { name: '확인' }))
  await vi.waitFor(() => expect(onClose).toHaveBeenCalled())
  closed.unmount()

  open()
  const value = (label: string) => screen.getByLabelText<HTMLInputElement>(label).value
  expect([value('이메일 주소'), value('비밀번호')]).toEqual(['a@b.example', ''])
})
