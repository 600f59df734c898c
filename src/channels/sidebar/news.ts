import { useAppStore } from '~/foundation/store/app-store'
import { entryOf } from '~/foundation/store/entry-of'
import type { Counts } from '~/foundation/store/state'
import type { ChannelRecord } from '~/platform/bridge/records'

/** What is going on in the channels at the moment. */
export interface ChannelNews {
  unread: Counts
  mentions: Counts
  /** Time of the last activity in epoch milliseconds. */
  activity: Counts
  /** The channel on screen. */
  openSlug: string | null
}

export function useChannelNews(): ChannelNews {
  const unread = useAppStore((state) => state.unreadByChannel)
  const mentions = useAppStore((state) => state.mentionByChannel)
  const activity = useAppStore((state) => state.activityByChannel)
  const openSlug = useAppStore((state) => (state.view === 'channel' ? state.currentChannel : null))
  return { unread, mentions, activity, openSlug }
}

export const isMuted = (channel: ChannelRecord): boolean => channel.subscription?.muted === true

/** A muted channel has nothing unread. */
const unreadOf = (channel: ChannelRecord, { unread }: ChannelNews): number => (isMuted(channel) ? 0 : (entryOf(unread, channel.slug) ?? 0))

/** Mentions count in muted channels too. */
export const mentionsOf = (channel: ChannelRecord, { mentions }: ChannelNews): number => entryOf(mentions, channel.slug) ?? 0

export const needsAttention = (channel: ChannelRecord, news: ChannelNews): boolean =>
  unreadOf(channel, news) > 0 || mentionsOf(channel, news) > 0

/** One number for the whole list. Archived channels stand in none. */
export function useNewsTotal(): number {
  return useAppStore(({ channels, unreadByChannel: unread, mentionByChannel: mentions }) =>
    channels.reduce((sum, channel) => {
      const counts = isMuted(channel) ? mentions : unread
      return sum + (channel.archived ? 0 : (entryOf(counts, channel.slug) ?? 0))
    }, 0),
  )
}

/** What the header of a folded zone tells about its channels. */
export function sumOfNews(channels: readonly ChannelRecord[], news: ChannelNews): { unread: number; mentions: number } {
  return {
    unread: channels.reduce((sum, channel) => sum + unreadOf(channel, news), 0),
    mentions: channels.reduce((sum, channel) => sum + mentionsOf(channel, news), 0),
  }
}
