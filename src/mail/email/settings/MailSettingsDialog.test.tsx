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
