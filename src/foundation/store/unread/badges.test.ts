import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import type { MailFolder } from '~/platform/bridge/tool-records/mail'
import { useAppStore } from '../app-store'

const store = useAppStore.getState

beforeEach(async () => {
  vi.useFakeTimers()
  localStorage.clear()
  useAppStore.setState(useAppStore.getInitialState())
  standInApi({ getSettings: async () => ({ user_tag: 'jiwoo' }) })
  store().setSettings(await api.getSettings())
})
afterEach(() => void vi.useRealTimers())

it('asks for the notification badge at most once in 1200 ms, and not too seldom', async () => {
  const asked: number[] = []
  const start = Date.now()
  standInApi({
    fetchNotificationFeedUnread: async () => {
      asked.push(Date.now() - start)
      return { unread: asked.length + 0.5 }
    },
  })
  for (const pause of [0, 300, 600, 2000]) {
    await vi.advanceTimersByTimeAsync(pause)
    store().refreshNotificationFeedUnread()
  }
  await vi.advanceTimersByTimeAsync(5000)
  expect(asked).toEqual([0, 1200, 2900])
  expect(store().notificationFeedUnread).toBe(3)
})

it('counts the tasks changed since I opened them', async () => {
  localStorage.setItem('parlora.tasks.lastRead', JSON.stringify({ read: '2026-03-05T10:00:00Z', changed: '2026-03-05T08:00:00Z' }))
  const updated_at = '2026-03-05T09:00:00Z'
  const tasks = ['read', 'changed', 'new'].map((id) => ({ id, updated_at, status: 'todo' as const }))
  // What the list can't show can't be opened, and would be counted for ever.
  const list = vi.fn(async () => ({ tasks: [...tasks, { id: 'unreadable' }] }))
  standInApi({ tasks: { list } })
  await store().refreshTasksUnreadCount()
  expect(store().tasksUnreadCount).toBe(2)
})

it('counts the mail of every inbox it can reach', async () => {
  const folders: Record<string, Partial<MailFolder>[]> = {
    work: [
      { path: 'INBOX', unseen: 3 },
      { path: 'Archive', unseen: 50 },
    ],
    home: [{ path: '받은편지함', specialUse: '\\Inbox', unseen: 2 }, { path: 'INBOX' }],
  }
  standInApi({
    mail: {
      accounts: { list: async () => [{ id: 'work' }, { id: 'broken' }, { id: 'home' }, { id: 'work', state: 'authError' }] },
      folders: async (id: string) => folders[id] ?? Promise.reject(new Error('연결 없음')),
    },
  })
  await store().refreshMailUnreadCount()
  expect(store().mailUnreadCount).toBe(5)
})

it('marks all it can read and then tells the first failure', async () => {
  const done: string[] = []
  const note = (what: string) => () => void done.push(what)
  standInApi({
    threads: {
      inbox: async () => ({
        threads: [
          { parent_id: 'a', unread_count: 1 },
          { parent_id: 'b', unread_count: 2 },
          { parent_id: 'c', unread_count: 0 },
        ],
      }),
      markRead: async (id: string) => (id === 'a' ? Promise.reject('권한이 없습니다') : note(`read ${id}`)()),
      unreadSummary: async () => ({ total_unread: 1 }),
    },
    fetchNotificationFeedUnread: async () => ({ unread: 7 }),
    dismissAllToasts: note('dismiss'),
    notifyNotificationsRead: note('tell'),
  })
  await expect(store().markAllNotificationsRead()).rejects.toEqual(new Error('권한이 없습니다'))
  expect(done).toEqual(['read b', 'dismiss', 'tell'])
  expect(store()).toMatchObject({ threadTotalUnread: 1, notificationFeedUnread: 7, threadUnreadByParent: { a: 0, b: 0, c: 0 } })

  api.threads.markRead = async () => ({ unread_count: 0 })
  await expect(store().markAllNotificationsRead()).rejects.toThrow('이 버전에서는 알림 읽음 처리를 지원하지 않습니다')
})
