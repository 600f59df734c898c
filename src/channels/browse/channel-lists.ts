/*
 * Pure functions that pick, search and sort channels for the browser and the archive. Callers
 * first narrow the store's list with liveChannels or archivedChannels and hand the result to the
 * matching find function, which does not check again whether a channel is archived.
 */
import type { ChannelRecord } from '~/platform/bridge/records'

export type BrowseFilter = 'all' | 'subscribed' | 'unsubscribed'

/**
 * A missing subscription, null or undefined, counts as not subscribed.
 */
export const isSubscribed = (channel: ChannelRecord): boolean => channel.subscription?.subscribed === true

export const byName = (a: ChannelRecord, b: ChannelRecord) => a.name.localeCompare(b.name)

/**
 * An empty or blank query matches everything, since every string includes the empty one. Missing
 * texts are treated as empty.
 */
const contains = (texts: readonly (string | undefined)[], query: string) => {
  const sought = query.trim().toLowerCase()
  return texts.some((text) => (text ?? '').toLowerCase().includes(sought))
}

/** Projects have a page of their own. */
export const liveChannels = (channels: ChannelRecord[]): ChannelRecord[] =>
  channels.filter((channel) => !channel.archived && channel.kind !== 'project')

/**
 * The last two are exact opposites, so their counts add up to that of 'all'.
 */
const passes: Record<BrowseFilter, (channel: ChannelRecord) => boolean> = {
  all: () => true,
  subscribed: isSubscribed,
  unsubscribed: (channel) => !isSubscribed(channel),
}

export const countChannels = (live: ChannelRecord[], filter: BrowseFilter): number => live.filter(passes[filter]).length

/**
 * `filter` returns a new array, so `sort`, which works in place, never reorders the store's own
 * list.
 */
export function findLive(live: ChannelRecord[], filter: BrowseFilter, query: string): ChannelRecord[] {
  return live
    .filter(passes[filter])
    .filter(({ name, slug, description }) => contains([name, slug, description], query))
    .sort(byName)
}

/** Archived projects and proposals stay with the others of their kind. */
export const archivedChannels = (channels: ChannelRecord[]): ChannelRecord[] =>
  channels.filter(({ archived, kind }) => archived && kind !== 'project' && kind !== 'proposal')

/** Those archived last come first. */
export function findArchived(archived: ChannelRecord[], query: string): ChannelRecord[] {
  // A missing or unreadable time parses to NaN, which becomes 0 and so sorts behind later dates.
  // Left as NaN, it would make the difference in the comparison useless. Equal times give 0, and
  // the name decides.
  const archivedAt = (channel: ChannelRecord) => Date.parse(channel.archived_at ?? '') || 0
  return archived
    .filter(({ name, slug, description, tags = [] }) => contains([name, slug, description, ...tags], query))
    .sort((a, b) => archivedAt(b) - archivedAt(a) || byName(a, b))
}
