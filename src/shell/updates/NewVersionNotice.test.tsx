import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import type { InstallResult, UpdateState } from '~/platform/bridge/namespaces/desktop/updates'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { AdminPasswordInstallDialog } from './AdminPasswordInstallDialog'
import { NewVersionNotice } from './NewVersionNotice'

const tell = (state: UpdateState) => act(() => emit(api.update?.onEvent, state))
const update = {
  // The host always asks for authorization here, so what follows depends on whether
  // `installWithPassword` exists.
  installNow: async (): Promise<InstallResult> => ({ ok: false, needsAuth: true }),
  getManualDownload: async () => ({ release_page: 'https://releases.example/' }),
  installWithPassword: undefined as undefined | ((password: string) => Promise<InstallResult>),
}
const openExternal = vi.fn()

beforeEach(() => {
  // The acknowledged version is kept in local storage and would otherwise silence the notice in
  // the next test.
  localStorage.clear()
  openExternal.mockReset()
  standInApi({ update, openExternal })
  render(
    <>
      <NewVersionNotice />
      <AdminPasswordInstallDialog />
    </>,
  )
})

const notice = () => screen.queryByRole('alertdialog', { name: '새 버전 알림' })
/**
 * The async `act` lets the promises started by the click settle before the test goes on.
 */
const press = (name: string) => act(async () => void fireEvent.click(screen.getByRole('button', { name })))

test('each version is announced until it was read, and installed once it is there', async () => {
  tell({ kind: 'available', version: '0.2.0' })
  expect(screen.queryByRole('button', { name: '지금 설치' })).toBeNull()
  tell({ kind: 'downloaded', version: '0.2.0' })
  expect(screen.queryByRole('button', { name: '지금 설치' })).not.toBeNull()
  await press('확인')
  // 0.2.0 is now the acknowledged version, so `nextNewVersion` returns what was shown, which is
  // null.
  tell({ kind: 'downloaded', version: '0.2.0' })
  expect(notice()).toBeNull()
  // Nothing is shown when 0.3.0 arrives, so no earlier download carries over and the install
  // button stays away.
  tell({ kind: 'available', version: '0.3.0' })
  expect(notice()?.textContent).toContain('v0.3.0')
  expect(screen.queryByRole('button', { name: '지금 설치' })).toBeNull()
})

test('where the host cannot install, the download page opens', async () => {
  update.installWithPassword = undefined
  tell({ kind: 'downloaded', version: '0.2.0' })
  await press('지금 설치')
  expect(openExternal).toHaveBeenCalledWith('https://releases.example/')
  expect(screen.queryByRole('dialog')).toBeNull()
})

test('a refused password can be corrected; while it is tried, the dialog stays', async () => {
  // Keeps the resolver of the latest call, so the test can act while the install is still pending.
  let answer: (result: InstallResult) => void = () => {}
  update.installWithPassword = vi.fn(() => new Promise<InstallResult>((resolve) => (answer = resolve)))
  tell({ kind: 'downloaded', version: '0.2.0' })
  await press('지금 설치')
  const field = screen.getByPlaceholderText('관리자 암호')
  const submit = () => act(async () => void fireEvent.submit(field))
  // The field is still empty, and an empty password must not reach the host.
  await submit()
  expect(update.installWithPassword).not.toHaveBeenCalled()

  fireEvent.change(field, { target: { value: 'kimchi' } })
  await submit()
  // The first try is pending, so Escape must not close the dialog.
  fireEvent.keyDown(field, { key: 'Escape' })
  await act(async () => answer({ ok: false, reason: '암호가 맞지 않습니다.' }))
  expect(screen.getByRole('dialog').textContent).toContain('암호가 맞지 않습니다.')
  // A password was asked for, so the fallback to the download page must not run as well.
  expect(openExternal).not.toHaveBeenCalled()

  await submit()
  await act(async () => answer({ ok: true }))
  // Success gives no reason, so the attempt stays busy as it would until a real restart.
  expect(screen.queryByRole('button', { name: '설치 중…' })).not.toBeNull()
})
