import { type Conversation, conversationQuery } from '~/messaging/conversation/conversation'
import type { HydrationResult, MessageQuery } from '~/platform/bridge/core'
import type { MessageRecord } from '~/platform/bridge/records'
import { messagePageSize } from './message-window'
import { fetchNewest } from './opening'

const firstHydrationSize = { direct: 100, channel: 50 }
const olderHydrationSize = 100

/** Has a host with a cache of its own fill it from the server, from a time back or from the newest message. */
async function hydrate({ slug, peer }: Conversation, options: { before?: string; limit: number }): Promise<HydrationResult> {
  return slug === null ? api.hydrateInbox({ peer: peer ?? undefined, ...options }) : api.hydrateChannelHistory(slug, options)
}

/** Resolves to true when the host's cache has gained something to show. */
export async function hydrateLatest(conversation: Conversation): Promise<boolean> {
  const limit = conversation.slug === null ? firstHydrationSize.direct : firstHydrationSize.channel
  const { inserted, updated } = await hydrate(conversation, { limit })
  return inserted > 0 || updated > 0
}

/** The page after a time, the newest time known with it, and whether the conversation goes on below. */
export async function readNewerPage(base: MessageQuery, time: number) {
  const page = await api.fetchMessages({ ...base, afterMs: time, limit: messagePageSize })
  const maxTs = Math.max(time, ...page.map((message) => message.received_at))
  const newest = page.length < messagePageSize ? undefined : await fetchNewest(base)
  return { page, maxTs, hasMoreDown: newest !== undefined && newest.received_at > maxTs }
}

interface OlderPage {
  page: MessageRecord[]
  hasMore: boolean
}

/** The page before a time; without a time only the host's cache grows. Rejects when nothing could be read at all. */
export async function readOlderPage(conversation: Conversation, me: string | undefined, time: number | null): Promise<OlderPage> {
  const read = async () =>
    time === null ? [] : api.fetchMessages({ ...conversationQuery(conversation, me), beforeMs: time, limit: messagePageSize })
  const page = await read()
  if (page.length >= messagePageSize) return { page, hasMore: true }
  try {
    const before = time === null ? undefined : new Date(time).toISOString()
    const history = await hydrate(conversation, { before, limit: olderHydrationSize })
    const filled = history.inserted > 0 ? await read() : page
    // The host may have taken in the last of the server's messages, and more of them than one page holds.
    return { page: filled, hasMore: history.has_more || filled.length >= messagePageSize }
  } catch (failure) {
    // Where the cache ends is not known to be the beginning: the next page asks again.
    if (page.length) return { page, hasMore: true }
    console.error('[chat] hydrate older failed', failure instanceof Error ? failure.message : failure)
    throw failure
  }
}
