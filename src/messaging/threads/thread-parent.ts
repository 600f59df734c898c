import { useLoad } from '~/foundation/async/use-load'
import { conversationKeyOf, dmPeerOf } from '~/foundation/conversations/conversation-keys'
import { currentPage } from '~/foundation/conversations/current-page'
import { useAppStore } from '~/foundation/store/app-store'
import { readOlderPage } from '~/messaging/chat-view/pane/history'
import { oldestTime } from '~/messaging/chat-view/pane/message-window'
import { conversationOf } from '~/messaging/conversation/conversation'
import type { ThreadInboxItem } from '~/platform/bridge/namespaces/threads'
import type { MessageRecord } from '~/platform/bridge/records'
import { loadAllReplies } from './load-thread'

/** The message a thread hangs from, as far as the thread inbox knows it. */
function parentFromInbox({ parent, channel_slug, reply_count }: ThreadInboxItem): MessageRecord | null {
  if (!parent) return null
  const { id, sender, title, body_preview, created_at, deleted } = parent
  return {
    id,
    channel_slug: channel_slug ?? null,
    sender: sender ? { type: 'user', id: sender.id, display_name: sender.display_name } : null,
    attachments: [],
    title: title ?? null,
    body: body_preview ?? '',
    priority: 'normal',
    msg_type: 'standard',
    payload: null,
    received_at: created_at ? Date.parse(created_at) : Date.now(),
    read: true,
    deleted_at: deleted ? (created_at ?? new Date().toISOString()) : null,
    reply_to_id: null,
    reply_count,
  }
}

/** So many pages before a thread's first reply are searched for the message that it hangs from. */
const searchedPages = 10

async function findParent(parentId: string, run: AbortSignal): Promise<void> {
  const { settings, upsertMessage } = useAppStore.getState()
  const [first] = await loadAllReplies(parentId)
  if (!first) return
  const me = settings?.user_tag || undefined
  const conversation = conversationOf(conversationKeyOf(first, me))
  let time: number | null = first.received_at
  for (let count = 0; count < searchedPages && time !== null && !run.aborted; count++) {
    const before: number = time
    const { page, hasMore } = await currentPage(() => readOlderPage(conversation, me, before))
    const parent = page.find(({ id }) => id === parentId)
    if (parent && !run.aborted) upsertMessage(parent)
    time = parent || !hasMore ? null : oldestTime(page)
  }
}

interface ThreadParent {
  /** The message itself while it is loaded, else what the inbox knows; null when neither has it. */
  parent: MessageRecord | null
  isSearching: boolean
}

/** The message a thread hangs from. Where nothing knows it, it is looked for once the replies are there. */
export function useThreadParent(parentId: string, hasReplies: boolean): ThreadParent {
  const message = useAppStore((state) => state.messages.find(({ id }) => id === parentId))
  const listed = useAppStore((state) => state.threadInbox.find(({ parent_id }) => parent_id === parentId))
  const search = useLoad(hasReplies && !message && !listed ? parentId : null, findParent)
  return { parent: message ?? (listed ? parentFromInbox(listed) : null), isSearching: search.isLoading }
}

/**
 * Whom a reply in a direct conversation is for. The inbox does not tell whom a parent of mine was sent to; then the thread's
 * own replies do.
 */
export function threadRecipients(parent: MessageRecord, replies: MessageRecord[], me: string | undefined): string[] {
  const people = [parent.sender?.id, ...(parent.target_users ?? [])].filter((tag): tag is string => Boolean(tag) && tag !== me)
  if (people.length) return [...new Set(people)]
  for (const reply of replies) {
    const peer = dmPeerOf(reply, me)
    if (peer) return [peer]
  }
  return []
}
