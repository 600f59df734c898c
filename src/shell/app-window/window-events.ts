import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { useAppStore } from '~/foundation/store/app-store'
import { followOwnSettings } from '~/foundation/store/own-settings'
import { forgetUser } from '~/foundation/store/user-change'
import { conversationOfWindow } from '~/foundation/window/app-window'
import type { Unsubscribe } from '~/platform/bridge/events'
import type { AppWindowRequest } from '~/platform/bridge/namespaces/desktop/members'
import { catchUpDirectConversations } from '~/shell/events/bridge-events'
import { followChannelList } from '~/shell/events/channel-events'
import { followMessages } from '~/shell/events/message-events'
import { followReconnections } from '~/shell/events/open-conversation'
import { isSignedIn } from '~/shell/start/boot'
import { reloadChannelList } from './window-boot'

const store = useAppStore.getState

/** A window that its host does not close at once shows that nobody is signed in, and begins anew when it hears that its user is back. */
function closeSignedOut(): void {
  store().setSettings(null)
  forgetUser()
  useAppStore.subscribe(({ settings }) => isSignedIn(settings) && location.reload())
  window.close()
}

/** Turns what the bridge announces into changes of this pop-out window's store, and closes it when its subject is gone. */
export function followBridgeInWindow(request: Required<AppWindowRequest>): Unsubscribe {
  const conversation = conversationOfWindow(request)
  const closeIfGone = (slug: string | undefined) => {
    if (slug && slug === conversation) window.close()
  }
  const refreshFeed = () => {
    if (request.kind === 'notifications') store().refreshNotificationFeedUnread()
  }
  const reload = () => void reloadChannelList().catch(() => undefined)
  const subscriptions = [
    followChannelList(reload),
    followMessages(refreshFeed),
    api.onReadSync(refreshFeed),
    request.kind === 'dm' ? store().followDirectConversations() : undefined,

    api.onConnectionState((state) => store().setConnection(state)),
    catchUpAfterReconnect(reloadChannelList, api.onWelcome),
    request.kind === 'dm' ? catchUpAfterReconnect(catchUpDirectConversations) : undefined,
    followReconnections({ dismissNotices: false }),
    api.onLoggedOut(closeSignedOut),
    followOwnSettings(),

    api.onChannelDeleted?.(({ slug }) => closeIfGone(slug)),
    api.onSubscriptionDeleted?.(({ channel_slug, user_tag }) => {
      if (user_tag === store().settings?.user_tag) closeIfGone(channel_slug)
    }),
  ]
  return () => {
    for (const unsubscribe of subscriptions) unsubscribe?.()
  }
}
