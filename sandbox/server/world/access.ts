import type { Channel, Membership, Message, Person } from '../../people/types'
import { Refusal } from '../refusal'
import type { World } from './world'

/** Guests see only the channels they were added to; colleagues see public ones too. */
export function canSeeChannel(channel: Channel, person: Person): boolean {
  return channel.members.has(person.tag) || (channel.visibility === 'public' && person.kind === 'internal')
}

/** Guests see only those with whom they share a channel. */
export function canSeePerson(world: World, person: Person, viewer: Person): boolean {
  if (viewer.kind === 'internal' || person.tag === viewer.tag) return true
  return [...world.channels.values()].some(({ members }) => members.has(viewer.tag) && members.has(person.tag))
}

export function visibleChannel(world: World, slug: string, person: Person): Channel {
  const channel = world.channels.get(slug)
  if (!channel || !canSeeChannel(channel, person)) throw new Refusal(404, '채널을 찾을 수 없습니다.')
  return channel
}

/** The person's own place in a channel, for what only members may do. */
export function membershipOf(channel: Channel, person: Person): Membership {
  const membership = channel.members.get(person.tag)
  if (!membership) throw new Refusal(403, '채널 멤버만 할 수 있습니다.')
  return membership
}

export function refuseArchived(channel: Channel): void {
  if (channel.archivedAt) throw new Refusal(409, '보관된 채널입니다. 읽기만 할 수 있습니다.')
}

const priorities = ['low', 'normal', 'high']

export function sentBy(message: Message, tag: string): boolean {
  return message.from.type === 'user' && message.from.id === tag
}

/** What a member gets of a channel: not what came before them where the past is closed, nor what is below the priority they asked for. */
export function reachesMember(channel: Channel, message: Message, tag: string, membership: Membership): boolean {
  if (sentBy(message, tag)) return true
  if (channel.visibility === 'private' && channel.historyVisibility === 'since_join' && message.createdAt < membership.joinedAt)
    return false
  return !membership.minPriority || priorities.indexOf(message.priority) >= priorities.indexOf(membership.minPriority)
}

export function canSeeMessage(world: World, message: Message, person: Person): boolean {
  const channel = message.channel ? world.channels.get(message.channel) : undefined
  if (!channel || channel.members.has(person.tag)) return isAddressedTo(world, message, person.tag)
  return canSeeChannel(channel, person)
}

export function visibleMessage(world: World, id: string, person: Person): Message {
  const message = world.messages.get(id)
  if (!message || !canSeeMessage(world, message, person)) throw new Refusal(404, '메시지를 찾을 수 없습니다.')
  return message
}

/** Whether a message is meant for somebody, not just open to them. */
export function isAddressedTo(world: World, message: Message, tag: string): boolean {
  if (!message.channel) return sentBy(message, tag) || message.to.includes(tag)
  const channel = world.channels.get(message.channel)
  const membership = channel?.members.get(tag)
  return channel !== undefined && membership !== undefined && reachesMember(channel, message, tag, membership)
}

/** Everybody whose devices are told about a message and its changes. */
export function audienceOf(world: World, message: Message): string[] {
  const people = message.channel ? (world.channels.get(message.channel)?.members.keys() ?? []) : [message.from.id, ...message.to]
  return [...new Set(people)].filter((tag) => isAddressedTo(world, message, tag))
}

/** Writing, reacting and pinning belong to those who are in the conversation, while it is open. */
export function refuseOutsiders(world: World, message: Message, person: Person): void {
  const channel = message.channel ? world.channels.get(message.channel) : undefined
  if (!channel) return
  refuseArchived(channel)
  membershipOf(channel, person)
}

/** Where a message of this person goes, when they may write there. */
export function placeFor(world: World, slug: string | undefined, recipients: string[], person: Person) {
  if (slug) {
    const channel = visibleChannel(world, slug, person)
    refuseArchived(channel)
    membershipOf(channel, person)
    return { channel: slug }
  }
  const to = [...new Set(recipients)]
  if (to.length === 0 || to.some((tag) => !world.people.has(tag))) throw new Refusal(404, '받는 사람을 찾을 수 없습니다.')
  if (to.some((tag) => world.people.get(tag)?.departed)) throw new Refusal(409, '퇴사한 사용자에게는 메시지를 보낼 수 없습니다.')
  return { channel: null, to }
}
