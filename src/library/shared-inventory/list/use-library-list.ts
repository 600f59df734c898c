import { useEffect, useEffectEvent, useState } from 'react'
import { useGatheredCall } from '~/foundation/async/pacing/bursts'
import { createStaleGuard } from '~/foundation/async/stale-guard'
import { useSubscription } from '~/foundation/async/use-subscription'
import { isSame } from '~/foundation/edits/changed-fields'
import { errorMessage } from '~/platform/bridge/errors'
import type { LibraryItem, LibraryListPage } from '~/platform/bridge/tool-records/library'
import type { LibraryScope } from '../labels'
import { inventoryApi } from '../service'

/** What the host narrows the list by. */
export interface LibraryFilter {
  scope: LibraryScope
  /** A key of `libraryKindFilters`. */
  kind: string
  collection?: string
  tag?: string
}

const pageSize = 40

const noItems: LibraryItem[] = []

/**
 * The loaded pages of a filter. Only the answer to the newest request counts; a failure leaves what is held of the filter.
 * With `loadsAll`, as for a search that looks at the loaded items only, the further pages come by themselves.
 */
export function useLibraryList(filter: LibraryFilter, warn: (...values: unknown[]) => void, loadsAll = false) {
  const [guard] = useState(createStaleGuard)
  const [held, setHeld] = useState<LibraryListPage & { of?: string }>({ items: noItems })
  const [answer, setAnswer] = useState<{ to: string; error?: string }>()
  const [isOutdated, setOutdated] = useState(false)
  const readSoon = useGatheredCall(() => setOutdated(true))
  useSubscription(inventoryApi.onChanged, readSoon)
  const filterKey = JSON.stringify([filter.scope, filter.kind, filter.collection, filter.tag])
  const { items, next_before }: LibraryListPage = held.of === filterKey ? held : { items: noItems }

  async function load(before?: LibraryListPage['next_before'], limit = pageSize) {
    const isNewest = guard.begin()
    if (before === undefined) setOutdated(false)
    const kind = filter.kind === 'all' ? undefined : filter.kind
    const [outcome] = await Promise.allSettled([inventoryApi.list({ ...filter, kind, before, limit })])
    if (!isNewest()) return
    if (outcome.status === 'rejected') {
      const error = errorMessage(outcome.reason)
      setAnswer({ to: filterKey, error })
      return warn('inventory load failed', error)
    }
    setAnswer({ to: filterKey })
    const page = outcome.value
    setHeld((now) => {
      // The user has changed an item since the list was asked for, and `change` has it read again.
      if (before === undefined && now.of === filterKey && !isSame(now.items, items)) return now
      return { ...page, items: before === undefined ? page.items : [...now.items, ...page.items], of: filterKey }
    })
  }

  const loadFirstPage = useEffectEvent((_filterKey: string) => load())
  useEffect(() => {
    void loadFirstPage(filterKey)
    return guard.invalidate
  }, [filterKey, guard])

  // Often nothing has changed, and whoever has loaded further pages stays where they are.
  useSubscription(api.onWsReconnected, () => load(undefined, Math.max(pageSize, items.length)))

  const isLoading = answer?.to !== filterKey
  const awaited = loadsAll && !isLoading && answer.error === undefined ? next_before : undefined
  const loadAwaited = useEffectEvent((_held: LibraryListPage) => load(awaited))
  // Also when a change event has begun the list anew, with the same cursor.
  useEffect(() => {
    if (awaited !== undefined) void loadAwaited(held)
  }, [awaited, held])

  const loadAnew = useEffectEvent(() => load())
  // Not before a search has all its pages, or it would never come to its end.
  const isDue = isOutdated && awaited === undefined
  useEffect(() => {
    if (isDue) void loadAnew()
  }, [isDue])

  return {
    items,
    /** Until the filter's first answer; after a change event the rows stay while the new ones load. */
    isLoading,
    error: answer?.error,
    reload: () => load(),
    hasMore: next_before !== undefined,
    loadMore: () => load(next_before),
    change(next: (items: LibraryItem[]) => LibraryItem[]) {
      setHeld((now) => (now.of === filterKey ? { ...now, items: next(now.items) } : now))
      // An open item that was asked for again is mostly as it was.
      if (!isSame(next(items), items)) readSoon()
    },
  }
}
