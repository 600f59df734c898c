import { createStaleGuard } from '~/foundation/async/stale-guard'
import { directInboxKey, dmKey, dmPeerOf } from '~/foundation/conversations/conversation-keys'
import { openConversation } from '~/foundation/conversations/message-navigation'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { canOpenAppWindow, isAppWindow } from '~/foundation/window/app-window'
import { errorMessage } from '~/platform/bridge/errors'
import type { ThreadInboxItem } from '~/platform/bridge/namespaces/threads'

/** Whom a thread's direct conversation is with: whoever else wrote in it, or whom its replies were sent to. */
async function findPeer({ parent_id, parent, last_reply_by }: ThreadInboxItem): Promise<string | null> {
  const me = useAppStore.getState().settings?.user_tag
  const writer = [parent?.sender?.id, last_reply_by?.id].find((tag) => tag && tag !== me)
  if (writer) return writer
  const { replies } = await api.threads.replies(parent_id, { limit: 100 })
  return replies.map((reply) => dmPeerOf(reply, me)).find(Boolean) ?? null
}

async function conversationOf(item: ThreadInboxItem): Promise<string> {
  const peer = await findPeer(item)
  return peer ? dmKey(peer) : directInboxKey
}

/** The thread opens there at its latest reply, for the window takes a message alone for a place in the conversation. */
async function openInWindow(conversation: string, parentId: string): Promise<void> {
  const { replies } = await api.threads.replies(parentId, { limit: 100 })
  await api.openAppWindow?.({ kind: 'channel', arg: conversation, focusMessageId: parentId, focusReplyId: replies.at(-1)?.id })
}

const openings = createStaleGuard()
const placeOnScreen = () => {
  const { view, currentChannel } = useAppStore.getState()
  return `${view} ${currentChannel}`
}

/** Shows the thread beside its conversation, unless the user has gone elsewhere before that was found. */
export async function openInboxThread(item: ThreadInboxItem): Promise<void> {
  const isLatest = openings.begin()
  const place = placeOnScreen()
  try {
    const conversation = item.channel_slug || (await conversationOf(item))
    if (!isLatest() || placeOnScreen() !== place) return
    if (isAppWindow && canOpenAppWindow()) {
      await openInWindow(conversation, item.parent_id)
      return
    }
    openConversation(conversation)
    useAppStore.getState().openThread(item.parent_id)
  } catch (failure) {
    toast(errorMessage(failure), 'error')
  }
}
