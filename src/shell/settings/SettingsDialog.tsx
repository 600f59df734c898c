import { Modal } from '~/foundation/kit/Modal'
import { NotYetBuilt } from '~/foundation/not-yet-built'

export interface SettingsDialogProps {
  onClose(): void
}

export function SettingsDialog({ onClose }: SettingsDialogProps) {
  return (
    <Modal open onClose={onClose} title="설정">
      <NotYetBuilt title="설정" />
    </Modal>
  )
}
