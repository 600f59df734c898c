import { currentMessages, currentPage } from '~/foundation/conversations/current-page'
import { useAppStore } from '~/foundation/store/app-store'
import { type Conversation, conversationQuery, topLevelMessages } from '~/messaging/conversation/conversation'
import type { MessageRecord } from '~/platform/bridge/records'
import { loadChatAnchor } from './chat-anchor'
import { readNewerPage, readOlderPage } from './history'
import { isInWindow, type MessageWindow, oldestTime, pageFirst, shownFirst, windowOfPage, withMissing, withOlder } from './message-window'
import { fetchAround, fetchLatest, findOpening, type InitialAnchor, type Opening } from './opening'
import { myTag, type Stretch, type Visit } from './visit'

/*
 * How the pages of a conversation get into the app store, and with them the stretch of history that a visit shows. What comes
 * after the visit, or for a stretch that has been left, is dropped.
 */

function dismissNotices(messages: MessageRecord[]): void {
  if (messages.length) api.dismissToasts?.(messages.map((message) => message.id))
}

/** Without a conversation the store holds the newest direct messages. */
export async function loadDirectMessages(): Promise<void> {
  const page = await currentMessages(() => api.fetchMessages({})).catch(() => null)
  const { currentChannel, replaceMessagesFromSnapshot } = useAppStore.getState()
  // Another view may show a conversation by now.
  if (!page || currentChannel) return
  replaceMessagesFromSnapshot(page)
  dismissNotices(page)
}

/** The stretch at which the conversation opens. */
export async function loadOpening(visit: Visit): Promise<void> {
  const me = myTag()
  const { conversation, unread } = visit
  const unreadHeld = useAppStore.getState().messages.find(({ id }) => id === unread?.id)
  const { page, hasMoreDown, anchor } = await currentPage(() =>
    findOpening(conversationQuery(conversation, me), visit.place ?? loadChatAnchor(me, conversation.key), unreadHeld),
  )
  if (visit.isOver) return
  // The page may begin with unread messages from before what has arrived here: then the line stands above those.
  const isBelowLine = unreadHeld && page.some(({ read, received_at }) => !read && received_at < unreadHeld.received_at)
  const arrived: InitialAnchor | null = isBelowLine ? { id: unreadHeld.id, align: 'start' } : null
  const { pendingScrollMessageId, replaceMessagesFromSnapshot } = useAppStore.getState()
  const opensAt = anchor ? page.find(({ id }) => id === anchor.id) : unreadHeld
  // What was asked for could lie just out of sight there: above the line, or beside the place that its reader has left.
  const asked = page.find(
    ({ id, received_at }) => id === pendingScrollMessageId && opensAt && (anchor?.align === 'end' || received_at < opensAt.received_at),
  )
  const start: InitialAnchor | null = asked ? { id: asked.id, align: 'start' } : (anchor ?? arrived)
  visit.stretch = { window: windowOfPage(page, hasMoreDown), anchor: start, startsAtUnread: unread !== null }
  replaceMessagesFromSnapshot(page)
  dismissNotices(page)
}

export async function loadReplyCounts({ slug }: Conversation): Promise<void> {
  if (slug === null) return
  const items = await api.syncChannelReplyMeta?.(slug).catch(() => null)
  if (Array.isArray(items) && items.length) useAppStore.getState().setChannelReplyMeta(items)
}

/** The page above; `isListed` says what the filter lets through. */
export async function loadOlder(
  visit: Visit,
  isListed: (message: MessageRecord) => boolean,
): Promise<{ inserted: number; has_more: boolean }> {
  const { conversation, stretch } = visit
  const shown = topLevelMessages(conversation, useAppStore.getState().messages, myTag()).filter(
    (message) => stretch !== null && isInWindow(message, stretch.window),
  )
  const time = oldestTime(shown)
  const { page, hasMore } = await currentPage(() => readOlderPage(conversation, myTag(), time))
  if (visit.isOver || !stretch || visit.stretch !== stretch) return { inserted: 0, has_more: true }
  const minTs = oldestTime(page) ?? stretch.window.minTs
  if (!hasMore) visit.startTs = minTs
  if (!page.length) return { inserted: 0, has_more: hasMore }
  const held = extend(conversation, stretch, page, (window, messages) => withOlder(window, messages, isListed, minTs))
  const isNew = ({ received_at }: MessageRecord) => received_at >= minTs && (time === null || received_at < time)
  return { inserted: held.filter(isNew).length, has_more: hasMore }
}

/** The page below; null when there is none, or nobody waits for it any more. */
export async function loadNewer(visit: Visit): Promise<{ appended: number; has_more_down: boolean } | null> {
  const { conversation, stretch } = visit
  if (!stretch?.window.hasMoreDown) return null
  const { page, maxTs, hasMoreDown } = await currentPage(() =>
    readNewerPage(conversationQuery(conversation, myTag()), stretch.window.maxTs),
  )
  if (visit.isOver || visit.stretch !== stretch) return null
  extend(conversation, stretch, page, (window) => ({ ...window, maxTs, hasMoreDown }))
  dismissNotices(page)
  return { appended: page.length, has_more_down: hasMoreDown }
}

/** Adds a page at one end of the window; answers all messages then held of the conversation. */
function extend(
  conversation: Conversation,
  stretch: Stretch,
  page: MessageRecord[],
  grow: (window: MessageWindow, messages: MessageRecord[]) => MessageWindow,
): MessageRecord[] {
  const { messages, setMessages } = useAppStore.getState()
  const all = withMissing(messages, page)
  const held = topLevelMessages(conversation, all, myTag())
  const window = grow(stretch.window, held)
  stretch.window = window
  setMessages(
    shownFirst(
      all,
      held.filter((message) => isInWindow(message, window)),
    ),
  )
  return held
}

/**
 * Puts another stretch of history in place, unless the host lacks the message that it should open at: then nothing is answered.
 * Null when its user has gone elsewhere before the page came.
 */
async function jump(visit: Visit, read: () => Promise<Opening>): Promise<MessageRecord[] | null> {
  const isLatest = visit.jumps.begin()
  const { page, hasMoreDown, anchor } = await read()
  if (visit.isOver || !isLatest()) return null
  if (anchor && !page.some(({ id }) => id === anchor.id)) return []
  const { messages, setMessages } = useAppStore.getState()
  setMessages(pageFirst(page, messages))
  visit.stretch = { window: windowOfPage(page, hasMoreDown), anchor, startsAtUnread: false }
  visit.listNumber += 1
  return page
}

export async function jumpToNewest(visit: Visit): Promise<MessageRecord[] | null> {
  const base = conversationQuery(visit.conversation, myTag())
  const page = await jump(visit, async () => ({ page: await currentMessages(() => fetchLatest(base)), hasMoreDown: false, anchor: null }))
  if (page) dismissNotices(page)
  return page
}

export function jumpAround(visit: Visit, { id, received_at }: MessageRecord): Promise<MessageRecord[] | null> {
  const base = conversationQuery(visit.conversation, myTag())
  return jump(visit, async () => ({ ...(await currentPage(() => fetchAround(base, received_at))), anchor: { id, align: 'start' } }))
}
