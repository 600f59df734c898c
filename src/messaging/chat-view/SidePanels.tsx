/*
 * Decides which side panel shows, and whether it stands beside the conversation, lies over it or
 * fills the screen. The open thread comes from the app store, while the information's state
 * belongs to the parent, so closing takes two different ways. Both panels stay mounted for a
 * moment after closing, to be seen leaving.
 */
import type { ReactNode } from 'react'
import { ChannelInfoPanel } from '~/channels/info/ChannelInfoPanel'
import { useConversationChosen } from '~/foundation/conversations/conversation-chosen'
import { useBackButton } from '~/foundation/kit/layers/back-button'
import { useDelayedUnmount } from '~/foundation/kit/layers/presence'
import { useThreadWidth } from '~/foundation/kit/panels/panel-widths'
import { useAppStore } from '~/foundation/store/app-store'
import { entryOf } from '~/foundation/store/entry-of'
import { useIsNarrow } from '~/foundation/window/viewport'
import { ThreadPanel } from '~/messaging/threads/ThreadPanel'
import type { ChannelRecord } from '~/platform/bridge/records'
import { useLastValue } from './last-value'

/** The conversation gives way to a panel down to this width; then the panel lies over it. */
export const conversationMinWidth = 360
/**
 * How long, in milliseconds, a closed panel stays mounted with visible set to false.
 */
const leavingMs = 220

interface SidePanelsProps {
  /** Of a listed channel. */
  channel: ChannelRecord | undefined
  infoOpen: boolean
  onCloseInfo(): void
  /** Width of conversation and panel together; null until measured. */
  width: number | null
}

/** The thread or the channel's information, beside the conversation or, on the narrow layout, over everything. */
export function SidePanels({ channel, infoOpen, onCloseInfo, width }: SidePanelsProps) {
  const isNarrow = useIsNarrow()
  const panelWidth = useThreadWidth()
  const threadOpen = useAppStore((state) => state.threadOpen)
  const closeThread = () => useAppStore.getState().closeThread()
  const totalCount = useAppStore((state) => (channel && entryOf(state.totalByChannel, channel.slug)) ?? 0)
  const unreadCount = useAppStore((state) => (channel && entryOf(state.unreadByChannel, channel.slug)) ?? 0)

  const showsThread = useDelayedUnmount(threadOpen !== null, leavingMs)
  // The store's id is null as soon as the thread closes; the leaving panel still needs the one it
  // had.
  const parentId = useLastValue(threadOpen)
  const showsInfo = useDelayedUnmount(infoOpen && channel !== undefined, leavingMs)
  // With both open, the first press closes the thread and the next one the information.
  useBackButton(threadOpen !== null || infoOpen, () => (threadOpen === null ? onCloseInfo() : closeThread()))
  // With a panel of 400, a width of 900 leaves 500 and both stand side by side; 700 leaves 300,
  // less than 360, so the panel lies over. An unmeasured width never counts as too small.
  const place = {
    fullScreen: isNarrow,
    overlay: !isNarrow && width !== null && width - panelWidth < conversationMinWidth,
    overlayMaxWidth: width ?? undefined,
  }
  useConversationChosen(place.fullScreen || place.overlay, () => {
    closeThread()
    onCloseInfo()
  })

  const thread = showsThread && parentId !== null && (
    <ThreadPanel key="thread" parentId={parentId} visible={threadOpen !== null} onClose={closeThread} {...place} />
  )
  const info = showsInfo && channel && (
    <ChannelInfoPanel
      key="info"
      channel={channel}
      totalCount={totalCount}
      unreadCount={unreadCount}
      visible={infoOpen}
      onClose={onCloseInfo}
      {...place}
    />
  )
  // Keys keep the two apart in this array, so one can come or go without remounting the other. The
  // narrow layout mounts just one, the thread first.
  if (!isNarrow) return [info, thread]
  return (thread || info) && <FullScreen>{thread || info}</FullScreen>
}

function FullScreen({ children }: { children: ReactNode }) {
  return <div className="fixed inset-0 top-safe-top z-panel bg-sheet">{children}</div>
}
