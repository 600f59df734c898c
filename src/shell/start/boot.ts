import { pause } from '~/foundation/async/pacing/pause'
import { whenIdle } from '~/foundation/on-demand/when-idle'
import { useAppStore } from '~/foundation/store/app-store'
import { loadChannels } from '~/foundation/store/load-channels'
import { admitUser } from '~/foundation/store/sign-out'
import { offerUnderWay } from '~/messaging/composer/under-way'
import type { AppSettings } from '~/platform/bridge/records'
import { defaultLocation } from '~/shell/channel-list'
import { refreshBadges } from '~/shell/events/bridge-events'
import { restoreLastLocation } from '~/shell/last-location'

const store = useAppStore.getState

/** So long the first screen waits for the channel list; what comes later is shown when it comes. */
const maxWaitMs = 5000
const inboxPage = 100

export const isSignedIn = (settings: AppSettings | null) => Boolean(settings?.client_token && settings.user_tag)

/** Names the system to the style sheets. */
export async function markPlatform(): Promise<void> {
  try {
    const { platform } = await api.getAppInfo()
    document.documentElement.classList.add(platform === 'darwin' ? 'is-mac' : platform === 'win32' ? 'is-win' : 'is-linux')
  } catch {
    // No style depends on it for more than looks.
  }
}

/** The layout may stand before the first location is known. Whoever has gone somewhere by then stays there. */
function watchPlace(): () => boolean {
  const { view, currentChannel, currentPlugin } = store()
  return () => {
    const now = store()
    return now.view !== view || now.currentChannel !== currentChannel || now.currentPlugin !== currentPlugin
  }
}

async function openFirstLocation(userTag: string, hasLeft: () => boolean): Promise<void> {
  const { channels, settings, setCurrentChannel, setView } = store()
  if (hasLeft() || (await restoreLastLocation(userTag, channels, hasLeft)) || hasLeft()) return
  const start = defaultLocation(channels, settings?.user_kind)
  setCurrentChannel(start.conversation)
  if (start.browse) setView('browse')
}

async function completeInbox(): Promise<void> {
  await api.hydrateInbox({ limit: inboxPage }).catch(() => undefined)
  await store().syncDmConversations()
  await store().refreshCounts()
}

/** Calls back once a channel list has come, by whichever reading. */
function onceListed(userTag: string, act: () => Promise<void>): void {
  const stop = useAppStore.subscribe(({ channels, settings }) => {
    const isSameUser = settings?.user_tag === userTag
    if (isSameUser && !channels.length) return
    stop()
    if (isSameUser) void act()
  })
}

async function loadFirstScreen(userTag: string, keepConversation: boolean): Promise<void> {
  const hasLeft = watchPlace()
  try {
    await loadChannels()
    if (!keepConversation) await openFirstLocation(userTag, hasLeft)
    whenIdle(() => void completeInbox())
  } catch {
    // The layout shows without a list, and the server's greeting fetches it again.
    if (!keepConversation) onceListed(userTag, () => openFirstLocation(userTag, hasLeft))
  }
}

/** Before anything of theirs is loaded. */
function admit(settings: AppSettings): void {
  if (!isSignedIn(settings)) return
  admitUser(settings.user_tag)
  whenIdle(() => void offerUnderWay())
}

/** Reads who is signed in and brings up the first location. Fails when settings or connection state cannot be read. */
export async function boot(): Promise<void> {
  const keepConversation = store().currentChannel !== null
  const settings = await api.getSettings()
  admit(settings)
  store().setSettings(settings)
  store().setConnection(await api.getConnectionState())
  if (!isSignedIn(settings)) return
  const firstScreen = loadFirstScreen(settings.user_tag, keepConversation)
  whenIdle(loadBadges)
  await Promise.race([firstScreen, pause(maxWaitMs)])
}

/** The numbers that do not wait for the channel list. */
function loadBadges(): void {
  refreshBadges()
  store().refreshNotificationFeedUnread()
  void loadThreadTotal().catch(() => undefined)
}

async function loadThreadTotal(): Promise<void> {
  const answer = await api.threads.unreadSummary?.()
  if (answer) store().setThreadTotalUnread(answer.total_unread)
}

/** The same after a sign-in in a window that stays, as on a phone; answers the user whose first location is now open. */
export async function bootAfterSignIn(): Promise<string | null> {
  const settings = await api.getSettings()
  admit(settings)
  store().setSettings(settings)
  const { user_tag } = settings
  if (!user_tag) return null
  const openFirst = openFirstLocation.bind(null, user_tag, watchPlace())
  loadBadges()
  try {
    await loadChannels()
    store().setUnreadByChannel(await api.unreadByChannel())
    await openFirst()
  } catch {
    onceListed(user_tag, openFirst)
  }
  // The host may have connected before this window knew its user, whose direct messages were not counted then.
  whenIdle(() => void completeInbox())
  return user_tag
}
