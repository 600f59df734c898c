import { Button } from '~/foundation/kit/buttons/Button'
import type { SecretCard } from '~/platform/bridge/card-records'
import { SharedSecretPanel } from './cards/SharedSecretPanel'
import { VaultSheet } from './cards/VaultSheet'

interface SharedSecretViewerProps {
  /** As it was received. What the reader may do is the vault service's to say. */
  secret: SecretCard
  onClose(): void
}

export function SharedSecretViewer({ secret, onClose }: SharedSecretViewerProps) {
  return (
    <VaultSheet
      title="공유된 비밀번호"
      setupNotice="비밀번호 금고를 먼저 설정해야 합니다."
      onClose={onClose}
      footer={<Button onClick={onClose}>닫기</Button>}
    >
      <SharedSecretPanel secret={secret} />
    </VaultSheet>
  )
}
