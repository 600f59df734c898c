import { isInConversation } from '~/foundation/conversations/conversation-keys'
import { useAppStore } from '~/foundation/store/app-store'
import { newestTimeIn } from '~/foundation/store/unread/read-cursors'
import { noteReadHere } from '~/foundation/store/unread/uncounted'
import type { Conversation } from '~/messaging/conversation/conversation'
import { isDesktopHost } from '~/platform/bridge/host'
import type { MessageRecord } from '~/platform/bridge/records'

/** Turns rows read, which the server has as such by now, and answers them. */
export function setRead(applies: (message: MessageRecord) => boolean): MessageRecord[] {
  const { messages, setMessages } = useAppStore.getState()
  const read = messages.filter((message) => !message.read && applies(message))
  if (read.length) setMessages(messages.map((message) => (read.includes(message) ? { ...message, read: true } : message)))
  return read
}

/** A server that counts microseconds would otherwise take the message of this time for a later one. */
export const cursorAt = (time: number) => new Date(time).toISOString().replace('Z', '999Z')

/** Marks everything held of the conversation read, thread replies included. Rejects when a channel could not be marked. */
export async function markConversationRead(conversation: Conversation): Promise<void> {
  const { settings, messages, activityByChannel, refreshCounts } = useAppStore.getState()
  const here = messages.filter((message) => isInConversation(conversation.key, message, settings?.user_tag))
  // What arrives meanwhile has not been seen yet.
  const ids = new Set(here.map(({ id }) => id))
  if (conversation.slug !== null) {
    const { slug } = conversation
    const last_read_at = cursorAt(newestTimeIn({ messages, activityByChannel }, slug))
    await api.updateSubscription?.(slug, { last_read_at })
    // The desktop host counts by what it holds itself.
    if (isDesktopHost) await api.markRead({ channel: slug })
  } else {
    for (const { id } of here.filter((message) => !message.read && !message.reply_to_id)) {
      await api.markRead({ id }).catch(() => undefined)
    }
  }
  for (const message of setRead(({ id }) => ids.has(id))) noteReadHere(message)
  await refreshCounts()
}
