import { directInboxKey, dmKey, isInConversation } from '~/foundation/conversations/conversation-keys'
import type { MessageQuery } from '~/platform/bridge/core'
import type { MessageRecord } from '~/platform/bridge/records'
import { mentions } from '../../../server/world/reading'

export interface ChannelCounts {
  unread: Record<string, number>
  total: Record<string, number>
  mention: Record<string, number>
  /** Epoch milliseconds. */
  activity: Record<string, number>
}

export type MessageCache = ReturnType<typeof createMessageCache>

/** Conversations as far as this installation knows them, without the replies in threads. */
export function createMessageCache(me: () => string | undefined) {
  const cached = new Map<string, MessageRecord>()

  const newestFirst = (isWanted: (message: MessageRecord) => boolean) =>
    [...cached.values()].filter(isWanted).sort((one, other) => other.received_at - one.received_at)

  return {
    get: (id: string) => cached.get(id),
    clear: () => cached.clear(),

    /** Keeps messages of the history. Tells how many are new here and how many were known otherwise. */
    keep(messages: MessageRecord[]): { inserted: number; updated: number } {
      const known = messages.filter((message) => cached.has(message.id))
      const changed = known.filter((message) => JSON.stringify(message) !== JSON.stringify(cached.get(message.id)))
      for (const message of messages) cached.set(message.id, message)
      return { inserted: messages.length - known.length, updated: changed.length }
    },

    markRead(isRead: (message: MessageRecord) => boolean): void {
      for (const [id, message] of cached) if (!message.read && isRead(message)) cached.set(id, { ...message, read: true })
    },

    find: newestFirst,

    /** The newest message of each channel, and of all direct conversations together. */
    newestTimes(): Map<string, number> {
      const times = new Map<string, number>()
      for (const message of cached.values()) {
        const key = message.channel_slug ?? directInboxKey
        times.set(key, Math.max(times.get(key) ?? 0, message.received_at))
      }
      return times
    },

    select({
      id,
      channel,
      dmPeer,
      selfTag,
      unreadOnly,
      ascending,
      limit = 200,
      aroundMs,
      beforeMs,
      afterMs,
    }: MessageQuery): MessageRecord[] {
      if (id) return [cached.get(id) ?? []].flat()
      const key = channel || (dmPeer ? dmKey(dmPeer) : directInboxKey)
      const messages = newestFirst((message) => isInConversation(key, message, selfTag ?? me()) && !(unreadOnly && message.read))
      const upTo = (time: number, most: number) => messages.filter((message) => message.received_at <= time).slice(0, most)
      const after = (time: number, most: number) => {
        const later = messages.filter((message) => message.received_at > time)
        return later.slice(Math.max(later.length - most, 0))
      }
      if (aroundMs !== undefined) return [...after(aroundMs, Math.floor(limit / 2)), ...upTo(aroundMs, Math.ceil(limit / 2))]
      if (beforeMs !== undefined) return upTo(beforeMs - 1, limit)
      if (afterMs !== undefined) return after(afterMs, limit)
      return ascending ? messages.toReversed().slice(0, limit) : messages.slice(0, limit)
    },

    /**
     * The counts of the channels a window has opened, and of the others what came after the channel list that has told the
     * window about the rest: `listed` has the last activity of each channel there.
     */
    count(listed: Record<string, number>, opened: string[]): ChannelCounts {
      const counts: ChannelCounts = { unread: {}, total: {}, mention: {}, activity: {} }
      const add = (numbers: Record<string, number>, slug: string) => {
        numbers[slug] = (numbers[slug] ?? 0) + 1
      }
      for (const message of cached.values()) {
        const slug = message.channel_slug
        if (!slug || message.deleted_at) continue
        counts.activity[slug] = Math.max(counts.activity[slug] ?? 0, message.received_at)
        if (message.received_at <= (listed[slug] ?? Number.POSITIVE_INFINITY) && !opened.includes(slug)) continue
        add(counts.total, slug)
        if (message.read) continue
        add(counts.unread, slug)
        if (mentions(message, me() ?? '')) add(counts.mention, slug)
      }
      return counts
    },
  }
}
