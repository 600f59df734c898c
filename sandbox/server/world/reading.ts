/*
 * Decides what a person has read and moves that state forward. A channel keeps one time per
 * member, a thread one time per person, and single messages a set of readers; `hasRead` brings the
 * three together, and the counts and both ways of marking rest on it. Marking changes the state
 * first, then pushes frames and reports changed counts. The lists of messages are taken to run
 * oldest first.
 */
import type { Channel, Message, Person } from '../../people/types'
import type { Device } from '../devices'
import { reachesMember, sentBy } from './access'
import { isoTime } from './iso-time'
import type { World } from './world'

/** Whoever only looks into a channel has nothing unread there. */
export function hasRead(world: World, message: Message, tag: string): boolean {
  if (sentBy(message, tag) || message.readBy.has(tag)) return true
  // For a reply the thread's time decides, not the channel's. Somebody without an entry in the
  // thread gets infinity, so the reply counts as read.
  if (message.replyTo) return (world.threads.get(message.replyTo)?.get(tag)?.lastReadAt ?? Number.POSITIVE_INFINITY) >= message.createdAt
  // A direct message is read only through `readBy`, which was checked above.
  if (!message.channel) return false
  const membership = world.channels.get(message.channel)?.members.get(tag)
  return !membership || membership.lastReadAt >= message.createdAt
}

export function mentions(message: Pick<Message, 'body'>, tag: string): boolean {
  const at = `@${tag}`
  for (let start = message.body.indexOf(at); start >= 0; start = message.body.indexOf(at, start + 1)) {
    if (!/\w/.test(message.body[start + at.length] ?? '')) return true
  }
  return false
}

interface ChannelCounts {
  messages: number
  unread: number
  mentions: number
  lastActivityAt: number | null
}

/** The counts of a channel that the person can see. */
export function channelCounts(world: World, channel: Channel, person: Person): ChannelCounts {
  const membership = channel.members.get(person.tag)
  const counts: ChannelCounts = { messages: 0, unread: 0, mentions: 0, lastActivityAt: null }
  for (const message of world.channelMessages.get(channel.slug) ?? []) {
    if (membership && !reachesMember(channel, message, person.tag, membership)) continue
    // Set before the check for deletion, so a deleted message still counts as activity though not
    // as a message. The last one in the list wins.
    counts.lastActivityAt = message.createdAt
    if (message.deletedAt) continue
    counts.messages += 1
    // Whatever the channel's time covers is read here, even a reply that its thread still holds
    // unread.
    if (!membership || message.createdAt <= membership.lastReadAt || hasRead(world, message, person.tag)) continue
    counts.unread += 1
    if (mentions(message, person.tag)) counts.mentions += 1
  }
  return counts
}

/** Moves a person's place in a channel forward and tells the others how far they are. */
export function readChannel(world: World, channel: Channel, device: Device, upTo: number): void {
  const reader = device.owner
  const membership = channel.members.get(reader)
  // The place never moves back; an equal or earlier time changes and pushes nothing.
  if (!membership || upTo <= membership.lastReadAt) return
  // Must be gathered before `lastReadAt` moves, since `hasRead` compares with it and would then
  // find these messages read.
  const newlyRead = (world.channelMessages.get(channel.slug) ?? []).filter(
    (message) => message.createdAt <= upTo && !hasRead(world, message, reader),
  )
  membership.lastReadAt = upTo
  world.push(channel.members.keys(), {
    type: 'channel.read',
    channel_slug: channel.slug,
    user_tag: reader,
    last_read_at: isoTime(upTo),
  })
  // The members have heard of the new place by now; the reader's message ids and counts follow
  // only if something was unread.
  if (newlyRead.length === 0) return
  const notification_ids = newlyRead.map((message) => message.id)
  world.push([reader], { type: 'message.read', channel: channel.slug, notification_ids }, device.id)
  world.countsChanged([reader])
}

/** Marks single messages read; the senders of direct ones learn of it. */
export function readMessages(world: World, messages: Message[], device: Device): void {
  const reader = device.owner
  const unread = messages.filter((message) => !hasRead(world, message, reader))
  if (unread.length === 0) return
  for (const message of unread) {
    message.readBy.add(reader)
    world.messageRead(device, message.channel, message.id)
  }
  const senders = new Set(unread.filter((message) => !message.channel && message.from.type === 'user').map((message) => message.from.id))
  for (const sender of senders) {
    // Asked after `readBy` was filled, so the messages just read are included.
    const readUpTo = directReadUpTo(world, sender, reader)
    if (readUpTo) world.push([sender], { type: 'dm.read', user_tag: reader, last_read_at: isoTime(readUpTo) })
  }
  world.countsChanged([reader])
}

/** The time of the newest direct message of `sender` that `reader` has read. */
export function directReadUpTo(world: World, sender: string, reader: string): number | undefined {
  // Older messages may still be unread: with those of times 10 and 30 read and 20 not, the answer
  // is 30.
  return world.directMessages.findLast((message) => sentBy(message, sender) && message.to.includes(reader) && message.readBy.has(reader))
    ?.createdAt
}
