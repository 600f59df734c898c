import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { PluginContext } from '~/foundation/plugins/context'
import { useVaultLock } from '../lock/use-vault-lock'
import { VaultSetupWizard } from '../opening/VaultSetupWizard'
import { VaultUnlockScreen } from '../opening/VaultUnlockScreen'
import { VaultWorkspace } from './workspace/VaultWorkspace'

export function PasswordManagerView({ ctx }: { ctx: PluginContext }) {
  return <VaultGate ctx={ctx} />
}

/** Nothing that was decrypted is on the page unless the vault is open: a lock takes the workspace away with its dialogs. */
function VaultGate({ ctx }: { ctx: PluginContext }) {
  const { state, error, reload, lock } = useVaultLock()
  switch (state) {
    case 'loading':
      return <Loading text="vault 정보를 불러오는 중…" />
    case 'error':
      return <ErrorState title="vault 를 열 수 없습니다" description={error} onRetry={() => void reload()} />
    case 'notSetup':
    case 'setupPin':
      return <VaultSetupWizard />
    case 'locked':
      return <VaultUnlockScreen />
    case 'unlocked':
      return <VaultWorkspace ctx={ctx} onLock={lock} />
  }
}
