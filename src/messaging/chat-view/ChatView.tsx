/*
 * Shows the current conversation with its header, filter, pinned messages, message list, composer
 * and side panels. A pane created once per ChatView owns the loaded messages, the filter and the
 * phase; the component subscribes to its view and passes the pane's methods to the parts as
 * callbacks. Everything shown comes from that view or from the app store, while local state covers
 * only the information panel and the two dialogs. Sending goes from the composer through send,
 * which first brings the list to its newest end and then hands the message on.
 */
import { useEffect, useRef, useState, useSyncExternalStore } from 'react'
import { flushSync } from 'react-dom'
import { showCurrentConversation } from '~/foundation/conversations/shown-conversation'
import { groupByReceivedDay } from '~/foundation/format/days'
import { useT } from '~/foundation/i18n/provider'
import { ConfirmDialog } from '~/foundation/kit/dialogs/ConfirmDialog'
import { useElementWidth } from '~/foundation/kit/page/element-width'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import { sameUserGuard } from '~/foundation/store/user-change'
import { toast } from '~/foundation/toast/toast'
import { ChatFilterBar } from '~/messaging/chat-header/ChatFilterBar'
import { ChatHeader } from '~/messaging/chat-header/ChatHeader'
import { ArchivedNotice } from '~/messaging/composer/ArchivedNotice'
import { MessageComposer } from '~/messaging/composer/MessageComposer'
import type { Conversation } from '~/messaging/conversation/conversation'
import { MessageList, type MessageListHandle } from '~/messaging/message-list/MessageList'
import { PinnedMessagesBar } from '~/messaging/pinned/PinnedMessagesBar'
import { retrySend, sendChatMessage, sendSecretCard, type WrittenMessage } from '~/messaging/sending/send'
import { errorMessage, UserChangedError } from '~/platform/bridge/errors'
import { ArrivalStatus } from './ArrivalStatus'
import { useAiContext } from './ai-context'
import { useConversationSearch } from './conversation-search'
import { EmptyConversation, NoConversation } from './EmptyConversation'
import { useLastValue } from './last-value'
import { type ConversationPane, createConversationPane, type PaneView } from './pane/conversation-pane'
import { usePeerName } from './peer-name'
import { conversationMinWidth, SidePanels } from './SidePanels'
import { showMessage, useScrollRequests } from './scroll-requests'

const SecretAttachSheet = onDemand(async () => (await import('~/vault/SecretAttachSheet')).SecretAttachSheet, 'dialog')

/** With less room than this, a view shows its list or the conversation, one at a time. */
export const listBesideConversationPx = 320 + conversationMinWidth

interface ChatViewProps {
  /** Where the conversation stands in place of a list, the way back to that. */
  onBack?(): void
  /** The view around it has a way back of its own, on the narrow layout too. */
  hidesBack?: boolean
}

/** The conversation that the app store calls current. To show another one, change it there. */
export function ChatView(wayBack: ChatViewProps) {
  // The function itself is passed, so React builds one pane at mounting; calling it here would
  // build a new one at each render.
  const [pane] = useState(createConversationPane)
  // React compares the results of getView by identity, so the pane has to return the same object
  // until something changes. Both methods are passed detached and cannot rely on this.
  const view = useSyncExternalStore(pane.subscribe, pane.getView)
  // What start returns becomes the effect's cleanup and runs when the view goes away.
  useEffect(() => pane.start(), [pane])

  // Has to stay below the hooks, whose order must not change. The pane lives on while there is no
  // conversation.
  if (!view.conversation) return <NoConversation />
  return <OpenConversation pane={pane} view={view} conversation={view.conversation} {...wayBack} />
}

interface OpenConversationProps extends ChatViewProps {
  pane: ConversationPane
  view: PaneView
  /**
   * Handed over apart from the view, because ChatView has already ruled out that it is missing.
   */
  conversation: Conversation
}

/** Stays mounted from one conversation to the next. */
function OpenConversation({ pane, view, conversation, onBack, hidesBack }: OpenConversationProps) {
  const t = useT()
  const { key, slug, peer } = conversation
  // Undefined when no channel has this slug; the header then offers no information panel, and
  // titles fall back to the key.
  const channel = useAppStore((state) => state.channels.find((one) => one.slug === slug))
  const connection = useAppStore((state) => state.connection)
  const selfUserTag = useAppStore((state) => state.settings?.user_tag ?? null)
  const isThreadOpen = useAppStore((state) => state.threadOpen !== null)
  const peerName = usePeerName(peer)
  useAiContext(slug, channel?.name || key)
  const list = useRef<MessageListHandle>(null)
  const [frame, width] = useElementWidth()
  // Gets the same messages that the list renders, so a match index means the same thing in both.
  const search = useConversationSearch(key, view.visible)
  useScrollRequests(pane, view, list)

  // Holds the key of the conversation and not a flag. A panel opened for one key does not count as
  // open under another, even in the first render after the change.
  const [infoFor, setInfoFor] = useState<string | null>(null)
  // One panel at a time, and each conversation begins without the information panel.
  if (infoFor !== null && (infoFor !== key || isThreadOpen)) setInfoFor(null)
  const infoOpen = infoFor === key
  const toggleInfo = () => {
    // Has to go along with opening the panel: while a thread is open, the check above resets
    // infoFor, and the panel would shut at once.
    useAppStore.getState().closeThread()
    setInfoFor(infoOpen ? null : key)
  }
  // A notice can open another conversation below a dialog, which goes on speaking of the one it was opened for.
  const [markingRead, setMarkingRead] = useState<MarkingRead | null>(null)
  const [sharingSecretIn, setSharingSecretIn] = useState<Conversation | null>(null)

  async function send(message: WrittenMessage, onLateEcho?: () => void) {
    // Read from the pane and not from the view prop, which belongs to the render that made this
    // function and may be out of date when a late message comes.
    const shown = pane.getView()
    // Taken before the wait below and checked after it. If the user changes while the list jumps,
    // the message is refused with UserChangedError and not sent under the new user.
    const isSameUser = sameUserGuard()
    // What a command tells about its task may come after another conversation was opened, which stays where it is.
    if (shown.conversation?.key === key) {
      // Whoever sends wants to see it arrive, and no filter lets it through.
      if (shown.filter !== 'all') flushSync(() => pane.setFilter('all'))
      // With newer messages still unloaded, the end has to be fetched first; otherwise the list
      // only needs to follow its end. flushSync has already rendered the unfiltered view, so the
      // ref points to the list that is now shown. A failed jump is ignored, since it is no reason
      // to hold back the message.
      if (shown.hasMoreDown) await pane.jumpToLatest().catch(() => undefined)
      else list.current?.followNewest()
    }
    if (!isSameUser()) throw new UserChangedError()
    // Goes to the conversation this function was made for, even if another is shown by now. A
    // failure reaches whoever called send.
    await sendChatMessage(conversation, message, onLateEcho)
  }

  // The key on the inner block makes React rebuild the status, the loading and error states and
  // the list for each conversation, while the header and composer stay mounted. The list also
  // carries view.listKey, so the pane can have it rebuilt within one conversation, which applies
  // the initial anchor afresh. An open conversation shows either the empty state or the list,
  // depending on whether any message is visible. An archived channel gets a notice in place of the
  // composer; without a channel record the composer stays.
  return (
    <div ref={frame} className="relative flex h-full min-w-0">
      <section className="flex min-w-90 flex-1 flex-col narrow:min-w-0">
        <ChatHeader
          onBack={onBack}
          hidesBack={hidesBack}
          canShowInfo={channel !== undefined}
          isDm={peer !== null}
          dmPeer={peer}
          dmPeerName={peerName}
          conversationKey={key}
          channel={channel}
          connection={connection}
          searchOpen={search.isOpen}
          searchQuery={search.query}
          totalMatches={search.total}
          activeMatchIdx={search.active}
          searchField={search.field}
          hasEarlier={view.hasMoreUp}
          infoOpen={infoOpen}
          onToggleInfo={toggleInfo}
          onOpenSearch={search.open}
          onCloseSearch={search.close}
          onSearchQueryChange={search.setQuery}
          onGotoMatch={search.move}
        />
        <ChatFilterBar
          filter={view.filter}
          counts={view.counts}
          onFilterChange={pane.setFilter}
          onMarkAllReadClick={() => setMarkingRead({ conversation, unread: view.counts.unread })}
        />
        <PinnedMessagesBar
          conversationKey={key}
          self_user_tag={selfUserTag}
          onJump={(message) => void showMessage(pane, list.current, message)}
        />
        <div key={key} ref={showCurrentConversation} className="min-h-0 flex-1 animate-[fade-in_0.18s_ease-out]">
          <ArrivalStatus conversationKey={key} channelName={channel?.name ?? null} />
          {view.phase === 'opening' && <Loading text={t('message.opening')} />}
          {view.phase === 'failed' && <ErrorState title={t('message.notOpened')} onRetry={pane.reopen} />}
          {view.phase === 'open' && view.visible.length === 0 && (
            <EmptyConversation
              filter={view.filter}
              peerName={peer === null ? null : peerName}
              hasEarlier={view.hasMoreUp}
              onLoadEarlier={pane.loadOlderPage}
            />
          )}
          {view.phase === 'open' && view.visible.length > 0 && (
            <MessageList
              key={view.listKey}
              ref={list}
              grouped={groupByReceivedDay(view.visible)}
              channelName={channel?.name ?? null}
              selfUserTag={selfUserTag}
              searchQuery={search.term}
              activeMatchIdx={search.active}
              firstUnreadId={view.unread?.id ?? null}
              firstUnreadCount={view.unread?.count ?? 0}
              onUnreadDismiss={pane.dismissUnread}
              onMessageRead={pane.noteRead}
              onRetry={retrySend}
              onLoadOlder={pane.loadOlderPage}
              onLoadNewer={pane.loadNewerPage}
              initialAnchorId={view.anchor?.id}
              initialAnchorAlign={view.anchor?.align}
              opensAtUnread={view.startsAtUnread}
              offersOlder={view.filter === 'high' && view.hasMoreUp}
              hasMoreDown={view.hasMoreDown}
              newBelowCount={view.newBelow}
              onJumpLatest={pane.jumpToLatest}
              onViewAnchor={pane.keepAnchor}
            />
          )}
        </div>
        {channel?.archived ? (
          <ArchivedNotice scope={`main:${channel.slug}`} />
        ) : (
          <MessageComposer
            conversationKey={key}
            placeholderName={peer === null ? (channel?.name ?? key) : peerName}
            onSend={send}
            onAttachSecret={() => setSharingSecretIn(conversation)}
          />
        )}
      </section>
      <SidePanels channel={channel} infoOpen={infoOpen} onCloseInfo={() => setInfoFor(null)} width={width} />
      <MarkAllReadDialog asked={markingRead} onClose={() => setMarkingRead(null)} onConfirm={pane.markAllRead} />
      {sharingSecretIn && (
        <SecretAttachSheet
          channelSlug={sharingSecretIn.slug}
          onClose={() => setSharingSecretIn(null)}
          onShared={(shared) => {
            // Closing first does not lose the conversation: the next line still reads the value of
            // this render, in which the sheet was open.
            setSharingSecretIn(null)
            void sendSecretCard(sharingSecretIn, shared)
          }}
        />
      )}
    </div>
  )
}

/**
 * Fixed at the click, so the number in the question stays the same while more messages arrive.
 */
interface MarkingRead {
  conversation: Conversation
  unread: number
}

interface MarkAllReadDialogProps {
  /**
   * Null closes the dialog.
   */
  asked: MarkingRead | null
  onClose(): void
  /**
   * Has to reject on failure, since the dialog below relies on that to report it.
   */
  onConfirm(conversation: Conversation): Promise<void>
}

function MarkAllReadDialog({ asked, onClose, onConfirm }: MarkAllReadDialogProps) {
  const t = useT()
  // Text and action read this value, while the open state follows asked alone. That way the text
  // does not depend on asked, which is already null while the dialog closes.
  const last = useLastValue(asked)
  return (
    <ConfirmDialog
      open={asked !== null}
      onClose={onClose}
      onConfirm={async () => {
        // Nothing has been asked yet, so there is no conversation to mark.
        if (!last) return
        await onConfirm(last.conversation).catch((failure) => {
          toast(errorMessage(failure), 'error', { title: t('message.markAllRead') })
          // Thrown again after the toast, so that ConfirmDialog sees a rejected promise and does
          // not take the failure for success.
          throw failure
        })
      }}
      title={t('message.markAllRead')}
      description={
        <>
          현재 화면의 <strong>{last?.unread}</strong>건 메시지를 모두 읽음 처리합니다. 이 동작은 되돌릴 수 없습니다.
        </>
      }
      confirmLabel="모두 읽음 처리"
    />
  )
}
