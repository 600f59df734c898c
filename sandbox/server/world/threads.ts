/*
 * Tracks how far each follower of a thread has read, in places the world holds by parent id and
 * tag. Following creates a place, reading moves it forward, and the unread count is worked out
 * anew from the place and the kept replies, so there is no stored counter to keep in step.
 */
import type { Message, Person } from '../../people/types'
import { audienceOf } from './access'
import { isoTime } from './iso-time'
import { type ThreadPlace, threadPlaces, type World } from './world'

export function followThread(world: World, parentId: string, tag: string, since: number): ThreadPlace {
  const places = threadPlaces(world, parentId)
  const known = places.get(tag)
  // An existing place is returned untouched, so `since` counts for a new follower only.
  if (known) return known
  const place: ThreadPlace = { since, lastReadAt: since, muted: false, left: false }
  places.set(tag, place)
  return place
}

export function unreadReplies(world: World, parentId: string, tag: string): number {
  const place = world.threads.get(parentId)?.get(tag)
  if (!place || place.left) return 0
  // The comparison is strict: with `lastReadAt` 100, replies made at 100 and 101 count as one
  // unread.
  return (world.replies.get(parentId) ?? []).filter(
    (reply) => !reply.deletedAt && reply.createdAt > place.lastReadAt && !(reply.from.type === 'user' && reply.from.id === tag),
  ).length
}

export function pushThreadUnread(world: World, parent: Message): void {
  for (const tag of audienceOf(world, parent)) {
    const place = world.threads.get(parent.id)?.get(tag)
    if (place && !place.left) {
      world.push([tag], { type: 'thread.unread', parent_id: parent.id, unread_count: unreadReplies(world, parent.id, tag) })
    }
  }
}

/** Moves a reader's place in a thread forward and returns what is left unread. Only who follows a thread has a place in it. */
export function readThread(world: World, parent: Message, person: Person, upTo: number): number {
  const place = world.threads.get(parent.id)?.get(person.tag)
  // A late or repeated request cannot move the place back, and pushes nothing.
  if (!place || upTo <= place.lastReadAt) return unreadReplies(world, parent.id, person.tag)
  place.lastReadAt = upTo
  world.push(audienceOf(world, parent), {
    type: 'thread.read',
    parent_id: parent.id,
    user_tag: person.tag,
    last_read_at: isoTime(upTo),
  })
  const unread = unreadReplies(world, parent.id, person.tag)
  world.push([person.tag], { type: 'thread.unread', parent_id: parent.id, unread_count: unread })
  return unread
}
