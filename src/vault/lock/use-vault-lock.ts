import { use, useEffect, useSyncExternalStore } from 'react'
import { draftKeys } from '~/foundation/drafts/drafts'
import type { SelectorStore } from '~/foundation/store/selector-store'
import { onUserChange } from '~/foundation/store/user-change'
import { type LockPlace, LockPlaceContext } from './lock-place'
import { createVaultLock, type VaultLock, vaultChanged, vaultDrafts, vaultLocked } from './vault-lock'

const locks = new WeakMap<LockPlace, SelectorStore<VaultLock>>()

function lockAt(place: LockPlace): SelectorStore<VaultLock> {
  const known = locks.get(place)
  if (known) return known
  const lock = createVaultLock()
  locks.set(place, lock)
  const dropKeys = () => lock.getState().lock()
  const stops = [
    onUserChange(dropKeys),
    vaultChanged.listen(() => void lock.getState().follow()),
    // An entry that is being written would be lost.
    vaultLocked.listen(() => draftKeys(vaultDrafts).length > 0 || dropKeys()),
  ]
  place.close = () => {
    dropKeys()
    for (const stop of stops) stop()
  }
  return lock
}

/** The state of this window's vault, its keys while it is open, and what opens and closes it. */
export function useVaultLock(): VaultLock {
  const place = use(LockPlaceContext)
  if (!place) throw new Error('useVaultLock must be inside <VaultLockProvider>')
  const lock = lockAt(place)
  useEffect(() => lock.getState().start(), [lock])
  return useSyncExternalStore(lock.subscribe, lock.getState)
}
