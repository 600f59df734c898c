import { CircleCheck, Info, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { Button } from '../buttons/Button'
import { ConfirmButton } from './ConfirmButton'
import { type ConfirmHandler, useConfirmation } from './confirmation'
import { type DialogVariant, Modal } from './Modal'

const confirmDialogIcons: Record<DialogVariant, ReactNode> = {
  default: <Info size={18} />,
  danger: <TriangleAlert size={18} />,
  success: <CircleCheck size={18} />,
}

export interface ConfirmDialogProps {
  open: boolean
  onClose(): void
  title: ReactNode
  description?: ReactNode
  confirmLabel?: string
  cancelLabel?: string
  variant?: DialogVariant
  /** It appears by itself, maybe while somebody types: a blank or Enter that was meant for their text then declines. */
  comesLate?: boolean
  /** The dialog stays, busy, until the promise ends; when it fails, it stays open and the failure is the caller's to report. */
  onConfirm: ConfirmHandler
  children?: ReactNode
}

export function ConfirmDialog({
  open,
  onClose,
  title,
  description,
  confirmLabel,
  cancelLabel,
  variant = 'default',
  comesLate = false,
  onConfirm,
  children,
}: ConfirmDialogProps) {
  const texts = useKitTexts()
  const { busy, confirm } = useConfirmation(open, onConfirm, onClose)
  return (
    <Modal
      open={open}
      onClose={() => {
        if (!busy) onClose()
      }}
      size="sm"
      variant={variant}
      icon={confirmDialogIcons[variant]}
      title={title}
      description={description}
      showCloseButton={!busy}
      footer={
        <>
          <Button autoFocus={comesLate} disabled={busy} onClick={onClose}>
            {cancelLabel ?? texts.cancel}
          </Button>
          <ConfirmButton autoFocus={!comesLate} variant={variant === 'danger' ? 'danger' : 'primary'} busy={busy} onConfirm={confirm}>
            {confirmLabel ?? texts.confirm}
          </ConfirmButton>
        </>
      }
    >
      {children}
    </Modal>
  )
}
