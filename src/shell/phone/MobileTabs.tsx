import { CalendarDays, ClipboardList, Hash, MessageSquareText } from 'lucide-react'
import { useNewsTotal } from '~/channels/sidebar/news'
import { useAppStore } from '~/foundation/store/app-store'
import { MobileTabBar } from './MobileTabBar'

const views = [
  { key: 'threads', label: '스레드', icon: <MessageSquareText />, view: 'thread-inbox' },
  { key: 'calendar', label: '캘린더', icon: <CalendarDays />, view: 'calendar' },
  { key: 'status-board', label: '오늘의 업무', icon: <ClipboardList />, view: 'status-board' },
] as const

/** The tabs of the narrow layout: the channel list with all that is unread, and the views beside it. */
export function MobileTabs({ onShowList }: { onShowList(): void }) {
  const view = useAppStore((state) => state.view)
  const unread = useNewsTotal()
  // Guests may not see the company's work.
  const isGuest = useAppStore((state) => state.settings?.user_kind === 'external')
  const isList = view === 'channel' || view === 'browse'
  const items = [
    { key: 'chat', label: '채널', icon: <Hash />, active: isList, onClick: onShowList, badge: unread },
    ...views
      .filter(({ key }) => !isGuest || key !== 'status-board')
      .map((tab) => ({ ...tab, active: view === tab.view, onClick: () => useAppStore.getState().setView(tab.view) })),
  ]
  return <MobileTabBar items={items} />
}
