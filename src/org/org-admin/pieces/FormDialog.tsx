/*
 * Wraps fields in a modal with a cancel and a submit button. It is open for as long as it is
 * mounted, so the caller closes it by no longer rendering it.
 */
import type { ReactNode } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import type { ModalProps } from '~/foundation/kit/dialogs/Modal'
import { Modal } from '~/foundation/kit/dialogs/Modal'

interface FormDialogProps extends Pick<ModalProps, 'title' | 'icon' | 'size' | 'onClose'> {
  submitLabel: string
  /**
   * Set by the caller while onSubmit runs: it disables cancelling and marks both the modal and the
   * submit button as busy.
   */
  isBusy: boolean
  onSubmit(): unknown
  /** The fields, in two columns; `col-span-full` takes both. */
  children: ReactNode
}

export function FormDialog({ submitLabel, isBusy, onSubmit, children, ...modal }: FormDialogProps) {
  return (
    <Modal
      {...modal}
      open
      busy={isBusy}
      footer={
        <>
          <Button disabled={isBusy} onClick={modal.onClose}>
            취소
          </Button>
          <Button variant="primary" busy={isBusy} onClick={() => onSubmit()}>
            {submitLabel}
          </Button>
        </>
      }
    >
      <div className="grid grid-cols-2 gap-3">{children}</div>
    </Modal>
  )
}
