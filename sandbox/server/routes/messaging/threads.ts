/*
 * Serves the replies of a thread, a person's list of threads with unread counts, and the changes
 * to that person's place in a thread. Routes with an id go through `parentFor`, which settles
 * which thread is meant and whether the asker may see it. The places live in `world.threads`, by
 * parent id and then by person tag. The list and the unread summary both build on `threadsOf`, so
 * they agree on which threads count.
 */
import type { Message, Person } from '../../../people/types'
import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { fieldsOf, limitOf, textOf } from '../../request-fields'
import { canSeeMessage, visibleMessage } from '../../world/access'
import { isoTime } from '../../world/iso-time'
import { pageOf } from '../../world/paging'
import { nameOf, replyMeta, replyRecord } from '../../world/records'
import { followThread, readThread, unreadReplies } from '../../world/threads'
import type { World } from '../../world/world'

interface ById {
  Params: { id: string }
}

/** Threads: their replies, who follows them, and how far everybody has read. */
export function routes({ app, world, asker }: Context): void {
  // Accepts the id of a parent or of one of its replies, going one step up `replyTo`. An unknown
  // id and a parent that the person may not see give the same 404, so the answer doesn't tell
  // which it was.
  const parentFor = (id: string, person: Person): Message => {
    const message = world.messages.get(id)
    const parent = message?.replyTo ? world.messages.get(message.replyTo) : message
    if (!parent || !canSeeMessage(world, parent, person)) throw new Refusal(404, 'Parent not found')
    return parent
  }

  app.get<ById>('/api/v1/messages/:id/replies', async (request) => {
    const person = asker(request)
    const parent = parentFor(request.params.id, person)
    const replies = (world.replies.get(parent.id) ?? []).filter((reply) => canSeeMessage(world, reply, person))
    // Reversed after `pageOf` has cut the page: this changes the order within the page, not which
    // replies are on it.
    const page = pageOf(replies, request.query, 100).toReversed()
    return { parent_id: parent.id, replies: page.map((reply) => replyRecord(world, reply, person)) }
  })

  app.get('/api/v1/threads/me', async (request) => {
    const person = asker(request)
    const threads = threadsOf(world, person)
    // Summed before the limit cuts the list, so the total also covers threads that are not
    // returned.
    const total = sumOfUnread(threads)
    return { threads: threads.slice(0, limitOf(fieldsOf(request.query).limit, 100)), total_unread: total }
  })

  app.get('/api/v1/threads/me/unread-summary', async (request) => ({ total_unread: sumOfUnread(threadsOf(world, asker(request))) }))

  app.get<ById>('/api/v1/threads/:id/read-state', async (request) => {
    const parent = parentFor(request.params.id, asker(request))
    const places = [...(world.threads.get(parent.id) ?? [])]
    return {
      members: places.map(([tag, place]) => ({
        user_tag: tag,
        last_read_at: isoTime(place.lastReadAt),
        subscribed_at: isoTime(place.since),
      })),
    }
  })

  app.post<ById>('/api/v1/threads/:id/mark-read', async (request) => {
    const person = asker(request)
    const parent = parentFor(request.params.id, person)
    const lastReply = textOf(fieldsOf(request.body).up_to_reply_id)
    // Without a reply id the thread is read up to the present stamp. With one it is read up to
    // that reply's creation, and the person must be able to see the reply.
    const upTo = lastReply ? visibleMessage(world, lastReply, person).createdAt : world.stamp()
    return { unread_count: readThread(world, parent, person, upTo) }
  })

  // Each entry becomes a route of its own. Its change touches one field of the place that
  // `followThread` returns, so muting doesn't alter `left`, and unfollowing doesn't alter `muted`.
  for (const [action, change] of Object.entries({
    follow: { left: false },
    unfollow: { left: true },
    mute: { muted: true },
    unmute: { muted: false },
  })) {
    app.post<ById>(`/api/v1/threads/:id/${action}`, async (request) => {
      const person = asker(request)
      const parent = parentFor(request.params.id, person)
      Object.assign(followThread(world, parent.id, person.tag, world.stamp()), change)
      return { ok: true }
    })
  }
}

/** The threads somebody takes part in, the latest reply first. */
function threadsOf(world: World, person: Person) {
  const threads = [...world.threads].flatMap(([parentId, places]) => {
    const parent = world.messages.get(parentId)
    const place = places.get(person.tag)
    // An empty list makes `flatMap` drop the thread: the parent is gone, the person has no place
    // in it or has left, or may not see the parent.
    if (!parent || !place || place.left || !canSeeMessage(world, parent, person)) return []
    const meta = replyMeta(world, parent)
    return meta.reply_count > 0 ? [threadItem(world, parent, person, place.muted, meta)] : []
  })
  // The times are compared as text, with the operands swapped for descending order. A missing time
  // counts as an empty string and sorts last.
  return threads.sort((one, other) => (other.last_reply_at ?? '').localeCompare(one.last_reply_at ?? ''))
}

/**
 * A deleted parent keeps its entry, since its replies may still matter, but its title and text are
 * withheld.
 */
function threadItem(world: World, parent: Message, person: Person, muted: boolean, meta: ReturnType<typeof replyMeta>) {
  const deleted = parent.deletedAt !== undefined
  return {
    parent_id: parent.id,
    parent: {
      id: parent.id,
      sender: { ...parent.from, display_name: parent.from.display_name ?? nameOf(world, parent.from.id) },
      title: deleted ? null : parent.title,
      body_preview: deleted ? '' : parent.body.slice(0, 200),
      created_at: isoTime(parent.createdAt),
      deleted,
    },
    channel_slug: parent.channel,
    ...meta,
    unread_count: unreadReplies(world, parent.id, person.tag),
    muted,
  }
}

/**
 * A muted thread adds nothing, though its own `unread_count` still shows in the list: 3 unread and
 * a muted 5 give 3.
 */
function sumOfUnread(threads: { unread_count: number; muted: boolean }[]): number {
  return threads.reduce((sum, thread) => sum + (thread.muted ? 0 : thread.unread_count), 0)
}
