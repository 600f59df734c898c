/*
 * Builds channel records and sidebar news from defaults, so that a test names only what matters to
 * it, and turns a channel list into one string to compare its order.
 */
import type { ChannelNews } from '~/channels/sidebar/news'
import type { ChannelRecord, ChannelSubscription } from '~/platform/bridge/records'

export function channel(slug: string, subscription: Partial<ChannelSubscription> = {}, more: Partial<ChannelRecord> = {}): ChannelRecord {
  // A `subscription` given in `more` replaces the whole one built here, `subscribed` included.
  return { slug, name: slug, visibility: 'public', subscription: { subscribed: true, ...subscription }, ...more }
}

export const news = (change: Partial<ChannelNews> = {}): ChannelNews => ({
  unread: {},
  mentions: {},
  activity: {},
  openSlug: null,
  ...change,
})

export const slugs = (channels: readonly ChannelRecord[]): string => channels.map(({ slug }) => slug).join(' ')
