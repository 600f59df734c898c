/*
 * Answers the window's message calls from the local cache, and uses `history` to bring that cache
 * up to date. Messages to send wait in the outbox until a flush. Direct messages have no channel
 * slug, so their history goes under `directInboxKey`.
 */
import { conversationKeyOf, directInboxKey } from '~/foundation/conversations/conversation-keys'
import type { CoreBridge, SendMessageRequest, SendMessageResult } from '~/platform/bridge/core'
import type { Desktop } from '../../process/desktop'

type FromCache = Pick<
  CoreBridge,
  | 'fetchMessages'
  | 'searchMessages'
  | 'hydrateInbox'
  | 'hydrateChannelHistory'
  | 'syncDmConversations'
  | 'syncChannelReplyMeta'
  | 'outboxCount'
  | 'outboxFlush'
>

/** What this installation knows of conversations without asking the server, and how it learns the rest. */
export function members({ cache, history, outbox, keychain, isConnected }: Desktop) {
  const answered: FromCache = {
    fetchMessages: async (query) => {
      // Whatever can't be fetched is shown as it was.
      if (isConnected()) await history.close(query.channel || directInboxKey).catch(() => undefined)
      return cache.select(query)
    },
    searchMessages: async ({ query, channel, limit = 50 }) => {
      // Matching ignores case and looks in body and title; a null text doesn't match. A blank
      // query becomes '' and so matches every message that has either text. The limit cuts the
      // matches, not the messages searched.
      const wanted = query.trim().toLowerCase()
      const isFound = (text: string | null) => text?.toLowerCase().includes(wanted)
      return cache
        .find(({ body, title, channel_slug }) => (!channel || channel_slug === channel) && Boolean(isFound(body) || isFound(title)))
        .slice(0, limit)
    },
    hydrateInbox: (page) => history.fetchPage(directInboxKey, page),
    hydrateChannelHistory: (slug, page) => history.fetchPage(slug, page),
    // `inserted` counts this fetch of up to 500, while `conversations` counts the distinct keys
    // among all direct messages in the cache.
    syncDmConversations: async () => {
      const { inserted } = await history.fetchPage(directInboxKey, { limit: 500 })
      const me = keychain.session()?.me
      const direct = cache.find((message) => !message.channel_slug)
      return { inserted, conversations: new Set(direct.map((message) => conversationKeyOf(message, me))).size }
    },
    syncChannelReplyMeta: (slug) => history.replyCounts(slug),
    outboxCount: async () => outbox.count(),
    outboxFlush: async () => ({ flushed: await outbox.flush() }),
  }
  return {
    ...answered,
    countMessages: cache.count,
    // An id marks one message and a slug marks its channel. `channel: null` means all direct
    // messages, but only without an id: `{ channel: null, id: 'a' }` marks just 'a'. With neither
    // given, nothing changes.
    noteRead({ channel, id }: { channel?: string | null; id?: string }): void {
      if (id) cache.markRead((message) => message.id === id)
      if (channel || (channel === null && !id)) cache.markRead((message) => message.channel_slug === channel)
    },
    queueMessage(request: SendMessageRequest): SendMessageResult {
      const count = outbox.add(request)
      // The window had not yet heard that the connection is back.
      if (isConnected()) void outbox.flush()
      return { queued: true, queued_count: count }
    },
  }
}
