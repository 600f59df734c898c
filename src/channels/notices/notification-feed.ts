import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { debounce } from '~/foundation/async/pacing/debounce'
import { readWithChanges } from '~/foundation/conversations/current-page'
import { followMessageChanges } from '~/foundation/conversations/message-changes'
import { useAppStore } from '~/foundation/store/app-store'
import { createSelectorStore } from '~/foundation/store/selector-store'
import type { NotificationFeedPage } from '~/platform/bridge/core'
import { errorMessage } from '~/platform/bridge/errors'
import type { Unsubscribe } from '~/platform/bridge/events'
import type { MessageRecord } from '~/platform/bridge/records'

export const notificationFeedLimits = {
  page: 30,
  /** With its top so near, the list asks for the page before. */
  olderAtPx: 120,
  /** Beyond this number each arrival drops the oldest item, since the page may stay open for days. */
  items: 1000,
}

/** What is shown so long has been seen. */
const readDelayMs = 800

interface FeedState {
  status: 'loading' | 'failed' | 'loaded'
  /** Why the first page is missing. */
  error: string
  /** Oldest first. */
  items: MessageRecord[]
  hasMore: boolean
  /** Where the page before begins. */
  cursor: string | null
  isLoadingOlder: boolean
  /** Epoch milliseconds; what came later is marked as new. */
  lastSeenAt: number
}

const openingState: FeedState = {
  status: 'loading',
  error: '',
  items: [],
  hasMore: false,
  cursor: null,
  isLoadingOlder: false,
  lastSeenAt: 0,
}

const limit = notificationFeedLimits.page

async function readPage(before?: string): Promise<NotificationFeedPage> {
  const [page, bringUpToDate] = await readWithChanges(() => api.fetchNotificationFeed({ before, limit }))
  return { ...page, messages: bringUpToDate(page.messages) }
}

async function markFeedRead(): Promise<void> {
  if (!api.markNotificationFeedRead) return
  try {
    await api.markNotificationFeedRead()
  } catch {
    // The badge keeps its number, which is then still true.
    return
  }
  useAppStore.getState().setNotificationFeedUnread(0)
  api.notifyNotificationsRead?.()
}

function withArrival(state: FeedState, message: MessageRecord): Partial<FeedState> {
  const items = [...state.items, message]
  // The page being fetched is the one before the present first item, so that stays.
  if (items.length <= notificationFeedLimits.items || state.isLoadingOlder) return { items }
  const [, ...kept] = items
  return { items: kept, hasMore: true, cursor: new Date(kept[0]?.received_at ?? 0).toISOString() }
}

/** The newest page over what is held. Older items stay only where the page joins them, or a gap would go unnoticed. */
function withNewestPage({ items }: FeedState, page: NotificationFeedPage): Partial<FeedState> {
  const listed = page.messages.toReversed()
  const ids = new Set(listed.map(({ id }) => id))
  const others = items.filter(({ id }) => !ids.has(id))
  const start = listed[0]?.received_at ?? 0
  const older = others.length < items.length ? others.filter((item) => item.received_at < start) : []
  // The page may have been made before the latest arrivals.
  const newest = [...listed, ...others.filter((item) => item.received_at >= start)]
  if (older.length > 0) return { items: [...older, ...newest] }
  return { items: newest, hasMore: page.has_more, cursor: page.oldest_at }
}

/** A window that merely stands open, behind another one or on another desk, is read by nobody. */
const isLookedAt = () => !document.hidden && document.hasFocus()

/** Everything that was meant for the user, as one list that grows at both ends. */
export function createNotificationFeed() {
  const { getState, setState, subscribe } = createSelectorStore<FeedState>(() => openingState)
  /** Whether something is listed that the server has not been told of. */
  let isDue = false
  /** On the tabs for mentions and the system most items are out of sight. */
  let showsAll = true
  const markRead = debounce(() => {
    if (!showsAll || !isLookedAt()) return
    isDue = false
    void markFeedRead()
  }, readDelayMs)

  /** Only what could be seen counts as read, so nothing is marked while the list could not be loaded. */
  function markReadSoon(): void {
    isDue = getState().status === 'loaded'
    if (isDue) markRead.schedule()
    else markRead.cancel()
  }
  const makeUp = () => {
    if (isDue) markRead.schedule()
  }

  function takeArrival(message: MessageRecord): void {
    const { sender, id } = message
    const { status, items } = getState()
    const isOwn = sender?.type === 'user' && sender.id === useAppStore.getState().settings?.user_tag
    if (status === 'failed' || isOwn || items.some((item) => item.id === id)) return
    setState((state) => withArrival(state, message))
    markReadSoon()
  }

  return {
    getState,
    subscribe,

    /** Loads the newest page and follows what arrives, until the returned function is called. */
    open(): Unsubscribe {
      let isOpen = true
      isDue = false
      setState(openingState)
      const load = async () => {
        const page = await readPage()
        if (!isOpen) return
        setState((state) => ({
          ...withNewestPage(state, page),
          ...(state.status !== 'loaded' && { status: 'loaded', lastSeenAt: Date.parse(page.last_read_at ?? '') || 0 }),
        }))
        markReadSoon()
      }
      load().catch((failure) => {
        if (isOpen) setState({ status: 'failed', error: errorMessage(failure) })
      })
      const subscriptions = [
        api.onMessage(takeArrival),
        followMessageChanges((change) => setState(({ items }) => ({ items: items.map(change) }))),
        // What came while the connection was gone would otherwise be marked read with the next arrival, unseen.
        catchUpAfterReconnect(load),
      ]
      window.addEventListener('focus', makeUp)
      document.addEventListener('visibilitychange', makeUp)
      return () => {
        isOpen = false
        markRead.cancel()
        window.removeEventListener('focus', makeUp)
        document.removeEventListener('visibilitychange', makeUp)
        for (const unsubscribe of subscriptions) unsubscribe?.()
      }
    },

    /** Answers false when the page could not be read. */
    async loadOlder(): Promise<boolean> {
      const { hasMore, cursor, isLoadingOlder } = getState()
      if (isLoadingOlder || !hasMore || !cursor) return true
      setState({ isLoadingOlder: true })
      try {
        const page = await readPage(cursor)
        // After a reconnection the list may begin elsewhere, and this page would not join it.
        if (getState().cursor !== cursor) return true
        setState(({ items }) => ({ items: [...page.messages.toReversed(), ...items], hasMore: page.has_more, cursor: page.oldest_at }))
        return true
      } catch {
        // Scrolling near the top tries again.
        return false
      } finally {
        setState({ isLoadingOlder: false })
      }
    },

    showAll(shows: boolean): void {
      showsAll = shows
      makeUp()
    },

    /** All of them, also where this device's clock is behind the server's. */
    markSeen: () => setState(({ items }) => ({ lastSeenAt: Math.max(Date.now(), ...items.map((item) => item.received_at)) })),
  }
}
