import { SecretAttachForm } from './cards/SecretAttachForm'
import type { SecretCard } from './cards/share-secret'
import { VaultNoticeFrame, VaultSheet } from './cards/VaultSheet'
import { useVaultLock } from './lock/use-vault-lock'
import { VaultUnlockScreen } from './opening/VaultUnlockScreen'

export type { SecretCard } from './cards/share-secret'

export interface SharedSecret {
  secret: SecretCard
  /** The user tags that received the share. */
  recipients: string[]
}

export interface SecretAttachSheetProps {
  /** Null in a direct conversation. */
  channelSlug: string | null
  onClose(): void
  /** The sheet stays open; the caller closes it. */
  onShared(shared: SharedSecret): void
}

/** Shares an entry of the user's vault into a conversation. */
export function SecretAttachSheet(props: SecretAttachSheetProps) {
  const { state } = useVaultLock()
  switch (state) {
    case 'loading':
      return <VaultNoticeFrame notice="vault 정보를 불러오는 중…" onClose={props.onClose} />
    case 'notSetup':
    case 'setupPin':
      return (
        <VaultNoticeFrame notice="비밀번호 금고를 먼저 설정해야 공유할 수 있습니다. (비밀번호 관리 → 금고 설정)" onClose={props.onClose} />
      )
    case 'locked':
    case 'error':
      return (
        <VaultSheet title="비밀번호 첨부" onClose={props.onClose}>
          <VaultUnlockScreen />
        </VaultSheet>
      )
    case 'unlocked':
      return <SecretAttachForm {...props} />
  }
}
