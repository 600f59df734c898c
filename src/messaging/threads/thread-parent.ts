import { dmPeerOf } from '~/foundation/conversations/conversation-keys'
import { useAppStore } from '~/foundation/store/app-store'
import type { ThreadInboxItem } from '~/platform/bridge/namespaces/threads'
import type { MessageRecord } from '~/platform/bridge/records'

/** The message a thread hangs from, as far as the thread inbox knows it. */
function parentFromInbox({ parent, channel_slug }: ThreadInboxItem): MessageRecord | null {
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
  }
}

/** The message itself while it is loaded, else what the inbox knows; null when neither has it. */
export function useThreadParent(parentId: string): MessageRecord | null {
  const message = useAppStore((state) => state.messages.find(({ id }) => id === parentId))
  const listed = useAppStore((state) => state.threadInbox.find(({ parent_id }) => parent_id === parentId))
  if (message) return message
  return listed ? parentFromInbox(listed) : null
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
