import { NotYetBuilt } from '~/foundation/not-yet-built'

export interface MessageMemoDialogProps {
  open: boolean
  onClose(): void
  messageId: string
  /** The message's text, shown above the editor. */
  preview?: string | null
}

export function MessageMemoDialog(_props: MessageMemoDialogProps) {
  return <NotYetBuilt />
}
