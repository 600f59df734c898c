import { Modal, type ModalProps } from '~/foundation/kit/dialogs/Modal'

/** The dialog in which a document is written or read. */
export function ApprovalDialogFrame(props: Pick<ModalProps, 'title' | 'onClose' | 'children' | 'footer'>) {
  return <Modal {...props} open size={640} bodyClassName="space-y-4 pt-1" />
}
