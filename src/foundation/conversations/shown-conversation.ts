import { isInConversation } from '~/foundation/conversations/conversation-keys'
import { useAppStore } from '~/foundation/store/app-store'
import type { MessageRecord } from '~/platform/bridge/records'

let views = 0

/**
 * To be called by whatever shows the current conversation as it comes on screen; the answer, as it goes. That is a layout
 * effect: while the next view is loading, the one before it is hidden but still mounted.
 */
export function showCurrentConversation(): () => void {
  views++
  return () => {
    views--
  }
}

/**
 * Whether the user has the conversation of a message before them. Behind another view, or behind the phone's channel list,
 * the current conversation is out of sight.
 */
export function isOnScreen(message: MessageRecord): boolean {
  const { currentChannel, settings } = useAppStore.getState()
  return views > 0 && !document.hidden && currentChannel !== null && isInConversation(currentChannel, message, settings?.user_tag)
}
