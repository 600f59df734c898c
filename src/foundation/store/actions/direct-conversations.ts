import { createArrivalGuard } from '~/foundation/async/stale-guard'
import { dmPeerOf } from '~/foundation/conversations/conversation-keys'
import { cachedPeerName } from '~/foundation/people/peer-names'
import type { MessageRecord } from '~/platform/bridge/records'
import type { DirectConversation, DirectConversationActions, Slice } from '../state'

/** The direct conversations behind a list of messages, latest first. */
export function buildDirectConversations(messages: MessageRecord[], me: string): DirectConversation[] {
  const rows = new Map<string, DirectConversation>()
  for (const message of messages) {
    const peer = message.reply_to_id ? null : dmPeerOf(message, me)
    if (!peer) continue
    const fromPeer = message.sender?.id !== me
    const name = fromPeer ? message.sender?.display_name : null
    const unread = fromPeer && !message.read ? 1 : 0
    const row = rows.get(peer)
    if (!row) {
      rows.set(peer, {
        peer_tag: peer,
        display_name: name || cachedPeerName(peer) || peer,
        last_message: message,
        last_at: message.received_at,
        unread,
        total: 1,
      })
      continue
    }
    if (message.received_at > row.last_at) {
      row.last_message = message
      row.last_at = message.received_at
    }
    if (name && row.display_name === peer) row.display_name = name
    row.unread += unread
    row.total += 1
  }
  return [...rows.values()].sort((a, b) => b.last_at - a.last_at)
}

const beginList = createArrivalGuard()

export const directConversationActions: Slice<DirectConversationActions> = (set, get) => ({
  refreshDirectConversations: async () => {
    const me = get().settings?.user_tag
    if (!me) return
    const isNewest = beginList()
    try {
      const messages = await api.fetchMessages({ channel: null, limit: 500 })
      if (get().settings?.user_tag === me && isNewest()) {
        set({ directConversations: buildDirectConversations(messages, me), missingLists: { ...get().missingLists, direct: false } })
      }
    } catch {
      // The list stays as it was until the next refresh.
      const { missingLists, directConversations, settings } = get()
      if (settings?.user_tag === me && !directConversations.length && missingLists.direct === undefined) {
        set({ missingLists: { ...missingLists, direct: true } })
      }
    }
  },

  syncDmConversations: async () => {
    await api.syncDmConversations().catch(() => undefined)
    await get().refreshDirectConversations()
  },
})
