/*
 * Picks what fills the main area from the store's view, current plugin and current channel.
 * MainContent wraps the chosen view in a language scope and an error boundary, and CurrentView
 * inside them makes the choice. Pages other than the chat are loaded through dynamic imports. The
 * docked direct conversation sits outside the boundary, so a failing view does not take it down.
 */
import type { ComponentType } from 'react'
import { directInboxKey } from '~/foundation/conversations/conversation-keys'
import { showCurrentConversation } from '~/foundation/conversations/shown-conversation'
import { KitLanguage, useKitTexts } from '~/foundation/i18n/kit-texts'
import { ErrorBoundary } from '~/foundation/kit/states/ErrorBoundary'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { loadAtFirstUse, onDemand } from '~/foundation/on-demand/on-demand'
import { closePlugin } from '~/foundation/plugins/close-plugin'
import { useAppStore } from '~/foundation/store/app-store'
import type { AppState, MainView } from '~/foundation/store/state'
import { ChatView } from '~/messaging/chat-view/ChatView'
import { errorMessage } from '~/platform/bridge/errors'

const NotificationCenter = onDemand(async () => (await import('~/channels/notices/NotificationCenter')).NotificationCenter)
export const PluginHost = onDemand(async () => (await import('~/shell/plugins/PluginHost')).PluginHost)
const DmSidePanel = onDemand(async () => (await import('~/messaging/direct/DmSidePanel')).DmSidePanel, 'view', null)
loadAtFirstUse(DmSidePanel)

/** The pages of the main area. Conversations and plugins are chosen by more than the view's name. */
const pages: Record<Exclude<MainView, 'channel' | 'plugin'>, ComponentType> = {
  browse: onDemand(async () => (await import('~/channels/browse/ChannelBrowser')).ChannelBrowser),
  'archived-channels': onDemand(async () => (await import('~/channels/browse/ArchivedChannelsView')).ArchivedChannelsView),
  'thread-inbox': onDemand(async () => (await import('~/channels/thread-inbox/ThreadInboxPage')).ThreadInboxPage),
  'status-board': onDemand(async () => (await import('~/work/status-board/StatusBoardPage')).StatusBoardPage),
  projects: onDemand(async () => (await import('~/projects/ProjectsPage')).ProjectsPage),
  proposals: onDemand(async () => (await import('~/projects/proposals/ProposalsPage')).ProposalsPage),
  'pending-projects': onDemand(async () => (await import('~/projects/proposals/PendingProjectsView')).PendingProjectsView),
  calendar: onDemand(async () => (await import('~/calendar/CalendarPage')).CalendarPage),
  dm: onDemand(async () => (await import('~/messaging/direct/DirectMessagesView')).DirectMessagesView),
}

/**
 * The inbox is a channel key with a page of its own instead of a chat. The wrapper exists to carry
 * the ref callback, which receives the element on mount.
 */
function DirectInbox() {
  return (
    <div ref={showCurrentConversation} className="h-full">
      <NotificationCenter />
    </div>
  )
}

function CurrentView() {
  const view = useAppStore((state) => state.view)
  const plugin = useAppStore((state) => state.currentPlugin)
  // Selecting the comparison rather than the key re-renders this only when the inbox is entered or
  // left, not on each change of channel.
  const isInbox = useAppStore((state) => state.currentChannel === directInboxKey)

  if (view === 'plugin' && plugin) {
    return <PluginHost pluginId={plugin} onClose={closePlugin} />
  }
  if (view === 'channel' && isInbox) return <DirectInbox />
  // A plugin view with no plugin chosen falls back to the chat. Past this line the type of view is
  // narrowed to exactly the keys of pages.
  if (view === 'channel' || view === 'plugin') return <ChatView />
  // The components are created once at module level. Creating one here would give a new type on
  // each render and remount the page.
  const Page = pages[view]
  return <Page />
}

/** Whether the view speaks Korean in every language: the tools, apart from the projects. */
const isKoreanOnly = ({ view, currentChannel }: AppState) =>
  view === 'plugin' || view === 'calendar' || view === 'status-board' || (view === 'channel' && currentChannel === directInboxKey)

/**
 * A component of its own, because the fallback is a plain callback while the texts come from a
 * hook. It renders inside KitLanguage and so follows the language of the view that failed.
 */
function ViewFailure({ error, retry }: { error: unknown; retry(): void }) {
  return <ErrorState title={useKitTexts().screenFailed} description={errorMessage(error)} onRetry={retry} />
}

/** What the main area shows, with the docked direct conversation beside it. */
export function MainContent() {
  // Joined into one string, such as 'browse null design', so that equal places compare equal; a
  // fresh object would differ on every store update. When the string changes, the boundary drops
  // its error and the new place gets a chance to render.
  const place = useAppStore(({ view, currentPlugin, currentChannel }) => `${view} ${currentPlugin} ${currentChannel}`)
  const koreanOnly = useAppStore(isKoreanOnly)
  // Only whether there is a peer matters here, so switching from one peer to another does not
  // re-render the main area.
  const isPanelOpen = useAppStore((state) => state.dmPanelPeer !== null)
  return (
    <>
      <div className="h-full min-w-0 flex-1">
        <KitLanguage koreanOnly={koreanOnly}>
          <ErrorBoundary resetKey={place} fallback={(error, retry) => <ViewFailure error={error} retry={retry} />}>
            <CurrentView />
          </ErrorBoundary>
        </KitLanguage>
      </div>
      {isPanelOpen && <DmSidePanel />}
    </>
  )
}
