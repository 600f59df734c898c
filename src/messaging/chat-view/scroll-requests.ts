import { type RefObject, useEffect, useEffectEvent } from 'react'
import { isInConversation } from '~/foundation/conversations/conversation-keys'
import { useAppStore } from '~/foundation/store/app-store'
import type { ScrollMatch } from '~/foundation/store/state'
import type { MessageListHandle } from '~/messaging/message-list/MessageList'
import type { MessageRecord } from '~/platform/bridge/records'
import type { ConversationPane, PaneView } from './pane/conversation-pane'

const giveUpMs = 8000
const retryMs = 250
const retries = 8

/** The newest message that a request by kind means. */
function findScrollMatch(messages: MessageRecord[], { msgType, hasAttachment }: ScrollMatch): MessageRecord | undefined {
  return messages.findLast((message) => (!msgType || message.msg_type === msgType) && (!hasAttachment || message.attachments.length > 0))
}

function isWhollyInView(messageId: string): boolean {
  const row = document.querySelector(`[data-msg-id="${CSS.escape(messageId)}"]`)?.getBoundingClientRect()
  return row !== undefined && row.height > 0 && row.top >= 0 && row.bottom <= window.innerHeight + 1
}

/** Leads to a message of the conversation, however far back it lies. */
export async function showMessage(pane: ConversationPane, list: MessageListHandle | null, message: MessageRecord): Promise<void> {
  const { visible, filter } = pane.getView()
  const isListed = visible.some(({ id }) => id === message.id)
  // What the filter hides stays hidden; the list says so.
  if (!isListed && filter !== 'all') return list?.scrollToMessage(message.id)
  // Null: the user has gone elsewhere meanwhile.
  const isThere = isListed || (await pane.jumpToMessage(message).catch(() => true))
  if (isThere) useAppStore.getState().setPendingScrollMessageId(message.id)
  else if (isThere === false) list?.scrollToMessage(message.id)
}

/** Brings the message into view that a notice, a thread or another window has asked for. */
export function useScrollRequests(pane: ConversationPane, view: PaneView, list: RefObject<MessageListHandle | null>): void {
  const wantedId = useAppStore((state) => state.pendingScrollMessageId)
  const wantedMatch = useAppStore((state) => state.pendingScrollMatch)
  const setPendingScrollMessageId = useAppStore((state) => state.setPendingScrollMessageId)
  const setPendingScrollMatch = useAppStore((state) => state.setPendingScrollMatch)
  const isOpen = view.phase === 'open' && view.conversation !== null
  const isListed = wantedId !== null && view.visible.some((message) => message.id === wantedId)

  useEffect(() => {
    if (wantedId === null) return
    const timer = setTimeout(() => setPendingScrollMessageId(null), giveUpMs)
    return () => clearTimeout(timer)
  }, [wantedId, setPendingScrollMessageId])

  useEffect(() => {
    if (wantedId === null || !isOpen || !isListed) return
    let timer: ReturnType<typeof setTimeout>
    const attempt = (retriesLeft: number) => {
      list.current?.scrollToMessage(wantedId)
      timer = setTimeout(() => {
        if (isWhollyInView(wantedId) || retriesLeft === 0) setPendingScrollMessageId(null)
        else attempt(retriesLeft - 1)
      }, retryMs)
    }
    attempt(retries)
    return () => clearTimeout(timer)
  }, [wantedId, isOpen, isListed, list, setPendingScrollMessageId])

  /** A message outside the loaded stretch: its page is put in place, and the list opens at it. */
  const fetchWanted = useEffectEvent(async (id: string) => {
    const { messages, pendingScrollMessage } = useAppStore.getState()
    const held = messages.find((message) => message.id === id) ?? pendingScrollMessage
    // The filter hides it; the list says so.
    if (held && view.filter !== 'all') return list.current?.scrollToMessage(id)
    const message = held ?? (await api.fetchMessages({ id, limit: 1 }).catch(() => []))[0]
    const { conversation } = pane.getView()
    const { settings, pendingScrollMessageId } = useAppStore.getState()
    // Meanwhile another one may have been asked for.
    if (pendingScrollMessageId !== null && pendingScrollMessageId !== id) return
    const me = settings?.user_tag
    if (message && conversation && isInConversation(conversation.key, message, me)) await pane.jumpToMessage(message).catch(() => undefined)
  })
  useEffect(() => {
    if (wantedId !== null && isOpen && !isListed) void fetchWanted(wantedId)
  }, [wantedId, isOpen, isListed])

  const found = wantedMatch && isOpen ? findScrollMatch(view.visible, wantedMatch)?.id : undefined
  useEffect(() => {
    if (!wantedMatch) return
    if (found) {
      setPendingScrollMatch(null)
      setPendingScrollMessageId(found)
      return
    }
    const timer = setTimeout(() => setPendingScrollMatch(null), giveUpMs)
    return () => clearTimeout(timer)
  }, [wantedMatch, found, setPendingScrollMatch, setPendingScrollMessageId])
}
