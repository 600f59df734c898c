import { createArrivalGuard } from '~/foundation/async/stale-guard'
import { hostPart } from '~/platform/bridge/host-part'
import { listOf } from '~/platform/bridge/json-fields'
import { readTask } from '~/platform/bridge/tool-records/tasks'
import { threadInboxLimit } from '../actions/thread-actions'
import type { BadgeActions, Slice } from '../state'
import { hasNews, taskReadMarks } from './task-read-marks'

const feedIntervalMs = 1200

const wholeCount = (count: number) => Math.max(0, Math.trunc(count))

async function countInboxMail(): Promise<number> {
  const mail = hostPart('mail')
  const accounts = await mail.accounts.list()
  let unseen = 0
  for (const account of accounts) {
    if (account.state === 'authError') continue
    const folders = await mail.folders(account.id).catch(() => [])
    for (const folder of folders) if (folder.path === 'INBOX' || folder.specialUse === '\\Inbox') unseen += folder.unseen ?? 0
  }
  return unseen
}

export const badgeActions: Slice<BadgeActions> = (set, get) => {
  let lastFeedFetch = Number.NEGATIVE_INFINITY
  let feedTimer: ReturnType<typeof setTimeout> | undefined
  // Each is counted again after every change, also while an earlier count is still on its way.
  const beginFeedCount = createArrivalGuard()
  const beginTaskCount = createArrivalGuard()
  const beginMailCount = createArrivalGuard()

  const loadFeedUnread = async () => {
    const isNewest = beginFeedCount()
    const answer = await api.fetchNotificationFeedUnread?.()
    if (answer && isNewest()) get().setNotificationFeedUnread(answer.unread)
  }

  const fetchFeedNow = () => {
    feedTimer = undefined
    lastFeedFetch = performance.now()
    loadFeedUnread().catch(() => undefined)
  }

  /** Marks every unread followed thread read and returns what failed. */
  const markThreadsRead = async (): Promise<unknown[]> => {
    const { inbox, markRead } = api.threads
    if (!inbox || !markRead) return []
    const { threads } = await inbox(threadInboxLimit)
    const results = await Promise.allSettled(
      threads.filter((thread) => thread.unread_count > 0).map((thread) => markRead(thread.parent_id)),
    )
    get().setThreadInbox(threads.map((thread) => ({ ...thread, unread_count: 0 })))
    return results.flatMap((result) => (result.status === 'rejected' ? [result.reason] : []))
  }

  const markFeedRead = async (): Promise<unknown[]> => {
    if (!api.markNotificationFeedRead) throw new Error('이 버전에서는 알림 읽음 처리를 지원하지 않습니다')
    await api.markNotificationFeedRead()
    return []
  }

  return {
    setTasksStats: (stats) => set({ tasksStats: stats }),

    refreshTasksUnreadCount: async () => {
      const me = get().settings?.user_tag
      if (!me) return
      const isNewest = beginTaskCount()
      try {
        const { tasks } = await api.tasks.list({ assignee_tag: me, statuses: 'todo,in_progress', limit: 500, scope: 'all' })
        if (!isNewest()) return
        const marks = taskReadMarks()
        set({ tasksUnreadCount: listOf(readTask)(tasks).filter((task) => hasNews(task, marks)).length })
      } catch (failure) {
        console.error('Failed to refresh tasks unread count:', failure)
      }
    },

    setMailUnreadCount: (count) => set({ mailUnreadCount: wholeCount(count) }),

    refreshMailUnreadCount: async () => {
      const isNewest = beginMailCount()
      try {
        const count = await countInboxMail()
        if (isNewest()) get().setMailUnreadCount(count)
      } catch {
        // The badge keeps its number.
      }
    },

    refreshCalendarTodayCount: async () => {
      const start = new Date()
      start.setHours(0, 0, 0, 0)
      const end = new Date()
      end.setHours(23, 59, 59, 999)
      try {
        const events = await api.calendar.listEvents({ start: start.toISOString(), end: end.toISOString() })
        set({ calendarTodayCount: Array.isArray(events) ? events.length : 0 })
      } catch {
        // The badge keeps its number.
      }
    },

    setNotificationFeedUnread: (count) => set({ notificationFeedUnread: wholeCount(count) }),

    refreshNotificationFeedUnread: () => {
      if (!api.fetchNotificationFeedUnread || feedTimer) return
      const wait = lastFeedFetch + feedIntervalMs - performance.now()
      if (wait <= 0) fetchFeedNow()
      else feedTimer = setTimeout(fetchFeedNow, wait)
    },

    reconcileNotificationBadges: async () => {
      const loadThreadTotal = async () => {
        const answer = await api.threads.unreadSummary?.()
        if (answer) get().setThreadTotalUnread(wholeCount(answer.total_unread))
      }
      await Promise.allSettled([loadFeedUnread(), loadThreadTotal()])
    },

    markAllNotificationsRead: async () => {
      const results = await Promise.allSettled([markThreadsRead(), markFeedRead()])
      const failures = results.flatMap((result) => (result.status === 'rejected' ? [result.reason] : result.value))
      api.dismissAllToasts?.()
      await get().reconcileNotificationBadges()
      api.notifyNotificationsRead?.()
      if (!failures.length) return
      const [first] = failures
      throw first instanceof Error ? first : new Error(String(first))
    },
  }
}
