/*
 * Lays out the narrow screen: the sidebar or the content in a sliding pane, with the tab bar below
 * unless one conversation fills the screen. The store supplies the current view and the unread
 * counts, and the navigation hook says which half is on screen. Tapping a tab feeds back into
 * these two, through showList for the chat tab and setView for the others.
 */
import { CalendarDays, ClipboardList, Hash, MessageSquareText } from 'lucide-react'
import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import type { MainView } from '~/foundation/store/state'
import { isPhoneShell } from '~/platform/bridge/host'
import { Later } from '~/shell/start/later'
import { MobileTabBar, type MobileTabItem } from './MobileTabBar'
import { usePhoneNavigation } from './navigation'
import { SlidingPane } from './SlidingPane'

const ShareIntakeSheet = onDemand(async () => (await import('./share/ShareIntakeSheet')).ShareIntakeSheet, 'piece')

interface MobileShellProps {
  sidebar: ReactNode
  content: ReactNode
}

const views = [
  { key: 'threads', label: '스레드', icon: <MessageSquareText />, view: 'thread-inbox' },
  { key: 'calendar', label: '캘린더', icon: <CalendarDays />, view: 'calendar' },
  { key: 'status-board', label: '오늘의 업무', icon: <ClipboardList />, view: 'status-board' },
] as const

function tabItems(view: MainView, unread: number, showList: () => void): MobileTabItem[] {
  const isList = view === 'channel' || view === 'browse'
  return [
    { key: 'chat', label: '채널', icon: <Hash />, active: isList, onClick: showList, badge: unread },
    ...views.map((tab) => ({ ...tab, active: view === tab.view, onClick: () => useAppStore.getState().setView(tab.view) })),
  ]
}

/** The narrow layout: the channel list or the current view, one at a time, above the tabs. */
export function MobileShell({ sidebar, content }: MobileShellProps) {
  const view = useAppStore((state) => state.view)
  // The selector returns the sum itself, so a store change that leaves the total alone causes no
  // new render. Counts of 3 and 14 give 17.
  const unread = useAppStore((state) => Object.values(state.unreadByChannel).reduce((sum, count) => sum + count, 0))
  const { isListShown, isConversationShown, showList } = usePhoneNavigation()
  // Within the 'channel' view the list and the conversation need names of their own, since the
  // view stays the same when one replaces the other. Going from channel to channel keeps the name
  // 'conversation' and so is no change of pane.
  const pane = view !== 'channel' ? view : isListShown ? 'list' : 'conversation'
  return (
    <div className={classes('flex h-full flex-col overflow-hidden pt-safe-top', isListShown ? 'bg-frame' : 'bg-sheet')}>
      <SlidingPane name={pane} from={isListShown ? 'left' : 'right'}>
        {isListShown ? sidebar : <main className="flex min-h-0 flex-1">{content}</main>}
      </SlidingPane>
      {!isConversationShown && <MobileTabBar items={tabItems(view, unread, showList)} />}
      {isPhoneShell && (
        <Later>
          <ShareIntakeSheet />
        </Later>
      )}
    </div>
  )
}
