import type { MessageFilter } from '~/messaging/chat-header/ChatFilterBar'
import { type Conversation, topLevelMessages } from '~/messaging/conversation/conversation'
import type { MessageRecord } from '~/platform/bridge/records'
import { byTime, isInWindow, type MessageWindow } from './message-window'

/** Where the line above the unread messages stands. Once found, it only moves up to those that were not loaded then. */
export interface UnreadMarker {
  id: string
  count: number
  /** So many of the unread messages lie further up. Null until the list has reached the newest, below which there are none. */
  above: number | null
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

/** `asked` is a message that counts as unread although it is read. */
export function findUnread(visible: MessageRecord[], counted: Counted, me: string | undefined, asked: string | null): UnreadMarker | null {
  const first = visible.findIndex((message) => passes.unread(message) || message.id === asked)
  const message = visible[first]
  if (!message) return null
  const hasReadAbove = visible.slice(0, first).some((one) => isOfOthers(one, me))
  const marker = raiseUnread({ id: message.id, count: 0, above: hasReadAbove ? 0 : null }, visible, counted, me)
  const listed = visible.length - first
  return { ...marker, count: marker.above !== 0 || counted.hasMoreDown ? Math.max(listed, counted.unread) : listed }
}

/** The line after other messages have joined. The server may call them read by now, so only their number tells. */
export function raiseUnread(marker: UnreadMarker, visible: MessageRecord[], counted: Counted, me: string | undefined): UnreadMarker {
  const place = visible.findIndex(({ id }) => id === marker.id)
  if (marker.above === 0 || place === -1 || (marker.above === null && counted.hasMoreDown)) return marker
  const ofOthers = (messages: MessageRecord[]) => messages.filter((one) => isOfOthers(one, me))
  const above = marker.above ?? Math.max(0, counted.unread - ofOthers(visible.slice(place)).length)
  const joined = above ? ofOthers(visible.slice(0, place)).slice(-above) : []
  return { ...marker, id: joined[0]?.id ?? marker.id, above: above - joined.length }
}
