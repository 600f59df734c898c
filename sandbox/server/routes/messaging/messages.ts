/*
 * Lists conversations, posts messages and keeps track of what has been read. Lists are narrowed to
 * what the asker may see before they are cut into pages, so hidden messages leave no gaps. A new
 * message is placed either by the channel or people it names or, as a reply, by its thread.
 * Reading is judged per conversation, under keys for threads, direct conversations and channels.
 */
import type { Message, Person } from '../../../people/types'
import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { fieldsOf, isFields, oneOf, textOf, textsOf } from '../../request-fields'
import { canSeeMessage, placeFor, visibleChannel, visibleMessage } from '../../world/access'
import { readAttachments } from '../../world/attachments'
import { joinProject } from '../../world/channels'
import { isoTime } from '../../world/iso-time'
import { pageOf } from '../../world/paging'
import { channelCounts, directReadUpTo, hasRead, readMessages } from '../../world/reading'
import { conversationKey, messageRecord } from '../../world/records'
import { unreadReplies } from '../../world/threads'
import type { World } from '../../world/world'
import { postMessage } from '../../world/writing'

/** Reading conversations and writing into them. */
export function routes({ app, world, asker, askingDevice }: Context): void {
  // Without a peer, or with an empty one, this returns the direct messages of all the person's
  // conversations.
  const directMessagesOf = (person: Person, peer?: string) =>
    world.directMessages.filter(
      (message) => canSeeMessage(world, message, person) && (!peer || conversationKey(message, person.tag) === `dm:${peer}`),
    )

  app.get<{ Params: { slug: string } }>('/api/v1/channels/:slug/messages', async (request) => {
    const person = asker(request)
    const channel = visibleChannel(world, request.params.slug, person)
    const messages = (world.channelMessages.get(channel.slug) ?? []).filter((message) => canSeeMessage(world, message, person))
    return { messages: pageOf(messages, request.query).map((message) => messageRecord(world, message, person)) }
  })

  app.get('/api/v1/messages/inbox', async (request) => {
    const person = asker(request)
    const messages = directMessagesOf(person, textOf(fieldsOf(request.query).peer))
    return { messages: pageOf(messages, request.query).map((message) => messageRecord(world, message, person)) }
  })

  app.post('/api/v1/messages', async (request) => {
    const person = asker(request)
    // Whatever isn't named here may be a card: fields that hold an object are kept under their own
    // name. From { body: "hi", mail_card: { … }, extra: 3 } the message gets the card mail_card,
    // and extra is dropped.
    const { channel, to, body, title, priority, reply_to_id, msg_type, attachments, ...others } = fieldsOf(request.body)
    const draft = {
      body: textOf(body) ?? '',
      attachments: readAttachments(attachments),
      cards: Object.fromEntries(Object.entries(others).filter(([, card]) => isFields(card))),
    }
    // A body of mere spaces counts as empty, but an attachment or a card is enough without any
    // text.
    if (!draft.body.trim() && draft.attachments.length === 0 && Object.keys(draft.cards).length === 0) {
      throw new Refusal(400, '메시지 내용이 비어 있습니다.')
    }
    // Stands after the check above, so an empty message doesn't join anyone to a project.
    joinProject(world, textOf(channel), person)
    const parent = threadParent(world, textOf(reply_to_id), person)
    // For a reply, the thread decides the place, and the request's own recipients are ignored.
    // replyTo takes the parent's id and not the requested one, which keeps threads one level deep.
    const message = postMessage(world, {
      ...draft,
      ...(parent ? placeInThread(world, parent, person) : placeFor(world, textOf(channel), textsOf(to), person)),
      from: { type: 'user', id: person.tag },
      title: textOf(title),
      priority: oneOf(['low', 'normal', 'high'], priority),
      msgType: textOf(msg_type),
      replyTo: parent?.id,
    })
    return { notification_id: message.id }
  })

  app.post('/api/v1/messages/mark-read', async (request) => {
    const person = asker(request)
    const { notification_id } = fieldsOf(request.body)
    const id = textOf(notification_id)
    // Without an id, this marks the direct messages as read and leaves channels alone.
    readMessages(world, id ? [visibleMessage(world, id, person)] : directMessagesOf(person), askingDevice(request))
    return { ok: true }
  })

  app.get('/api/v1/messages/dm-read-state', async (request) => {
    const peer = textOf(fieldsOf(request.query).peer) ?? ''
    return { last_read_at: isoTime(directReadUpTo(world, asker(request).tag, peer)) }
  })

  /** Which of the conversations are fully read: a thread ("thread:" and its parent's id), a direct one ("dm:" and the tag), or a channel. */
  app.post('/api/v1/messages/read-check', async (request) => {
    const person = asker(request)
    // The prefix picks the rule, and a key without one is taken as a channel's slug. A direct
    // conversation without messages counts as read, since every() holds for an empty list.
    const isRead = (key: string) => {
      if (key.startsWith('thread:')) return unreadReplies(world, key.slice('thread:'.length), person.tag) === 0
      if (key.startsWith('dm:'))
        return directMessagesOf(person, key.slice('dm:'.length)).every((message) => hasRead(world, message, person.tag))
      const channel = world.channels.get(key)
      // A channel that doesn't exist has nothing left to read, so it counts as read too.
      return !channel || channelCounts(world, channel, person).unread === 0
    }
    // Looks at the first 32 keys. Later ones are missing from the answer whether they are read or
    // not, so a client with more has to ask in portions.
    return { read: textsOf(fieldsOf(request.body).conv_keys).slice(0, 32).filter(isRead) }
  })
}

/** An answer to a reply belongs to the same thread. */
function threadParent(world: World, id: string | undefined, person: Person): Message | undefined {
  // If B answers A and C answers B, C's parent is A. Both B and A must be visible to the person
  // writing.
  if (!id) return undefined
  const message = visibleMessage(world, id, person)
  return message.replyTo ? visibleMessage(world, message.replyTo, person) : message
}

/**
 * In a channel, the reply goes to that same channel. In a direct thread, it goes to the parent's
 * sender and recipients except the writer: if a wrote to b, b's reply goes to a, and a's own reply
 * goes to b. The set drops a tag that occurs twice.
 */
function placeInThread(world: World, parent: Message, person: Person) {
  if (parent.channel) return placeFor(world, parent.channel, [], person)
  const others = [parent.from.id, ...parent.to].filter((tag) => tag !== person.tag)
  return { channel: null, to: [...new Set(others)] }
}
