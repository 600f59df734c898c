import type { MessageRecord } from '~/platform/bridge/records'
import { useAppStore } from '../store/app-store'
import { isAppWindow, openInAppWindow } from '../window/app-window'
import { announceOpenChannel } from './conversation-chosen'
import { directInboxKey, dmKey } from './conversation-keys'

export function openConversation(key: string): void {
  useAppStore.getState().setCurrentChannel(key)
  announceOpenChannel(key)
}

/** For a way to another conversation, as in a notice: a window of its own keeps what it was opened for, and opens that beside it. */
export function openOtherConversation(key: string): void {
  if (!isAppWindow || !openInAppWindow('channel', key)) openConversation(key)
}

/** Where a message is: in a channel, with a person, or in neither; and in which thread, if it is a reply. */
interface MessagePlace {
  id: string
  channel_slug?: string | null
  peer_tag?: string | null
  reply_to_id?: string | null
}

/**
 * Opens the conversation of a message and scrolls to it: what a notice, the feed and the host do when one is chosen. One that
 * may lie far back is given along.
 */
export function navigateToMessage({ id, channel_slug, peer_tag, reply_to_id }: MessagePlace, message?: MessageRecord): void {
  const { openThread, setPendingScrollMessageId, setPendingScrollReplyId } = useAppStore.getState()
  openConversation(peer_tag ? dmKey(peer_tag) : channel_slug || directInboxKey)
  setPendingScrollMessageId(reply_to_id || id, reply_to_id ? undefined : message)
  if (!reply_to_id) return
  openThread(reply_to_id)
  setPendingScrollReplyId(id)
}
