import { KeyRound } from 'lucide-react'
import type { ReactNode } from 'react'
import { Modal, type ModalProps } from '~/foundation/kit/dialogs/Modal'
import { isDesktopHost } from '~/platform/bridge/host'
import { useVaultLock } from '../lock/use-vault-lock'
import { VaultUnlockScreen } from '../opening/VaultUnlockScreen'

interface VaultSheetProps extends Pick<ModalProps, 'onClose' | 'size'> {
  title: string
  /** Said where the user has no vault yet. */
  setupNotice: string
  /** These and the children are for the open vault. */
  description?: string
  busy?: boolean
  footer: ReactNode
  children: ReactNode
}

/** A dialog over a conversation, the same one before and after the vault is unlocked. A press beside it does not close it. */
export function VaultSheet({ title, setupNotice, description, busy, footer, children, ...modal }: VaultSheetProps) {
  const { state } = useVaultLock()
  const frame = { ...modal, open: true, icon: <KeyRound size={18} />, closeOnBackdrop: false }
  const notice = (text: string) => (
    <Modal {...frame} title="비밀번호">
      <p role="status" className="py-6 text-center text-muted">
        {text}
      </p>
    </Modal>
  )
  if (!isDesktopHost) return notice('비밀번호 금고는 데스크톱 앱에서만 열 수 있습니다.')
  switch (state) {
    case 'unlocked':
      return (
        <Modal {...frame} title={title} description={description} busy={busy} footer={footer}>
          {children}
        </Modal>
      )
    case 'locked':
    case 'error':
      return (
        <Modal {...frame} title={title}>
          <VaultUnlockScreen />
        </Modal>
      )
    default:
      return notice(state === 'loading' ? 'vault 정보를 불러오는 중…' : setupNotice)
  }
}
