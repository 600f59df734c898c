import type { SecretCard } from '~/platform/bridge/card-records'
import { SecretAttachForm, SharingButtons, useSecretSharing } from './cards/SecretAttachForm'
import { VaultSheet } from './cards/VaultSheet'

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
export function SecretAttachSheet({ channelSlug, onClose, onShared }: SecretAttachSheetProps) {
  const form = useSecretSharing({ onShared })
  return (
    <VaultSheet
      title="비밀번호 첨부"
      setupNotice="비밀번호 금고를 먼저 설정해야 공유할 수 있습니다. (비밀번호 관리 → 금고 설정)"
      description="비밀번호 내용은 메시지에 담기지 않습니다. 받는 사람만 자신의 키로 열 수 있는 보안 카드가 전송됩니다."
      size="lg"
      busy={form.sharing.isBusy}
      onClose={onClose}
      footer={<SharingButtons form={form} onClose={onClose} />}
    >
      <SecretAttachForm form={form} channelSlug={channelSlug} />
    </VaultSheet>
  )
}
