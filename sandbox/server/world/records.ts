/*
 * Turns the world's messages, channels and people into the records and frames that clients
 * receive. Most are made for one viewer, because read state, muting and counts differ from person
 * to person. Names are looked up anew each time, so a newly chosen name also shows on old
 * messages. Times go out as ISO text and missing ones as null, except `received_at`, which stays
 * in milliseconds.
 */
import type { ChannelRecord, MessageRecord, UserProfile } from '~/platform/bridge/records'
import type { Channel, Message, Person } from '../../people/types'
import { sentBy } from './access'
import { isoTime } from './iso-time'
import { channelCounts, hasRead } from './reading'
import type { World } from './world'

/**
 * The chosen name comes first, then the person's own; an unknown tag stands for itself, so there
 * is always something to show.
 */
export function nameOf(world: World, tag: string): string {
  return world.chosenNames.get(tag) ?? world.people.get(tag)?.name ?? tag
}

function senderOf(world: World, message: Message) {
  // Only users have their name looked up; any other sender goes out as the message holds it.
  return message.from.type === 'user' ? { ...message.from, display_name: nameOf(world, message.from.id) } : message.from
}

/** The replies that still stand, and the last of them. */
export function replyMeta(world: World, parent: Message) {
  // Deleted replies neither count nor can be the last: of three with the newest deleted, the count
  // is 2 and the second is named.
  const standing = (world.replies.get(parent.id) ?? []).filter((reply) => !reply.deletedAt)
  const last = standing.at(-1)
  if (!last) return { reply_count: 0, last_reply_at: null, last_reply_by: null }
  const sender = senderOf(world, last)
  const at = isoTime(last.createdAt)
  return { reply_count: standing.length, last_reply_at: at, last_reply_by: { id: sender.id, display_name: sender.display_name, at } }
}

export function reactionsOf(message: Message) {
  // `user_tags` is the message's own array, not a copy, so whoever gets it must not change it.
  return message.reactions.map(({ emoji, userTags }) => ({ emoji, count: userTags.length, user_tags: userTags }))
}

/** A message as the client's lists hold it, seen by one person. */
export function messageRecord(world: World, message: Message, viewer: Person): MessageRecord {
  // A deleted message keeps its place, sender, times and reactions, but title, body, cards and
  // attachments are emptied. The test is for undefined, so any time set counts as deleted.
  const gone = message.deletedAt !== undefined
  return {
    id: message.id,
    channel_slug: message.channel,
    ...(message.channel ? {} : { target_users: message.to }),
    sender: senderOf(world, message),
    title: gone ? null : message.title,
    body: gone ? '' : message.body,
    priority: message.priority,
    msg_type: message.msgType,
    payload: gone || Object.keys(message.cards).length === 0 ? null : message.cards,
    attachments: gone ? [] : message.attachments,
    received_at: message.createdAt,
    read: hasRead(world, message, viewer.tag),
    muted: isMuted(world, message, viewer.tag),
    reply_to_id: message.replyTo,
    ...replyMeta(world, message),
    edited_at: isoTime(message.editedAt),
    deleted_at: isoTime(message.deletedAt),
    pinned_at: isoTime(message.pinnedAt),
    pinned_by: message.pinnedBy ?? null,
    reactions: reactionsOf(message),
  }
}

export function isMuted(world: World, message: Message, tag: string): boolean {
  // Muting adds up: a muted thread is enough, and a thread that is not muted still falls under the
  // channel's own muting. Direct messages outside a muted thread end at `false`, as do people who
  // are not members.
  if (message.replyTo && world.threads.get(message.replyTo)?.get(tag)?.muted) return true
  return (message.channel && world.channels.get(message.channel)?.members.get(tag)?.muted) || false
}

/** A reply as the thread list has it: like a message, but with the time as text. */
export function replyRecord(world: World, reply: Message, viewer: Person) {
  // Takes `received_at` out of the record, so the time appears only once, under its other name.
  const { received_at, ...record } = messageRecord(world, reply, viewer)
  return { ...record, created_at: isoTime(received_at) }
}

/** A message as it is pushed to one person's devices. */
export function notificationFrame(world: World, message: Message, recipient: string) {
  const sender = senderOf(world, message)
  // In `data` the cards are spread first, so a card called `attachments` or `target_users` gives
  // way to the message's own field. Channel messages get no `target_users`.
  return {
    type: 'notification',
    notification: {
      notification_id: message.id,
      channel_slug: message.channel,
      sender,
      title: message.title,
      message: message.body,
      priority: message.priority,
      msg_type: message.msgType,
      muted: isMuted(world, message, recipient),
      reply_to_id: message.replyTo,
      created_at: isoTime(message.createdAt),
      data: { ...message.cards, attachments: message.attachments, ...(message.channel ? {} : { target_users: message.to }) },
    },
  }
}

/** Under which key a person's client keeps the conversation of a message: the channel, or the other side of a direct one. */
export function conversationKey(message: Message, viewer: string): string {
  if (message.channel) return message.channel
  // For a message from `a` to `b`, `a` gets "dm:b" and `b` gets "dm:a". With several recipients
  // the sender's key takes the first who is not the sender; a note to oneself finds no peer and
  // falls back to the viewer's own tag.
  const peer = sentBy(message, viewer) ? message.to.find((tag) => tag !== viewer) : message.from.id
  return `dm:${peer ?? viewer}`
}

export function channelRecord(world: World, channel: Channel, viewer: Person): ChannelRecord {
  // Somebody who is not a member gets the number of messages and the last activity, but zero
  // unread and zero mentions.
  const counts = channelCounts(world, channel, viewer)
  // Without a membership `subscription` says only that there is none. With one, a missing
  // `minPriority` goes out as "low", the lowest step, which lets everything through just as no
  // limit does.
  const membership = channel.members.get(viewer.tag)
  return {
    _id: channelId(channel),
    slug: channel.slug,
    name: channel.name,
    description: channel.description,
    kind: channel.kind ?? 'channel',
    visibility: channel.visibility,
    history_visibility: channel.historyVisibility,
    tags: channel.tags,
    archived: channel.archivedAt !== undefined,
    archived_at: isoTime(channel.archivedAt),
    archived_by: channel.archivedBy ?? null,
    created_by: channel.createdBy,
    default_subscribe: channel.defaultSubscribe,
    default_priority: channel.defaultPriority,
    unread_count: counts.unread,
    message_count: counts.messages,
    mention_count: counts.mentions,
    last_activity_at: isoTime(counts.lastActivityAt),
    subscription: membership
      ? {
          subscribed: true,
          pinned: membership.pinnedAt !== undefined,
          pinned_at: isoTime(membership.pinnedAt),
          muted: membership.muted ?? false,
          min_priority: membership.minPriority ?? 'low',
          sort_order: membership.sortOrder,
          section_id: membership.sectionId ?? null,
        }
      : { subscribed: false },
  }
}

/** A record id as databases give them, always the same for one channel. */
function channelId(channel: Channel): string {
  // The hex digits of the time and the slug are encoded as hex once more, then brought to 24
  // characters. Time 255 with slug "ab" gives "ffab", then "66666162" and sixteen zeros.
  // Present-day times have 11 digits and fill 22 characters, so one byte of the slug remains;
  // changing `createdAt` changes the id.
  return Buffer.from(`${channel.createdAt.toString(16)}${channel.slug}`)
    .toString('hex')
    .padEnd(24, '0')
    .slice(0, 24)
}

/**
 * The same for every viewer. Only the name goes through `nameOf`; the rest comes from the person,
 * with null or false for what is not set.
 */
export function profileRecord(world: World, person: Person): UserProfile {
  return {
    user_tag: person.tag,
    display_name: nameOf(world, person.tag),
    email: person.email,
    avatar_url: person.avatarUrl ?? null,
    departed: person.departed ?? false,
    last_seen_at: isoTime(person.lastSeenAt),
  }
}
