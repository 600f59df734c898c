import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { createPacedTask } from '~/foundation/async/pacing/paced-task'
import { createStaleGuard } from '~/foundation/async/stale-guard'
import { conversationKeyOf, directInboxKey } from '~/foundation/conversations/conversation-keys'
import { currentMessages, currentPage } from '~/foundation/conversations/current-page'
import { useAppStore } from '~/foundation/store/app-store'
import { entryOf } from '~/foundation/store/entry-of'
import type { AppState } from '~/foundation/store/state'
import type { MessageFilter } from '~/messaging/chat-header/ChatFilterBar'
import { type Conversation, conversationOf, conversationQuery, topLevelMessages } from '~/messaging/conversation/conversation'
import type { MessageRecord } from '~/platform/bridge/records'
import { type ChatAnchor, loadChatAnchor, saveChatAnchor } from './chat-anchor'
import { findUnread, type ListedMessages, listMessages, passes, type UnreadMarker } from './conversation-view'
import { hydrateLatest, readNewerPage, readOlderPage } from './history'
import { isInWindow, type MessageWindow, oldestTime, pageFirst, shownFirst, windowOfPage, withMissing, withOlder } from './message-window'
import { fetchAround, fetchLatest, findOpening, type InitialAnchor, type Opening } from './opening'
import { createReadTracker, markConversationRead } from './read-state'

const anchorSaveDelayMs = 400

/** What the pane shows. A view is never changed; each change makes a new one. */
export interface PaneView extends ListedMessages {
  conversation: Conversation | null
  phase: 'opening' | 'open' | 'failed'
  filter: MessageFilter
  /** A list with another key starts afresh, at its own initial position. */
  listKey: string
  anchor: InitialAnchor | null
  /** The unread messages were known before the list was there, so it may open at them. */
  startsAtUnread: boolean
  unread: UnreadMarker | null
  hasMoreDown: boolean
  /** There are earlier messages, or nobody has looked yet. */
  hasMoreUp: boolean
}

/** A loaded stretch of history. Pages extend it; an opening or a jump puts another in its place. */
interface Stretch {
  window: MessageWindow
  anchor: InitialAnchor | null
  startsAtUnread: boolean
}

/** One stay in one conversation. What was asked for during a stay changes nothing after it. */
interface Visit {
  conversation: Conversation
  stretch: Stretch | null
  failed: boolean
  listNumber: number
  unread: UnreadMarker | null
  unreadDismissed: boolean
  /** When the conversation began, once its first message was loaded. */
  startTs: number | null
}

/** The notification centre is no conversation, though the pane hears of it before it leaves the screen. */
const visitTo = (key: string | null): Visit | null =>
  key && key !== directInboxKey
    ? {
        conversation: conversationOf(key),
        stretch: null,
        failed: false,
        listNumber: 0,
        unread: null,
        unreadDismissed: false,
        startTs: null,
      }
    : null

const nothingListed: ListedMessages = { visible: [], counts: { all: 0, unread: 0, high: 0 }, newBelow: 0 }

const isSame = <Value extends object>(a: Value, b: Value) => {
  const names = Object.keys(a) as (keyof Value)[]
  return names.length === Object.keys(b).length && names.every((name) => Object.is(a[name], b[name]))
}

const affectsView = ['messages', 'settings', 'serverUnreadSeed', 'unreadByChannel'] satisfies (keyof AppState)[]

const myTag = () => useAppStore.getState().settings?.user_tag || undefined

function dismissNotices(messages: MessageRecord[]): void {
  if (messages.length) api.dismissToasts?.(messages.map((message) => message.id))
}

/** A thread stays open only beside its own conversation; one whose parent is not loaded is given the benefit of the doubt. */
function closeForeignThread(key: string | null): void {
  const { threadOpen, messages, closeThread } = useAppStore.getState()
  const parent = messages.find((message) => message.id === threadOpen)
  if (parent && conversationKeyOf(parent, myTag()) !== key) closeThread()
}

/**
 * The conversation on screen: which one it is, how much of its history is loaded and where its list opens. It follows the
 * app store's current conversation. Components read the view and report what the user does.
 */
export function createConversationPane() {
  let visit: Visit | null = visitTo(useAppStore.getState().currentChannel)
  let filter: MessageFilter = 'all'
  /** What the filter has shown stays: unread messages are read as soon as they are seen, and would be gone at once. */
  const filtered = new Set<string>()
  let anchorSave: ReturnType<typeof setTimeout> | undefined
  const listeners = new Set<() => void>()
  const hydrated = new Set<string>()
  const settled = new Set<string>()
  const staleCursorPushed = new Set<string>()
  const reading = createReadTracker()
  /** Of two jumps the later one counts, whichever page comes first. */
  const jumps = createStaleGuard()
  const publishing = createPacedTask(publish)
  let view = look()

  function isListed(message: MessageRecord): boolean {
    return passes[filter](message) || filtered.has(message.id)
  }

  function look(): PaneView {
    const none = {
      ...nothingListed,
      conversation: null,
      anchor: null,
      startsAtUnread: false,
      unread: null,
      hasMoreDown: false,
      hasMoreUp: false,
    }
    if (!visit) return { ...none, phase: 'open', filter, listKey: '' }
    const { conversation, stretch, failed, listNumber } = visit
    const { messages } = useAppStore.getState()
    const listed = listMessages(conversation, messages, myTag(), isListed, stretch?.window ?? null)
    if (filter !== 'all') for (const { id } of listed.visible) filtered.add(id)
    visit.unread ??= findUnread(listed.visible)
    return {
      ...listed,
      conversation,
      phase: stretch ? 'open' : failed ? 'failed' : 'opening',
      filter,
      listKey: `${conversation.key}#${listNumber}`,
      anchor: stretch?.anchor ?? null,
      startsAtUnread: stretch?.startsAtUnread ?? false,
      unread: visit.unreadDismissed ? null : visit.unread,
      hasMoreDown: stretch?.window.hasMoreDown ?? false,
      hasMoreUp: !stretch || stretch.window.minTs > (visit.startTs ?? 0),
    }
  }

  function publish(): void {
    publishing.cancel()
    const next = look()
    if (isSame(view.visible, next.visible)) next.visible = view.visible
    if (isSame(view.counts, next.counts)) next.counts = view.counts
    if (!isSame(view, next)) {
      view = next
      for (const listener of [...listeners]) listener()
    }
    pushStaleCursor()
  }

  function enter(key: string | null): void {
    clearTimeout(anchorSave)
    filtered.clear()
    visit = visitTo(key)
    closeForeignThread(key)
    publish()
    if (visit) void open(visit)
    else if (!key) void showInbox()
  }

  /** Without a conversation the store holds the newest direct messages. */
  async function showInbox(): Promise<void> {
    const page = await currentMessages(() => api.fetchMessages({})).catch(() => null)
    const { currentChannel, replaceMessagesFromSnapshot } = useAppStore.getState()
    // Another view may show a conversation by now.
    if (!page || currentChannel) return
    replaceMessagesFromSnapshot(page)
    dismissNotices(page)
  }

  async function open(opened: Visit): Promise<void> {
    if (opened.failed) {
      opened.failed = false
      publish()
    }
    try {
      await showOpening(opened)
    } catch {
      opened.failed = true
      publish()
    }
    if (visit !== opened) return
    // Without them the receipts show what is known so far.
    void readCursors(opened.conversation).catch(() => undefined)
    if (opened.stretch) await Promise.all([readReplyCounts(opened.conversation), hydrateOnce(opened)])
  }

  async function showOpening(opened: Visit): Promise<void> {
    const me = myTag()
    const { conversation, unread } = opened
    const unreadHeld = useAppStore.getState().messages.find(({ id }) => id === unread?.id)
    const { page, hasMoreDown, anchor } = await currentPage(() =>
      findOpening(conversationQuery(conversation, me), loadChatAnchor(me, conversation.key), unreadHeld),
    )
    if (visit !== opened) return
    opened.stretch = { window: windowOfPage(page, hasMoreDown), anchor, startsAtUnread: opened.unread !== null }
    useAppStore.getState().replaceMessagesFromSnapshot(page)
    publish()
    dismissNotices(page)
    goWhereAnythingIsListed()
  }

  async function readCursors({ slug, peer }: Conversation): Promise<void> {
    const { setChannelReadState, applyDmRead } = useAppStore.getState()
    if (slug !== null) {
      const state = await api.fetchChannelReadState?.(slug)
      if (state) setChannelReadState(slug, state.members)
    } else if (peer) {
      const state = await api.fetchDmReadState?.(peer)
      if (state) applyDmRead(peer, state.last_read_at)
    }
  }

  async function readReplyCounts({ slug }: Conversation): Promise<void> {
    if (slug === null) return
    const items = await api.syncChannelReplyMeta?.(slug).catch(() => null)
    if (Array.isArray(items) && items.length) useAppStore.getState().setChannelReplyMeta(items)
  }

  /** A host with a cache first shows what that holds, then what the server adds to it. */
  async function hydrateOnce(opened: Visit): Promise<void> {
    const { key, slug } = opened.conversation
    if (hydrated.has(key)) return
    hydrated.add(key)
    try {
      if (await hydrateLatest(opened.conversation)) {
        if (visit === opened) await showOpening(opened)
        const { refreshCounts, refreshDirectConversations } = useAppStore.getState()
        await refreshCounts()
        if (slug === null) void refreshDirectConversations()
      }
      settled.add(key)
      pushStaleCursor()
    } catch {
      // What the cache held is shown already.
    }
  }

  /** The channel list may count messages as unread that were read elsewhere; one push of the cursor corrects it. */
  function pushStaleCursor(): void {
    const slug = visit?.conversation.slug
    if (!slug || !settled.has(slug) || staleCursorPushed.has(slug) || view.counts.unread > 0) return
    const { serverUnreadSeed, unreadByChannel } = useAppStore.getState()
    if (!((entryOf(serverUnreadSeed, slug) ?? 0) > 0 && (entryOf(unreadByChannel, slug) ?? 0) <= 0)) return
    staleCursorPushed.add(slug)
    reading.scheduleReadCursorPush(slug)
  }

  const shownMessages = ({ conversation, stretch }: Visit) =>
    topLevelMessages(conversation, useAppStore.getState().messages, myTag()).filter(
      (message) => stretch !== null && isInWindow(message, stretch.window),
    )

  async function loadOlderPage(): Promise<{ inserted: number; has_more: boolean } | null> {
    if (!visit) return null
    const { conversation, stretch } = visit
    const time = oldestTime(shownMessages(visit))
    const { page, hasMore } = await currentPage(() => readOlderPage(conversation, myTag(), time))
    if (!visit?.stretch || visit.stretch !== stretch) return { inserted: 0, has_more: true }
    const minTs = oldestTime(page) ?? visit.stretch.window.minTs
    if (!hasMore) visit.startTs = minTs
    if (!page.length) {
      publish()
      return { inserted: 0, has_more: hasMore }
    }
    const held = extend(visit, page, (window, messages) => withOlder(window, messages.filter(isListed), minTs))
    const isNew = ({ received_at }: MessageRecord) => received_at >= minTs && (time === null || received_at < time)
    return { inserted: held.filter(isNew).length, has_more: hasMore }
  }

  async function loadNewerPage(): Promise<{ appended: number; has_more_down: boolean } | null> {
    const stretch = visit?.stretch
    if (!visit || !stretch?.window.hasMoreDown) return null
    const base = conversationQuery(visit.conversation, myTag())
    const { page, maxTs, hasMoreDown } = await currentPage(() => readNewerPage(base, stretch.window.maxTs))
    if (visit?.stretch !== stretch) return null
    extend(visit, page, (window) => ({ ...window, maxTs, hasMoreDown }))
    dismissNotices(page)
    return { appended: page.length, has_more_down: hasMoreDown }
  }

  /** Adds a page at one end of the window; answers all messages then held of the conversation. */
  function extend(
    { conversation, stretch }: Visit,
    page: MessageRecord[],
    grow: (window: MessageWindow, messages: MessageRecord[]) => MessageWindow,
  ): MessageRecord[] {
    const { messages, setMessages } = useAppStore.getState()
    const all = withMissing(messages, page)
    const held = topLevelMessages(conversation, all, myTag())
    if (!stretch) return held
    const window = grow(stretch.window, held)
    stretch.window = window
    const shown = held.filter((message) => isInWindow(message, window))
    setMessages(shownFirst(all, shown))
    publish()
    return held
  }

  /** Puts another stretch of history in place, in a list of its own. */
  function jumpTo(jumping: Visit, { page, hasMoreDown, anchor }: Opening): void {
    const { messages, setMessages } = useAppStore.getState()
    setMessages(pageFirst(page, messages))
    jumping.stretch = { window: windowOfPage(page, hasMoreDown), anchor, startsAtUnread: false }
    jumping.listNumber += 1
    publish()
  }

  async function jumpToLatest(): Promise<void> {
    const jumping = visit
    if (!jumping) return
    const { conversation } = jumping
    const isLatest = jumps.begin()
    const page = await currentMessages(() => fetchLatest(conversationQuery(conversation, myTag())))
    if (visit !== jumping || !isLatest()) return
    jumpTo(jumping, { page, hasMoreDown: false, anchor: null })
    clearTimeout(anchorSave)
    const newest = page[0]
    saveChatAnchor(myTag(), conversation.key, { id: newest?.id ?? '', ts: newest?.received_at ?? 0, atBottom: true })
    dismissNotices(page)
  }

  /** Further up the filter may leave nothing, while what passes it lies below. */
  function goWhereAnythingIsListed(): void {
    if (view.hasMoreDown && view.visible.length === 0) void jumpToLatest().catch(() => undefined)
  }

  /** False when the user has gone elsewhere before the page came. */
  async function jumpToMessage({ id, received_at }: MessageRecord): Promise<boolean> {
    const jumping = visit
    if (!jumping) return false
    const isLatest = jumps.begin()
    const around = await currentPage(() => fetchAround(conversationQuery(jumping.conversation, myTag()), received_at))
    if (visit !== jumping || !isLatest()) return false
    jumpTo(jumping, { ...around, anchor: { id, align: 'start' } })
    return true
  }

  return {
    getView: () => view,
    subscribe(listener: () => void): () => void {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    /** Follows the app store until the returned function is called. */
    start(): () => void {
      const stopFollowing = useAppStore.subscribe((state: AppState, previous: AppState) => {
        if (state.currentChannel !== previous.currentChannel) return enter(state.currentChannel)
        if (visit?.failed && state.connection === 'connected' && previous.connection !== 'connected') return void open(visit)
        if (affectsView.some((field) => state[field] !== previous[field])) publishing.schedule()
      })
      const stopCatchingUp = catchUpAfterReconnect(async () => visit && readCursors(visit.conversation))
      enter(useAppStore.getState().currentChannel)
      return () => {
        stopFollowing()
        stopCatchingUp()
        clearTimeout(anchorSave)
        publishing.cancel()
        reading.stop()
        visit = null
      }
    },
    setFilter(chosen: MessageFilter): void {
      filter = chosen
      filtered.clear()
      publish()
      goWhereAnythingIsListed()
    },
    /** Rejects when a channel could not be marked. */
    async markAllRead(conversation: Conversation): Promise<void> {
      await markConversationRead(conversation)
      if (visit?.conversation.key !== conversation.key) return
      filtered.clear()
      publish()
    },
    /** Another try after the opening has failed. */
    reopen(): void {
      if (visit?.failed) void open(visit)
    },
    dismissUnread(): void {
      if (visit) visit.unreadDismissed = true
      publish()
    },
    loadOlderPage,
    loadNewerPage,
    jumpToLatest,
    jumpToMessage,
    noteRead: reading.noteRead,
    /** Remembers where the user stands once scrolling has paused. */
    keepAnchor(anchor: ChatAnchor): void {
      const key = visit?.conversation.key
      clearTimeout(anchorSave)
      if (key) anchorSave = setTimeout(() => saveChatAnchor(myTag(), key, anchor), anchorSaveDelayMs)
    },
  }
}

export type ConversationPane = ReturnType<typeof createConversationPane>
