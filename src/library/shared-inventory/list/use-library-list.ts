import { useEffect, useEffectEvent, useState } from 'react'
import { createStaleGuard } from '~/foundation/async/stale-guard'
import { useSubscription } from '~/foundation/async/use-subscription'
import { errorMessage } from '~/platform/bridge/errors'
import type { LibraryItem, LibraryListPage } from '~/platform/bridge/tool-records/library'
import { inventoryApi } from '../client'
import type { LibraryScope } from '../labels'

/** What the host narrows the list by. */
export interface LibraryFilter {
  scope: LibraryScope
  /** A key of `libraryKindFilters`. */
  kind: string
  collection?: string
  tag?: string
}

const pageSize = 40

/** The loaded pages of a filter. Only the answer to the newest request counts; a failure leaves what is held. */
export function useLibraryList(filter: LibraryFilter, warn: (...values: unknown[]) => void) {
  const [guard] = useState(createStaleGuard)
  const [page, setPage] = useState<LibraryListPage>({ items: [] })
  const [answer, setAnswer] = useState<{ to: string; error?: string }>()
  const filterKey = JSON.stringify([filter.scope, filter.kind, filter.collection, filter.tag])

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
    const { items, next_before } = outcome.value
    setPage((held) => ({ items: before === undefined ? items : [...held.items, ...items], next_before }))
  }

  const loadFirstPage = useEffectEvent((_filterKey: string) => load())
  useEffect(() => {
    void loadFirstPage(filterKey)
    return guard.invalidate
  }, [filterKey, guard])
  useSubscription(inventoryApi.onChanged, () => load())

  return {
    items: page.items,
    /** Until the filter's first answer; after a change event the rows stay while the new ones load. */
    isLoading: answer?.to !== filterKey,
    error: answer?.error,
    reload: () => load(),
    hasMore: page.next_before !== undefined,
    loadMore: () => load(page.next_before),
    change: (next: (items: LibraryItem[]) => LibraryItem[]) => setPage((held) => ({ ...held, items: next(held.items) })),
  }
}
