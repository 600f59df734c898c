import { NotYetBuilt } from '~/foundation/not-yet-built'

interface PinnedMessagesBarProps {
  /** The conversation's key, also for a direct one. */
  channel_slug: string
  self_user_tag: string | null
  onJump(messageId: string): void
}

/** The conversation's pinned messages, folded into one line. */
export function PinnedMessagesBar(_props: PinnedMessagesBarProps) {
  return <NotYetBuilt />
}
