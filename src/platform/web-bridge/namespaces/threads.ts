import type { ThreadsBridge } from '~/platform/bridge/namespaces/threads'
import { apiFetch, restGet, restPost } from '~/platform/rest'

const threadPath = (parentId: string, rest: string) => `/api/v1/threads/${encodeURIComponent(parentId)}${rest}`

export const threads: ThreadsBridge = {
  replies: (parentId, { before, limit = 50 } = {}) =>
    restGet(`/api/v1/messages/${encodeURIComponent(parentId)}/replies`, { before, limit }),
  inbox: (limit = 100) => restGet('/api/v1/threads/me', { limit }),
  unreadSummary: () => restGet('/api/v1/threads/me/unread-summary'),
  markRead: (parentId, upToReplyId) => restPost(threadPath(parentId, '/mark-read'), upToReplyId ? { up_to_reply_id: upToReplyId } : {}),
  follow: (parentId) => restPost(threadPath(parentId, '/follow')),
  unfollow: (parentId) => restPost(threadPath(parentId, '/unfollow')),
  mute: (parentId) => restPost(threadPath(parentId, '/mute')),
  unmute: (parentId) => restPost(threadPath(parentId, '/unmute')),
  aiReply: (parentId, request = {}) => apiFetch(threadPath(parentId, '/ai-reply'), { method: 'POST', body: request, timeoutMs: 190_000 }),
}
