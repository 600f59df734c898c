import type { MessageRecord } from '~/platform/bridge/records'

/** The notification centre, and in events the direct inbox. */
export const directInboxKey = '__direct__'

const dmPrefix = 'dm:'

/** The key of the direct conversation with one person. */
export const dmKey = (userTag: string): string => dmPrefix + userTag

export const isDmKey = (key: unknown): key is string => typeof key === 'string' && key.startsWith(dmPrefix)

export const dmPeerFromKey = (key: string): string => key.slice(dmPrefix.length)

/** The other person of a direct message; none for a channel message, one without a sender, or one I sent to nobody else. */
export function dmPeerOf(
  message: Pick<MessageRecord, 'channel_slug' | 'sender' | 'target_users'>,
  me: string | null | undefined,
): string | null {
  if (message.channel_slug) return null
  const sender = message.sender?.id
  if (!sender || sender !== me) return sender || null
  return message.target_users?.find((tag) => tag && tag !== me) ?? null
}

/** The key of the conversation a message belongs to. */
export function conversationKeyOf(message: MessageRecord, me: string | null | undefined): string {
  const peer = dmPeerOf(message, me)
  return message.channel_slug ?? (peer ? dmKey(peer) : directInboxKey)
}

/** Whether a message belongs to the conversation with that key; the direct inbox holds every message without a channel. */
export function isInConversation(key: string, message: MessageRecord, me: string | null | undefined): boolean {
  return key === directInboxKey ? !message.channel_slug : conversationKeyOf(message, me) === key
}
