/*
 * Shows one direct conversation in a docked panel for as long as the app store names a peer and
 * the user's own tag is known. The outer component decides whether a panel exists, a wrapper finds
 * it a place and hears the ways to close it, and the inner one creates a message store for that
 * peer. Rows flow from this store to the bubbles, written text flows back through its `send`, and
 * what has been seen through its `markRead`. Closing goes through the app store, which takes the
 * peer away and so unmounts the conversation.
 */
import { Maximize2, MessageSquare, X } from 'lucide-react'
import {
  type KeyboardEvent,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import { useConversationChosen } from '~/foundation/conversations/conversation-chosen'
import { dmKey } from '~/foundation/conversations/conversation-keys'
import { openOtherConversation } from '~/foundation/conversations/message-navigation'
import { showDirectConversation } from '~/foundation/conversations/shown-conversation'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { useBackButton } from '~/foundation/kit/layers/back-button'
import { consumeEscape } from '~/foundation/kit/layers/keys'
import { DockedPanel } from '~/foundation/kit/panels/DockedPanel'
import { useThreadWidth } from '~/foundation/kit/panels/panel-widths'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Loading } from '~/foundation/kit/states/Loading'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { useDisplayName } from '~/foundation/people/names'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import { useProfile } from '~/foundation/people/profiles'
import { useAppStore } from '~/foundation/store/app-store'
import { withKey } from '~/foundation/text/tell-apart'
import { useIsNarrow } from '~/foundation/window/viewport'
import { watchResize } from '~/foundation/window/watch-resize'
import { conversationMinWidth } from '~/messaging/chat-view/SidePanels'
import { MessageComposer } from '~/messaging/composer/MessageComposer'
import { whenSeen } from '~/messaging/message/seen'
import type { MessageRecord } from '~/platform/bridge/records'
import { DmBubble } from './DmBubble'
import { createPanelMessages } from './panel-messages'
import { tellPeersApart } from './peers-apart'

const close = () => useAppStore.getState().closeDmPanel()

/** Escape pressed in the panel is meant for it, also when a thread was opened since. What was opened from here closes first. */
function closeFromInside(event: KeyboardEvent<HTMLElement>) {
  // React passes events up the component tree, so a key pressed in a popup that is rendered
  // elsewhere in the page can arrive here too. Comparing the DOM nodes leaves such keys out.
  const { target, currentTarget } = event
  const isInside = target instanceof Node && currentTarget.contains(target)
  // The order matters: `consumeEscape` is asked last, so a key from outside, one already handled
  // further in, or the repeat of a held key is not consumed here.
  if (isInside && !event.defaultPrevented && !event.repeat && consumeEscape(event)) close()
}

/** A small direct conversation beside whatever the window shows, for an answer in between. */
export function DmSidePanel() {
  const peer = useAppStore((state) => state.dmPanelPeer)
  const me = useAppStore((state) => state.settings?.user_tag)
  // Kept above the keyed panel so that it outlives a change of peer and a closed panel: this
  // component then renders null but stays mounted. Opening the same peer again therefore doesn't
  // ask the host for its history a second time.
  const [hydratedPeers] = useState(() => new Set<string>())
  if (!peer || !me) return null
  // The key remounts the panel for another peer. Without it the message store, which is created
  // once per mount, would go on showing the previous person's rows.
  return (
    <PanelPlace>
      <OpenPanel key={peer} peer={peer} me={me} hydratedPeers={hydratedPeers} />
    </PanelPlace>
  )
}

/** Beside the window's content, over it where that would get too narrow, and in its place on the narrow layout. */
function PanelPlace({ children }: { children: ReactNode }) {
  const isNarrow = useIsNarrow()
  const panelWidth = useThreadWidth()
  const place = useRef<HTMLDivElement>(null)
  // Undefined until the first measurement; until then the panel counts as standing beside the
  // content.
  const [room, setRoom] = useState<number>()
  useEffect(() => {
    // The parent is measured because this element has `display: contents` on the wide layout and
    // so has no box of its own.
    const content = place.current?.parentElement
    if (content) return watchResize(content, () => setRoom(content.clientWidth))
  }, [])
  useBackButton(true, close)
  // Were the minimum 560, a room of 900 with a panel of 360 would leave 540 for the content, so
  // the panel would lie over it; a room of 920 leaves exactly 560 and keeps them side by side.
  const overlay = room !== undefined && room - panelWidth < conversationMinWidth
  // Where the panel covers the content, a conversation chosen meanwhile would stay hidden behind
  // it. Side by side, both can remain.
  useConversationChosen(isNarrow || overlay, close)
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only hears a key of the fields and buttons inside
    <div ref={place} onKeyDown={closeFromInside} className={isNarrow ? 'fixed inset-0 top-safe-top z-panel bg-sheet' : 'contents'}>
      <DockedPanel label="다이렉트 메시지" visible onClose={close} fullScreen={isNarrow} overlay={overlay} overlayMaxWidth={room}>
        {children}
      </DockedPanel>
    </div>
  )
}

interface OpenPanelProps {
  peer: string
  me: string
  /**
   * One set shared by all peers and changed in place by the message store; adding to it causes no
   * render.
   */
  hydratedPeers: Set<string>
}

function OpenPanel({ peer, me, hydratedPeers }: OpenPanelProps) {
  // The arguments are read on the first render only, which is why the caller has to remount this
  // component for another peer.
  const [messages] = useState(() => createPanelMessages(peer, me, hydratedPeers))
  const { rows, isLoading } = useSyncExternalStore(messages.subscribe, messages.getState)
  // `follow` starts loading and subscribing, and the function it returns is the effect's cleanup.
  // After that a failed send is announced in a notice, since its row is no longer on screen.
  useEffect(() => messages.follow(), [messages])
  const profile = useProfile(peer)
  const name = useDisplayName(peer, profile?.display_name)
  // The selector yields a plain string, so store changes that leave the shown name as it is don't
  // render the panel again.
  const shownName = useAppStore((state) => withKey(name, tellPeersApart(state)({ peer_tag: peer, display_name: name })))
  const openWhole = () => {
    openOtherConversation(dmKey(peer))
    close()
  }
  return (
    <>
      <header className="flex h-11 shrink-0 items-center gap-2.5 border-line border-b pr-3 pl-4 narrow:h-14 narrow:pr-2">
        <ProfileAvatar tag={peer} display={name} clickable={false} sizeClass="size-7" textClass="text-micro" />
        <div className="min-w-0 flex-1 leading-none">
          <h2 className="truncate font-semibold text-ink text-reading leading-5" {...tooltip(shownName)}>
            {shownName}
          </h2>
          <p className="text-caption text-muted leading-3.5">다이렉트 메시지</p>
        </div>
        <div className="flex shrink-0 gap-0.5">
          <IconButton label="전체 대화로 열기" onClick={openWhole}>
            <Maximize2 />
          </IconButton>
          <IconButton label="닫기" {...tooltip('닫기 (Esc)')} onClick={close}>
            <X />
          </IconButton>
        </div>
      </header>
      {rows.length > 0 && <Bubbles peer={peer} rows={rows} me={me} onSeen={() => void messages.markRead()} />}
      {rows.length === 0 && <div className="min-h-0 flex-1">{isLoading ? <Loading /> : <NothingWritten name={name} />}</div>}
      <MessageComposer conversationKey={dmKey(peer)} placeholderName={name} onSend={messages.send} />
    </>
  )
}

interface BubblesProps {
  peer: string
  rows: MessageRecord[]
  me: string
  onSeen(): void
}

function Bubbles({ peer, rows, me, onSeen }: BubblesProps) {
  // The scrolling element. Its reversed column puts scroll position 0 at the lower end, so
  // scrolling to `top: 0` below brings up the newest row.
  const box = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => showDirectConversation(peer, box.current), [peer])
  // The newest unread message that isn't mine. Of a (unread), b (mine) and c (unread) this is c;
  // once `markRead` has flagged the rows it is undefined. Being an id and not an object, it
  // restarts the effect below only when another message takes that role.
  const unread = rows.findLast((message) => !message.read && message.sender?.id !== me)?.id
  // `onSeen` is a new function on each render. As an effect event it can be called with its latest
  // version without being a dependency that would restart the watching.
  const noteSeen = useEffectEvent(onSeen)
  useEffect(() => {
    if (unread && box.current) return whenSeen(box.current, () => noteSeen())
  }, [unread])
  // biome-ignore lint/correctness/useExhaustiveDependencies: each change of their number shows the newest
  useLayoutEffect(() => void box.current?.scrollTo({ top: 0, behavior: 'instant' }), [rows.length])
  return (
    // Hangs from its lower end like the conversation's list, so that pictures above what is read don't move it.
    <div ref={box} className="flex min-h-0 flex-1 flex-col-reverse overflow-y-auto overflow-x-hidden">
      <ol className="flex min-h-full shrink-0 flex-col gap-2 px-4 py-3">
        {rows.map((message) => (
          <RowBoundary key={message.client_key || message.id} record={message} as="li" className="px-0">
            <DmBubble message={message} isMine={message.sender?.id === me} />
          </RowBoundary>
        ))}
      </ol>
    </div>
  )
}

/**
 * Appears once loading has ended without rows, whether the list was empty or could not be fetched.
 */
function NothingWritten({ name }: { name: string }) {
  return (
    <div className="flex h-full flex-col items-center justify-center gap-3 p-6 text-center">
      <div className="grid size-11 place-items-center rounded-full bg-indigo-50 text-indigo-600">
        <MessageSquare size={20} />
      </div>
      <p className="text-soft">{name} 님과의 대화를 시작하세요.</p>
    </div>
  )
}
