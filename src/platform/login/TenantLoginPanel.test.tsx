import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { TenantLoginPanel } from './TenantLoginPanel'
import { builtinTenants } from './tenants'

// With isPhoneShell true the button does not turn busy while a login runs, so it can be pressed
// twice.
vi.mock('~/platform/bridge/host', async (original) => ({ ...(await original<object>()), isPhoneShell: true }))

it('a phone is signed in by its first login also where a second one could not begin', async () => {
  // Replaced by the promise's resolve as soon as the first login is called.
  let comeBack = () => {}
  const ssoLoginAndRegister = vi.fn(() => new Promise<void>((resolve) => (comeBack = resolve)))
  standInApi({ fetchAuthConfig: async () => ({ sso_enabled: true }), ssoLoginAndRegister })
  const onDone = vi.fn()
  render(
    builtinTenants.map((tenant) => <TenantLoginPanel key={tenant.id} tenant={tenant} onBack={vi.fn()} onAlert={vi.fn()} onDone={onDone} />),
  )
  const button = await screen.findByRole('button', { name: 'BVT 통합 로그인' })
  await act(async () => void fireEvent.click(button))
  // Holds for the next call only; the first promise is still pending.
  ssoLoginAndRegister.mockRejectedValueOnce(new Error('HTTP 503'))
  await act(async () => void fireEvent.click(button))
  expect(onDone).not.toHaveBeenCalled()
  await act(async () => comeBack())
  expect(onDone).toHaveBeenCalledOnce()
})
