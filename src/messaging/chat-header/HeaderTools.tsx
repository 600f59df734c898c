/*
 * Lays out the buttons for search, the assistant, screen sharing, a separate window, staying on
 * top, pinning and the information panel. Which of them appear depends on the host's abilities, on
 * the kind of window and on the channel's subscription. Most clicks go up through callbacks or
 * straight to the host, while pinning is handled here and then reloads the channel list that the
 * button reads from.
 */
import { ExternalLink, Info, PanelRight, PictureInPicture2, Pin, Search, Sparkles } from 'lucide-react'
import { openAssistant } from '~/foundation/assistant/open-assistant'
import { useAction } from '~/foundation/async/use-action'
import { useT } from '~/foundation/i18n/provider'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { loadChannels } from '~/foundation/store/load-channels'
import { isChannelAppWindow } from '~/foundation/window/app-window'
import { reportRefusedWindow } from '~/foundation/window/refused-window'
import { useIsNarrow } from '~/foundation/window/viewport'
import { hostCapabilities } from '~/platform/bridge/host'
import type { ChannelRecord } from '~/platform/bridge/records'
import { ScreenShareButton } from './ScreenShareButton'
import type { SharingConversation } from './screen-share-target'

/**
 * Extending the sharing type lets the props be spread into ScreenShareButton as they are.
 */
interface HeaderToolsProps extends SharingConversation {
  channel: ChannelRecord | undefined
  canShowInfo: boolean
  infoOpen: boolean
  onToggleInfo(): void
  onOpenSearch(): void
  /**
   * Held by the header and not here; it matters only in a channel app window, where its button is
   * shown.
   */
  isOnTop: boolean
  onToggleOnTop(): void
}

/**
 * A function, so the host is asked at each render and not once when the module loads. All three
 * conditions have to hold, and a channel app window offers no further window.
 */
const canOpenChannelWindow = () => hostCapabilities.multiWindow && !isChannelAppWindow && Boolean(api.openChannelWindow)

/** What can be done with the conversation as a whole. */
export function HeaderTools(props: HeaderToolsProps) {
  const { channel, canShowInfo, infoOpen, isOnTop } = props
  const t = useT()
  const isNarrow = useIsNarrow()
  const assistant = useAction(openAssistant, { errorText: 'AI 창을 열 수 없습니다: ' })
  // The strict comparison turns a missing channel or subscription into false, so neither gets a
  // pin button.
  const isSubscribed = channel?.subscription?.subscribed === true
  return (
    <>
      <IconButton label={t('message.headerSearch')} onClick={props.onOpenSearch}>
        <Search />
      </IconButton>
      <IconButton label="AI 비서" onClick={assistant.run}>
        <Sparkles />
      </IconButton>
      <ScreenShareButton {...props} />
      {(canShowInfo || isSubscribed) && <span aria-hidden="true" className="mx-1.5 h-4 w-px shrink-0 bg-line-strong narrow:hidden" />}
      {channel && canOpenChannelWindow() && (
        <IconButton label="새 창으로 열기" onClick={() => reportRefusedWindow(api.openChannelWindow?.({ slug: channel.slug }))}>
          <ExternalLink />
        </IconButton>
      )}
      {isChannelAppWindow && (
        <IconButton label={isOnTop ? '항상 위 해제' : '항상 위에 표시'} active={isOnTop} onClick={props.onToggleOnTop}>
          <PictureInPicture2 />
        </IconButton>
      )}
      {!isChannelAppWindow && channel && isSubscribed && <PinButton channel={channel} />}
      {canShowInfo && (
        <IconButton label={t('message.headerInfo')} active={infoOpen} onClick={props.onToggleInfo}>
          {isNarrow ? <Info /> : <PanelRight />}
        </IconButton>
      )}
    </>
  )
}

/**
 * Keeps no state of its own: the click asks for the opposite of what the record says, and the look
 * changes when a new record arrives.
 */
function PinButton({ channel: { slug, subscription } }: { channel: ChannelRecord }) {
  const isPinned = subscription?.pinned === true
  return (
    <IconButton label={isPinned ? '고정 해제' : '고정'} active={isPinned} onClick={() => void pinChannel(slug, !isPinned)}>
      <Pin />
    </IconButton>
  )
}

/** The button shows what the channel list says, so a failure leaves it as it was. */
async function pinChannel(slug: string, pinned: boolean): Promise<void> {
  // Covers both steps, so a failed reload is logged like a failed pin. The caller discards the
  // promise, and a rejection would otherwise go unhandled.
  try {
    await api.pinChannel(slug, pinned)
    // Has to wait for the host to accept the change; a list read earlier could still hold the old
    // pin state.
    await loadChannels()
  } catch (failure) {
    console.warn('[chat-header] the channel could not be pinned or released', failure)
  }
}
