/*
 * Searches the mails of the selected account and opens the hits. `runSearch` puts the answer into
 * the store only while it is the latest search and the account is the same. Blank text ends the
 * search instead, and a chosen hit opens in a window or in place of the hits, as the host allows.
 */
import { createStaleGuard } from '~/foundation/async/stale-guard'
import { errorMessage } from '~/platform/bridge/errors'
import { hostCapabilities } from '~/platform/bridge/host'
import { searchMessages } from '../service'
import { openMailWindow } from './reading'
import type { SearchActions, Slice } from './state'

const hitLimit = 60

export const searchActions: Slice<SearchActions> = (set, get) => {
  const searches = createStaleGuard()

  function leaveSearch(searchQuery: string) {
    // Outdates a search still under way, whose answer would otherwise bring hits back after
    // leaving.
    searches.invalidate()
    set({ searchQuery, searchResults: null, searching: false, searchFailed: false, openHit: null })
  }

  return {
    async runSearch(query, scope = 'cache') {
      const { selectedAccountId: account, selectedFolder } = get()
      if (!account) return
      const q = query.trim()
      if (!q) return leaveSearch(query)
      const isLatest = searches.begin()
      const isWanted = () => isLatest() && get().selectedAccountId === account
      set({ searchQuery: query, searching: true, openHit: null })
      try {
        const searchResults = await searchMessages({
          account,
          q,
          scope,
          folder: scope === 'imap' ? selectedFolder : undefined,
          limit: hitLimit,
        })
        // With a limit of 60, exactly 60 hits count as possibly more, 59 as complete.
        if (isWanted()) set({ searchResults, hasMoreHits: searchResults.length >= hitLimit, searching: false, searchFailed: false })
      } catch (failure) {
        // An outdated failure must not end the `searching` state of the newer search.
        if (!isWanted()) return
        set({ searching: false, error: errorMessage(failure) })
        // The deeper search is for the same text, whose hits stay. Any others are those of an earlier text.
        if (scope === 'cache' || !get().searchResults?.length) set({ searchResults: [], searchFailed: true })
      }
    },

    clearSearch: () => leaveSearch(''),

    openSearchResult({ folder_path: folder, uid, subject }) {
      const accountId = get().selectedAccountId
      if (!accountId) return
      if (hostCapabilities.multiWindow) void openMailWindow({ accountId, folder, uid }, subject)
      else set({ openHit: { folder, uid } })
    },

    closeSearchResult: () => set({ openHit: null }),
  }
}
