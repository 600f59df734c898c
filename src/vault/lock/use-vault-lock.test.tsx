import { act, cleanup, render } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { endDraft, writeDraftInMemory } from '~/foundation/drafts/drafts'
import { announceUserChange } from '~/foundation/store/user-change'
import { standInVault } from '../testing/vault-host'
import { VaultLockProvider } from '../VaultLockProvider'
import { useVaultLock } from './use-vault-lock'
import { createVaultLock, type VaultLock, vaultChanged, vaultDrafts, vaultLocked } from './vault-lock'

afterEach(cleanup)

let lock: VaultLock

function Screen() {
  const value = useVaultLock()
  lock = value
  return value.state
}

async function openWindow() {
  const window = render(
    <VaultLockProvider>
      <Screen />
      <Screen />
    </VaultLockProvider>,
  )
  // Two screens, hence each state twice. Unlocking through one of them must change both.
  await vi.waitFor(() => expect(window.container.textContent).toBe('lockedlocked'))
  await act(() => lock.unlock('master-Word'))
  expect(window.container.textContent).toBe('unlockedunlocked')
  return window
}

test('all screens of a window share a lock, and a sign-out drops its keys in every window', async () => {
  const { host } = standInVault()
  const first = render(
    <VaultLockProvider>
      <Screen />
    </VaultLockProvider>,
  )
  await act(() => lock.setup('master-Word'))
  // The vault stays with the host, so the windows opened next begin locked rather than without a
  // vault.
  first.unmount()

  const [one, other] = [await openWindow(), await openWindow()]
  expect(host.vault.setup).toHaveBeenCalledOnce()
  act(announceUserChange)
  expect([one, other].map(({ container }) => container.textContent)).toEqual(['lockedlocked', 'lockedlocked'])
  expect(lock).toMatchObject({ cryptoKey: null, publicKey: null, privateKey: null })
})

test('a vault and a PIN that another window has made are known here, and an open vault stays open', async () => {
  standInVault()
  // Must come before the rendering, since the lock registers its listener when a screen first asks
  // for it.
  const listen = vi.spyOn(vaultChanged, 'listen')
  const { container } = render(
    <VaultLockProvider>
      <Screen />
    </VaultLockProvider>,
  )
  const shows = (state: string) => vi.waitFor(() => expect(container.textContent).toBe(state))
  await shows('notSetup')
  // A lock without a provider plays the other window. It changes the same host, but this window
  // learns of it only through `hear`.
  const there = createVaultLock().getState()
  const hear = () => act(async () => listen.mock.lastCall?.[0]())
  await there.setup('master-Word')
  await hear()
  await shows('locked')
  await act(() => lock.unlock('master-Word'))
  await there.enrollPin('1234', 'master-Word')
  await hear()
  await vi.waitFor(() => expect(lock.pin.enrolled).toBe(true))
  expect(container.textContent).toBe('unlocked')
})

test('a vault that is locked by hand in another window is locked here too, unless an entry is being written', async () => {
  standInVault()
  await createVaultLock().getState().setup('master-Word')
  const listen = vi.spyOn(vaultLocked, 'listen')
  const { container } = await openWindow()
  const hear = () => act(async () => listen.mock.lastCall?.[0]())
  // The prefix is what the listener searches for: while a draft under it exists, the message
  // leaves the keys alone. Once the draft has ended, the same message locks.
  const draft = `${vaultDrafts}entry:new`
  writeDraftInMemory(draft, { password: 'typed' })
  await hear()
  expect(container.textContent).toBe('unlockedunlocked')
  endDraft(draft)
  await hear()
  expect(container.textContent).toBe('lockedlocked')
})

test('there is no lock outside a provider', () => {
  vi.spyOn(console, 'error').mockReturnValue()
  expect(() => render(<Screen />)).toThrow('useVaultLock must be inside <VaultLockProvider>')
})
