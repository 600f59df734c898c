import { createStaleGuard } from '~/foundation/async/stale-guard'
import { directInboxKey } from '~/foundation/conversations/conversation-keys'
import { useAppStore } from '~/foundation/store/app-store'
import { entryOf } from '~/foundation/store/entry-of'
import { type Conversation, conversationOf } from '~/messaging/conversation/conversation'
import type { ChatAnchor } from './chat-anchor'
import type { UnreadMarker } from './conversation-view'
import type { MessageWindow } from './message-window'
import type { InitialAnchor } from './opening'

/** Whose visit it is. */
export const myTag = () => useAppStore.getState().settings?.user_tag || undefined

/** A loaded stretch of history. Pages extend it; an opening or a jump puts another in its place. */
export interface Stretch {
  window: MessageWindow
  anchor: InitialAnchor | null
  startsAtUnread: boolean
}

/** One stay in one conversation. What was asked for during a stay changes nothing after it. */
export interface Visit {
  conversation: Conversation
  stretch: Stretch | null
  /** Where its user stands by now. */
  place: ChatAnchor | null
  failed: boolean
  isOver: boolean
  /** Counts the stretches that were jumped to, each of which has a list of its own. */
  listNumber: number
  /** Of two jumps the later one counts, whichever page comes first. */
  jumps: ReturnType<typeof createStaleGuard>
  /** The server's number as the conversation was opened. */
  countedUnread: number
  unread: UnreadMarker | null
  unreadDismissed: boolean
  /** When the conversation began, once its first message was loaded. */
  startTs: number | null
}

/** The server's number may be older than the one shown, which a desktop host counts from what it holds alone. */
function countedUnread({ slug, peer }: Conversation): number {
  const { serverUnreadSeed, unreadByChannel, directConversations } = useAppStore.getState()
  if (slug === null) return directConversations.find(({ peer_tag }) => peer_tag === peer)?.unread ?? 0
  return Math.max(entryOf(serverUnreadSeed, slug) ?? 0, entryOf(unreadByChannel, slug) ?? 0)
}

/** The notification centre is no conversation, though the pane hears of it before it leaves the screen. */
export const visitTo = (key: string | null): Visit | null =>
  key && key !== directInboxKey
    ? {
        conversation: conversationOf(key),
        stretch: null,
        place: null,
        failed: false,
        isOver: false,
        listNumber: 0,
        jumps: createStaleGuard(),
        countedUnread: countedUnread(conversationOf(key)),
        unread: null,
        unreadDismissed: false,
        startTs: null,
      }
    : null
