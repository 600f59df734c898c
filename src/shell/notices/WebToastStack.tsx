import { useSyncExternalStore } from 'react'
import { navigateToMessage } from '~/foundation/conversations/message-navigation'
import { getBanners, subscribeBanners } from '~/platform/notices/banner-feed'
import { dismissAllNotifications, dismissNotifications } from '~/platform/notices/message-notices'
import type { NotificationBanner } from '~/platform/notices/notice-list'
import { ToastStack } from './ToastStack'

/** App toasts have the same corner of the wide layout; they stand above the cards. */
function makeRoom(stack: HTMLElement | null) {
  if (!stack) return
  const { style } = document.documentElement
  const observer = new ResizeObserver(() => {
    const cards = stack.clientHeight - Number.parseFloat(getComputedStyle(stack).paddingTop)
    style.setProperty('--notice-cards-h', `${cards}px`)
  })
  observer.observe(stack)
  return () => {
    observer.disconnect()
    style.removeProperty('--notice-cards-h')
  }
}

/** The message notices of browser and phone, in a corner of the page itself. */
export function WebToastStack() {
  const notices = useSyncExternalStore(subscribeBanners, getBanners)
  if (!notices.length) return null
  const open = (notice: NotificationBanner) => {
    navigateToMessage(notice)
    dismissNotifications([notice.id])
  }
  return (
    <section
      ref={makeRoom}
      aria-label="메시지 알림"
      className="pointer-events-none fixed right-0 bottom-0 z-notice flex max-h-dvh w-98 flex-col px-6.5 pt-5.5 pb-6.5 *:pointer-events-auto narrow:inset-x-0 narrow:bottom-[calc(var(--spacing-safe-bottom)+64px)] narrow:max-h-[calc(100dvh-64px)] narrow:w-auto narrow:px-2.5 narrow:pb-0"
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
