import { dmPeerFromKey, isDmKey, isInConversation } from '~/foundation/conversations/conversation-keys'
import type { MessageQuery } from '~/platform/bridge/core'
import type { MessageRecord } from '~/platform/bridge/records'

/** Either a channel or the direct conversation with one person. */
export interface Conversation {
  /** The slug, or "dm:" and the peer's user tag. */
  key: string
  slug: string | null
  peer: string | null
}

export function conversationOf(key: string): Conversation {
  return isDmKey(key) ? { key, slug: null, peer: dmPeerFromKey(key) } : { key, slug: key, peer: null }
}

/** What the conversation's own list shows: its messages without thread replies. */
export function topLevelMessages({ key }: Conversation, messages: MessageRecord[], me: string | undefined): MessageRecord[] {
  return messages.filter((message) => !message.reply_to_id && isInConversation(key, message, me))
}

/** The part that all queries for messages of the conversation share. */
export function conversationQuery({ slug, peer }: Conversation, me: string | undefined): MessageQuery {
  return slug === null ? { channel: null, dmPeer: peer ?? undefined, selfTag: me } : { channel: slug }
}
