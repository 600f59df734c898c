import { threadInboxLimit } from '~/foundation/store/actions/thread-actions'
import { useAppStore } from '~/foundation/store/app-store'

/** The last marking. A list that was made before its end may still count as unread what was marked. */
let marking: Promise<unknown> = Promise.resolve()

export async function loadInbox(): Promise<void> {
  const before = marking
  await before
  const { threads, total_unread = 0 } = (await api.threads.inbox?.(threadInboxLimit)) ?? { threads: [] }
  if (marking !== before) return loadInbox()
  const { setThreadInbox, setThreadTotalUnread } = useAppStore.getState()
  setThreadInbox(threads)
  setThreadTotalUnread(total_unread)
}

/** Shows at once. What the server still counts afterwards, because it refused or the list was full, is shown again. */
export async function markInboxRead(): Promise<void> {
  const { threadInbox, setThreadInbox, setThreadTotalUnread, setThreadUnread } = useAppStore.getState()
  const waiting = threadInbox.filter((item) => item.unread_count > 0)
  if (waiting.length === 0) return
  setThreadInbox(threadInbox.map((item) => ({ ...item, unread_count: 0 })))
  setThreadTotalUnread(0)
  marking = Promise.allSettled(
    waiting.map(async ({ parent_id }) => {
      await api.threads.markRead?.(parent_id)
      setThreadUnread(parent_id, 0)
    }),
  )
  await loadInbox()
}
