/*
 * Translates the message calls of the bridge into REST requests and the answers into message
 * records or small results with defaults. Lists of messages pass through toMessages, whichever
 * address they came from. Nothing is remembered between calls, so paging depends on the times the
 * caller passes in. A failed request rejects the call, except in markRead and fetchDmReadState,
 * which settle with a plain result.
 */
import type { CoreBridge, MessageQuery } from '~/platform/bridge/core'
import { serverBaseUrl } from '~/platform/bridge/host'
import type { MessageRecord } from '~/platform/bridge/records'
import { type Query, restDelete, restGet, restPatch, restPost, restPut, withClientToken } from '~/platform/rest'
import { toBase64Url } from '~/platform/session/base64url'
import { listMessageRecord } from '~/platform/socket/message-record'
import { pickField, pickList } from '../answers'
import { apiPath } from '../api-path'

/**
 * Throws a RangeError for NaN or a time beyond the range of Date, so callers must pass finite
 * milliseconds.
 */
const isoTime = (ms: number) => new Date(ms).toISOString()

/**
 * An entry that yields no record is dropped, so the result can be shorter than the page the server
 * sent.
 */
function toMessages(answer: unknown, field = 'messages'): MessageRecord[] {
  return pickList(answer, field).flatMap((raw) => listMessageRecord(raw) ?? [])
}

/**
 * The order of the checks decides when several fields are set: thread, then id or unreadOnly, then
 * around, before and after. A thread with an id is therefore still fetched, while an id alone
 * gives an empty list without a request.
 */
async function fetchMessages(query: MessageQuery): Promise<MessageRecord[]> {
  const { channel, threadOf, limit = 200, aroundMs, beforeMs, afterMs } = query
  if (threadOf) return toMessages(await restGet(apiPath`/messages/${threadOf}/replies`, { limit }), 'replies')
  // Only a host with a cache of its own can look these up.
  if (query.id || query.unreadOnly) return []

  // An empty or null channel reads the inbox, narrowed to dmPeer if there is one; an undefined
  // peer is left out of the address.
  const page = async (part: Query) =>
    channel
      ? toMessages(await restGet(apiPath`/channels/${channel}/messages`, part))
      : toMessages(await restGet('/api/v1/messages/inbox', { peer: query.dmPeer, ...part }))

  if (aroundMs !== undefined) {
    // The bound of the earlier page lies one millisecond past the moment, so a message of exactly
    // that time falls before it. Rounding up here and down there keeps the sum at the limit: 5
    // gives 3 and 2, 1 gives 1 and 0.
    const [before, after] = await Promise.all([
      page({ before: isoTime(aroundMs + 1), limit: Math.ceil(limit / 2) }),
      page({ after: isoTime(aroundMs), limit: Math.floor(limit / 2) }),
    ])
    // A message of exactly that moment can be on both pages; the copy in the earlier page is kept.
    // Putting the later page first keeps the newest on top, provided each page comes newest first.
    const known = new Set(before.map((message) => message.id))
    return [...after.filter((message) => !known.has(message.id)), ...before]
  }
  // Compared with undefined because 0 is a valid time.
  if (beforeMs !== undefined) return page({ before: isoTime(beforeMs), limit })
  if (afterMs !== undefined) return page({ after: isoTime(afterMs), limit })
  return page({ limit })
}

/** What fails here stays unread; the next opening of the conversation tries again. */
async function markRead({ channel, id }: { channel?: string | null; id?: string }): Promise<{ ok: boolean }> {
  // Turns a failure into undefined, so a failed channel update does not stop the message from
  // being marked afterwards.
  const attempt = (request: Promise<unknown>) => request.catch(() => undefined)
  if (channel) {
    await attempt(restPatch(apiPath`/channels/${channel}/subscribe`, withClientToken({ last_read_at: new Date().toISOString() })))
  }
  // Only an explicit null stands for the messages without a channel. With channel undefined and no
  // id, nothing is sent.
  if (id) await attempt(restPost('/api/v1/messages/mark-read', withClientToken({ notification_id: id })))
  else if (channel === null) await attempt(restPost('/api/v1/messages/mark-read', withClientToken({ channel: null })))
  return { ok: true }
}

interface Handoff {
  channel: string
  message_id: string
  token: string
  exp: unknown
  ttl_seconds: number
}

/** A text that hands one message to an outside work assistant; its token works once. */
async function mintBacklogTaskKey(slug: string, messageId: string) {
  const request = withClientToken({ channel: slug, message_id: messageId })
  const { channel, message_id, token, exp, ttl_seconds } = await restPost<Handoff>('/api/v1/backlog/handoff', request)
  // Built from what the server answered, not from the arguments, and with the server's base
  // address so that the reader knows where to redeem the token.
  const task = JSON.stringify({ v: 1, s: serverBaseUrl, c: channel, m: message_id, t: token, exp })
  // Goes through UTF-8 bytes because a channel name may hold letters beyond Latin-1.
  return { task_key: `tbk1.${toBase64Url(new TextEncoder().encode(task))}`, exp, ttl_seconds }
}

export const messageMembers = {
  fetchMessages,
  // The request goes as it is: the card of a special message type stands beside the other fields.
  sendMessage: (request) => restPost('/api/v1/messages', request),
  deleteMessage: (id) => restDelete(apiPath`/messages/${id}`),
  editMessage: (id, text) => restPatch(apiPath`/messages/${id}`, withClientToken({ body: text })),
  fetchMessageRevisions: (id) => restGet(apiPath`/messages/${id}/revisions`),
  pinMessage: (id) => restPost(apiPath`/messages/${id}/pin`),
  unpinMessage: (id) => restDelete(apiPath`/messages/${id}/pin`),
  fetchPinnedMessages: async (conversationKey) => ({
    messages: toMessages(await restGet(apiPath`/channels/${conversationKey}/pinned`)),
  }),
  reactToMessage: (id, emoji) => restPost(apiPath`/messages/${id}/react`, withClientToken({ emoji })),
  markRead,
  saveAttachmentAnnotations: ({ notification_id, attachment_index, annotations }) =>
    restPut(apiPath`/messages/${notification_id}/attachments/${attachment_index}/annotations`, withClientToken({ annotations })),
  fetchThreadReadState: (parentId) => restGet(apiPath`/threads/${parentId}/read-state`),
  // A failure looks like a conversation without a read time, whereas the thread call above
  // rejects.
  fetchDmReadState: (peerTag) =>
    restGet<{ last_read_at?: string | null }>('/api/v1/messages/dm-read-state', { peer: peerTag }).catch(() => ({})),
  mintBacklogTaskKey,
} satisfies Partial<CoreBridge>

/**
 * Every field may be absent from an answer; the members below fill in the defaults.
 */
interface FeedState {
  has_more?: boolean
  oldest_at?: string | null
  last_read_at?: string | null
  unread?: number
}

/** The notification page: everything that was meant for the user, newest first. */
export const feedMembers = {
  fetchNotificationFeed: async ({ before, limit = 30 } = {}) => {
    const answer = await restGet<FeedState>('/api/v1/messages/feed', { before, limit })
    return {
      messages: toMessages(answer),
      has_more: answer.has_more ?? false,
      oldest_at: answer.oldest_at ?? null,
      last_read_at: answer.last_read_at ?? null,
      unread: answer.unread ?? 0,
    }
  },
  fetchNotificationFeedUnread: async () => {
    const answer = await restGet<FeedState>('/api/v1/messages/feed/unread')
    return { unread: answer.unread ?? 0, last_read_at: answer.last_read_at ?? null }
  },
  markNotificationFeedRead: async (upTo) => {
    // A missing or non-text time becomes null. An undefined upTo disappears from the JSON, so the
    // server then gets an empty object.
    const lastRead = pickField(await restPost('/api/v1/messages/feed/read', { up_to: upTo }), 'last_read_at')
    return { last_read_at: typeof lastRead === 'string' ? lastRead : null }
  },
} satisfies Partial<CoreBridge>
