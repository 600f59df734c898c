import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { useVaultLock } from '../lock/use-vault-lock'
import { standInVault } from '../testing/vault-host'
import { VaultLockProvider } from '../VaultLockProvider'
import { VaultSetupWizard } from './VaultSetupWizard'

afterEach(cleanup)

function Window({ hasWizard }: { hasWizard: boolean }) {
  return (
    <VaultLockProvider>
      <State />
      {hasWizard && <VaultSetupWizard />}
    </VaultLockProvider>
  )
}
const State = () => <output>{useVaultLock().state}</output>

test('a vault whose setup ends after its user went elsewhere is open, without a PIN', async () => {
  const { host } = standInVault()
  const { rerender } = render(<Window hasWizard />)
  const state = () => screen.getByRole('status').textContent
  await vi.waitFor(() => expect(state()).toBe('notSetup'))
  // The password scores 2, which is exactly masterStrength: one point for its 11 characters and
  // one for having both cases.
  for (const label of ['마스터 비밀번호', '한 번 더']) fireEvent.change(screen.getByLabelText(label), { target: { value: 'master-Word' } })
  fireEvent.click(screen.getByRole('button', { name: '다음 — PIN 설정' }))
  rerender(<Window hasWizard={false} />)
  // Creating the vault may outlast the default wait of one second, so this wait gets ten.
  await vi.waitFor(() => expect(state()).toBe('unlocked'), 10_000)
  expect(host.vault.setup).toHaveBeenCalledOnce()
})
