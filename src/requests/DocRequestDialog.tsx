import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

interface DocRequestDialogProps {
  /** The conversation that is asked: a slug, or "dm:" and the peer's tag. */
  channelSlug: string
  onClose(): void
  onCreated?(): void
}

/** Asks the people of a conversation to hand in documents. Closes itself after success. */
export function DocRequestDialog(_props: DocRequestDialogProps) {
  return <NotYetBuilt />
}
