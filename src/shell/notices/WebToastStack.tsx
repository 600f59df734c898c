/*
 * Shows the current message notices in a fixed corner of the page, and renders nothing while there
 * are none. The list comes from the banner feed and is not copied here. Choosing a notice
 * navigates to its message and then dismisses it, while closing only dismisses. The component that
 * draws the cards is loaded on demand, ahead of need once the channel list is past its loading
 * state.
 */
import { useEffect, useSyncExternalStore } from 'react'
import { navigateToMessage } from '~/foundation/conversations/message-navigation'
import { loadAhead, onDemand } from '~/foundation/on-demand/on-demand'
import { whenIdle } from '~/foundation/on-demand/when-idle'
import { useChannelListState } from '~/foundation/store/load-channels'
import { inCorner } from '~/foundation/toast/corner'
import { getBanners, subscribeBanners } from '~/platform/notices/banner-feed'
import { dismissAllNotifications, dismissNotifications } from '~/platform/notices/message-notices'
import type { NotificationBanner } from '~/platform/notices/notice-list'

const ToastStack = onDemand(async () => (await import('./ToastStack')).ToastStack, 'piece')

/** The message notices of browser and phone, in a corner of the page itself. */
export function WebToastStack() {
  const notices = useSyncExternalStore(subscribeBanners, getBanners)
  const hasFirstScreen = useChannelListState() !== 'loading'
  // By the time of the first notice a deploy may have taken the script away.
  useEffect(() => (hasFirstScreen ? whenIdle(() => loadAhead(ToastStack)) : undefined), [hasFirstScreen])
  if (!notices.length) return null
  const open = (notice: NotificationBanner) => {
    navigateToMessage(notice)
    dismissNotifications([notice.id])
  }
  // The section lets clicks through to the page beneath it, and its buttons alone take them back.
  return (
    <section
      ref={inCorner.notices}
      aria-label="메시지 알림"
      className="pointer-events-none fixed right-0 z-notice flex w-98 flex-col px-6.5 pt-5.5 pb-6.5 narrow:inset-x-0 narrow:w-auto narrow:px-2.5 [&_button]:pointer-events-auto"
    >
      <ToastStack
        notices={notices}
        onChoose={open}
        onClose={(notice) => dismissNotifications([notice.id])}
        onCloseAll={dismissAllNotifications}
      />
    </section>
  )
}
