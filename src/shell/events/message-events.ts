import { inBursts } from '~/foundation/async/pacing/bursts'
import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import { isReadBy, replyChangeOf } from '~/foundation/conversations/message-changes'
import { useAppStore } from '~/foundation/store/app-store'
import type { ReadSyncEvent, Unsubscribe } from '~/platform/bridge/events'
import type { MessageRecord } from '~/platform/bridge/records'
import { dismissSeenNotices } from './open-conversation'
import { findOwnEcho } from './own-echo'

/** Messages that come closer together than this are taken in and rendered together. */
const burstMs = 50
const highlightMs = 1500
/** Rest between two readings of the badges: reading a page of messages announces each of them. */
const badgeRestMs = 1000

const store = useAppStore.getState

function endHighlight(messages: MessageRecord[]): void {
  useAppStore.setState(({ recentlyArrived }) => {
    const left = new Set(recentlyArrived)
    for (const message of messages) left.delete(message.id)
    return { recentlyArrived: left }
  })
}

function markRead(event: ReadSyncEvent): void {
  const { messages, setMessages } = store()
  const isRead = isReadBy(event)
  const isNewlyRead = (message: MessageRecord) => !message.read && isRead(message)
  // Most of these events tell this window what it reported itself.
  if (!messages.some(isNewlyRead)) return
  setMessages(messages.map((message) => (isNewlyRead(message) ? { ...message, read: true } : message)))
}

/** Until its echo comes, a message of mine stands where the clock of this device has put it. */
function moveToServerTime(id: string, received_at: number): void {
  const { messages, setMessages } = store()
  if (messages.some((row) => row.id === id && row.received_at !== received_at)) {
    setMessages(messages.map((row) => (row.id === id ? { ...row, received_at } : row)))
  }
}

/**
 * Keeps the store's messages and threads in step with what the bridge announces: the rules that hold in every window
 * with conversations. `onReceived` is called once the store has what came in, thread replies included.
 */
export function followMessages(onReceived: () => void): Unsubscribe {
  const arrivals = inBursts<MessageRecord>(burstMs, (messages) => {
    store().receiveMessages(messages)
    setTimeout(() => endHighlight(messages), highlightMs)
    dismissSeenNotices(messages)
    onReceived()
  })

  const reconcileBadges = oneAtATime(() => store().reconcileNotificationBadges(), badgeRestMs)

  const handleIncomingMessage = (message: MessageRecord) => {
    const echo = findOwnEcho(message, store().messages, store().settings?.user_tag)
    if (echo.kind === 'known') return moveToServerTime(echo.rowId, message.received_at)
    if (echo.kind === 'queued') {
      store().swapMessageId(echo.temporaryId, message.id)
      moveToServerTime(message.id, message.received_at)
      onReceived()
      return
    }
    if (!message.reply_to_id) return arrivals.add(message)
    store().appendThreadReply(message.reply_to_id, message)
    store().noteThreadReply(message.reply_to_id, message)
    onReceived()
  }

  /** The message that an event changes may still be waiting to be taken in. */
  const inOrder =
    <Event>(apply: (event: Event) => void) =>
    (event: Event) => {
      arrivals.flush()
      apply(event)
    }

  const subscriptions = [
    api.onMessage(handleIncomingMessage),
    api.onReadSync((event) => {
      // Each row that is seen of a burst causes one of these, which must not break the burst into pieces.
      arrivals.flush(isReadBy(event))
      markRead(event)
      void reconcileBadges()
    }),
    api.onMessageDeleted?.(inOrder((event) => store().markMessageDeleted(event.notification_id, event.deleted_at))),
    api.onMessageEdited?.(inOrder((event) => store().applyMessageEdit(event.notification_id, event.body, event.edited_at))),
    api.onMessagePinned?.(inOrder((event) => store().setMessagePinState(event.notification_id, event.pinned_at, event.pinned_by))),
    api.onMessageUnpinned?.(inOrder((event) => store().setMessagePinState(event.notification_id, null, null))),
    api.onMessageReacted?.(inOrder((event) => store().applyMessageReactions(event.notification_id, event.reactions))),
    api.onMailCardSummarized?.(inOrder((event) => store().applyMailCardSummary(event.card_id, event.summary, event.summary_status))),
    api.onMessageScreenShareEnded?.(inOrder((event) => store().markScreenShareEnded(event.notification_id, event.ended_at))),
    api.onAttachmentAnnotationsUpdated?.(
      inOrder((event) =>
        store().updateAttachmentAnnotations(event.notification_id, event.attachment_index, event.attachment?.annotations ?? []),
      ),
    ),
    api.onMessageUpdate?.(inOrder((event) => store().updateParentReplyMeta(event.notification_id, replyChangeOf(event)))),
    api.onThreadSubscription?.(
      inOrder((event) => {
        if (event.parent_deleted) store().markMessageDeleted(event.parent_id, event.parent_deleted_at ?? new Date().toISOString())
      }),
    ),
    api.onThreadUnread?.((event) => {
      store().setThreadUnread(event.parent_id, event.unread_count)
      // The total moves by what is new in a thread, unless that is muted; where neither is known, the server tells the total.
      if (store().threadMutedByParent[event.parent_id] !== false) void reconcileBadges()
    }),
    api.onChannelRead?.((event) => store().applyChannelRead(event.channel_slug, event.user_tag, event.last_read_at)),
    api.onSubscriptionCreated?.(
      inOrder(({ channel_slug, user_tag }) => {
        if (channel_slug && user_tag) store().addChannelReader(channel_slug, user_tag)
      }),
    ),
    api.onSubscriptionDeleted?.(({ channel_slug, user_tag }) => {
      if (channel_slug && user_tag) store().removeChannelReader(channel_slug, user_tag)
    }),
    api.onThreadRead?.((event) => store().applyThreadRead(event.parent_id, event.user_tag, event.last_read_at)),
    api.onDmRead?.((event) => store().applyDmRead(event.user_tag, event.last_read_at)),
    api.onNotificationsReadChanged?.(() => void reconcileBadges()),
    api.onImageViewerAnnotate?.(({ notification_id, attachment_index }) =>
      store().setImageViewerRequest({ kind: 'annotate', notification_id, attachment_index }),
    ),
    api.onImageViewerDownload?.(({ notification_id, attachment_index }) => {
      if (notification_id) store().setImageViewerRequest({ kind: 'download', notification_id, attachment_index })
    }),
  ]
  return () => {
    for (const unsubscribe of subscriptions) unsubscribe?.()
  }
}
