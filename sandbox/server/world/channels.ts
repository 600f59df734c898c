/*
 * Changes who belongs to a channel, keeps its history of changes and tells the devices concerned.
 * Each change of members goes the same way: the member map is altered first, then the change is
 * noted where one is due, then a frame is pushed. Joining by oneself pushes a frame but leaves no
 * entry in the history, whereas being added or removed by somebody does both.
 */
import type { Channel, Membership, Person } from '../../people/types'
import { Refusal } from '../refusal'
import { canSeeChannel } from './access'
import type { ChannelChange } from './channel-changes'
import type { World } from './world'

export function refuseOthersThanCreator(channel: Channel, person: Person): void {
  if (channel.createdBy !== person.tag) throw new Refusal(403, '채널 개설자만 할 수 있습니다.')
}

export function noteChange(world: World, channel: Channel, change: Omit<ChannelChange, 'at'>): void {
  // The list is replaced, not extended in place, so an array that somebody read earlier stays as
  // it was.
  const changes = world.channelChanges.get(channel.slug) ?? []
  world.channelChanges.set(channel.slug, [...changes, { ...change, at: world.stamp() }])
}

/** Tells everybody who can see the channel that it looks different now. */
export function announceChannel(world: World, channel: Channel, type: 'channel.created' | 'channel.updated'): void {
  const viewers = [...world.people.values()].filter((person) => canSeeChannel(channel, person))
  world.push(
    viewers.map((person) => person.tag),
    { type, slug: channel.slug },
  )
}

/** New members have nothing unread: what was said before they came is no news for them. */
export function freshMembership(world: World, tag: string, joinedAt: number): Membership {
  // A new channel goes last in the person's own order: places 0 and 3 elsewhere give 4. Without
  // any membership only the -1 remains, which gives 0.
  const orders = [...world.channels.values()].flatMap((channel) => channel.members.get(tag)?.sortOrder ?? [])
  return { joinedAt, lastReadAt: joinedAt, sortOrder: Math.max(-1, ...orders) + 1 }
}

export function joinChannel(world: World, channel: Channel, tag: string): void {
  if (channel.members.has(tag)) return
  // Set before the push, so that the newcomer is among those told. Somebody who is already a
  // member never gets here and keeps their read position and settings.
  channel.members.set(tag, freshMembership(world, tag, world.stamp()))
  world.push(channel.members.keys(), { type: 'subscription.created', channel_slug: channel.slug, user_tag: tag })
}

/** Whoever may open a project or proposal may also write there, and joins its conversation with that. */
export function joinProject(world: World, slug: string | undefined, person: Person): void {
  const channel = slug ? world.channels.get(slug) : undefined
  // Does nothing, rather than refuse, for a channel without a `kind`, an archived one or one the
  // person cannot see.
  if (channel?.kind && !channel.archivedAt && canSeeChannel(channel, person)) joinChannel(world, channel, person.tag)
}

export function addMember(world: World, channel: Channel, tag: string, by: Person): void {
  if (channel.members.has(tag)) return
  channel.members.set(tag, freshMembership(world, tag, world.stamp()))
  noteChange(world, channel, { action: 'member_added', by: by.tag, target: tag })
  world.push(channel.members.keys(), { type: 'subscription.created', channel_slug: channel.slug, user_tag: tag })
}

export function removeMember(world: World, channel: Channel, tag: string, by: Person): void {
  // Copied before the deletion, because the person removed must hear of it too.
  const before = [...channel.members.keys()]
  if (!channel.members.delete(tag)) throw new Refusal(404, '채널 멤버가 아닙니다.')
  noteChange(world, channel, { action: 'member_removed', by: by.tag, target: tag })
  world.push(before, { type: 'subscription.deleted', channel_slug: channel.slug, user_tag: tag })
}
