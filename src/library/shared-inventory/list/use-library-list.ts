import { useEffect, useEffectEvent, useState } from 'react'
import { createStaleGuard } from '~/foundation/async/stale-guard'
import { useSubscription } from '~/foundation/async/use-subscription'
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
  const filterKey = JSON.stringify([filter.scope, filter.kind, filter.collection, filter.tag])
  const { items, next_before }: LibraryListPage = held.of === filterKey ? held : { items: noItems }

  async function load(before?: LibraryListPage['next_before']) {
    const isNewest = guard.begin()
    const kind = filter.kind === 'all' ? undefined : filter.kind
    const [outcome] = await Promise.allSettled([inventoryApi.list({ ...filter, kind, before, limit: pageSize })])
    if (!isNewest()) return
    if (outcome.status === 'rejected') {
      const error = errorMessage(outcome.reason)
      setAnswer({ to: filterKey, error })
      return warn('inventory load failed', error)
    }
    setAnswer({ to: filterKey })
    const page = outcome.value
    setHeld((now) => ({ ...page, items: before === undefined ? page.items : [...now.items, ...page.items], of: filterKey }))
  }

  const loadFirstPage = useEffectEvent((_filterKey: string) => load())
  useEffect(() => {
    void loadFirstPage(filterKey)
    return guard.invalidate
  }, [filterKey, guard])
  useSubscription(inventoryApi.onChanged, () => load())

  const isLoading = answer?.to !== filterKey
  const awaited = loadsAll && !isLoading && answer.error === undefined ? next_before : undefined
  const loadAwaited = useEffectEvent((_held: LibraryListPage) => load(awaited))
  // Also when a change event has begun the list anew, with the same cursor.
  useEffect(() => {
    if (awaited !== undefined) void loadAwaited(held)
  }, [awaited, held])

  return {
    items,
    /** Until the filter's first answer; after a change event the rows stay while the new ones load. */
    isLoading,
    error: answer?.error,
    reload: () => load(),
    hasMore: next_before !== undefined,
    loadMore: () => load(next_before),
    change: (next: (items: LibraryItem[]) => LibraryItem[]) =>
      setHeld((now) => (now.of === filterKey ? { ...now, items: next(now.items) } : now)),
  }
}
