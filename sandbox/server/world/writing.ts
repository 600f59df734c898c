/*
 * Creates and changes messages in the world and pushes a frame about each change to the people
 * concerned. Where a request can be refused, the checks come first, then the record is altered in
 * place, then the audience is told, so a refused request changes nothing. Replies also reach into
 * threads: posting one gives people places, and posting or deleting one pushes the parent's reply
 * figures and the followers' unread counts.
 */
import { randomUUID } from 'node:crypto'
import type { AttachmentRecord, MessageSender, Priority } from '~/platform/bridge/records'
import type { Message, Person } from '../../people/types'
import { Refusal } from '../refusal'
import { audienceOf, refuseOutsiders, sentBy } from './access'
import { isoTime } from './iso-time'
import { worldEvent } from './per-world'
import { mentions } from './reading'
import { conversationKey, notificationFrame, reactionsOf, replyMeta } from './records'
import { followThread, pushThreadUnread } from './threads'
import { keepMessage, type World } from './world'

interface NewMessage {
  from: MessageSender
  /** Null for a direct message, which then needs recipients. */
  channel: string | null
  to?: string[]
  body: string
  title?: string | null
  priority?: Priority
  msgType?: string
  cards?: Record<string, unknown>
  attachments?: AttachmentRecord[]
  replyTo?: string | null
}

/** After a new message has been brought to everybody. */
export const messagePosted = worldEvent<Message>()

/** Keeps a message and brings it to everybody it is for. Who may write is asked before. */
export function postMessage(world: World, draft: NewMessage): Message {
  // An unknown slug yields no channel here, and the priority then falls back from the draft's own
  // straight to 'normal'.
  const channel = draft.channel ? world.channels.get(draft.channel) : undefined
  const message: Message = {
    id: randomUUID(),
    channel: draft.channel,
    from: draft.from,
    to: draft.to ?? [],
    title: draft.title ?? null,
    body: draft.body,
    priority: draft.priority ?? channel?.defaultPriority ?? 'normal',
    msgType: draft.msgType ?? 'standard',
    cards: draft.cards ?? {},
    attachments: draft.attachments ?? [],
    createdAt: world.stamp(),
    replyTo: draft.replyTo ?? null,
    revisions: [],
    reactions: [],
    readBy: new Set(),
  }
  // Must come before the pushes: the unread counts sent for a reply are taken from the lists this
  // fills.
  keepMessage(world, message)
  const audience = audienceOf(world, message)
  for (const tag of audience) world.push([tag], notificationFrame(world, message, tag))
  const parent = message.replyTo ? world.messages.get(message.replyTo) : undefined
  // A reply whose parent is not in the world takes the other branch, as a message of its own does.
  if (parent) tellOfReply(world, parent, message, audience)
  else world.countsChanged(audience)
  messagePosted.emit(world, message)
  return message
}

/** The writers of a thread follow it, and so do those it calls by name. */
function tellOfReply(world: World, parent: Message, reply: Message, audience: string[]): void {
  // The place begins at the parent's own time, so earlier replies are not taken as read. With a
  // parent from 100 and somebody else's first reply at 180, its writer has one unread.
  if (parent.from.type === 'user') followThread(world, parent.id, parent.from.id, parent.createdAt)
  for (const tag of audience) {
    // One less than the reply's time, so that the very reply that calls them is unread: made at
    // 500, it meets a place read up to 499. Somebody who already has a place keeps it as it is,
    // even one marked as left.
    if (mentions(reply, tag)) followThread(world, parent.id, tag, reply.createdAt - 1)
  }
  if (reply.from.type === 'user') {
    const place = followThread(world, parent.id, reply.from.id, reply.createdAt)
    // The place may be an old one, so both fields are set again: writing brings a person back and
    // counts as having read everything up to their own reply.
    place.left = false
    place.lastReadAt = reply.createdAt
  }
  pushParentUpdate(world, parent, 1)
  // Comes last because it reaches only people who have a place, and those places were made or
  // moved just above.
  pushThreadUnread(world, parent)
}

/**
 * Sends the reply count as a difference, +1 or -1, but the last reply's time and writer as they
 * now stand, so the reply must be kept or marked as deleted before this is called. The frames go
 * out one by one because `conversationKey` depends on who receives them.
 */
function pushParentUpdate(world: World, parent: Message, delta: number): void {
  const { last_reply_at, last_reply_by } = replyMeta(world, parent)
  for (const tag of audienceOf(world, parent)) {
    world.push([tag], {
      type: 'message.update',
      notification_id: parent.id,
      channel_slug: conversationKey(parent, tag),
      reply_count_delta: delta,
      last_reply_at,
      last_reply_by,
    })
  }
}

function refuseOthersWords(message: Message, person: Person): void {
  if (!sentBy(message, person.tag)) throw new Refusal(403, '내가 보낸 메시지만 바꿀 수 있습니다.')
  if (message.deletedAt) throw new Refusal(409, '이미 삭제된 메시지입니다.')
}

export function editMessage(world: World, message: Message, person: Person, body: string) {
  refuseOthersWords(message, person)
  refuseOutsiders(world, message, person)
  if (message.msgType !== 'standard') throw new Refusal(409, '이 종류의 메시지는 수정할 수 없습니다.')
  // A blank text is accepted as long as the message carries attachments.
  if (!body.trim() && message.attachments.length === 0) throw new Refusal(400, '메시지 내용이 비어 있습니다.')
  // Returns before a time is stamped, so saving the same text adds no revision and pushes nothing.
  if (body === message.body) return { body, edited_at: isoTime(message.editedAt), unchanged: true }
  // One stamp serves both sides: the old text was replaced at the moment the new one was edited
  // in.
  const at = world.stamp()
  message.revisions.push({ body: message.body, replacedAt: at })
  message.body = body
  message.editedAt = at
  const change = { body, edited_at: isoTime(at) }
  const audience = audienceOf(world, message)
  world.push(audience, { type: 'message.edited', notification_id: message.id, ...change })
  world.countsChanged(audience)
  return change
}

export function deleteMessage(world: World, message: Message, person: Person): void {
  refuseOthersWords(message, person)
  refuseOutsiders(world, message, person)
  withdrawMessage(world, message)
}

/** Takes the words back and tells everybody. Who may do so is asked before. */
export function withdrawMessage(world: World, message: Message): void {
  // The message stays in its lists and keeps its body; readers of the record go by `deletedAt`, as
  // `unreadReplies` does. Calling this twice would send the parent's -1 twice, which
  // `deleteMessage` rules out by refusing a deleted message first.
  message.deletedAt = world.stamp()
  message.pinnedAt = undefined
  message.pinnedBy = undefined
  const deletedAt = isoTime(message.deletedAt)
  const audience = audienceOf(world, message)
  world.push(audience, {
    type: 'message.deleted',
    notification_id: message.id,
    deleted_at: deletedAt,
    channel_slug: message.channel,
  })
  // When the message is itself the parent of a thread, everyone with a place is told, including
  // those who have left.
  const followers = world.threads.get(message.id)
  if (followers) {
    world.push(followers.keys(), {
      type: 'thread.subscription',
      parent_id: message.id,
      parent_deleted: true,
      parent_deleted_at: deletedAt,
    })
  }
  const parent = message.replyTo ? world.messages.get(message.replyTo) : undefined
  if (parent) {
    pushParentUpdate(world, parent, -1)
    // An unread reply that is deleted no longer counts, so the followers' numbers may fall.
    pushThreadUnread(world, parent)
  }
  world.countsChanged(audience)
}

const mostPins = 5

export function pinnedMessages(world: World, isInConversation: (message: Message) => boolean): Message[] {
  return [...world.messages.values()]
    .filter((message) => message.pinnedAt !== undefined && isInConversation(message))
    .sort((one, other) => (other.pinnedAt ?? 0) - (one.pinnedAt ?? 0))
}

export function pinMessage(world: World, message: Message, person: Person): void {
  refuseOutsiders(world, message, person)
  if (message.deletedAt) throw new Refusal(409, '삭제된 메시지는 고정할 수 없습니다.')
  if (message.pinnedAt) return
  // The message is not pinned itself at this point, so five found here means that it would be the
  // sixth.
  const pinned = pinnedMessages(world, (other) => isInSameConversation(other, message))
  if (pinned.length >= mostPins) throw new Refusal(409, `최대 ${mostPins}개까지 고정할 수 있습니다.`)
  message.pinnedAt = world.stamp()
  message.pinnedBy = person.tag
  for (const tag of audienceOf(world, message)) {
    world.push([tag], {
      type: 'message.pinned',
      notification_id: message.id,
      channel_slug: conversationKey(message, tag),
      pinned_at: isoTime(message.pinnedAt),
      pinned_by: person.tag,
    })
  }
}

/** Two people's direct messages are one conversation, whoever wrote. */
function isInSameConversation(one: Message, other: Message): boolean {
  if (one.channel || other.channel) return one.channel === other.channel
  // Sorting makes the direction irrelevant: from 'a' to 'b' and from 'b' to 'a' both give 'a,b'.
  const people = (message: Message) => [message.from.id, ...message.to].sort().join()
  return people(one) === people(other)
}

export function unpinMessage(world: World, message: Message, person: Person): void {
  refuseOutsiders(world, message, person)
  if (!message.pinnedAt) return
  message.pinnedAt = undefined
  message.pinnedBy = undefined
  for (const tag of audienceOf(world, message)) {
    world.push([tag], { type: 'message.unpinned', notification_id: message.id, channel_slug: conversationKey(message, tag) })
  }
}

const mostDifferentReactions = 20

/** Adds the person's reaction, or takes it back when it is there. */
export function toggleReaction(world: World, message: Message, person: Person, emoji: string) {
  refuseOutsiders(world, message, person)
  if (message.deletedAt) throw new Refusal(409, '삭제된 메시지에는 반응할 수 없습니다.')
  const reaction = message.reactions.find((one) => one.emoji === emoji)
  if (!reaction) {
    // The limit is on different emojis, not on people: with 20 there, a person can still join one
    // of them.
    if (message.reactions.length >= mostDifferentReactions) {
      throw new Refusal(409, `한 메시지에는 이모지를 최대 ${mostDifferentReactions}개까지 추가할 수 있습니다.`)
    }
    message.reactions.push({ emoji, userTags: [person.tag] })
  } else if (reaction.userTags.includes(person.tag)) {
    reaction.userTags = reaction.userTags.filter((tag) => tag !== person.tag)
    // An emoji that nobody uses any more is dropped, which frees its slot under the limit.
    message.reactions = message.reactions.filter((one) => one.userTags.length > 0)
  } else {
    reaction.userTags = [...reaction.userTags, person.tag]
  }
  const reactions = reactionsOf(message)
  world.push(audienceOf(world, message), { type: 'message.reacted', notification_id: message.id, reactions })
  return reactions
}
