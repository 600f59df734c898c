import { type ChannelNews, isMuted, mentionsOf, needsAttention } from '~/channels/sidebar/news'
import type { ChannelRecord } from '~/platform/bridge/records'

export interface SidebarFilter {
  text: string
  /** In the order they were chosen. */
  tags: readonly string[]
  unreadOnly: boolean
}

export const isListable = (channel: ChannelRecord): boolean => channel.subscription?.subscribed === true && !channel.archived

/** Tells whether one of some texts holds what was typed; when nothing was typed, all do. */
export function textSearch(typed: string): (texts: readonly (string | undefined)[]) => boolean {
  const searched = typed.trim().toLowerCase()
  return (texts) => !searched || texts.some((text) => text?.toLowerCase().includes(searched))
}

/** The user's channels as the filter bar and the hiding of muted channels narrow them. */
export function listedChannels(
  channels: readonly ChannelRecord[],
  { text, tags, unreadOnly }: SidebarFilter,
  hideMuted: boolean,
  news: ChannelNews,
): ChannelRecord[] {
  const isFound = textSearch(text)
  return channels.filter((channel) => {
    if (!isListable(channel)) return false
    if (!isFound([channel.name, channel.slug, channel.description, ...(channel.tags ?? [])])) return false
    if (tags.length && !tags.some((tag) => channel.tags?.includes(tag))) return false
    // The channel being read stays, though reading takes away its news.
    if (channel.slug === news.openSlug) return true
    if (unreadOnly && !needsAttention(channel, news)) return false
    return !hideMuted || !isMuted(channel) || mentionsOf(channel, news) > 0
  })
}
