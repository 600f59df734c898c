/*
 * Gathers the user's notifications under tabs, with a button that marks them read. The unread
 * counts of feed and threads come from the app store, the sign requests from their own hook, and
 * the feed reports a further count of its own. The tab decides which body is mounted. Once marking
 * has succeeded, the local count is reset and a raised epoch is handed to the feed.
 */
import { Bell, CheckCheck } from 'lucide-react'
import { useState } from 'react'
import { ThreadInbox } from '~/channels/thread-inbox/ThreadInbox'
import { Loaded } from '~/foundation/async/Loaded'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { usePendingSignNotices } from '~/requests/cards/signing/pending-notices'
import type { FeedTab } from './feed-item'
import { NotificationFeed } from './NotificationFeed'
import { SignRequestList } from './SignRequestList'

/**
 * The two extra tabs have bodies of their own. Ruling them out in the last condition below narrows
 * `tab` to `FeedTab`, which the feed requires.
 */
type CenterTab = FeedTab | 'threads' | 'acks'

/** Everything that was meant for the user, in one place. */
export function NotificationCenter() {
  const feedUnread = useAppStore((state) => state.notificationFeedUnread)
  const threadUnread = useAppStore((state) => state.threadTotalUnread)
  const [tab, setTab] = useState<CenterTab>('all')
  // Reported by the feed and not part of the store's counts. It joins the sum for the button, so 0
  // + 0 + 2 still leaves something to mark.
  const [unseen, setUnseen] = useState(0)
  // A counter rather than a flag, so that a second marking also gives the feed a changed value.
  const [seenEpoch, setSeenEpoch] = useState(0)
  // Loaded here and not inside its tab, because the tab's label shows the number whichever tab is
  // open.
  const signRequests = usePendingSignNotices()

  const countAsSeen = () => {
    setUnseen(0)
    setSeenEpoch((epoch) => epoch + 1)
  }
  return (
    <section aria-label="알림" className="flex h-full flex-col">
      <header className="flex min-h-11 shrink-0 items-center gap-x-4 border-line border-b px-5 narrow:flex-wrap narrow:px-4 narrow:pb-2">
        <h1 className="flex items-center gap-2 text-ink text-title narrow:h-12">
          <Bell size={18} className="text-soft" aria-hidden />
          알림
        </h1>
        <SegmentedTabs<CenterTab>
          label="알림 종류"
          className="narrow:order-last"
          items={[
            { key: 'all', label: '전체', count: feedUnread },
            { key: 'mention', label: '멘션' },
            { key: 'threads', label: '스레드', count: threadUnread },
            { key: 'acks', label: '확인 요청', count: signRequests.data?.length },
            { key: 'system', label: '시스템' },
          ]}
          selected={tab}
          onSelect={setTab}
        />
        <MarkAllReadButton count={feedUnread + threadUnread + unseen} onMarked={countAsSeen} />
      </header>
      <div className="min-h-0 flex-1">
        {tab === 'threads' && <ThreadInbox embedded />}
        {tab === 'acks' && <Loaded load={signRequests}>{(items) => <SignRequestList items={items} />}</Loaded>}
        {tab !== 'threads' && tab !== 'acks' && <NotificationFeed tab={tab} seenEpoch={seenEpoch} onUnseenCount={setUnseen} />}
      </div>
    </section>
  )
}

/**
 * A `count` of 0 disables the button and changes the tooltip. Sign requests are not in the sum, so
 * they alone do not enable it.
 */
function MarkAllReadButton({ count, onMarked }: { count: number; onMarked(): void }) {
  const { run: markAll, isBusy } = useAction(
    async () => {
      // If this fails, neither the reset nor a toast below happens; `useAction` deals with the
      // failure, using `errorText`.
      await useAppStore.getState().markAllNotificationsRead()
      // Runs even if threads are left over. Those stay in the store's count, so the button remains
      // enabled for another go.
      onMarked()
      // More threads may be unread than are marked at once.
      const left = useAppStore.getState().threadTotalUnread
      // `left` was read from the store after the marking; the count known from rendering would be
      // the old one.
      if (left > 0) toast(`읽지 않은 스레드 답글이 ${left}개 남아 있습니다`)
      else toast('모든 알림을 읽음 처리했습니다', 'success')
    },
    { errorText: '모두 읽음 처리에 실패했습니다 — ' },
  )
  return (
    // A disabled button has no pointer events, but a tooltip all the same.
    <span className="ml-auto" {...tooltip(count === 0 ? '읽지 않은 알림이 없습니다' : '피드와 스레드 답글을 모두 읽음 처리합니다')}>
      <Button
        variant="plain"
        size="small"
        disabled={count === 0}
        icon={<CheckCheck size={14} aria-hidden />}
        busy={isBusy}
        onClick={markAll}
      >
        모두 읽음
      </Button>
    </span>
  )
}
