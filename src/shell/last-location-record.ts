import { directInboxKey, dmPeerFromKey, isDmKey } from '~/foundation/conversations/conversation-keys'
import { type AppData, type MainView, mainViews } from '~/foundation/store/state'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import type { ChannelRecord } from '~/platform/bridge/records'

/** Where a user was. */
export interface LastLocation {
  v: 1
  view: MainView
  /** The conversation's key; only with the view "channel". */
  channel: string | null
  /** Only with the view "plugin". */
  plugin: string | null
  /** When it was saved, in epoch milliseconds. */
  at: number
}

export type StoreLocation = Pick<AppData, 'view' | 'currentChannel' | 'currentPlugin'>

/** None while the store shows a conversation or plugin that isn't chosen yet. */
export function locationOf({ view, currentChannel, currentPlugin }: StoreLocation, at: number): LastLocation | null {
  const channel = view === 'channel' ? currentChannel : null
  const plugin = view === 'plugin' ? currentPlugin : null
  const isChosen = channel || plugin || (view !== 'channel' && view !== 'plugin')
  return isChosen ? { v: 1, view, channel, plugin, at } : null
}

/** The same for two records of one place. */
export const placeOf = ({ view, channel, plugin }: LastLocation): string => [view, channel, plugin].join('\u0000')

interface OfferedPlaces {
  channels: ChannelRecord[]
  isPluginAvailable(id: string): boolean
}

function canOpen(conversation: string, channels: ChannelRecord[]): boolean {
  if (conversation === directInboxKey) return true
  if (isDmKey(conversation)) return dmPeerFromKey(conversation) !== ''
  return channels.some(({ slug, archived, subscription }) => slug === conversation && !archived && subscription?.subscribed)
}

/** Reads a stored location; null when it is none, or when what it names is no longer there for the user. */
export function validateLastLocation(value: unknown, { channels, isPluginAvailable }: OfferedPlaces): LastLocation | null {
  const fields = fieldsOf(value)
  const view = mainViews.find((known) => known === fields.view)
  if (!view) return null
  const at = typeof fields.at === 'number' && Number.isFinite(fields.at) ? fields.at : 0
  const location = locationOf({ view, currentChannel: textOf(fields.channel) ?? null, currentPlugin: textOf(fields.plugin) ?? null }, at)
  if (location?.channel && !canOpen(location.channel, channels)) return null
  if (location?.plugin && !isPluginAvailable(location.plugin)) return null
  return location
}
