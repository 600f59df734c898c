/*
 * Maps reading, following, muting and answering threads onto REST requests, with parent ids
 * encoded by apiPath.
 */
import type { ThreadsBridge } from '~/platform/bridge/namespaces/threads'
import { apiFetch, restGet, restPost } from '~/platform/rest'
import { apiPath } from '../api-path'

export const threads: ThreadsBridge = {
  // The default {} lets callers leave out the options; `before` is then undefined and does not
  // appear in the query, which reads ?limit=50.
  replies: (parentId, { before, limit = 50 } = {}) => restGet(apiPath`/messages/${parentId}/replies`, { before, limit }),
  inbox: (limit = 100) => restGet('/api/v1/threads/me', { limit }),
  unreadSummary: () => restGet('/api/v1/threads/me/unread-summary'),
  // Without a reply id the body is {}; an empty id is treated the same, as the check is for
  // truthiness.
  markRead: (parentId, upToReplyId) =>
    restPost(apiPath`/threads/${parentId}/mark-read`, upToReplyId ? { up_to_reply_id: upToReplyId } : {}),
  follow: (parentId) => restPost(apiPath`/threads/${parentId}/follow`),
  unfollow: (parentId) => restPost(apiPath`/threads/${parentId}/unfollow`),
  mute: (parentId) => restPost(apiPath`/threads/${parentId}/mute`),
  unmute: (parentId) => restPost(apiPath`/threads/${parentId}/unmute`),
  // Goes through apiFetch to set its own limit of 190 seconds.
  aiReply: (parentId, request = {}) =>
    apiFetch(apiPath`/threads/${parentId}/ai-reply`, { method: 'POST', body: request, timeoutMs: 190_000 }),
}
