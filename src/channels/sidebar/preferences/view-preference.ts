import { type ChannelNews, needsAttention } from '~/channels/sidebar/news'
import { entryOf } from '~/foundation/store/entry-of'
import type { ChannelRecord } from '~/platform/bridge/records'

/** How one zone orders and narrows its channels. What is absent is the usual: the user's own order, and all channels. */
export interface SectionViewPref {
  sort?: 'alpha' | 'recent'
  show?: 'unread'
}

/** By zone: "P" for the pinned zone, "U" for the uncategorised one, a section's id, or "T:" and a smart tag. */
export type SectionViewPrefs = Readonly<Record<string, SectionViewPref>>

export const pinnedZoneKey = 'P'
export const uncategorizedZoneKey = 'U'
export const smartTagZoneKey = (tag: string): string => `T:${tag}`

/** `change` may hold undefined, which brings back the usual. An entry without a choice is left out. */
export function withViewPref(prefs: SectionViewPrefs, zone: string, change: SectionViewPref): SectionViewPrefs {
  const { [zone]: before, ...others } = prefs
  const entry = Object.fromEntries(Object.entries({ ...before, ...change }).filter(([, choice]) => choice !== undefined))
  return Object.keys(entry).length ? { ...others, [zone]: entry } : others
}

/** `channels` are in the user's own order. */
export function inView(
  channels: readonly ChannelRecord[],
  { sort, show }: SectionViewPref = {},
  news: ChannelNews,
): readonly ChannelRecord[] {
  const shown = show === 'unread' ? channels.filter((channel) => needsAttention(channel, news) || channel.slug === news.openSlug) : channels
  if (!sort) return shown
  const activityOf = ({ slug }: ChannelRecord) => (sort === 'recent' ? (entryOf(news.activity, slug) ?? 0) : 0)
  return shown.toSorted((one, other) => activityOf(other) - activityOf(one) || one.name.localeCompare(other.name, 'ko'))
}

/** What a zone lists: of a folded one only the channels that need attention, and all that a search has found. */
export function shownChannels(
  channels: readonly ChannelRecord[],
  pref: SectionViewPref | undefined,
  { isFolded, isSearching }: { isFolded: boolean; isSearching: boolean },
  news: ChannelNews,
): readonly ChannelRecord[] {
  if (isSearching) return inView(channels, { ...pref, show: undefined }, news)
  const listed = inView(channels, pref, news)
  return isFolded ? listed.filter((channel) => needsAttention(channel, news)) : listed
}
