import { KeyRound } from 'lucide-react'
import type { ReactNode } from 'react'
import { Modal, type ModalProps } from '~/foundation/kit/dialogs/Modal'

type VaultSheetProps = Pick<ModalProps, 'onClose' | 'size' | 'busy' | 'footer' | 'description'> & { title: string; children: ReactNode }

/** A dialog over a conversation. A press beside it does not close it. */
export function VaultSheet(props: VaultSheetProps) {
  return <Modal {...props} open icon={<KeyRound size={18} />} closeOnBackdrop={false} />
}

/** For a vault that can't be used yet. */
export function VaultNoticeFrame({ notice, onClose }: { notice: string; onClose(): void }) {
  return (
    <VaultSheet title="비밀번호" onClose={onClose}>
      <p role="status" className="py-6 text-center text-muted">
        {notice}
      </p>
    </VaultSheet>
  )
}
