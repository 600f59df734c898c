import { navigateToMessage } from '~/foundation/conversations/message-navigation'
import { isOnScreen } from '~/foundation/conversations/shown-conversation'
import { useAppStore } from '~/foundation/store/app-store'
import { roomModeOf } from '~/foundation/window/room-mode'
import { onWsEvent } from '~/platform/bridge/event-bus'
import { hostCapabilities } from '~/platform/bridge/host'
import type { MessageRecord } from '~/platform/bridge/records'
import { getIdentity } from '~/platform/session/session'
import { getBanners, pushNotificationBanner, removeBanners, withdrawBanner } from './banner-feed'
import { noticeOf } from './message-notice'
import { announcesAny, belongsTo, type MessageNotice, type NoticeConversation } from './notice-list'
import { closeAllOsNotifications, closeOsNotifications, registerOsNotification } from './os-notifications'

declare global {
  /** Announces a notice in the page, for whoever stands outside the bundle. */
  var __webToast: typeof pushNotificationBanner | undefined
}

let started = false

/** Tells the user about messages that arrive while they look elsewhere; once per page. */
export function startWebMessageNotifications(): void {
  if (started) return
  started = true
  globalThis.__webToast = pushNotificationBanner
  // Firefox and Safari show their question only after a press, and this page begins without one.
  if (canNotify() && Notification.permission === 'default') window.addEventListener('click', askForNotifications, { once: true })
  onWsEvent('message:new', announceMessage)
  onWsEvent('message:deleted', ({ notification_id }) => {
    closeOsNotifications([notification_id])
    withdrawBanner(notification_id)
  })
}

function askForNotifications(): void {
  void Notification.requestPermission().catch(() => undefined)
}

const canNotify = (): boolean => hostCapabilities.nativeNotifications && 'Notification' in globalThis

function announceMessage(message: MessageRecord): void {
  const { channels, settings } = useAppStore.getState()
  const me = getIdentity()?.user_tag
  if ((me && message.sender?.id === me) || message.muted || settings?.mute_all || roomModeOf(settings) || isOnScreen(message)) return
  const notice = noticeOf(message, channels)
  pushNotificationBanner(notice)
  if (document.hidden && canNotify() && Notification.permission === 'granted') showOsNotification(notice)
}

function showOsNotification(notice: MessageNotice): void {
  const { id, title, body, channel_slug, peer_tag, reply_to_id } = notice
  try {
    // Of each conversation only the newest message stays on screen.
    const ofConversation = getBanners().filter(belongsTo({ channel_slug, peer_tag, thread_parent_id: reply_to_id }))
    closeOsNotifications(ofConversation.flatMap(({ ids }) => ids))
    const silent = useAppStore.getState().settings?.notification_sound === false
    // Every tab shows it, and what replaces another under its tag makes no sound: so each message is heard, and once.
    const notification = new Notification(title, { body, silent, tag: id })
    registerOsNotification(id, notification)
    notification.addEventListener('click', () => {
      window.focus()
      navigateToMessage(notice)
      notification.close()
      dismissNotifications([id])
    })
  } catch {
    // Some browsers let only service workers notify; the page's own notice is there.
  }
}

/** Takes the notices of these messages away. */
export function dismissNotifications(messageIds: string[]): void {
  closeOsNotifications(messageIds)
  removeBanners(announcesAny(messageIds))
}

/** Takes away the notices of a channel's or a person's own messages, or of one thread. */
export function dismissConversationBanners(conversation: NoticeConversation): void {
  closeOsNotifications(removeBanners(belongsTo(conversation)).flatMap((banner) => banner.ids))
}

export function dismissAllNotifications(): void {
  closeAllOsNotifications()
  removeBanners(() => true)
}
