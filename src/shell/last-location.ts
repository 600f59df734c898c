import { debounce } from '~/foundation/async/pacing/debounce'
import { hostPlatform, isPluginAvailableOn } from '~/foundation/plugins/platforms'
import { findPlugin } from '~/foundation/plugins/registry'
import { readLocalRecord, writeLocal } from '~/foundation/storage/local-storage'
import { useAppStore } from '~/foundation/store/app-store'
import type { ChannelRecord } from '~/platform/bridge/records'
import { type LastLocation, locationOf, placeOf, type StoreLocation, validateLastLocation } from './last-location-record'

/** On this device every user has an entry, by user tag. */
const storageKey = 'parlora.last-location.v1'
/** On the server, for the user's other devices. */
const preference = 'ui.last_location'

const serverDelayMs = 2000
const serverTimeoutMs = 4000

interface Saving {
  userTag: string | null
  writtenPlace: string | null
  sentPlace: string | null
  /** Not on the server yet. */
  waiting: LastLocation | null
  /** On its way there. */
  sending: LastLocation | null
}

const nothingSaved: Saving = { userTag: null, writtenPlace: null, sentPlace: null, waiting: null, sending: null }
let saving = nothingSaved
const flushSoon = debounce(() => void flushLastLocation(), serverDelayMs)
let flushesOnLeaving = false

function writeLocation(userTag: string, location: LastLocation): void {
  writeLocal(storageKey, JSON.stringify({ ...readLocalRecord(storageKey), [userTag]: location }))
}

async function flushLastLocation(): Promise<void> {
  flushSoon.cancel()
  const current = saving
  const { waiting } = current
  if (!waiting || waiting === current.sending) return
  const place = placeOf(waiting)
  const isThere = place === current.sentPlace && !current.sending
  // Who signed out meanwhile leaves nothing to the next user's preferences.
  if (isThere || useAppStore.getState().settings?.user_tag !== current.userTag) {
    current.waiting = null
    return
  }
  current.sending = waiting
  try {
    await api.prefs?.set({ [preference]: waiting })
    current.sentPlace = place
    if (current.waiting === waiting) current.waiting = null
  } catch {
    // It stays waiting for the next flush.
  } finally {
    if (current.sending === waiting) current.sending = null
  }
}

/** A page that is left or hidden may not come back. */
function flushOnLeaving(): void {
  if (flushesOnLeaving) return
  flushesOnLeaving = true
  window.addEventListener('pagehide', () => void flushLastLocation())
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) void flushLastLocation()
  })
}

/** Keeps where the user is, for the next start: at once on this device, and a moment later for the others. */
export function saveLastLocation(userTag: string, current: StoreLocation): void {
  const location = locationOf(current, Date.now())
  if (!location) return
  if (userTag !== saving.userTag) saving = { ...nothingSaved, userTag }

  const place = placeOf(location)
  if (place !== saving.writtenPlace) {
    writeLocation(userTag, location)
    saving.writtenPlace = place
  }
  if (place === saving.sentPlace && !saving.waiting) return
  saving.waiting = location
  flushOnLeaving()
  flushSoon.schedule()
}

async function readServerLocation(): Promise<unknown> {
  const giveUp = new Promise<null>((resolve) => setTimeout(resolve, serverTimeoutMs, null))
  const answer = await Promise.race([api.prefs?.get(preference), giveUp])
  return answer?.[preference]
}

/** Whether the user could open the plugin from the list of tools on this host. */
function isPluginAvailable(id: string): boolean {
  const plugin = findPlugin(id)
  return plugin !== undefined && !plugin.hidden && isPluginAvailableOn(plugin, hostPlatform)
}

function open({ view, channel, plugin }: LastLocation): void {
  const { setCurrentChannel, setCurrentPlugin, setView } = useAppStore.getState()
  if (plugin) setCurrentPlugin(plugin)
  else if (channel) setCurrentChannel(channel)
  else setView(view)
}

/** Reopens where the user left off; false when there is nothing to reopen, or they are elsewhere by now. Never fails. */
export async function restoreLastLocation(userTag: string, channels: ChannelRecord[], hasLeft = () => false): Promise<boolean> {
  try {
    const offered = { channels, isPluginAvailable }
    let location = validateLastLocation(readLocalRecord(storageKey)[userTag], offered)
    if (!location) {
      location = validateLastLocation(await readServerLocation(), offered)
      if (!location || hasLeft()) return false
      writeLocation(userTag, location)
    }
    open(location)
    const place = placeOf(location)
    flushSoon.cancel()
    saving = { ...nothingSaved, userTag, writtenPlace: place, sentPlace: place }
    return true
  } catch {
    return false
  }
}
