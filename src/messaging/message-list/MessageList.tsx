import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react'
import type { DayGroup } from '~/foundation/format/days'
import { DaySeparator } from '~/foundation/kit/lists/DaySeparator'
import { distanceToBottom, scrollToElement, viewOf } from '~/foundation/scrolling/list-geometry'
import { createListPosition, isAtBottom } from '~/foundation/scrolling/list-position'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import type { ChatAnchor } from '~/messaging/chat-view/pane/chat-anchor'
import type { MessageRecord } from '~/platform/bridge/records'
import { buildEntries, findMatch, isMessage, type ListEntry, type MessageEntry } from './entries'
import { highlightRow } from './jump-highlight'
import { LatestButton } from './LatestButton'
import { MessageListTop, PageOnItsWay } from './MessageListTop'
import { MessageRow } from './MessageRow'
import { UnreadDivider } from './UnreadDivider'
import { type HistoryPages, useHistoryPages } from './use-history-pages'
import { useWindowing } from './use-windowing'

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
  /** With a button above the list, since a filter leaves few messages. */
  offersOlder?: boolean
  /** Newer messages exist below the list. */
  hasMoreDown?: boolean
  newBelowCount?: number
  onJumpLatest?(): void
  onViewAnchor?(anchor: ChatAnchor): void
}

/** So near to an end of the list its next page is loaded. */
const pageAheadPx = 1600
/** Between two portions of rows that are rendered ahead of a view at rest. */
const renderAheadPauseMs = 200
const settlingMs = 50

interface StartingPoint {
  /** Of the entry to begin with. */
  key: string
  align: 'start' | 'end'
}

interface Jump {
  messageId: string
  highlight: boolean
  /** Not to a row that had to be rendered first: the way there leads through a gap. */
  glides: boolean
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
  const [jump, setJump] = useState<Jump | null>(null)
  const [start] = useState(() => startingPoint(entries, props))
  const { items, measure, fillView, renderMore, include, holdRow } = useWindowing(entries, box, rows, start?.key)

  function loadAhead() {
    if (!box.current || !rows.current) return
    if (viewOf(box.current, rows.current).top < pageAheadPx) void pages.loadOlder()
    if (hasMoreDown && distanceToBottom(box.current) < pageAheadPx) void pages.loadNewer()
  }

  const reported = useRef<ChatAnchor>(null)
  /** Only a change, since each report puts off the saving. */
  function reportAnchor(anchor: ChatAnchor) {
    if (anchor.id === reported.current?.id && anchor.atBottom === reported.current.atBottom) return
    reported.current = anchor
    props.onViewAnchor?.(anchor)
  }

  function noteView() {
    if (!box.current || !rows.current) return
    const lowest = position.note(box.current, rows.current, !hasMoreDown)
    setAtBottom(isAtBottom(box.current))
    const message = items.slice(0, lowest + 1).findLast(isMessage)?.message
    if (message) reportAnchor({ id: message.id, ts: message.received_at, atBottom: position.isFollowing() })
  }

  function followNewest() {
    if (!box.current || !rows.current) return
    position.follow(box.current, rows.current)
    noteView()
    renderMore(false)
  }

  function bringIntoView({ key, message }: MessageEntry, highlight: boolean) {
    include([key])
    setJump({ messageId: message.id, highlight, glides: items.some((item) => item.key === key) })
  }

  useImperativeHandle(props.ref, () => ({
    scrollToMessage: (messageId) => {
      const entry = entries.filter(isMessage).find(({ message }) => message.id === messageId)
      if (entry) bringIntoView(entry, true)
      else toast('해당 메시지가 현재 화면에 없습니다 - 위로 스크롤해 더 불러오세요.', 'info')
    },
    followNewest,
  }))

  const isSettled = useRef(false)
  /** After every change of the rows: puts the view where it belongs, and renders what is missing there. */
  const arrange = useEffectEvent(() => {
    if (!box.current || !rows.current || measure()) return
    const opening = start && !isSettled.current && rows.current.children[items.findIndex(({ key }) => key === start.key)]
    if (opening) scrollToElement(box.current, opening, start.align, false)
    else position.restore(box.current, rows.current)
    if (fillView()) return
    if (!opening) position.showArrivals(rows.current)
    noteView()
  })
  const renderAhead = useEffectEvent(() => renderMore(true))
  // biome-ignore lint/correctness/useExhaustiveDependencies: these are what changes the rows
  useLayoutEffect(() => {
    arrange()
    const timer = setTimeout(() => renderAhead(), renderAheadPauseMs)
    return () => clearTimeout(timer)
  }, [items, hasMoreDown])

  const makeJump = useEffectEvent(({ messageId, highlight, glides }: Jump) => {
    const row = rows.current?.querySelector(`[data-msg-id="${CSS.escape(messageId)}"]`)
    if (!box.current || !row) return
    const mark = activeMark.current
    scrollToElement(box.current, mark && row.contains(mark) ? mark : row, 'center', glides)
    if (highlight) highlightRow(row)
    // After a leap the scroll event comes a frame late, and until then the list would hold on to the view it has left.
    noteView()
    fillView()
  })
  useLayoutEffect(() => {
    if (jump) makeJump(jump)
  }, [jump])

  useEffect(() => {
    const timer = setTimeout(() => {
      if (start) arrange()
      isSettled.current = true
    }, settlingMs)
    const observer = new ResizeObserver(() => arrange())
    for (const element of [box.current, rows.current]) if (element) observer.observe(element)
    return () => {
      clearTimeout(timer)
      observer.disconnect()
    }
  }, [start])

  const loadFirst = useEffectEvent(loadAhead)
  useEffect(() => {
    if (pages.armed) loadFirst()
  }, [pages.armed])

  const placeInMessage = activeMatchIdx - (activeMatch?.matchOffset ?? 0)
  const showActiveMatch = useEffectEvent(() => activeMatch && bringIntoView(activeMatch, false))
  // biome-ignore lint/correctness/useExhaustiveDependencies: another query or match is another place to go to
  useEffect(() => {
    showActiveMatch()
  }, [searchQuery, placeInMessage, activeMatch?.key])

  // A spinner costs every frame, also where nobody can see it.
  const [showsTop, showsEnd] = [items[0]?.kind !== 'gap', items.at(-1)?.kind !== 'gap']
  return (
    <div className="relative h-full">
      <div
        ref={box}
        onScroll={() => {
          if (box.current && rows.current) position.onScroll(box.current, rows.current)
          noteView()
          // At the end it is mostly the list that scrolls, not the reader.
          renderMore(!position.isFollowing())
          loadAhead()
        }}
        // A list that is too short to scroll is pulled at all the same.
        onWheel={loadAhead}
        onTouchMove={loadAhead}
        className="h-full overflow-y-auto overflow-x-hidden bg-sheet"
      >
        {/* Clipped, or rows that glide up would make the box seem longer than it is. */}
        <div className="overflow-y-clip pb-3">
          <MessageListTop
            loading={pages.loadingOlder && showsTop}
            isStart={pages.isStart}
            onLoadOlder={props.offersOlder ? () => void pages.loadOlder() : undefined}
          />
          <div ref={rows} onPointerDownCapture={holdRow} onFocusCapture={holdRow} className="relative">
            {items.map((entry) => {
              if (entry.kind === 'gap') return <div key={entry.key} data-no-anchor style={{ height: entry.height }} />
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
          {pages.loadingNewer && showsEnd && <PageOnItsWay text="이후 메시지 불러오는 중..." />}
        </div>
      </div>
      {(!atBottom || hasMoreDown) && (
        <LatestButton
          newBelow={props.newBelowCount ?? 0}
          onClick={() => {
            if (hasMoreDown && props.onJumpLatest) props.onJumpLatest()
            else followNewest()
          }}
        />
      )}
    </div>
  )
}
