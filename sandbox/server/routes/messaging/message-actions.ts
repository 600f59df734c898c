/*
 * Answers requests that act on one existing message, and lists the pinned ones of a conversation.
 * The routes for a single message first look it up as the asker sees it, then leave the change to
 * the shared writing functions. Annotations are the exception: they are checked, stored and pushed
 * to the audience right here.
 */
import type { AnnotationShape } from '~/platform/bridge/records'
import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { fieldsOf, isFields, requiredText, textOf } from '../../request-fields'
import { audienceOf, canSeeMessage, refuseOutsiders, visibleChannel, visibleMessage } from '../../world/access'
import { isoTime } from '../../world/iso-time'
import { conversationKey, messageRecord } from '../../world/records'
import { deleteMessage, editMessage, pinMessage, pinnedMessages, toggleReaction, unpinMessage } from '../../world/writing'

interface ById {
  Params: { id: string }
}

/** What people do with single messages: edit, delete, pin, react, draw on their pictures. */
export function routes({ app, world, asker }: Context): void {
  // A missing body is passed on as an empty text, and the answer is whatever editMessage returns.
  app.patch<ById>('/api/v1/messages/:id', async (request) => {
    const person = asker(request)
    return editMessage(world, visibleMessage(world, request.params.id, person), person, textOf(fieldsOf(request.body).body) ?? '')
  })

  app.delete<ById>('/api/v1/messages/:id', async (request) => {
    const person = asker(request)
    deleteMessage(world, visibleMessage(world, request.params.id, person), person)
    return { ok: true }
  })

  app.get<ById>('/api/v1/messages/:id/revisions', async (request) => {
    const message = visibleMessage(world, request.params.id, asker(request))
    // Visibility alone isn't enough here: without this check, the former texts of a deleted
    // message could still be read.
    if (message.deletedAt) throw new Refusal(404, '삭제된 메시지입니다.')
    return {
      current: { body: message.body, edited_at: isoTime(message.editedAt) },
      revisions: message.revisions.map(({ body, replacedAt }) => ({ body, replaced_at: isoTime(replacedAt) })),
    }
  })

  app.post<ById>('/api/v1/messages/:id/pin', async (request) => {
    const person = asker(request)
    pinMessage(world, visibleMessage(world, request.params.id, person), person)
    return { ok: true }
  })

  // Shares its path with pinning; the method alone tells the two apart.
  app.delete<ById>('/api/v1/messages/:id/pin', async (request) => {
    const person = asker(request)
    unpinMessage(world, visibleMessage(world, request.params.id, person), person)
    return { ok: true }
  })

  /** The key is a channel's slug, or "dm:" and the tag of the other person. */
  app.get<{ Params: { key: string } }>('/api/v1/channels/:key/pinned', async (request) => {
    const person = asker(request)
    const { key } = request.params
    // A channel is checked by its slug. A direct conversation needs no such step: its key is
    // worked out from the asker's own tag below, so "dm:" and a tag can match just conversations
    // the asker has with that person.
    if (!key.startsWith('dm:')) visibleChannel(world, key, person)
    const pinned = pinnedMessages(world, (message) => conversationKey(message, person.tag) === key && canSeeMessage(world, message, person))
    // An empty result is answered with a 404, so clients must read that as nothing pinned and not
    // as a missing channel.
    if (pinned.length === 0) throw new Refusal(404, '고정된 메시지가 없습니다.')
    return { messages: pinned.map((message) => messageRecord(world, message, person)) }
  })

  app.post<ById>('/api/v1/messages/:id/react', async (request) => {
    const person = asker(request)
    const message = visibleMessage(world, request.params.id, person)
    // Answers with the reactions as they stand after the toggle, so the client needn't work them
    // out.
    return { reactions: toggleReaction(world, message, person, requiredText(fieldsOf(request.body), 'emoji')) }
  })

  app.put<{ Params: { id: string; index: string } }>('/api/v1/messages/:id/attachments/:index/annotations', async (request) => {
    const person = asker(request)
    const message = visibleMessage(world, request.params.id, person)
    // Drawing asks for more than seeing the message: outsiders to the conversation are refused as
    // well.
    refuseOutsiders(world, message, person)
    const index = Number(request.params.index)
    // The index comes from the path as text. One that is no number or out of range finds no
    // attachment and ends in the 404.
    const attachment = message.attachments[index]
    if (!attachment) throw new Refusal(404, '첨부 파일을 찾을 수 없습니다.')
    const { annotations } = fieldsOf(request.body)
    // The whole list is checked before anything is stored, so one unknown shape refuses them all.
    // An empty list passes and clears the picture.
    if (!Array.isArray(annotations) || !annotations.every(isShape)) throw new Refusal(400, '주석을 읽을 수 없습니다.')
    // Replaces the former annotations and doesn't add to them, so a client has to send the
    // complete list; the push below carries that same list.
    attachment.annotations = annotations
    world.push(audienceOf(world, message), {
      type: 'attachment.annotations_updated',
      notification_id: message.id,
      attachment_index: index,
      attachment: { annotations },
    })
    return { ok: true }
  })
}

function isShape(value: unknown): value is AnnotationShape {
  // A shape is told by its type alone. A value without one turns into the text "undefined", which
  // isn't in the list.
  return isFields(value) && ['arrow', 'rect', 'text', 'pen'].includes(String(value.type))
}
