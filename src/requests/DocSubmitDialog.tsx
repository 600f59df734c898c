import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

interface DocSubmitDialogProps {
  requestId: string
  onClose(): void
  /** Gets the server's answer. */
  onSubmitted(answer: unknown): void
}

/** Hands in documents that somebody asked for. */
export function DocSubmitDialog(_props: DocSubmitDialogProps) {
  return <NotYetBuilt />
}
