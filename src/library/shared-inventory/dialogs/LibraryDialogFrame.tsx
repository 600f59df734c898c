import type { ReactNode } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { keepClearOfCorner } from '~/foundation/toast/corner'

interface LibraryDialogFrameProps {
  title: string
  width?: number
  submitLabel: string
  canSubmit: boolean
  busy: boolean
  onSubmit(): void
  onClose(): void
  /** "취소", where it does more than closing. */
  onCancel?(): void
  children: ReactNode
}

/** No form: Enter in a field does not submit. */
export function LibraryDialogFrame({
  title,
  width = 400,
  submitLabel,
  canSubmit,
  busy,
  onSubmit,
  onClose,
  onCancel = onClose,
  children,
}: LibraryDialogFrameProps) {
  return (
    <Modal
      open
      size={width}
      busy={busy}
      title={<span className="block truncate">{title}</span>}
      onClose={onClose}
      bodyClassName="flex flex-col gap-3 pt-1"
      footer={
        // The toast of a failure must not cover the button that tries again.
        <div ref={keepClearOfCorner} className="flex gap-2">
          <Button disabled={busy} onClick={onCancel}>
            취소
          </Button>
          <Button variant="primary" disabled={!canSubmit} busy={busy} onClick={() => onSubmit()}>
            {submitLabel}
          </Button>
        </div>
      }
    >
      {children}
    </Modal>
  )
}
