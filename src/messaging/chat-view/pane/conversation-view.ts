import type { MessageFilter } from '~/messaging/chat-header/ChatFilterBar'
import { type Conversation, topLevelMessages } from '~/messaging/conversation/conversation'
import type { MessageRecord } from '~/platform/bridge/records'
import { byTime, isInWindow, type MessageWindow } from './message-window'

/** Where the line above the unread messages stands. Once found, it only moves up to those that were not loaded then. */
export interface UnreadMarker {
  id: string
  count: number
  /** So many of the unread messages lie further up. */
  above: number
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

const isOfOthers = ({ sender }: MessageRecord, me: string | undefined) => !me || sender?.id !== me

interface Counted {
  /** The server's number, which counts where the list ends in the midst of the unread messages. */
  unread: number
  hasMoreDown: boolean
}

export function findUnread(visible: MessageRecord[], counted: Counted, me: string | undefined): UnreadMarker | null {
  const first = visible.findIndex(passes.unread)
  const message = visible[first]
  if (!message) return null
  const listed = visible.length - first
  const hasReadAbove = visible.slice(0, first).some((one) => isOfOthers(one, me))
  const above = hasReadAbove ? 0 : Math.max(0, counted.unread - visible.filter(passes.unread).length)
  return { id: message.id, count: above || counted.hasMoreDown ? Math.max(listed, counted.unread) : listed, above }
}

/** The line after earlier messages have joined. The server may call them read by now, so only their number tells. */
export function raiseUnread(marker: UnreadMarker, visible: MessageRecord[], me: string | undefined): UnreadMarker {
  if (marker.above === 0) return marker
  const place = visible.findIndex(({ id }) => id === marker.id)
  const joined = visible.slice(0, Math.max(0, place)).filter((one) => isOfOthers(one, me))
  const [highest] = joined.slice(-marker.above)
  return highest ? { ...marker, id: highest.id, above: Math.max(0, marker.above - joined.length) } : marker
}
