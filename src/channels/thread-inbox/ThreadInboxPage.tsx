/*
 * Shows the thread inbox as a page with its own header.
 */
import { ThreadInbox } from './ThreadInbox'

export function ThreadInboxPage() {
  return <ThreadInbox />
}
