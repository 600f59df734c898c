/*
 * Keeps the mail view current through effects and subscriptions. Window events, a timer and
 * reconnections start a sync of the selected folder, while mail events refresh folders and
 * messages only if they concern the selected account. Handlers read the store when they run, so a
 * change of account or folder needs no new subscription.
 */
import { useEffect } from 'react'
import { useSubscription } from '~/foundation/async/use-subscription'
import { useAppStore } from '~/foundation/store/app-store'
import { saveLeftMails } from '../compose/unsaved-mails'
import { accountsChanged, foldersChanged, onMailUpdate } from '../mail-updates'
import type { Notify } from '../notify'
import { useMailStore } from '../store/mail-store'

const syncEveryMs = 90_000
/** Coming back to a window fires "focus" and "visibilitychange" together, and people switch windows often. */
const returnThrottleMs = 3000

const store = useMailStore.getState

function startBackgroundSync(): () => void {
  // Belongs to one run of the effect. Every sync stamps it, so a focus shortly after a timer tick
  // is throttled too.
  let lastSyncAt = 0
  function sync(throttleMs = 0) {
    const { selectedAccountId, selectedFolder, backgroundSync } = store()
    // After a sync at 10,000 ms, a focus at 12,999 is dropped and one at 13,000 passes. Without an
    // account it returns before the stamp, so the throttle isn't used up.
    if (!selectedAccountId || (throttleMs > 0 && Date.now() - lastSyncAt < throttleMs)) return
    lastSyncAt = Date.now()
    void saveLeftMails()
    void backgroundSync(selectedFolder)
  }

  const listening = new AbortController()
  window.addEventListener('focus', () => sync(returnThrottleMs), { signal: listening.signal })
  // The event also fires when the page becomes hidden, which must not sync.
  document.addEventListener('visibilitychange', () => document.hidden || sync(returnThrottleMs), { signal: listening.signal })
  const timer = setInterval(() => document.hidden || sync(), syncEveryMs)
  const stopReconnects = api.onWsReconnected?.(() => sync())
  return () => {
    listening.abort()
    clearInterval(timer)
    stopReconnects?.()
  }
}

/** The badge counts the inboxes of all accounts, so new folders are only the cue to count again. */
function keepBadgeCurrent(): () => void {
  const recount = () => void useAppStore.getState().refreshMailUnreadCount()
  recount()
  // Compares by reference, so a recount needs a new folders value in the store. The returned
  // unsubscribe is the effect's cleanup.
  return useMailStore.subscribe((state, previous) => state.folders !== previous.folders && recount())
}

/** Loads the accounts, and keeps list, folders and badge up to date while the view is open. */
export function useFreshMail(notify: Notify): void {
  // React takes an effect's return value for its cleanup, so void drops the promise.
  useEffect(() => void store().loadAccounts(), [])
  useEffect(() => void saveLeftMails(), [])
  useEffect(startBackgroundSync, [])
  useEffect(keepBadgeCurrent, [])

  useSubscription(api.mail?.onNewMail, ({ account_id, folder, new_count, silent }) => {
    const { selectedAccountId, selectedFolder, refreshFolders, loadMessages } = store()
    if (account_id !== selectedAccountId) return
    void refreshFolders()
    if (folder === selectedFolder) void loadMessages()
    // Outside the folder check: mail in another folder of this account is announced without
    // reloading the list. A missing count reads as 1.
    if (!silent) notify(`새 메일 ${new_count ?? 1}통`, 'info')
  })
  useSubscription(foldersChanged.listen, ({ accountId, folders }) => {
    const { selectedAccountId, selectedFolder, refreshFolders, loadMessages } = store()
    if (accountId !== selectedAccountId) return
    void refreshFolders()
    if (folders.includes(selectedFolder)) void loadMessages()
  })
  useSubscription(accountsChanged.listen, () => store().loadAccounts())
  useSubscription(onMailUpdate, (event) => store().applyMailUpdate(event))
  useSubscription(api.mail?.onShareDownloaded, ({ filename }) => notify(`첨부 다운로드됨: ${filename}`, 'info'))
}
