import { notYetBuilt } from '~/foundation/not-yet-built'

/** Tells the user about messages that arrive while they look elsewhere; once per page. */
export function startWebMessageNotifications(): void {
  notYetBuilt()
}

/** Takes the notices of these messages away. */
export function dismissNotifications(_messageIds: string[]): void {
  notYetBuilt()
}

/** Takes away the notices of a channel's or a person's own messages, or of one thread. */
export function dismissConversationBanners(
  _conversation: { channel_slug: string } | { peer_tag: string } | { thread_parent_id: string },
): void {
  notYetBuilt()
}

export function dismissAllNotifications(): void {
  notYetBuilt()
}
