/*
 * Draws the bar above a conversation: a way back where one applies, the title button that toggles
 * the information panel, the connection state, and at the right either the search field or the
 * tool buttons. Whether search or the panel is open is decided by the parent, which hands the
 * state down as props and gets clicks back through callbacks. The one state kept here is whether
 * the window stays on top, and it is passed on to the tools. The title is paired with an
 * identifier from the store, which goes into both the visible name and the spoken label.
 */
import { BellOff, ChevronLeft } from 'lucide-react'
import { type Ref, useState } from 'react'
import { useT } from '~/foundation/i18n/provider'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { ChannelIcon } from '~/foundation/kit/marks/ChannelIcon'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useAppStore } from '~/foundation/store/app-store'
import { keyedName } from '~/foundation/text/keyed-name'
import { tellChannelsApart, withKey } from '~/foundation/text/tell-apart'
import { useIsNarrow } from '~/foundation/window/viewport'
import { tellPeersApart } from '~/messaging/direct/peers-apart'
import type { ChannelRecord, ConnectionState } from '~/platform/bridge/records'
import { ChatSearchBar } from './ChatSearchBar'
import { ConnectionPill } from './ConnectionPill'
import { HeaderTools } from './HeaderTools'

interface ChatHeaderProps {
  /** The conversation is a listed channel, so it has an information panel. */
  canShowInfo: boolean
  /**
   * Picks the source of the title and its mark: true takes dmPeerName with a PeerBadge, false
   * takes the channel with a ChannelIcon.
   */
  isDm: boolean
  dmPeer: string | null
  dmPeerName: string
  conversationKey: string
  channel: ChannelRecord | undefined
  connection: ConnectionState
  searchOpen: boolean
  searchQuery: string
  totalMatches: number
  /**
   * Counted from 0, while the search bar counts from 1: index 2 of 5 matches reads 3/5.
   */
  activeMatchIdx: number
  searchField?: Ref<HTMLInputElement>
  /** There are earlier messages, which are not loaded and not searched. */
  hasEarlier: boolean
  infoOpen: boolean
  /** Offers a way back on the wide layout too. */
  onBack?(): void
  /**
   * Wins over both ways back. It also widens the left padding on the narrow layout, where no
   * button fills that space.
   */
  hidesBack?: boolean
  onToggleInfo(): void
  onOpenSearch(): void
  onCloseSearch(): void
  onSearchQueryChange(query: string): void
  onGotoMatch(step: 1 | -1): void
}

/** Names the conversation and holds its tools. */
export function ChatHeader(props: ChatHeaderProps) {
  const { canShowInfo, isDm, dmPeer, dmPeerName, conversationKey, channel, connection, searchOpen, totalMatches } = props
  const t = useT()
  const isNarrow = useIsNarrow()
  const [isOnTop, setOnTop] = useState(false)
  // The state follows the host's answer and not the click, so it changes only once the call has
  // resolved. Where the host has no such method, the optional call gives undefined and the state
  // becomes false.
  const toggleOnTop = async () => setOnTop((await api.setWindowAlwaysOnTop?.(!isOnTop)) ?? false)
  // Without a channel record the key stands in, so the header still has a title.
  const title = isDm ? dmPeerName : (channel?.name ?? conversationKey)
  // The branch rests on dmPeer and not on isDm: with a peer the title is compared among people by
  // tag, otherwise among the store's channels by slug. It runs inside the selector, so a change to
  // the channel list is taken into account here too.
  const identifier = useAppStore((state) =>
    dmPeer
      ? tellPeersApart(state)({ peer_tag: dmPeer, display_name: title })
      : tellChannelsApart(state.channels)({ name: title, slug: conversationKey }),
  )

  // The narrow layout goes back through a window event, which needs no handler from the parent, so
  // the button appears there even without onBack. On the wide layout it appears only if onBack was
  // passed.
  const goBack = isNarrow ? () => window.dispatchEvent(new Event('parlora:mobile-back')) : props.onBack
  return (
    <header
      className={classes(
        'flex h-11 shrink-0 items-center gap-2 pr-4 pl-5 [-webkit-app-region:drag] narrow:h-12 narrow:pr-2',
        props.hidesBack ? 'narrow:pl-4' : 'narrow:pl-1',
      )}
    >
      {goBack && !props.hidesBack && (
        <IconButton label="뒤로" onClick={goBack} className="[-webkit-app-region:no-drag]">
          <ChevronLeft />
        </IconButton>
      )}
      <button
        type="button"
        disabled={!canShowInfo}
        onClick={props.onToggleInfo}
        aria-label={canShowInfo ? `${withKey(title, identifier)}, ${t('message.headerInfoTitle')}` : undefined}
        {...tooltip(canShowInfo ? t('message.headerInfoTitle') : undefined)}
        className={classes(
          'flex min-w-0 items-center gap-2 rounded-6 text-left [-webkit-app-region:no-drag] disabled:cursor-default',
          searchOpen && 'narrow:hidden',
        )}
      >
        {isDm ? <PeerBadge name={dmPeerName} /> : <ChannelIcon visibility={channel?.visibility} size={18} className="text-soft" />}
        <span className="truncate text-ink text-title narrow:text-[16px]">{keyedName(title, identifier)}</span>
        {channel?.subscription?.muted && <BellOff size={14} className="text-faint" />}
        {channel?.description && !isNarrow && <span className="min-w-0 flex-1 truncate text-muted">· {channel.description}</span>}
      </button>
      <ConnectionPill connection={connection} />
      {searchOpen ? (
        <ChatSearchBar
          ref={props.searchField}
          hasEarlier={props.hasEarlier}
          query={props.searchQuery}
          total={totalMatches}
          current={totalMatches > 0 ? props.activeMatchIdx + 1 : 0}
          onChange={props.onSearchQueryChange}
          onPrev={() => props.onGotoMatch(-1)}
          onNext={() => props.onGotoMatch(1)}
          onClose={props.onCloseSearch}
        />
      ) : (
        <div className="ml-auto flex shrink-0 items-center gap-0.5 [-webkit-app-region:no-drag]">
          <HeaderTools {...props} isOnTop={isOnTop} onToggleOnTop={toggleOnTop} />
        </div>
      )}
    </header>
  )
}

/**
 * Takes the first two characters of the trimmed name in capitals, so " dana" gives "DA" and a
 * blank name gives "?". It is hidden from screen readers because the full name stands right beside
 * it.
 */
function PeerBadge({ name }: { name: string }) {
  return (
    <span aria-hidden="true" className="grid size-6 shrink-0 place-items-center rounded-full bg-avatar text-avatar-ink text-micro">
      {name.trim().slice(0, 2).toUpperCase() || '?'}
    </span>
  )
}
