/*
 * Leads from a feed item to the conversation it was written in: in this window, or in another one
 * if the feed has a window of its own. The toast is dismissed and the read reported first, without
 * waiting for an answer, so the way there doesn't depend on it. The item is noted as read here
 * only once markRead has succeeded.
 */
import { dmKey, dmPeerOf } from '~/foundation/conversations/conversation-keys'
import { navigateToMessage } from '~/foundation/conversations/message-navigation'
import { useAppStore } from '~/foundation/store/app-store'
import { noteReadHere } from '~/foundation/store/unread/uncounted'
import { canOpenAppWindow, isAppWindow } from '~/foundation/window/app-window'
import { reportRefusedWindow } from '~/foundation/window/refused-window'
import type { MessageRecord } from '~/platform/bridge/records'

/** Shows where an item was written. A notice of the system belongs to no conversation and stays where it is. */
export function openFeedItem(message: MessageRecord): void {
  const { id, channel_slug, reply_to_id, sender } = message
  api.dismissToasts?.([id])
  void api.markRead({ id }).then(
    () => noteReadHere(message),
    () => undefined,
  )

  const me = useAppStore.getState().settings?.user_tag
  // Only a message from a user can have a peer. For a service this is null, and with a null
  // channel_slug no conversation remains, so no window is requested.
  const peer = sender?.type === 'user' ? dmPeerOf(message, me) : null
  const conversation = peer ? dmKey(peer) : channel_slug
  if (conversation && isAppWindow && canOpenAppWindow()) {
    // A reply is found through its parent: reply m1 to parent gives focusMessageId parent and
    // focusReplyId m1.
    const focus = reply_to_id ? { focusMessageId: reply_to_id, focusReplyId: id } : { focusMessageId: id }
    reportRefusedWindow(api.openAppWindow?.({ kind: 'channel', arg: conversation, ...focus }))
    return
  }
  navigateToMessage({ id, channel_slug, peer_tag: peer, reply_to_id }, message)
}
