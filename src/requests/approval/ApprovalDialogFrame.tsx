import { Modal, type ModalProps } from '~/foundation/kit/dialogs/Modal'

/** The dialog in which a document is written or read. While it is `busy`, what stands there is what has gone out. */
export function ApprovalDialogFrame({ busy, children, ...modal }: Pick<ModalProps, 'title' | 'onClose' | 'busy' | 'children' | 'footer'>) {
  return (
    <Modal {...modal} open busy={busy} size={640}>
      <div inert={busy} className="space-y-4 pt-1">
        {children}
      </div>
    </Modal>
  )
}
