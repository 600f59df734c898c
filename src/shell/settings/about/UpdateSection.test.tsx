import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { UpdateState } from '~/platform/bridge/namespaces/desktop/updates'
import { type ApiMembers, emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { UpdateSection } from './UpdateSection'

/**
 * Sizes are shown in units of 1024 × 1024 bytes, so 50 of these read as "50.0".
 */
const mebi = 1024 ** 2
const checkButton = () => screen.getByRole('button', { name: '지금 확인' })

async function open(members: ApiMembers['update'] = {}) {
  const update: ApiMembers['update'] = {
    getStatus: async () => ({ disabled: false, state: { kind: 'idle' }, autoCheckEnabled: true, currentVersion: '1.4.0' }),
    ...members,
  }
  standInApi({ update })
  render(<UpdateSection />)
  // An empty async `act` lets the pending status request settle, so the section has left its
  // waiting text before a test goes on.
  await act(async () => {})
  return (state: UpdateState) => act(() => emit(api.update?.onEvent, state))
}

it('follows the update as the host reports it, and offers a check only while none is on its way', async () => {
  const tell = await open()
  expect(checkButton()).toHaveProperty('disabled', false)
  tell({ kind: 'progress', percent: 50, transferred: 50 * mebi, total: 100 * mebi })
  screen.getByText('다운로드 50% (50.0 / 100.0 MB)')
  expect(checkButton()).toHaveProperty('disabled', true)
  tell({ kind: 'error', message: 'x'.repeat(100) })
  // Of the 100 characters sent, the first 60 are shown.
  screen.getByText(`오류: ${'x'.repeat(60)}`)
  expect(checkButton()).toHaveProperty('disabled', false)
})

it('asks for the administrator’s password where installing needs it, and can then be pressed again', async () => {
  const asked = vi.fn()
  // With `once` the listener removes itself after the event and does not reach into later tests.
  window.addEventListener('parlora:linux-install-auth', asked, { once: true })
  const tell = await open({ installNow: async () => ({ ok: false, needsAuth: true }), installWithPassword: async () => ({ ok: true }) })
  tell({ kind: 'downloaded', version: '1.5.0' })
  const install = screen.getByRole('button', { name: '지금 재시작하여 설치' })
  fireEvent.click(install)
  // The press takes effect at once, before the host has answered.
  expect(install).toHaveProperty('disabled', true)
  await act(async () => {})
  expect(asked).toHaveBeenCalledOnce()
  // The button is free again only because the request ended with `ok: false`; a success or a
  // rejection would have left it busy.
  expect(install).toHaveProperty('disabled', false)
})

it('goes on waiting on a host without updates', async () => {
  // A failed request leaves the status undefined, which the section does not tell apart from one
  // still under way.
  await open({ getStatus: () => Promise.reject(new Error('없음')) })
  screen.getByText('상태 확인 중…')
})
