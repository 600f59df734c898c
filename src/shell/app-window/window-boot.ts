import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import { directInboxKey } from '~/foundation/conversations/conversation-keys'
import { navigateToMessage } from '~/foundation/conversations/message-navigation'
import { loadAhead } from '~/foundation/on-demand/on-demand'
import { findPlugin } from '~/foundation/plugins/registry'
import { useAppStore } from '~/foundation/store/app-store'
import { loadChannels } from '~/foundation/store/load-channels'
import type { AppWindowRequest } from '~/platform/bridge/namespaces/desktop/members'
import { PluginHost } from '~/shell/layout/views'
import { isSignedIn } from '~/shell/start/boot'

const store = useAppStore.getState

function openConversation(request: Required<AppWindowRequest>): void {
  const { arg, focusMessageId, focusReplyId } = request
  store().setCurrentChannel(arg)
  if (!arg || !focusMessageId) return
  navigateToMessage({ channel_slug: arg, id: focusReplyId ?? focusMessageId, reply_to_id: focusReplyId && focusMessageId })
}

/** Its code comes while the window still reads who is signed in. */
function openPlugin(id: string | null): void {
  store().setCurrentPlugin(id)
  const plugin = id === null ? undefined : findPlugin(id)
  if (plugin) for (const component of [PluginHost, plugin.view]) loadAhead(component)
}

/** Puts into the store what the window was opened for. */
export function openRequestedView(request: Required<AppWindowRequest>): void {
  const { setCurrentChannel, setView } = store()
  switch (request.kind) {
    case 'notifications':
      setCurrentChannel(directInboxKey)
      break
    case 'dm':
    case 'calendar':
      setView(request.kind)
      break
    case 'mail':
      openPlugin('email')
      break
    case 'plugin':
      openPlugin(request.arg)
      break
    default:
      openConversation(request)
  }
}

/** Fetches the channel list again, at most once a second; when that fails it rejects, and the list stays as it was. */
export const reloadChannelList = oneAtATime(loadChannels, 1000)

/** Reads who is signed in and what the window's view needs. Fails when settings or connection state cannot be read. */
export async function bootAppWindow({ kind }: AppWindowRequest): Promise<void> {
  const settings = await api.getSettings()
  store().setSettings(settings)
  store().setConnection(await api.getConnectionState())
  if (!isSignedIn(settings)) return
  // Names and counts are fetched again with the next greeting of the server.
  await reloadChannelList().catch(() => undefined)
  if (kind === 'dm') void store().syncDmConversations()
  if (kind === 'notifications') store().refreshNotificationFeedUnread()
  if (kind === 'calendar') void store().refreshCalendarTodayCount()
}
