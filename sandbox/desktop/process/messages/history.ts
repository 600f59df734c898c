import { directInboxKey } from '~/foundation/conversations/conversation-keys'
import { afterDeletion, afterEdit, type MessageChange } from '~/foundation/conversations/message-changes'
import type { HydrationResult, ReplyMeta, SendMessageRequest } from '~/platform/bridge/core'
import type { MessageRecord } from '~/platform/bridge/records'
import { listMessageRecord, toMessageRecord } from '~/platform/socket/message-record'
import { type Fields, fieldsOf, textOf, textsOf } from '../../../server/request-fields'
import type { AskServer } from '../server-requests'
import type { MessageCache } from './message-cache'

interface HistoryPage {
  /** Narrows the direct conversations to one person. */
  peer?: string
  /** A time as text; only what came before it. */
  before?: string
  limit?: number
}

export type History = ReturnType<typeof createHistory>

const usualPage = 100
const fullPage = 200
const isoTime = (ms: number) => new Date(ms).toISOString()

/** Keeps the cache in step with the server: by what that pushes, and by fetching what is missing. */
export function createHistory(cache: MessageCache, ask: AskServer, me: () => string | undefined, now: () => number) {
  /** Conversations that may have missed something while the connection was away, with the time up to which they are complete. */
  let gaps = new Map<string, number>()
  /** When the connection was first lost: the gap of a conversation of which nothing was cached begins there. */
  let firstLoss: number | undefined
  /** Conversations that have been fetched since the last loss. */
  let caughtUp = new Set<string>()

  const seenByMe = (message: MessageRecord): MessageRecord => ({ ...message, read: message.read || message.sender?.id === me() })

  async function readList(path: string, field: string): Promise<MessageRecord[]> {
    const { [field]: list } = await ask('GET', path)
    return (Array.isArray(list) ? list : []).flatMap((raw) => listMessageRecord(raw) ?? []).map(seenByMe)
  }

  function readPage(key: string, { limit = usualPage, ...range }: HistoryPage): Promise<MessageRecord[]> {
    const path = key === directInboxKey ? '/messages/inbox' : `/channels/${encodeURIComponent(key)}/messages`
    const query = Object.entries({ ...range, limit: String(limit) }).filter(([, value]) => value)
    return readList(`${path}?${new URLSearchParams(query)}`, 'messages')
  }

  /** Brings part of a channel, or of the direct conversations, into the cache. */
  async function fetchPage(key: string, range: HistoryPage): Promise<HydrationResult> {
    const page = await readPage(key, range)
    const oldest = Math.min(...page.map((message) => message.received_at))
    return {
      ...cache.keep(page),
      total_fetched: page.length,
      has_more: page.length === (range.limit ?? usualPage),
      oldest_at: page.length ? isoTime(oldest) : null,
    }
  }

  /** Fetches a message again after something about it, or about the card it carries, has changed. */
  async function refresh({ notification_id: id, card_id: card }: Fields): Promise<void> {
    const holdsCard = (message: MessageRecord) => fieldsOf(message.payload?.mail_card).card_id === card
    const message = card ? cache.find(holdsCard)[0] : cache.get(String(id))
    if (message) await fetchPage(message.channel_slug ?? directInboxKey, { before: isoTime(message.received_at + 1), limit: 1 })
  }

  function markRead({ notification_id, notification_ids, channel }: Fields): void {
    const ids = new Set([...textsOf(notification_ids), textOf(notification_id)])
    const isNamed = (message: MessageRecord) => ids.has(message.id)
    const isOfChannel = (message: MessageRecord) => message.channel_slug === (channel ?? null)
    cache.markRead(notification_ids || notification_id ? isNamed : isOfChannel)
  }

  function change({ notification_id }: Fields, changed: MessageChange): void {
    const message = cache.get(String(notification_id))
    if (message) cache.keep([changed(message)])
  }

  return {
    fetchPage,

    /** To be told of every frame before the windows are, so that they find in the cache what they hear of. */
    hear(frame: Fields): void {
      if (frame.type === 'notification') {
        const message = toMessageRecord(frame.notification)
        if (message && !message.reply_to_id) cache.keep([seenByMe(message)])
      } else if (frame.type === 'message.read') markRead(frame)
      else if (frame.type === 'message.deleted') change(frame, (message) => afterDeletion(message, String(frame.deleted_at)))
      else if (frame.type === 'message.edited') change(frame, (message) => afterEdit(message, String(frame.body), String(frame.edited_at)))
      else void refresh(frame).catch(() => undefined)
    },

    connectionLost(): void {
      // A gap that is still open ends where it began.
      gaps = new Map([...cache.newestTimes(), ...gaps])
      firstLoss ??= now()
      caughtUp = new Set()
    },

    /** Fetches what the conversation has missed. Without a connection the gap stays for later. */
    async close(key: string): Promise<void> {
      const complete = gaps.get(key) ?? firstLoss
      const sinceThisLoss = caughtUp
      if (complete === undefined || caughtUp.has(key)) return
      let page = await fetchPage(key, { limit: fullPage })
      while (page.has_more && page.oldest_at && Date.parse(page.oldest_at) > complete) {
        page = await fetchPage(key, { before: page.oldest_at, limit: fullPage })
      }
      if (caughtUp !== sinceThisLoss) return
      gaps.delete(key)
      caughtUp.add(key)
    },

    /** Whether the server has got a message of this user's since then. */
    async hasMine({ channel, to = [], body, reply_to_id: parent }: SendMessageRequest, since: number): Promise<boolean> {
      const newest = await (parent ? readList(`/messages/${parent}/replies`, 'replies') : readPage(channel ?? directInboxKey, {}))
      const isForThem = ({ target_users }: MessageRecord) => to.every((tag) => target_users?.includes(tag))
      return newest.some(
        (message) =>
          message.sender?.id === me() && message.body === body && message.received_at >= since && (channel || parent || isForThem(message)),
      )
    },

    clear(): void {
      gaps.clear()
      firstLoss = undefined
      cache.clear()
    },

    /** Adds nothing to the cache: whoever opens a channel waits to hear what was new in it. */
    async replyCounts(slug: string): Promise<ReplyMeta[]> {
      const page = await readPage(slug, {})
      return page
        .filter((message) => message.reply_count)
        .map(({ id, reply_count = 0, last_reply_at = null, last_reply_by = null }) => ({ id, reply_count, last_reply_at, last_reply_by }))
    },
  }
}
