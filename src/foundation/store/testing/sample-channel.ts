import type { ChannelRecord, ChannelSubscription } from '~/platform/bridge/records'

/** A public channel the user has subscribed; its name is its slug unless given. */
export function sampleChannel(slug: string, fields: Partial<ChannelRecord> = {}, own: Partial<ChannelSubscription> = {}): ChannelRecord {
  return { slug, name: slug, visibility: 'public', subscription: { subscribed: true, ...own }, ...fields }
}
