import { readLocalRecord, removeLocal, writeLocal } from '~/foundation/storage/local-storage'
import { onUserChange } from '~/foundation/store/user-change'

const storageKey = 'parlora.dm.peerNames'
// Some are names that the user alone gave.
onUserChange((leavesDevice) => leavesDevice && removeLocal(storageKey))

/** The last name seen for a direct-message peer, for lists that show before any profile is known. */
export function cachedPeerName(tag: string): string | null {
  const name = readLocalRecord(storageKey)[tag]
  return typeof name === 'string' ? name : null
}

export function rememberPeerName(tag: string, name: string): void {
  if (!name || name === tag || cachedPeerName(tag) === name) return
  writeLocal(storageKey, JSON.stringify({ ...readLocalRecord(storageKey), [tag]: name }))
}
