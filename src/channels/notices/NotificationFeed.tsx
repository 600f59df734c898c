/*
 * Renders the notices of one tab as a scrolling list, oldest at the top, with loading, failure and
 * empty states around it. One feed store per mounted component holds the items of every tab; the
 * outer component opens it, filters its items and reports how many are newer than the last seen
 * time. The layer below asks for older pages while the tab has too little to show, and the list
 * itself keeps the scroll position and asks for more near the top. Both ask through the same feed
 * method, whose result comes back down as new items.
 */
import { AtSign, Bell, Bot } from 'lucide-react'
import { Fragment, useEffect, useEffectEvent, useLayoutEffect, useRef, useState, useSyncExternalStore } from 'react'
import { isSameDay } from '~/foundation/dates/local-days'
import { formatDateTimeLong } from '~/foundation/format/time'
import { Button } from '~/foundation/kit/buttons/Button'
import { DaySeparator } from '~/foundation/kit/lists/DaySeparator'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { createListPosition } from '~/foundation/scrolling/list-position'
import { useAppStore } from '~/foundation/store/app-store'
import { watchResize } from '~/foundation/window/watch-resize'
import type { MessageRecord } from '~/platform/bridge/records'
import { type FeedTab, isOnTab } from './feed-item'
import { NotificationFeedRow } from './NotificationFeedRow'
import { createNotificationFeed, notificationFeedLimits } from './notification-feed'

interface NotificationFeedProps {
  tab: FeedTab
  /** Counts up whenever all that is shown is to count as seen. */
  seenEpoch: number
  /** Gets the number of items that are marked as new, at every change. */
  onUnseenCount(count: number): void
}

export function NotificationFeed({ tab, seenEpoch, onUnseenCount }: NotificationFeedProps) {
  // The initializer runs once per mount, so the feed and its subscribe and getState functions stay
  // the same through all renders.
  const [feed] = useState(createNotificationFeed)
  const { status, error, items, hasMore, isLoadingOlder, lastSeenAt } = useSyncExternalStore(feed.subscribe, feed.getState)
  const me = useAppStore((state) => state.settings?.user_tag ?? '')
  // A retry only raises this number: the effect below then closes the feed and opens it again,
  // which resets its state to loading.
  const [attempt, setAttempt] = useState(0)
  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt opens the feed anew
  useEffect(() => feed.open(), [feed, attempt])
  // On the other tabs most arrivals are out of sight, so the feed must know when it may report
  // them as read.
  useEffect(() => feed.showAll(tab === 'all'), [feed, tab])
  useEffect(() => {
    // Zero is the state before any request, so mounting alone does not clear the marks for new
    // items.
    if (seenEpoch > 0) feed.markSeen()
  }, [feed, seenEpoch])

  // Counted over all items, not just those of the tab. With lastSeenAt 100 and items received at
  // 90, 100 and 120 the count is 1, as an equal time is already seen.
  const unseen = items.filter((item) => item.received_at > lastSeenAt).length
  // Calls the latest callback without making it a dependency, so a parent that passes a new
  // function at each render does not cause extra reports.
  const reportUnseen = useEffectEvent(onUnseenCount)
  useEffect(() => reportUnseen(unseen), [unseen])

  // Arrivals can be listed before the first page has come; then the list is shown at once instead
  // of the spinner.
  if (status === 'loading' && items.length === 0) return <Loading />
  if (status === 'failed') {
    return (
      <div className="px-5 py-4 narrow:px-4">
        <ErrorStrip text={`알림을 불러오지 못했습니다 — ${error}`} onRetry={() => setAttempt(attempt + 1)} />
      </div>
    )
  }
  // The key remounts everything below on a change of tab, so the search count and the scroll
  // position start afresh. The start of the list needs the loaded status too, because hasMore is
  // also false before the first page.
  return (
    <TabItems
      key={tab}
      tab={tab}
      items={items.filter((item) => isOnTab(tab, item, me))}
      me={me}
      lastSeenAt={lastSeenAt}
      hasMore={hasMore}
      isStart={status === 'loaded' && !hasMore}
      isLoadingOlder={isLoadingOlder}
      onLoadOlder={feed.loadOlder}
    />
  )
}

/** So many pages are searched at a time for a tab that has fewer items than a screen holds. */
const maxSearched = 10
/**
 * A number of items, not a measured height: a tab with fewer than this is filled up from older
 * pages.
 */
const screenful = 10

interface TabItemsProps extends Omit<FeedListProps, 'onSearchOn'> {
  tab: FeedTab
  hasMore: boolean
}

/** The newest notices may have little for the tab, and earlier ones more. */
function TabItems({ tab, hasMore, ...list }: TabItemsProps) {
  const { items, isLoadingOlder, onLoadOlder } = list
  // Pages asked for since the mount or since the last press of the button.
  const [searched, setSearched] = useState(0)
  const isShort = hasMore && items.length < screenful
  // With 3 mentions found and older pages left, the search goes on until there are 10, the pages
  // run out, or 10 pages have been asked for. At 30 notices a page, that is up to 300 older
  // notices per round.
  const goesOn = isShort && searched < maxSearched
  const searchPage = useEffectEvent(async () => {
    setSearched(searched + 1)
    // A failed page uses up the whole round. Otherwise the effect would ask again as soon as
    // loading ends, over and over while offline; now the button appears instead.
    if (!(await onLoadOlder())) setSearched(maxSearched)
  })
  useEffect(() => {
    // Each page sets isLoadingOlder and clears it again, and that change runs this effect for the
    // next one. The check keeps the search from counting a page that scrolling has already asked
    // for.
    if (goesOn && !isLoadingOlder) void searchPage()
  }, [goesOn, isLoadingOlder])
  // Offered only when a round is used up and the tab is still short. Setting the count to 0 makes
  // goesOn true again, which starts the next round.
  const onSearchOn = isShort && !goesOn ? () => setSearched(0) : undefined
  if (items.length > 0) return <FeedList {...list} onSearchOn={onSearchOn} />
  // Covers the moments between two pages as well, so the empty state does not flash up during a
  // search.
  if (goesOn || isLoadingOlder) return <Loading />
  return <NothingNew tab={tab} onSearchOn={onSearchOn} />
}

const SearchOn = ({ onClick }: { onClick(): void }) => <Button onClick={onClick}>이전 알림 더 찾기</Button>

function NothingNew({ tab, onSearchOn }: { tab: FeedTab; onSearchOn: (() => void) | undefined }) {
  const action = onSearchOn && <SearchOn onClick={onSearchOn} />
  if (tab === 'mention') return <EmptyState icon={<AtSign size={20} />} title="최근 알림에 멘션이 없습니다" action={action} />
  if (tab === 'system') {
    // Without onSearchOn no older page is left to look through, so the title may say that there
    // are none at all rather than none among the recent ones.
    const title = onSearchOn ? '최근 알림에 시스템 알림이 없습니다' : '시스템 알림이 없습니다'
    return <EmptyState icon={<Bot size={20} />} title={title} action={action} />
  }
  return <EmptyState icon={<Bell size={20} />} title="새 알림이 없습니다" description="채널 메시지·멘션·서비스 알림이 여기에 모입니다." />
}

interface FeedListProps {
  /**
   * Already filtered for the tab, oldest first.
   */
  items: MessageRecord[]
  me: string
  lastSeenAt: number
  /** Nothing older exists. */
  isStart: boolean
  isLoadingOlder: boolean
  /**
   * Resolves to false when the page could not be read.
   */
  onLoadOlder(): Promise<boolean>
  /** Searches further back, where few items were found so far. */
  onSearchOn: (() => void) | undefined
}

/** Like the list of a conversation: the newest item is in view, and older ones come in without a jump. */
function FeedList({ items, me, lastSeenAt, isStart, isLoadingOlder, onLoadOlder, onSearchOn }: FeedListProps) {
  const channels = useAppStore((state) => state.channels)
  const names = new Map(channels.map(({ slug, name }) => [slug, name]))
  // A channel that is not in the store is shown by its slug.
  const nameOfChannel = (slug: string) => names.get(slug) ?? slug

  const box = useRef<HTMLDivElement>(null)
  const rows = useRef<HTMLDivElement>(null)
  const [position] = useState(createListPosition)
  // biome-ignore lint/correctness/useExhaustiveDependencies: every change of the items may have moved the view
  useLayoutEffect(() => {
    // Runs before the browser paints, so items added above do not show up as a jump. The view is
    // put back first and noted last, so that what is noted is the corrected position.
    if (!box.current || !rows.current) return
    position.restore(box.current, rows.current)
    position.showArrivals(rows.current)
    position.note(box.current, rows.current, true)
  }, [items, position])
  useEffect(() => {
    // The height of the box or of the rows can also change while the items stay the same, for
    // example when the window is resized and text wraps anew. The effect above does not run then,
    // so the position is restored here.
    const stops = [box.current, rows.current].map(
      (element) =>
        element &&
        watchResize(element, () => {
          if (!box.current || !rows.current) return
          position.restore(box.current, rows.current)
          position.note(box.current, rows.current, true)
        }),
    )
    return () => {
      for (const stop of stops) stop?.()
    }
  }, [position])

  const loadAhead = () => {
    // At a scrollTop of 120 the page before is requested, at 121 not yet. Frequent calls do no
    // harm, since the feed ignores them while a page is loading or when none is left.
    if (box.current && box.current.scrollTop <= notificationFeedLimits.olderAtPx) void onLoadOlder()
  }
  return (
    <div
      ref={box}
      onScroll={() => {
        if (!box.current || !rows.current) return
        position.onScroll(box.current, rows.current)
        position.note(box.current, rows.current, true)
        loadAhead()
      }}
      // A list that is too short to scroll is pulled at all the same.
      onWheel={loadAhead}
      onTouchMove={loadAhead}
      className="h-full overflow-y-auto overflow-x-hidden"
    >
      <div className="overflow-y-clip pb-3">
        <div data-no-anchor className="grid h-12.5 place-items-center text-muted text-small">
          {isLoadingOlder && (
            <div role="status" aria-label="이전 알림 불러오는 중" className="flex">
              <Spinner />
            </div>
          )}
          {isStart && <p>알림의 시작입니다</p>}
          {onSearchOn && !isLoadingOlder && <SearchOn onClick={onSearchOn} />}
        </div>
        <div ref={rows} className="relative">
          {items.map((item, place) => {
            const previous = items[place - 1]
            // The first row has no previous item and so gets a separator in any case. Days are
            // compared between neighbours of the filtered list, so a day without items on this tab
            // gets none.
            const startsDay = !previous || !isSameDay(new Date(previous.received_at), new Date(item.received_at))
            return (
              <Fragment key={item.id}>
                {startsDay && <DaySeparator label={formatDateTimeLong(item.received_at)} time={item.received_at} />}
                <RowBoundary record={item}>
                  <NotificationFeedRow item={item} me={me} nameOfChannel={nameOfChannel} isUnseen={item.received_at > lastSeenAt} />
                </RowBoundary>
              </Fragment>
            )
          })}
        </div>
      </div>
    </div>
  )
}
