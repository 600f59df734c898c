import { byName } from '~/channels/browse/channel-lists'
import { entryOf } from '~/foundation/store/entry-of'
import type { Counts } from '~/foundation/store/state'
import type { ChannelRecord } from '~/platform/bridge/records'

export interface SwitcherEntry {
  channel: ChannelRecord
  /** Stands above the entry: it begins a group. */
  heading?: string
}

/** What the order of the channels depends on, besides the channels themselves. */
export interface SwitcherNews {
  /** Slugs, the channel viewed last first. */
  recent: readonly string[]
  unreadByChannel: Counts
  mentionByChannel: Counts
}

const maxRecent = 8
const maxWithNews = 8
const maxByName = 15
const maxMatches = 100

/** The channels to offer, best first. */
export function switcherEntries(channels: ChannelRecord[], query: string, news: SwitcherNews): SwitcherEntry[] {
  const candidates = channels.filter((channel) => channel.subscription?.subscribed && !channel.archived)
  const sought = query.trim().toLowerCase()
  return sought ? matchingEntries(candidates, sought, news) : usualEntries(candidates, news)
}

function matchingEntries(candidates: ChannelRecord[], query: string, { recent, unreadByChannel }: SwitcherNews): SwitcherEntry[] {
  const recentPositions = new Map(recent.map((slug, position) => [slug, position]))
  return candidates
    .map((channel) => ({ channel, score: scoreChannelMatch(channel, query, recentPositions, unreadByChannel) }))
    .filter(({ score }) => score >= 0)
    .sort((a, b) => b.score - a.score || byName(a.channel, b.channel))
    .slice(0, maxMatches)
    .map(({ channel }) => ({ channel }))
}

/** Before anything is typed: where the user has been, then where something is new. */
function usualEntries(candidates: ChannelRecord[], { recent, unreadByChannel, mentionByChannel }: SwitcherNews): SwitcherEntry[] {
  const mentions = ({ slug }: ChannelRecord) => entryOf(mentionByChannel, slug) ?? 0
  const unread = ({ slug }: ChannelRecord) => entryOf(unreadByChannel, slug) ?? 0
  const bySlug = new Map(candidates.map((channel) => [channel.slug, channel]))
  const visited = recent.flatMap((slug) => bySlug.get(slug) ?? []).slice(0, maxRecent)
  const withNews = candidates
    .filter((channel) => !visited.includes(channel))
    .filter((channel) => mentions(channel) > 0 || shownUnread(channel, unreadByChannel) > 0)
    .sort((a, b) => mentions(b) - mentions(a) || unread(b) - unread(a))
    .slice(0, maxWithNews)
  const entries = [...group('최근', visited), ...group('미읽음', withNews)]
  return entries.length ? entries : group(undefined, candidates.toSorted(byName).slice(0, maxByName))
}

const group = (heading: string | undefined, channels: ChannelRecord[]): SwitcherEntry[] =>
  channels.map((channel, place) => (place === 0 ? { channel, heading } : { channel }))

/** A muted channel keeps its unread messages to itself; its mentions still count. */
export function shownUnread({ slug, subscription }: ChannelRecord, unreadByChannel: Counts): number {
  return subscription?.muted ? 0 : (entryOf(unreadByChannel, slug) ?? 0)
}

/**
 * How well a channel answers the query, which is trimmed and in lower case: where the text stands counts most, then how
 * lately the channel was viewed and whether something is unread in it. Below 0 it doesn't match.
 */
export function scoreChannelMatch(
  channel: ChannelRecord,
  query: string,
  recentPositions: ReadonlyMap<string, number>,
  unreadByChannel: Counts,
): number {
  const score = matchScore(channel, query)
  if (score < 0) return score
  const position = recentPositions.get(channel.slug)
  const recency = position === undefined ? 0 : Math.max(0, 60 - 5 * position)
  return score + recency + (shownUnread(channel, unreadByChannel) > 0 ? 30 : 0)
}

function matchScore({ name, slug, tags = [], description }: ChannelRecord, query: string): number {
  const placeInName = name.toLowerCase().indexOf(query)
  if (placeInName >= 0) return placeInName === 0 ? 400 : 300
  const placeInSlug = slug.toLowerCase().indexOf(query)
  if (placeInSlug >= 0) return placeInSlug === 0 ? 250 : 200
  if (tags.some((tag) => tag.toLowerCase().includes(query))) return 150
  return description?.toLowerCase().includes(query) ? 80 : -1
}
