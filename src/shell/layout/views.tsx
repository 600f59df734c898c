import { type ComponentType, Suspense, useLayoutEffect } from 'react'
import { directInboxKey } from '~/foundation/conversations/conversation-keys'
import { showCurrentConversation } from '~/foundation/conversations/shown-conversation'
import { Loading } from '~/foundation/kit/states/Loading'
import { LoadBoundary, onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import type { MainView } from '~/foundation/store/state'
import { ChatView } from '~/messaging/chat-view/ChatView'

/** Without its code a page says so in its own place. */
function page<Props extends object>(load: () => Promise<ComponentType<Props>>): ComponentType<Props> {
  const Page = onDemand(load)
  return (props) => (
    <LoadBoundary>
      <Page {...props} />
    </LoadBoundary>
  )
}

const NotificationCenter = page(async () => (await import('~/channels/notices/NotificationCenter')).NotificationCenter)
const PluginHost = page(async () => (await import('~/shell/plugins/PluginHost')).PluginHost)
const DmSidePanel = page(async () => (await import('~/messaging/direct/DmSidePanel')).DmSidePanel)

/** The pages of the main area. Conversations and plugins are chosen by more than the view's name. */
const pages: Record<Exclude<MainView, 'channel' | 'plugin'>, ComponentType> = {
  browse: page(async () => (await import('~/channels/browse/ChannelBrowser')).ChannelBrowser),
  'archived-channels': page(async () => (await import('~/channels/browse/ArchivedChannelsView')).ArchivedChannelsView),
  'thread-inbox': page(async () => (await import('~/channels/thread-inbox/ThreadInboxPage')).ThreadInboxPage),
  'status-board': page(async () => (await import('~/work/status-board/StatusBoardPage')).StatusBoardPage),
  projects: page(async () => (await import('~/projects/ProjectsPage')).ProjectsPage),
  proposals: page(async () => (await import('~/projects/proposals/ProposalsPage')).ProposalsPage),
  'pending-projects': page(async () => (await import('~/projects/proposals/PendingProjectsView')).PendingProjectsView),
  calendar: page(async () => (await import('~/calendar/CalendarPage')).CalendarPage),
  dm: page(async () => (await import('~/messaging/direct/DirectMessagesView')).DirectMessagesView),
}

interface MainContentProps {
  /** What closing a plugin does; usually the conversation returns. */
  onClosePlugin?(): void
}

const closePlugin = () => useAppStore.getState().setCurrentPlugin(null)

function DirectInbox() {
  useLayoutEffect(showCurrentConversation, [])
  return <NotificationCenter />
}

function CurrentView({ onClosePlugin = closePlugin }: MainContentProps) {
  const view = useAppStore((state) => state.view)
  const plugin = useAppStore((state) => state.currentPlugin)
  const isInbox = useAppStore((state) => state.currentChannel === directInboxKey)

  if (view === 'plugin' && plugin) {
    return <PluginHost pluginId={plugin} onClose={onClosePlugin} />
  }
  if (view === 'channel' && isInbox) return <DirectInbox />
  if (view === 'channel' || view === 'plugin') return <ChatView />
  const Page = pages[view]
  return <Page />
}

/** What the main area shows, with the docked direct conversation beside it. */
export function MainContent(props: MainContentProps) {
  const isPanelOpen = useAppStore((state) => state.dmPanelPeer !== null)
  return (
    <>
      <div className="h-full min-w-0 flex-1">
        <Suspense fallback={<Loading />}>
          <CurrentView {...props} />
        </Suspense>
      </div>
      <Suspense fallback={null}>{isPanelOpen && <DmSidePanel />}</Suspense>
    </>
  )
}
