import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

interface AckRequestDialogProps {
  /** The conversation that is asked: a slug, or "dm:" and the peer's tag. */
  channelSlug: string
  /** Becomes the notice to be signed, its first line the title. */
  initialBody: string
  onClose(): void
  /** Leaves the closing to the caller. */
  onCreated(): void
}

/** Asks the people of a conversation to read a notice and sign it. */
export function AckRequestDialog(_props: AckRequestDialogProps) {
  return <NotYetBuilt />
}
