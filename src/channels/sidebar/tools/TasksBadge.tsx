/*
 * Reads two counts from the app store and shows one of them, while tone and hint depend on whether
 * anything is overdue.
 */
import { CountPill } from '~/foundation/kit/marks/CountPill'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useAppStore } from '~/foundation/store/app-store'

/** How many tasks wait to be read, or else are late. */
export function TasksBadge() {
  const unread = useAppStore((state) => state.tasksUnreadCount)
  const overdue = useAppStore((state) => state.tasksStats.overdue)
  // With 3 unread and 2 overdue it shows 3, but in the tone of a mention; with 0 and 2 it shows 2.
  const count = unread > 0 ? unread : overdue
  if (!count) return null
  const hint = overdue > 0 ? `마감 지남 ${overdue} · 미열람 ${unread}` : `미열람 ${unread}`
  return (
    <span {...tooltip(hint)} className="flex">
      <CountPill count={count} tone={overdue > 0 ? 'mention' : 'accent'} />
    </span>
  )
}
