/*
 * Shows the threads held in the app store, grouped by conversation, under a bar with the unread
 * count and a filter. Loading writes the list into the store rather than returning it, so the view
 * redraws from there, whether a load or a marking changed it. Live events lead to a new load only
 * for unread threads that the list lacks. Each group folds by itself and hands opening and muting
 * on for its rows.
 */
import { CheckCheck, ChevronDown, Filter, Hash, MessageSquareText, MessagesSquare } from 'lucide-react'
import { useState } from 'react'
import { useDebouncedCall } from '~/foundation/async/pacing/debounce'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { useLocale, useT } from '~/foundation/i18n/provider'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { CountPill } from '~/foundation/kit/marks/CountPill'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { muteThread } from '~/messaging/threads/mute-thread'
import { errorMessage } from '~/platform/bridge/errors'
import { loadInbox, markInboxRead } from './inbox'
import { groupThreads, type ThreadInboxGroup, threadInboxDirectKey, unreadIn } from './inbox-groups'
import { openInboxThread } from './open-inbox-thread'
import { ThreadInboxRow } from './ThreadInboxRow'

/** Threads that come closer together than this are read together. */
const newThreadMs = 300

/** The threads the user takes part in, by conversation. Embedded it leaves title and "mark all read" to the page around it. */
export function ThreadInbox({ embedded = false }: { embedded?: boolean }) {
  const t = useT()
  const { locale } = useLocale()
  const threads = useAppStore((state) => state.threadInbox)
  const channels = useAppStore((state) => state.channels)
  // Starts with the recent threads. The choice is local state and begins anew when the inbox is
  // mounted again.
  const [recentOnly, setRecentOnly] = useState(true)
  const { isLoading, error, reload, refresh } = useLoad('inbox', loadInbox)
  // A burst of new threads, such as five within the wait, should cost one load and not five.
  const refreshSoon = useDebouncedCall(refresh, newThreadMs)
  // An event carries a parent id and a count but no thread to draw, so an unlisted thread needs a
  // load. Counts of zero and threads already in the list are passed over here.
  useSubscription(api.onThreadUnread, ({ parent_id, unread_count }) => {
    if (unread_count > 0 && !threads.some((thread) => thread.parent_id === parent_id)) refreshSoon()
  })
  // Events sent while the connection was down did not arrive, so the list is loaded anew once it
  // is back.
  useSubscription(api.onWsReconnected, refresh)

  const names = new Map(channels.map(({ slug, name }) => [slug, name]))
  // A channel missing from the store's list is labelled with its slug, so its threads still get a
  // heading.
  const labelOf = (key: string) => (key === threadInboxDirectKey ? t('threadInbox.noChannel') : (names.get(key) ?? key))
  const groups = groupThreads(threads, { recentOnly, labelOf, locale })
  // Counts over the whole list, not over the groups shown. The sum is the same under either
  // filter, because the recent one hides only threads that add nothing to it.
  const unread = unreadIn(threads)

  // This is `false` when nothing is unread. The embedded bar then puts an empty span in its place,
  // since `justify-between` needs two children to keep the filter at the right.
  const unreadText = unread > 0 && <span className="text-muted text-small">{t('threadInbox.unread', { n: unread })}</span>
  const filter = <FilterSwitch recentOnly={recentOnly} onToggle={() => setRecentOnly(!recentOnly)} />
  // An error stands above the groups already held and does not replace them. The loading sign
  // shows only while there are no threads at all, and the empty state waits for a load that ended
  // without error.
  return (
    <section className="flex h-full flex-col">
      {embedded ? (
        <div className="flex h-9 shrink-0 items-center justify-between px-5 narrow:h-11 narrow:px-4">
          {unreadText || <span />}
          {filter}
        </div>
      ) : (
        <header className="flex h-11 shrink-0 items-center gap-2 border-line border-b pr-4 pl-5 narrow:h-12 narrow:px-4">
          <MessageSquareText size={18} aria-hidden className="text-soft" />
          <h1 className="text-ink text-title">{t('threadInbox.title')}</h1>
          {unreadText}
          <div className="ml-auto flex items-center gap-1">
            {filter}
            <MarkAllReadButton disabled={unread === 0} />
          </div>
        </header>
      )}
      <div className="min-h-0 flex-1 overflow-y-auto px-3 py-2 narrow:px-2">
        {error !== undefined && <ErrorStrip text={`${t('threadInbox.loadError')} — ${error}`} onRetry={() => void reload()} />}
        {groups.map((group) => (
          <Group key={group.key} group={group} />
        ))}
        {isLoading && threads.length === 0 && <Loading />}
        {!isLoading && error === undefined && groups.length === 0 && (
          <EmptyState icon={<MessageSquareText size={20} />} title={t('threadInbox.empty')} description={t('threadInbox.emptyDesc')} />
        )}
      </div>
    </section>
  )
}

const headerButtonClass = 'narrow:px-2.5'

/**
 * The label names the filter in force, not the one a press would bring.
 */
function FilterSwitch({ recentOnly, onToggle }: { recentOnly: boolean; onToggle(): void }) {
  const t = useT()
  const label = t(recentOnly ? 'threadInbox.filterRecent' : 'threadInbox.filterAll')
  return (
    <Button
      variant="plain"
      size="small"
      aria-pressed={recentOnly}
      {...tooltip(label)}
      onClick={onToggle}
      className={classes(headerButtonClass, recentOnly && 'bg-accent-tint text-accent-ink!')}
    >
      <Filter size={14} aria-hidden />
      {label}
    </Button>
  )
}

/**
 * Muted threads do not count towards `unread`, so the button is disabled when only those have
 * unread replies.
 */
function MarkAllReadButton({ disabled }: { disabled: boolean }) {
  const t = useT()
  const { run: markAll, isBusy: isRunning } = useAction(() => markInboxRead())
  return (
    <Button
      variant="plain"
      size="small"
      disabled={disabled}
      icon={<CheckCheck size={14} aria-hidden />}
      busy={isRunning}
      onClick={markAll}
      className={headerButtonClass}
    >
      {t('threadInbox.markAllRead')}
    </Button>
  )
}

/**
 * The folded state lives here and is tied to the group's key, so it stays with its conversation
 * when new replies change the order of groups.
 */
function Group({ group: { key, label, items, unread } }: { group: ThreadInboxGroup }) {
  const t = useT()
  const [isCollapsed, setCollapsed] = useState(false)
  const Icon = key === threadInboxDirectKey ? MessagesSquare : Hash

  // `muted` is the state wanted, not the present one. A failure ends here as a toast that names
  // the attempted switch, so the row has nothing to catch.
  const mute = async (parentId: string, muted: boolean) => {
    try {
      await muteThread(parentId, muted)
    } catch (failure) {
      toast(`${t(muted ? 'threadInbox.mute' : 'threadInbox.unmute')} 실패: ${errorMessage(failure)}`, 'error')
    }
  }
  // The count sits in the heading button and stays visible when the group is folded. The rows
  // themselves are then taken out of the tree.
  return (
    <section aria-label={label} className="mb-2">
      <button
        type="button"
        aria-expanded={!isCollapsed}
        onClick={() => setCollapsed(!isCollapsed)}
        className="flex h-7 w-full items-center gap-1.5 rounded-6 px-2 font-semibold text-ink hover:bg-hover narrow:h-11"
      >
        <ChevronDown size={14} aria-hidden className={classes('text-faint transition-transform', isCollapsed && '-rotate-90')} />
        <Icon size={16} aria-hidden className="text-faint" />
        <span className="truncate">{label}</span>
        <CountPill count={unread} tone="mention" />
      </button>
      {!isCollapsed && (
        <ul className="mt-0.5 flex flex-col gap-1">
          {items.map((item) => (
            <RowBoundary key={item.parent_id} record={item} as="li">
              <ThreadInboxRow item={item} onOpen={() => openInboxThread(item)} onMute={(muted) => mute(item.parent_id, muted)} />
            </RowBoundary>
          ))}
        </ul>
      )}
    </section>
  )
}
