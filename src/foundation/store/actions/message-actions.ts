/*
 * Changes the messages in the store, each action working out the next state from the current one
 * inside a single `set`. Actions that may lengthen the list pass it through `capMessages` before
 * it is stored. A page of the server is first merged with the rows that it may lack. Changes to
 * one message go through shared helpers, and deleting and restoring also touch the list of
 * threads, which has its own copy of title and text.
 */
import {
  afterAnnotating,
  afterDeletion,
  afterEdit,
  afterMailSummary,
  afterScreenShare,
  hasMailCard,
} from '~/foundation/conversations/message-changes'
import type { ThreadInboxItem } from '~/platform/bridge/namespaces/threads'
import type { MessageRecord } from '~/platform/bridge/records'
import type { AppState, MessageActions, Slice } from '../state'
import { capMessages, changeEverywhere, changeInList, couldBe, neededIn, settlingMs } from './message-list'

const maxArrived = 200
/** More at once are not highlighted: they push each other off the screen before any has faded in. */
const highlightedAtOnce = 5

/** A message that was sent from here keeps the key of its row, which the server does not know. */
function withRowKeys(page: MessageRecord[], current: MessageRecord[]): MessageRecord[] {
  const keys = new Map(current.map((row) => [row.id, row.client_key]))
  return page.map((message) => (keys.get(message.id) ? { ...message, client_key: keys.get(message.id) } : message))
}

/**
 * Gives the page and those current rows that must outlive it. The order of the checks matters: a
 * failed or queued row is judged by its like before `isNeeded` is asked.
 */
function mergeSnapshot({ messages: current, settings, threadOpen }: AppState, page: MessageRecord[]): MessageRecord[] {
  const me = settings?.user_tag || undefined
  const isNeeded = neededIn(current)
  const currentIds = new Set(current.map((row) => row.id))
  // One that has a row of its own is another message with the same words.
  const unknown = page.filter((message) => !currentIds.has(message.id))
  const pageIds = new Set(page.map((message) => message.id))
  // 0 for an empty page, so any row with a later time than that is kept.
  const newest = page.reduce((latest, message) => Math.max(latest, message.received_at), 0)
  const kept = current.filter((row) => {
    // The page has the later version of this message; keeping both would list it twice.
    if (pageIds.has(row.id)) return false
    // However far back it lies, a reply may be half written.
    if (row.id === threadOpen) return true
    // Its sending may have reached the server after all. Then the page has a message like it that
    // no row here stands for, and this row goes.
    if (row.error || row.queued) return !unknown.some((message) => couldBe(message, row))
    if (isNeeded(row)) return true
    // A page read before the server had my message would make it vanish for a while. `Boolean(me)`
    // keeps a row without a sender from counting as mine when no user is known, as both ids would
    // be undefined.
    return row.received_at > newest || (Boolean(me) && row.sender?.id === me && Date.now() - row.received_at < settlingMs)
  })
  const listed = withRowKeys(page, current)
  if (!kept.length) return listed
  // The sort is stable, so at equal times the page's messages stay ahead of the kept rows.
  return [...listed, ...kept].sort((a, b) => b.received_at - a.received_at)
}

/** The list of threads has only a part of the message that each hangs from. */
const changeParent = ({ threadInbox }: AppState, id: string, change: Partial<ThreadInboxItem['parent']>): ThreadInboxItem[] =>
  threadInbox.map((item) => (item.parent?.id === id ? { ...item, parent: { ...item.parent, ...change } } : item))

/**
 * The inner set removes repeats before the cut, so marking an id again pushes nobody out. It also
 * keeps its old place and is not counted as newer.
 */
const withArrived = (marked: ReadonlySet<string>, ids: Iterable<string>) => new Set([...new Set([...marked, ...ids])].slice(-maxArrived))

export const messageActions: Slice<MessageActions> = (set) => ({
  setMessages: (list) => set((state) => ({ messages: capMessages(list, state) })),

  replaceMessagesFromSnapshot: (page) => set((state) => ({ messages: capMessages(mergeSnapshot(state, page), state) })),

  // The message goes to the front even if it had a row further down.
  upsertMessage: (message) =>
    set((state) => ({ messages: capMessages([message, ...state.messages.filter((row) => row.id !== message.id)], state) })),

  receiveMessages: (arrived) =>
    set((state) => {
      // If an id arrives twice the last version counts. The arrivals are turned round below, so
      // that the last one comes to stand first, and each replaces the row it had.
      const byId = new Map(arrived.map((message) => [message.id, message]))
      const known = state.messages.filter((row) => !byId.has(row.id))
      return {
        messages: capMessages([...[...byId.values()].reverse(), ...known], state),
        recentlyArrived: byId.size > highlightedAtOnce ? state.recentlyArrived : withArrived(state.recentlyArrived, byId.keys()),
      }
    }),

  removeMessage: (id) => set((state) => ({ messages: state.messages.filter((row) => row.id !== id) })),

  // The server's echo may be here before the sending is answered. The echo is then dropped and the
  // temporary row takes over the id, keeping its place and its `client_key`.
  swapMessageId: (temporaryId, serverId) =>
    set((state) => {
      // Without the temporary row the one with `serverId` is the only one left, and filtering it
      // out would lose the message.
      const sent = state.messages.some((row) => row.id === temporaryId)
      return {
        messages: state.messages
          .filter((row) => !sent || row.id !== serverId)
          .map((row) => (row.id === temporaryId ? { ...row, id: serverId, pending: false, queued: false, error: null } : row)),
      }
    }),

  updateAttachmentAnnotations: (messageId, attachmentIndex, annotations) =>
    set((state) => changeInList(state, messageId, (message) => afterAnnotating(message, attachmentIndex, annotations))),

  markMessageDeleted: (id, deletedAt) =>
    set((state) => ({
      ...changeEverywhere(
        state,
        (message) => message.id === id,
        (message) => afterDeletion(message, deletedAt),
      ),
      threadInbox: changeParent(state, id, { title: null, body_preview: '', deleted: true }),
    })),

  // Puts the given message in place of the emptied one, and fills the thread's preview again from
  // its title and body.
  restoreMessage: (message) =>
    set((state) => ({
      ...changeEverywhere(
        state,
        ({ id }) => id === message.id,
        () => message,
      ),
      threadInbox: changeParent(state, message.id, { title: message.title, body_preview: message.body, deleted: false }),
    })),

  markScreenShareEnded: (id, endedAt) => set((state) => changeInList(state, id, (message) => afterScreenShare(message, endedAt))),

  setMessagePinState: (id, pinnedAt, pinnedBy) =>
    set((state) =>
      changeEverywhere(
        state,
        (message) => message.id === id,
        (message) => ({ ...message, pinned_at: pinnedAt, pinned_by: pinnedBy }),
      ),
    ),

  // Deleted messages are passed over, as an edit that arrives late would show text again.
  applyMessageEdit: (id, body, editedAt) =>
    set((state) =>
      changeEverywhere(
        state,
        (message) => message.id === id && !message.deleted_at,
        (message) => afterEdit(message, body, editedAt),
      ),
    ),

  applyMessageReactions: (id, reactions) =>
    set((state) =>
      changeEverywhere(
        state,
        (message) => message.id === id,
        (message) => ({ ...message, reactions }),
      ),
    ),

  // One mail can be shared in several messages, so this goes by the card and may change more than
  // one row.
  applyMailCardSummary: (cardId, summary, summaryStatus) =>
    set((state) =>
      changeEverywhere(
        state,
        (message) => hasMailCard(message, cardId),
        (message) => afterMailSummary(message, summary, summaryStatus),
      ),
    ),

  markArrived: (id) => set((state) => ({ recentlyArrived: withArrived(state.recentlyArrived, [id]) })),
})
