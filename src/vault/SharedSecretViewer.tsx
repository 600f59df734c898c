import type { SecretCard } from '~/platform/bridge/card-records'
import { SharedSecretPanel } from './cards/SharedSecretPanel'
import { VaultNoticeFrame, VaultSheet } from './cards/VaultSheet'
import { useVaultLock } from './lock/use-vault-lock'
import { VaultUnlockScreen } from './opening/VaultUnlockScreen'

interface SharedSecretViewerProps {
  /** As it was received. What the reader may do is the vault service's to say. */
  secret: SecretCard
  onClose(): void
}

export function SharedSecretViewer({ secret, onClose }: SharedSecretViewerProps) {
  const { state } = useVaultLock()
  switch (state) {
    case 'loading':
      return <VaultNoticeFrame notice="vault 정보를 불러오는 중…" onClose={onClose} />
    case 'notSetup':
    case 'setupPin':
      return <VaultNoticeFrame notice="비밀번호 금고를 먼저 설정해야 합니다." onClose={onClose} />
    case 'locked':
    case 'error':
      return (
        <VaultSheet title="공유된 비밀번호" onClose={onClose}>
          <VaultUnlockScreen />
        </VaultSheet>
      )
    case 'unlocked':
      return <SharedSecretPanel secret={secret} onClose={onClose} />
  }
}
