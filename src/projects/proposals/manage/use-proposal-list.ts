/*
 * Loads the proposals of one lifecycle under the current filters and keeps them up to date. A
 * change event is first applied to the loaded list and then confirmed by a gathered refresh, while
 * changed filters lead to a debounced reload.
 */
import { useState } from 'react'
import { useGatheredCall } from '~/foundation/async/pacing/bursts'
import { useDebouncedCall } from '~/foundation/async/pacing/debounce'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { type ProposalLifecycle, type ProposalRecord, type ProposalStage, readProposal } from '~/platform/bridge/tool-records/proposals'
import { afterAnswer } from '../pipeline'
import { listProposals } from '../service'

const reloadDelayMs = 250

interface ProposalFilters {
  search: string
  stage: ProposalStage | null
  mine: boolean
}

export const noFilters: ProposalFilters = { search: '', stage: null, mine: false }

export type ProposalListState = ReturnType<typeof useProposalList>

/** The proposals of one lifecycle under the user's filters. It follows what colleagues and the user's other windows change. */
export function useProposalList(lifecycle: ProposalLifecycle) {
  const [filters, setFilters] = useState(noFilters)
  // A search of spaces alone counts as no search, both in the request and in isFiltered.
  const search = filters.search.trim()
  const { data, error, isLoading, reload, refresh, update } = useLoad(lifecycle, () =>
    listProposals({ search: search || undefined, stage: filters.stage ?? undefined, mine: filters.mine || undefined, lifecycle }),
  )
  // Where afterAnswer yields nothing, the empty array makes flatMap drop the record from the list.
  const applyAnswer = (answer: ProposalRecord) =>
    update((list) => ({ ...list, proposals: list.proposals.flatMap((shown) => afterAnswer(shown, answer, lifecycle) ?? []) }))
  const refreshGathered = useGatheredCall(refresh)
  useSubscription(api.onProposalChanged, (event) => {
    const proposal = readProposal(event.proposal)
    // Without a readable record there is nothing to apply, so the list is read again right away.
    if (!proposal) return refresh()
    applyAnswer(proposal)
    refreshGathered()
  })
  useSubscription(api.onWsReconnected, refresh)
  const reloadSoon = useDebouncedCall(reload, reloadDelayMs)
  return {
    proposals: data?.proposals ?? [],
    stageCounts: data?.facets.stages ?? [],
    error,
    isLoading,
    reload,
    filters,
    isFiltered: search !== '' || filters.stage !== null || filters.mine,
    // The load is keyed by the lifecycle alone, so a changed filter has to ask for the reload
    // itself. The field shows the new value at once, the request waits.
    filter(change: Partial<ProposalFilters>) {
      setFilters({ ...filters, ...change })
      reloadSoon()
    },
    applyAnswer,
  }
}
