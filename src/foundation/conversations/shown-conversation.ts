import { useAppStore } from '~/foundation/store/app-store'
import type { MessageRecord } from '~/platform/bridge/records'
import { dmKey, isInConversation } from './conversation-keys'
import { isCovered } from './covered'
import { mentionsTag } from './mentions'

/** What is on the page, and which messages stand there. */
const shown = new Map<Element, (message: MessageRecord) => boolean>()

function show(element: Element | null, holds: (message: MessageRecord) => boolean): () => void {
  if (element) shown.set(element, holds)
  return () => void (element && shown.delete(element))
}

/** A reply can be read only in its thread. Whoever has the conversation open needs no notice of it, unless it names them. */
function standsIn(conversation: string, message: MessageRecord): boolean {
  const me = useAppStore.getState().settings?.user_tag
  return isInConversation(conversation, message, me) && !(message.reply_to_id && mentionsTag(message.body, me ?? ''))
}

/**
 * The `ref` of the element in which the current conversation stands. It ends also while the next view is loading, when the
 * one before it is hidden but still mounted.
 */
export function showCurrentConversation(element: Element | null): () => void {
  return show(element, (message) => {
    const { currentChannel } = useAppStore.getState()
    return currentChannel !== null && standsIn(currentChannel, message)
  })
}

/** The same for a thread, to be called while it is open; the answer ends it. */
export function showThread(parentId: string, element: Element | null): () => void {
  return show(element, (message) => message.reply_to_id === parentId)
}

/** The same for the direct conversation with one person that stands beside whatever is current. */
export function showDirectConversation(peer: string, element: Element | null): () => void {
  return show(element, (message) => standsIn(dmKey(peer), message))
}

/** Whether the conversation or the thread of a message is open, also behind a dialog or in a window that nobody sees. */
export const isOpen = (message: MessageRecord): boolean => [...shown.values()].some((holds) => holds(message))

/** Where new messages appear, as a share of the height. */
const newestAt = 0.9

/**
 * Whether the user has the conversation or the thread of a message before them. Behind another view, a dialog or a window,
 * or behind the phone's channel list, it is out of sight.
 */
export function isOnScreen(message: MessageRecord): boolean {
  if (document.hidden) return false
  return [...shown].some(([element, holds]) => holds(message) && !isCovered(element, element.getBoundingClientRect(), newestAt))
}
