/*
 * Holds the store's actions for listing, choosing, adding and removing mail accounts. Choosing one
 * empties what belonged to the last, then loads folders and messages in turn and starts a sync of
 * the inbox. Answers may arrive late, so after a wait the actions check that they still apply
 * before they write.
 */
import { createArrivalGuard, createStaleGuard } from '~/foundation/async/stale-guard'
import { sameUserGuard } from '~/foundation/store/user-change'
import { toast } from '~/foundation/toast/toast'
import { errorMessage, isGone } from '~/platform/bridge/errors'
import { accountsChanged } from '../mail-updates'
import { inboxPath, listAccounts, listFolders, mailApi } from '../service'
import type { AccountActions, Slice } from './state'

export const accountActions: Slice<AccountActions> = (set, get) => {
  const selections = createStaleGuard()
  const beginList = createArrivalGuard()

  const deselect = () =>
    set({ selectedAccountId: null, folders: [], messages: [], openMessage: null, selectedUid: null, loadingMessages: false })

  /** Hits belong to their account: in another one their folder and uid would name some other mail. */
  function searchAgain() {
    const { searchQuery, searchResults, selectedAccountId } = get()
    // Null results stay null, while a list is emptied until the new search fills it.
    set({ searchResults: searchResults && [], openHit: null, searching: false })
    if (selectedAccountId && searchQuery.trim()) void get().runSearch(searchQuery)
  }

  return {
    async loadAccounts() {
      const isSameUser = sameUserGuard()
      const isNewest = beginList()
      set({ loadingAccounts: true, error: null })
      try {
        const accounts = await listAccounts()
        // An answer for another user, or one the guard turns down, leaves the store as it is.
        if (!isSameUser() || !isNewest()) return
        set({ accounts, accountsLoaded: true, loadingAccounts: false })
      } catch (failure) {
        if (isSameUser()) set({ accountsLoaded: true, loadingAccounts: false, error: errorMessage(failure) })
        return
      }
      const { accounts, selectedAccountId } = get()
      if (!selectedAccountId) {
        // Nothing is selected yet, so the first account is opened.
        if (accounts[0]) await get().selectAccount(accounts[0].id)
      } else if (!accounts.some((account) => account.id === selectedAccountId)) {
        deselect()
        searchAgain()
      }
    },

    async selectAccount(id) {
      const isLatest = selections.begin()
      const isChange = get().selectedAccountId !== id
      set({ selectedAccountId: id, selectedFolder: inboxPath, messages: [], openMessage: null, selectedUid: null, loadingMessages: true })
      // Comes after the set, since the search reads the selected account from the store.
      if (isChange) searchAgain()
      // Without a folder list the inbox can still be shown, so a failure counts as an empty one.
      const folders = await listFolders(id).catch(() => [])
      // Deselecting doesn't begin a new selection, so the guard alone would let this one go on;
      // the second test stops it.
      if (!isLatest() || get().selectedAccountId !== id) return
      set({ folders })
      await get().loadMessages()
      void get().backgroundSync(inboxPath)
    },

    async afterAccountAdded(account) {
      // An account that is listed already moves to the end instead of standing there twice.
      set(({ accounts }) => ({ accounts: [...accounts.filter(({ id }) => id !== account.id), account] }))
      accountsChanged.send()
      await get().selectAccount(account.id)
    },

    async removeAccount(id) {
      try {
        await mailApi().accounts.remove(id)
      } catch (failure) {
        // An account that is already gone counts as removed, and the clearing up goes on.
        if (!isGone(failure)) {
          set({ error: errorMessage(failure) })
          // The settings dialog covers the banner.
          toast(errorMessage(failure), 'error')
          return
        }
      }
      accountsChanged.send()
      // Read after the wait, so that accounts added meanwhile are kept.
      const accounts = get().accounts.filter((account) => account.id !== id)
      set({ accounts })
      if (get().selectedAccountId !== id) return
      deselect()
      // Since nothing is selected now, this counts as a change and repeats an open search in the
      // next account. Without one, the search is cleared.
      if (accounts[0]) await get().selectAccount(accounts[0].id)
      else get().clearSearch()
    },
  }
}
