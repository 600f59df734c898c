import type { MessageFilter } from '~/messaging/chat-header/ChatFilterBar'
import { type Conversation, topLevelMessages } from '~/messaging/conversation/conversation'
import type { MessageRecord } from '~/platform/bridge/records'
import { byTime, isInWindow, type MessageWindow } from './message-window'

/** Where the line above the unread messages stands: fixed for a visit once it was found. */
export interface UnreadMarker {
  id: string
  count: number
}

export const passes: Record<MessageFilter, (message: MessageRecord) => boolean> = {
  all: () => true,
  unread: (message) => !message.read,
  high: (message) => message.priority === 'high',
}

export interface ListedMessages {
  /** Oldest first. */
  visible: MessageRecord[]
  /** Of everything held of the conversation, whatever the filter and the window leave out. */
  counts: Record<MessageFilter, number>
  /** Messages held that are newer than the window. */
  newBelow: number
}

/** What a conversation shows of the messages the store holds. */
export function listMessages(
  conversation: Conversation,
  held: MessageRecord[],
  me: string | undefined,
  isListed: (message: MessageRecord) => boolean,
  window: MessageWindow | null,
): ListedMessages {
  const messages = topLevelMessages(conversation, held, me)
  const shown = window ? messages.filter((message) => isInWindow(message, window)) : messages
  return {
    visible: shown.filter(isListed).sort(byTime),
    counts: {
      all: messages.length,
      unread: messages.filter(passes.unread).length,
      high: messages.filter(passes.high).length,
    },
    newBelow: window?.hasMoreDown ? messages.filter((message) => message.received_at > window.maxTs).length : 0,
  }
}

export function findUnread(visible: MessageRecord[]): UnreadMarker | null {
  const first = visible.findIndex(passes.unread)
  const message = visible[first]
  return message ? { id: message.id, count: visible.length - first } : null
}
