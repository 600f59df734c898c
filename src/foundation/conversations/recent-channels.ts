/*
 * Keeps one list of recently viewed conversations for the whole window, read from local storage
 * when the module loads. A push replaces the list, writes it out and then tells the listeners,
 * through which components using the hook render again. A change of user empties it in the same
 * way.
 */
import { useSyncExternalStore } from 'react'
import { readLocalList } from '../storage/local-storage'
import { onUserChange, writeUserLocal } from '../store/user-change'

const storageKey = 'parlora.recent-channels.v1'

const maxRecentChannels = 12

/** The conversations viewed last, the newest first. A change makes a new list. */
let recent: readonly string[] = readLocalList(storageKey).filter((slug) => typeof slug === 'string')
const listeners = new Set<() => void>()

export function pushRecentChannel(slug: string | null | undefined): void {
  if (!slug || recent[0] === slug) return
  // Pushing c onto a, b, c gives c, a, b: the older entry goes before the cut, so a repeat costs
  // no other channel its place.
  recent = [slug, ...recent.filter((other) => other !== slug)].slice(0, maxRecentChannels)
  writeUserLocal(storageKey, JSON.stringify(recent))
  for (const listener of listeners) listener()
}

onUserChange(() => {
  recent = []
  for (const listener of listeners) listener()
})

function subscribeRecentChannels(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export function useRecentChannels(): readonly string[] {
  // React compares snapshots by identity, so the list has to be replaced on a change and never
  // altered in place.
  return useSyncExternalStore(subscribeRecentChannels, () => recent)
}
