/*
 * Offers threads in full and chosen parts of tasks, calendar and mail over the REST API. Thread
 * and task calls return the helper's promise as it is, while calendar and mail lists pass through
 * pickList, which takes the named list out of the answer. onNewMail sends no request but listens
 * to a local event. The Pick types state which methods each object has.
 */
import type { CalendarBridge, CalendarEvent } from '~/platform/bridge/namespaces/calendar'
import type { MailAccount, MailBridge, MailFolder } from '~/platform/bridge/namespaces/mail'
import type { ThreadsBridge } from '~/platform/bridge/namespaces/threads'
import type { TasksBridge } from '~/platform/bridge/namespaces/work'
import { apiFetch, restGet, restPost, withClientTokenQuery } from '~/platform/rest'
import { pickList } from './answers'
import { localEvent } from './events'

/**
 * Encodes the id but appends `rest` as it is, so that must be a literal starting with a slash:
 * ('a/b', '/follow') gives /api/v1/threads/a%2Fb/follow.
 */
const threadPath = (parentId: string, rest: string) => `/api/v1/threads/${encodeURIComponent(parentId)}${rest}`

export const threads: ThreadsBridge = {
  replies: (parentId, { before, limit = 50 } = {}) =>
    restGet(`/api/v1/messages/${encodeURIComponent(parentId)}/replies`, { before, limit }),
  inbox: (limit = 100) => restGet('/api/v1/threads/me', { limit }),
  unreadSummary: () => restGet('/api/v1/threads/me/unread-summary'),
  // An absent or empty reply id leaves the field out instead of sending it blank.
  markRead: (parentId, upToReplyId) => restPost(threadPath(parentId, '/mark-read'), upToReplyId ? { up_to_reply_id: upToReplyId } : {}),
  follow: (parentId) => restPost(threadPath(parentId, '/follow')),
  unfollow: (parentId) => restPost(threadPath(parentId, '/unfollow')),
  mute: (parentId) => restPost(threadPath(parentId, '/mute')),
  unmute: (parentId) => restPost(threadPath(parentId, '/unmute')),
  aiReply: (parentId, request = {}) => apiFetch(threadPath(parentId, '/ai-reply'), { method: 'POST', body: request, timeoutMs: 190_000 }),
}

export const tasks: Pick<TasksBridge, 'list' | 'stats'> = {
  list: (filter) => restGet('/api/v1/tasks', { ...filter }),
  stats: () => restGet('/api/v1/tasks/stats'),
}

export const calendar: Pick<CalendarBridge, 'listEvents'> = {
  // Picks three named fields from the query, so others given by the caller are not sent; the token
  // is added to the query.
  listEvents: async ({ start, end, calendar_ids }) =>
    pickList<CalendarEvent>(await restGet('/api/v1/calendar/events', withClientTokenQuery({ start, end, calendar_ids })), 'events'),
}

export const mail: { accounts: Pick<MailBridge['accounts'], 'list'> } & Pick<MailBridge, 'folders' | 'onNewMail'> = {
  accounts: {
    list: async () => pickList<MailAccount>(await restGet('/api/v1/mail/accounts'), 'accounts'),
  },
  // The account id is encoded because it stands in the middle of the path, where a slash would
  // split it.
  folders: async (accountId) =>
    pickList<MailFolder>(await restGet(`/api/v1/mail/accounts/${encodeURIComponent(accountId)}/folders`), 'folders'),
  onNewMail: localEvent('mail:new'),
}
