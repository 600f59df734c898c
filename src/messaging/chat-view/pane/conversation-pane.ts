import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { createPacedTask } from '~/foundation/async/pacing/paced-task'
import { conversationKeyOf } from '~/foundation/conversations/conversation-keys'
import { useAppStore } from '~/foundation/store/app-store'
import type { AppState } from '~/foundation/store/state'
import type { MessageFilter } from '~/messaging/chat-header/ChatFilterBar'
import type { Conversation } from '~/messaging/conversation/conversation'
import type { MessageRecord } from '~/platform/bridge/records'
import { type ChatAnchor, saveChatAnchor } from './chat-anchor'
import { findUnread, type ListedMessages, listMessages, passes, raiseUnread, type UnreadMarker } from './conversation-view'
import { hydrateLatest } from './history'
import { jumpAround, jumpToNewest, loadDirectMessages, loadNewer, loadOlder, loadOpening, loadReplyCounts } from './loading'
import type { InitialAnchor } from './opening'
import { createReadCursor, loadReadPositions } from './read-cursor'
import { markConversationRead } from './read-state'
import { myTag, type Visit, visitTo } from './visit'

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

const nothingListed: ListedMessages = { visible: [], counts: { all: 0, unread: 0, high: 0 }, newBelow: 0 }

const isSame = <Value extends object>(a: Value, b: Value) => {
  const names = Object.keys(a) as (keyof Value)[]
  return names.length === Object.keys(b).length && names.every((name) => Object.is(a[name], b[name]))
}

const affectsView = ['messages', 'settings', 'serverUnreadSeed', 'unreadByChannel'] satisfies (keyof AppState)[]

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
  /** The conversations that the host has completed from the server. */
  const hydrations = new Map<string, 'begun' | 'done'>()
  const reading = createReadCursor()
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
    const { messages, pendingScrollMessageId } = useAppStore.getState()
    const listed = listMessages(conversation, messages, myTag(), isListed, stretch?.window ?? null)
    if (filter !== 'all') for (const { id } of listed.visible) filtered.add(id)
    const hasMoreDown = stretch?.window.hasMoreDown ?? false
    const counted = { unread: visit.countedUnread, hasMoreDown: !stretch || hasMoreDown }
    // What has arrived here shows before the page does, which may begin with earlier unread messages.
    if (!visit.unread || view.phase !== 'open') {
      // A new message that was asked for is read by now, and stays below the line all the same.
      const asked = visit.unread?.id === pendingScrollMessageId ? pendingScrollMessageId : null
      visit.unread = findUnread(listed.visible, counted, myTag(), asked) ?? visit.unread
    } else if (filter === 'all') visit.unread = raiseUnread(visit.unread, listed.visible, counted, myTag())
    return {
      ...listed,
      conversation,
      phase: stretch ? 'open' : failed ? 'failed' : 'opening',
      filter,
      listKey: `${conversation.key}#${listNumber}`,
      anchor: stretch?.anchor ?? null,
      startsAtUnread: stretch?.startsAtUnread ?? false,
      unread: visit.unreadDismissed ? null : visit.unread,
      hasMoreDown,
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
    correctCount()
  }

  function enter(key: string | null): void {
    clearTimeout(anchorSave)
    filtered.clear()
    leave()
    visit = visitTo(key)
    closeForeignThread(key)
    publish()
    if (visit) void open(visit)
    else if (!key) void loadDirectMessages()
  }

  function leave(): void {
    if (visit) visit.isOver = true
    visit = null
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
    // Whoever only passed through still sees the cache's counts of the conversation, which it has to have for that.
    if (opened.isOver) return hydrateOnce(opened)
    // Without them the receipts show what is known so far.
    void loadReadPositions(opened.conversation).catch(() => undefined)
    if (opened.stretch) await Promise.all([loadReplyCounts(opened.conversation), hydrateOnce(opened)])
  }

  async function showOpening(opened: Visit): Promise<void> {
    await loadOpening(opened)
    if (opened.isOver) return
    publish()
    goWhereAnythingIsListed()
  }

  /** A host with a cache first shows what that holds, then what the server adds to it. */
  async function hydrateOnce(opened: Visit): Promise<void> {
    const { key, slug } = opened.conversation
    if (hydrations.has(key)) return
    hydrations.set(key, 'begun')
    try {
      if (await hydrateLatest(opened.conversation)) {
        // Its user may have left and come back meanwhile.
        if (visit?.conversation.key === key) await showOpening(visit)
        const { refreshCounts, refreshDirectConversations } = useAppStore.getState()
        await refreshCounts()
        if (slug === null) void refreshDirectConversations()
      }
      hydrations.set(key, 'done')
      correctCount()
    } catch {
      // What the cache held is shown already.
    }
  }

  /** Only what the server has completed shows that nothing is unread. */
  function correctCount(): void {
    const slug = visit?.conversation.slug
    if (slug && hydrations.get(slug) === 'done' && view.counts.unread === 0) reading.correctCount(slug)
  }

  async function loadOlderPage() {
    const loaded = visit && (await loadOlder(visit, isListed))
    publish()
    return loaded
  }

  async function loadNewerPage() {
    const loaded = visit && (await loadNewer(visit))
    publish()
    return loaded
  }

  async function jumpToLatest(): Promise<void> {
    const jumping = visit
    const page = jumping && (await jumpToNewest(jumping))
    if (!page) return
    publish()
    clearTimeout(anchorSave)
    const [newest] = page
    saveChatAnchor(myTag(), jumping.conversation.key, { id: newest?.id ?? '', ts: newest?.received_at ?? 0, atBottom: true })
  }

  /** Further up the filter may leave nothing, while what passes it lies below. */
  function goWhereAnythingIsListed(): void {
    if (view.hasMoreDown && view.visible.length === 0) void jumpToLatest().catch(() => undefined)
  }

  /** False when the host lacks the message, null when the user has gone elsewhere before the page came. */
  async function jumpToMessage(message: MessageRecord): Promise<boolean | null> {
    const page = visit && (await jumpAround(visit, message))
    if (page) publish()
    return page && page.length > 0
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
      const stopCatchingUp = catchUpAfterReconnect(async () => visit && loadReadPositions(visit.conversation))
      enter(useAppStore.getState().currentChannel)
      return () => {
        stopFollowing()
        stopCatchingUp()
        clearTimeout(anchorSave)
        publishing.cancel()
        reading.stop()
        leave()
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
      if (visit?.stretch) visit.place = anchor
      clearTimeout(anchorSave)
      if (key) anchorSave = setTimeout(() => saveChatAnchor(myTag(), key, anchor), anchorSaveDelayMs)
    },
  }
}

export type ConversationPane = ReturnType<typeof createConversationPane>
