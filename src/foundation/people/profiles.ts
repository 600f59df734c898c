import { useEffect } from 'react'
import { useAppStore } from '~/foundation/store/app-store'
import { entryOf } from '~/foundation/store/entry-of'
import { watchFields } from '~/foundation/store/watched-fields'
import type { UserProfile } from '~/platform/bridge/records'

/** What is known about people and about the viewer; read by every avatar and name. */
export const usePeopleFields = watchFields('profiles', 'aliases', 'settings')

const batchMs = 40

let queued = new Set<string>()
const inFlight = new Set<string>()
let timer: ReturnType<typeof setTimeout> | undefined

/** Asks for the profiles that are not known yet. All calls of a moment become one request. */
export function requestProfiles(tags: (string | null | undefined)[]): void {
  const { profiles } = useAppStore.getState()
  for (const tag of tags) {
    if (tag && !entryOf(profiles, tag) && !inFlight.has(tag)) queued.add(tag)
  }
  if (queued.size > 0 && !timer) timer = setTimeout(fetchQueued, batchMs)
}

async function fetchQueued(): Promise<void> {
  timer = undefined
  const tags = [...queued]
  queued = new Set()
  for (const tag of tags) inFlight.add(tag)
  try {
    useAppStore.getState().mergeProfiles(await api.resolveProfiles(tags))
  } catch {
    // The name that came with the data is shown; the next view that needs the profile asks again.
  } finally {
    for (const tag of tags) inFlight.delete(tag)
  }
}

/** Sees to it that the profile gets known, without subscribing to it. */
export function useProfileLookup(tag: string | null | undefined): void {
  useEffect(() => {
    if (tag) requestProfiles([tag])
  }, [tag])
}

export function useProfile(tag: string | null | undefined): UserProfile | undefined {
  useProfileLookup(tag)
  return usePeopleFields((state) => (tag ? entryOf(state.profiles, tag) : undefined))
}
