/*
 * Gives React views the online state of a person and keeps the server informed of whose state is
 * on screen. Mounted views are counted by tag; a tag's first view and its last one put it into one
 * of two sets, which a single timer empties in one batch. News that the bridge delivers passes
 * through withChanges into the store, where the hook reads one entry. The listeners must be in
 * place for the news to arrive, so they are set up at load and tried again when a view mounts.
 */
import { useEffect } from 'react'
import { entryOf } from '~/foundation/store/entry-of'
import { createUserStore } from '~/foundation/store/user-change'
import type { PresenceEntry } from '~/platform/bridge/events'
import type { PresenceState } from '~/platform/bridge/records'

const batchMs = 50

interface PresenceStore {
  presence: Record<string, PresenceState>
  _merge(entries: PresenceEntry[] | undefined): void
  _set(tag: string, state: PresenceState): void
}

/**
 * Only a literal true counts as online, and a missing time becomes null, so that withChanges never
 * sees null and undefined as a difference.
 */
const readState = (entry: PresenceEntry): PresenceState => ({
  online: entry.online === true,
  last_seen_at: entry.last_seen_at ?? null,
})

/** An entry equal to the stored one is left out, so that news without change renders nothing again. */
function withChanges(presence: PresenceStore['presence'], entries: [string, PresenceState][]): PresenceStore['presence'] {
  const changed = entries.filter(([tag, next]) => {
    const known = entryOf(presence, tag)
    return !known || known.online !== next.online || known.last_seen_at !== next.last_seen_at
  })
  // Handing back the same object is how write learns that there is nothing to set.
  return changed.length > 0 ? { ...presence, ...Object.fromEntries(changed) } : presence
}

const usePresenceStore = createUserStore<PresenceStore>((set, get) => {
  const write = (entries: [string, PresenceState][]) => {
    const presence = withChanges(get().presence, entries)
    if (presence !== get().presence) set({ presence })
  }
  return {
    presence: {},
    // News without a tag is dropped here, as it would have no key in the record.
    _merge: (entries = []) => write(entries.filter((entry) => entry.user_tag).map((entry) => [entry.user_tag, readState(entry)])),
    _set: (tag, state) => write([[tag, state]]),
  }
})

/** How many mounted views show each person's presence. */
const viewers = new Map<string, number>()
const toSubscribe = new Set<string>()
const toUnsubscribe = new Set<string>()
let timer: ReturnType<typeof setTimeout> | undefined

function acquirePresence(tag: string): void {
  const count = (viewers.get(tag) ?? 0) + 1
  viewers.set(tag, count)
  // With two views of one person the count goes 1, 2, and only the 1 asks the server.
  if (count === 1) schedule(tag, toSubscribe, toUnsubscribe)
}

function releasePresence(tag: string): void {
  const count = (viewers.get(tag) ?? 0) - 1
  if (count > 0) {
    viewers.set(tag, count)
    return
  }
  viewers.delete(tag)
  schedule(tag, toUnsubscribe, toSubscribe)
}

function schedule(tag: string, into: Set<string>, outOf: Set<string>): void {
  // A tag waits in one set at most, and the latest wish wins: a view that goes and comes back
  // within the batch leaves a subscribe, not an unsubscribe.
  outOf.delete(tag)
  into.add(tag)
  // A running timer is not restarted, so steady scrolling can't put the batch off again and again.
  if (!timer) timer = setTimeout(flush, batchMs)
}

async function tellServer(change: 'subscribePresence' | 'unsubscribePresence', tags: string[]): Promise<void> {
  if (tags.length === 0) return
  try {
    await api[change](tags)
  } catch {
    // The next welcome subscribes to everyone shown then.
  }
}

function flush(): void {
  timer = undefined
  // The sets are copied into arrays, so clearing them below does not empty what is being sent.
  void tellServer('subscribePresence', [...toSubscribe])
  void tellServer('unsubscribePresence', [...toUnsubscribe])
  toSubscribe.clear()
  toUnsubscribe.clear()
}

let listening = false

/** Follows the server's presence news for the life of the window. */
function ensurePresenceListeners(): void {
  // Without the bridge, listening stays false, and the next view that mounts tries again.
  if (listening || !globalThis.api) return
  listening = true
  api.onPresenceUpdate?.((entry) => {
    if (entry.user_tag) usePresenceStore.getState()._set(entry.user_tag, readState(entry))
  })
  api.onPresenceSnapshot?.((snapshot) => usePresenceStore.getState()._merge(snapshot.presence))
  api.onWelcome(() => void tellServer('subscribePresence', [...viewers.keys()]))
}

ensurePresenceListeners()

export function usePresence(tag: string | null | undefined): PresenceState | undefined {
  useEffect(() => {
    if (!tag) return
    ensurePresenceListeners()
    acquirePresence(tag)
    return () => releasePresence(tag)
  }, [tag])
  return usePresenceStore((state) => (tag ? entryOf(state.presence, tag) : undefined))
}
