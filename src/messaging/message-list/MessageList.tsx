import { type Ref, startTransition, useEffect, useEffectEvent, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { DayGroup } from '~/foundation/format/days'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import type { MessageRecord } from '~/platform/bridge/records'
import { DaySeparator } from './DaySeparator'
import { entriesFrom, firstDrawn, firstRows, isMessage, topKeyAt } from './drawn-entries'
import { buildEntries, findMatch, type ListEntry, type MessageEntry } from './entries'
import { highlightRow } from './jump-highlight'
import { LatestButton } from './LatestButton'
import { createListPosition } from './list-position'
import { MessageListTop, PageOnItsWay } from './MessageListTop'
import { MessageRow } from './MessageRow'
import { distanceToBottom, distanceToTop, scrollToElement, scrollToEnd } from './scrolling'
import { UnreadDivider } from './UnreadDivider'
import { type HistoryPages, useHistoryPages } from './use-history-pages'

export interface ViewAnchor {
  /** The last message in view. */
  id: string
  ts: number
  atBottom: boolean
}

export interface MessageListHandle {
  /** Brings the message into view and highlights it; says so when the list does not hold it. */
  scrollToMessage(messageId: string): void
  /** Goes to the end of the list, and along with what arrives there. */
  followNewest(): void
}

interface MessageListProps extends HistoryPages {
  ref?: Ref<MessageListHandle>
  /** The days, oldest first, and in them the messages. */
  grouped: DayGroup<MessageRecord>[]
  channelName: string | null
  selfUserTag: string | null
  /** Empty while the search is closed. */
  searchQuery: string
  /** Counts over the whole list. */
  activeMatchIdx: number
  firstUnreadId: string | null
  firstUnreadCount: number
  onUnreadDismiss(): void
  onMessageRead(messageId: string): void
  onRetry(message: MessageRecord): void
  initialAnchorId?: string | null
  initialAnchorAlign?: 'start' | 'end'
  /** Without a message to open at, the list opens at the unread divider, if it is there from the start. */
  opensAtUnread?: boolean
  /** Newer messages exist below the list. */
  hasMoreDown?: boolean
  newBelowCount?: number
  onJumpLatest?(): void
  onViewAnchor?(anchor: ViewAnchor): void
}

/** So near to an end of the list its next page is loaded. */
const pageAheadPx = 1600
/**
 * Rows are drawn this far ahead of the view. Fewer at a time would draw more often, and each time the browser paints the
 * whole list again; more would stop the scrolling.
 */
const drawAheadPx = 1600
const rowsAtATime = 30
/** With the view near the end, rows far above it are let go beyond this number. */
const drawnCap = 180
const settlingMs = 50

interface StartingPoint {
  /** Of the entry to begin with. */
  key: string
  align: 'start' | 'end'
}

/** What a new list opens at; nothing for its end. */
function startingPoint(entries: ListEntry[], props: MessageListProps): StartingPoint | null {
  const { initialAnchorId, initialAnchorAlign = 'end', opensAtUnread = true } = props
  const anchor = initialAnchorId && entries.find((entry) => isMessage(entry) && entry.message.id === initialAnchorId)
  if (anchor) return { key: anchor.key, align: initialAnchorAlign }
  const divider = opensAtUnread && entries.find((entry) => entry.kind === 'unread-divider')
  return divider ? { key: divider.key, align: 'start' } : null
}

/** The scrolling body of a conversation. To start it afresh, at a new initial position, give it another `key`. */
export function MessageList(props: MessageListProps) {
  const { grouped, selfUserTag, searchQuery, activeMatchIdx, firstUnreadId, firstUnreadCount, hasMoreDown = false } = props
  const grouping = useAppStore((state) => state.settings?.message_grouping)
  const entries = buildEntries(grouped, { selfUserTag, firstUnreadId, firstUnreadCount, searchQuery, grouping })
  const activeMatch = searchQuery ? findMatch(entries, activeMatchIdx) : undefined
  const pages = useHistoryPages(props, grouped[0]?.items[0]?.received_at ?? 0)

  const box = useRef<HTMLDivElement>(null)
  const rows = useRef<HTMLDivElement>(null)
  const activeMark = useRef<HTMLElement>(null)
  const [registerActiveEl] = useState(() => (element: HTMLElement) => {
    activeMark.current = element
  })
  const [position] = useState(createListPosition)
  const [atBottom, setAtBottom] = useState(true)
  const [start] = useState(() => startingPoint(entries, props))
  const newestOnly = topKeyAt(entries, entries.length - firstRows)
  const [topKey, setTopKey] = useState(() => {
    const index = start ? entries.findIndex((entry) => entry.key === start.key) : entries.length
    return topKeyAt(entries, Math.min(index, entries.length - firstRows))
  })
  const first = firstDrawn(entries, topKey)
  if (first < 0 && topKey !== newestOnly) setTopKey(newestOnly)
  const drawn = entriesFrom(entries, first)

  /** Keeps enough rows around the view, and not many more. */
  function drawAhead() {
    if (!box.current) return
    const above = distanceToTop(box.current)
    const surplus = drawn.length - drawnCap
    if (first > 0 && above < drawAheadPx) startTransition(() => setTopKey(topKeyAt(entries, first - rowsAtATime)))
    else if (surplus > 0 && above > 3 * drawAheadPx && distanceToBottom(box.current) < pageAheadPx) {
      setTopKey(topKeyAt(entries, first + surplus))
    }
  }

  function loadAhead() {
    if (!box.current) return
    if (first <= 0 && distanceToTop(box.current) < pageAheadPx) void pages.loadOlder()
    if (hasMoreDown && distanceToBottom(box.current) < pageAheadPx) void pages.loadNewer()
  }

  function reportAnchor(lowestRow: Element | null) {
    let row = lowestRow
    while (row && !row.hasAttribute('data-msg-id')) row = row.previousElementSibling
    const id = row?.getAttribute('data-msg-id')
    const message = drawn.filter(isMessage).find((entry) => entry.message.id === id)?.message
    if (message) props.onViewAnchor?.({ id: message.id, ts: message.received_at, atBottom: position.isFollowing() })
  }

  function noteView() {
    if (!box.current || !rows.current) return
    const lowest = position.note(box.current, rows.current, !hasMoreDown)
    setAtBottom(position.isAtBottom(box.current))
    reportAnchor(lowest)
  }

  /** In the next frame, since the row may have to be drawn first. */
  function bringIntoView({ key, message }: MessageEntry, highlight: boolean) {
    requestAnimationFrame(() => {
      const index = entries.findIndex((entry) => entry.key === key)
      // With rows drawn above it, it can stand in the middle.
      const above = index - firstRows
      if (above < first) flushSync(() => setTopKey(topKeyAt(entries, above)))
      const row = rows.current?.querySelector(`[data-msg-id="${CSS.escape(message.id)}"]`)
      if (!box.current || !row) return
      const mark = activeMark.current
      scrollToElement(box.current, mark && row.contains(mark) ? mark : row, 'center', true)
      if (highlight) highlightRow(row)
    })
  }

  useImperativeHandle(props.ref, () => ({
    scrollToMessage: (messageId) => {
      const entry = entries.filter(isMessage).find(({ message }) => message.id === messageId)
      if (entry) bringIntoView(entry, true)
      else toast('해당 메시지가 현재 화면에 없습니다 - 위로 스크롤해 더 불러오세요.', 'info')
    },
    followNewest: () => {
      if (!box.current) return
      box.current.scrollTop = box.current.scrollHeight
      noteView()
    },
  }))

  const placeStart = useEffectEvent(() => {
    if (!box.current || !rows.current) return
    const element = start && rows.current.children[drawn.findIndex((entry) => entry.key === start.key)]
    if (element) scrollToElement(box.current, element, start.align, false)
    else position.restore(box.current, rows.current)
    noteView()
  })
  const isSettled = useRef(false)
  useLayoutEffect(() => {
    placeStart()
    const timer = setTimeout(() => {
      placeStart()
      isSettled.current = true
    }, settlingMs)
    return () => clearTimeout(timer)
  }, [])

  useLayoutEffect(() => {
    if (!box.current || !rows.current) return
    // The rows above the one it opens at are drawn a few at a time, and only with them that one can have its place.
    if (start && !isSettled.current) placeStart()
    else position.restore(box.current, rows.current)
    // With nothing drawn above the view it has shifted; the noted one returns once there is.
    if (first > 0 && distanceToTop(box.current) <= 0) setTopKey(topKeyAt(entries, first - firstRows))
    else position.note(box.current, rows.current, !hasMoreDown)
  }, [entries, first, hasMoreDown, position, start])

  useEffect(() => {
    const list = box.current
    if (!list || !rows.current) return
    const observer = new ResizeObserver(() => position.settle(list))
    observer.observe(list)
    observer.observe(rows.current)
    return () => observer.disconnect()
  }, [position])

  const drawMore = useEffectEvent(drawAhead)
  // biome-ignore lint/correctness/useExhaustiveDependencies: every change of the rows may call for the next ones
  useEffect(() => {
    const frame = requestAnimationFrame(() => drawMore())
    return () => cancelAnimationFrame(frame)
  }, [entries, first])

  const loadFirst = useEffectEvent(loadAhead)
  const isWhollyDrawn = first <= 0
  useEffect(() => {
    if (pages.armed && isWhollyDrawn) loadFirst()
  }, [pages.armed, isWhollyDrawn])

  const showActiveMatch = useEffectEvent(() => activeMatch && bringIntoView(activeMatch, false))
  // biome-ignore lint/correctness/useExhaustiveDependencies: another query or match is another place to go to
  useEffect(() => {
    showActiveMatch()
  }, [searchQuery, activeMatchIdx, activeMatch?.key])

  return (
    <div className="relative h-full">
      <div
        ref={box}
        onScroll={() => {
          noteView()
          drawAhead()
          loadAhead()
        }}
        onWheel={loadAhead}
        className="h-full overflow-y-auto overflow-x-hidden bg-sheet"
      >
        {/* Clipped, or rows that glide up would make the box seem longer than it is. */}
        <div className="overflow-y-clip pb-3">
          <MessageListTop loading={pages.loadingOlder} isStart={pages.isStart && first <= 0} />
          <div ref={rows}>
            {drawn.map((entry) => {
              if (entry.kind === 'date') return <DaySeparator key={entry.key} label={entry.label} time={entry.time} />
              if (entry.kind === 'unread-divider') {
                return <UnreadDivider key={entry.key} count={entry.count} onDismiss={props.onUnreadDismiss} />
              }
              return (
                <MessageRow
                  key={entry.key}
                  message={entry.message}
                  isSelf={entry.isSelf}
                  compact={entry.compact}
                  channelName={props.channelName}
                  searchQuery={searchQuery}
                  activeMatchIdx={entry === activeMatch ? activeMatchIdx : -1}
                  matchOffset={entry.matchOffset}
                  registerActiveEl={registerActiveEl}
                  onMessageRead={props.onMessageRead}
                  onRetry={props.onRetry}
                />
              )
            })}
          </div>
          {hasMoreDown && <PageOnItsWay text="이후 메시지 불러오는 중..." />}
        </div>
      </div>
      {(!atBottom || hasMoreDown) && (
        <LatestButton
          newBelow={props.newBelowCount ?? 0}
          onClick={() => {
            if (hasMoreDown && props.onJumpLatest) props.onJumpLatest()
            else if (box.current) scrollToEnd(box.current)
          }}
        />
      )}
    </div>
  )
}
