import { flushSync } from 'react-dom'
import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import { navigateToMessage } from '~/foundation/conversations/message-navigation'
import { useAppStore } from '~/foundation/store/app-store'
import { loadChannels } from '~/foundation/store/load-channels'
import { closeConversations } from '~/foundation/store/sign-out'
import { toast } from '~/foundation/toast/toast'
import { roomModeOf } from '~/foundation/window/room-mode'
import { handBackMessage } from '~/messaging/composer/hand-back-message'
import type { LocalEvents, Unsubscribe } from '~/platform/bridge/events'
import { addBreadcrumb } from '~/shell/about/breadcrumbs'
import { followChannelList, isOwn } from './channel-events'
import { followMessages } from './message-events'
import { followReconnections } from './open-conversation'

const store = useAppStore.getState
const appointmentsRestMs = 1000
const channelsRestMs = 1000

export async function refreshTaskBadge(): Promise<void> {
  try {
    store().setTasksStats(await api.tasks.stats())
    await store().refreshTasksUnreadCount()
  } catch {
    // The badge keeps its numbers.
  }
}

/** The numbers that have events of their own. */
export function refreshBadges(): void {
  void refreshTaskBadge()
  void store().refreshMailUnreadCount()
  void store().refreshCalendarTodayCount()
}

async function readChannels(): Promise<void> {
  try {
    await loadChannels()
  } catch (failure) {
    console.error('Failed to reload channels:', failure)
    throw failure
  }
  // Muted channels don't count there.
  store().refreshNotificationFeedUnread()
}

/** Fetches the channel list again. When that fails it rejects, and the list stays as it was. */
const reloadChannels = oneAtATime(readChannels, channelsRestMs)
/** The same with the badges. What is read right after the start does not wait for the rest. */
const reloadAll = oneAtATime(() => readChannels().then(refreshBadges))

/** After a broken connection: older conversations may have been read elsewhere meanwhile. */
export const catchUpDirectConversations = () => store().syncDmConversations().then(store().recountOlderConversations)

/** An event can come a hundred times over, as when a calendar is deleted. */
const refreshAppointments = oneAtATime(() => store().refreshCalendarTodayCount(), appointmentsRestMs)

/** Whoever leaves a channel from the list of all channels stays at that list. */
function leaveChannel(slug: string | undefined): void {
  if (!slug) return
  handBackMessage(`main:${slug}`)
  const { currentChannel, threadOpen, view } = store()
  if (currentChannel !== slug) return
  if (threadOpen) handBackMessage(`thread:${threadOpen}`)
  store().setCurrentChannel(null)
  store().setView(view)
}

function newMailText({ new_count = 0, unseen = 0 }: LocalEvents['mail:new']): string {
  const count = new_count > 0 ? new_count : unseen
  return count > 1 ? `새 메일 ${count}통 도착` : '새 메일이 도착했습니다'
}

function announceMail(event: LocalEvents['mail:new']): void {
  void store().refreshMailUnreadCount()
  if (event.silent) return
  const { account_id } = event
  async function openMail() {
    store().setCurrentPlugin('email')
    if (account_id) await (await import('~/mail/email/main/show-account')).showAccount(account_id)
  }
  toast(newMailText(event), 'info', { title: '메일', action: { label: '메일 보기', onClick: openMail } })
}

function announceSent({ sent, remaining }: LocalEvents['messages:outbox-flushed']): void {
  if (sent <= 0) return
  const waiting = remaining ? ` (남은 대기 ${remaining}건)` : ''
  toast(`대기 중이던 메시지 ${sent}건이 전송되었습니다${waiting}`, 'success')
}

/** Without a token in the settings the login screen returns. */
async function leaveExpiredSession(): Promise<void> {
  const settings = await api.getSettings().catch(() => null)
  // The layout goes first, or it would ask the server for what takes the place of each list.
  flushSync(() => store().setSettings(settings))
  closeConversations()
}

/** Turns what the bridge announces into changes of the store, toasts and further calls, for the main window. */
export function followBridge({ onTransitionToMain }: { onTransitionToMain(): void }): Unsubscribe {
  const reload = () => void reloadChannels().catch(() => undefined)
  const refreshMail = () => {
    if (store().settings?.user_tag) void store().refreshMailUnreadCount()
  }
  // Nothing is announced when mail was read on another device.
  window.addEventListener('focus', refreshMail)
  const subscriptions = [
    followChannelList(reload, () => void reloadAll().catch(() => undefined)),
    followMessages(() => store().refreshNotificationFeedUnread()),
    api.onMessageDeleted?.(() => store().refreshNotificationFeedUnread()),
    store().followDirectConversations(),

    api.onConnectionState((state) => {
      store().setConnection(state)
      addBreadcrumb('ws', `state:${state}`)
    }),
    catchUpAfterReconnect(() => reloadAll().finally(catchUpDirectConversations), api.onWelcome),
    followReconnections({ dismissNotices: true }),
    api.onLoggedOut(() => void leaveExpiredSession()),
    api.onTransitionToMain(onTransitionToMain),

    api.onChannelCreated?.(reload),
    api.onChannelDeleted?.(({ slug }) => {
      leaveChannel(slug)
      reload()
    }),
    api.onSubscriptionReordered?.(reload),
    api.onSubscriptionDeleted?.((event) => {
      if (event.user_tag === store().settings?.user_tag) leaveChannel(event.channel_slug)
      if (isOwn(event)) reload()
    }),

    api.onOutboxFlushed?.(announceSent),
    api.onTaskEvent?.(() => void refreshTaskBadge()),
    api.onCalendarEvent?.(() => void refreshAppointments()),
    api.mail?.onNewMail?.(announceMail),
    api.onNavigateMessage?.(({ message_id, ...place }) => {
      if (!roomModeOf(store().settings)) navigateToMessage({ id: message_id, ...place })
    }),
  ]
  return () => {
    window.removeEventListener('focus', refreshMail)
    for (const unsubscribe of subscriptions) unsubscribe?.()
  }
}
