import type { ChannelRecord } from '~/platform/bridge/records'

export type PickableChannel = Pick<ChannelRecord, 'slug' | 'name' | 'kind' | 'archived'>

/** Those the user is in, by name. */
export const ownChannels = (channels: readonly ChannelRecord[]): ChannelRecord[] =>
  channels
    .filter(({ archived, subscription }) => !archived && subscription?.subscribed)
    .sort((one, other) => one.name.localeCompare(other.name, 'ko'))

/** The channels to choose from, those of projects after the others. */
export function offeredChannels<Channel extends PickableChannel>(channels: readonly Channel[], query: string) {
  const sought = query.trim().toLowerCase()
  const found = channels.filter(
    ({ name, slug, archived }) => !archived && (name.toLowerCase().includes(sought) || slug.toLowerCase().includes(sought)),
  )
  return {
    general: found.filter((channel) => channel.kind !== 'project'),
    project: found.filter((channel) => channel.kind === 'project'),
  }
}

const compact = (text: string) => text.replace(/\s/g, '').toLowerCase()

/** The name under which a channel may be created; nothing while it is too short, or a channel has it already. */
export function newChannelName(channels: readonly PickableChannel[], query: string): string | undefined {
  const name = query.trim()
  const sought = compact(query)
  const isTaken = channels.some((channel) => !channel.archived && (compact(channel.name) === sought || channel.slug === sought))
  return name.length >= 2 && !isTaken ? name : undefined
}

interface SendableOptions {
  subscribed: ReadonlySet<string>
  /** The newest first. */
  recent: readonly string[]
  query: string
}

/** The channels that something can be sent to: subscribed ones first, then those sent to last, then by name. */
export function sendableChannels(channels: readonly ChannelRecord[], { subscribed, recent, query }: SendableOptions): ChannelRecord[] {
  const sought = query.trim().toLowerCase()
  const place = (list: readonly string[], slug: string) => (list.includes(slug) ? list.indexOf(slug) : list.length)
  return channels
    .filter(({ slug, visibility }) => visibility !== 'private' || subscribed.has(slug))
    .filter(({ slug, name }) => slug.toLowerCase().includes(sought) || name.toLowerCase().includes(sought))
    .sort(
      (a, b) =>
        Number(subscribed.has(b.slug)) - Number(subscribed.has(a.slug)) ||
        place(recent, a.slug) - place(recent, b.slug) ||
        a.name.localeCompare(b.name, 'ko'),
    )
}
