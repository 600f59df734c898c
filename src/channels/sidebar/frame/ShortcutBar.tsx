import { Bell, CalendarDays, Mail, MessagesSquare } from 'lucide-react'
import { AddChannelMenu } from '~/channels/sidebar/rows/AddChannelMenu'
import { ShortcutIcon } from '~/channels/sidebar/rows/ShortcutIcon'
import { directInboxKey, isDmKey } from '~/foundation/conversations/conversation-keys'
import { openConversation } from '~/foundation/conversations/message-navigation'
import { useAppStore } from '~/foundation/store/app-store'
import { openViewOrPopOut } from './open-view'

interface ShortcutBarProps {
  isExternalUser: boolean
  onBrowse(): void
  onCreate(): void
}

const store = useAppStore.getState

function showDirectMessages() {
  store().setCurrentChannel(null)
  store().setView('dm')
}

/** The ways to notices, direct messages, mail and calendar, with what is new there. */
export function ShortcutBar({ isExternalUser, onBrowse, onCreate }: ShortcutBarProps) {
  const view = useAppStore((state) => state.view)
  const plugin = useAppStore((state) => state.currentPlugin)
  const conversation = useAppStore((state) => state.currentChannel)
  const notices = useAppStore((state) => state.notificationFeedUnread + state.threadTotalUnread)
  const directUnread = useAppStore((state) => state.directConversations.reduce((sum, { unread }) => sum + unread, 0))
  const mailUnread = useAppStore((state) => state.mailUnreadCount)
  const appointments = useAppStore((state) => state.calendarTodayCount)
  return (
    <div className="flex shrink-0 px-2 pt-1.5 narrow:px-3 narrow:pt-0">
      <ShortcutIcon
        icon={<Bell />}
        label="알림"
        count={notices}
        active={view === 'channel' && conversation === directInboxKey}
        onClick={() => openViewOrPopOut('notifications', null, () => openConversation(directInboxKey))}
      />
      <ShortcutIcon
        icon={<MessagesSquare />}
        label="DM"
        count={directUnread}
        active={view === 'dm' || isDmKey(conversation)}
        onClick={() => openViewOrPopOut('dm', null, showDirectMessages)}
      />
      {!isExternalUser && (
        <ShortcutIcon
          icon={<Mail />}
          label="메일"
          count={mailUnread}
          active={view === 'plugin' && plugin === 'email'}
          onClick={() => openViewOrPopOut('mail', null, () => store().setCurrentPlugin('email'))}
          scenarioTarget="nav-email"
        />
      )}
      <ShortcutIcon
        icon={<CalendarDays />}
        label="일정"
        count={appointments}
        active={view === 'calendar'}
        onClick={() => openViewOrPopOut('calendar', null, () => store().setView('calendar'))}
      />
      {!isExternalUser && <AddChannelMenu onBrowse={onBrowse} onCreate={onCreate} />}
    </div>
  )
}
