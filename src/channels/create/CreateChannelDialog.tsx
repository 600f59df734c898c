import { Modal } from '~/foundation/kit/Modal'
import { NotYetBuilt } from '~/foundation/not-yet-built'

export interface CreateChannelDialogProps {
  onClose(): void
  /** Called with the new channel's slug. */
  onCreated?(slug: string): void
  initialName?: string
  /** Opens the new channel; true when absent. */
  navigateOnCreate?: boolean
}

export function CreateChannelDialog({ onClose }: CreateChannelDialogProps) {
  return (
    <Modal open onClose={onClose} title="새 채널 만들기">
      <NotYetBuilt title="새 채널 만들기" />
    </Modal>
  )
}
