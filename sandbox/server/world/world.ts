import type { Channel, Company, Message, Person, Section, StoredFile } from '../../people/types'
import type { GatheredNotices } from '../push/gathered-notices'
import { type ChannelChange, changesOfThePast } from './channel-changes'
import type { Clock } from './clock'

/** One person's place in a thread they take part in. */
export interface ThreadPlace {
  since: number
  lastReadAt: number
  muted: boolean
  /** Left the thread; a new reply of theirs brings them back. */
  left: boolean
}

/** Sends a frame to every connected device of the given people, but for the one that is named. */
export type Push = (tags: Iterable<string>, frame: { type: string; [field: string]: unknown }, exceptDevice?: string) => void

/** What the server around a world lends it. */
interface Surroundings extends Clock, GatheredNotices {
  push: Push
  /** Runs the task when this world ends, by a reset or with the sandbox. */
  onEnd(task: () => void | Promise<void>): void
}

/** Everything the messenger knows, as one set of records. The rules about them are the functions beside this file. */
export interface World extends Surroundings {
  people: Map<string, Person>
  /** Display names that people chose for themselves. */
  chosenNames: Map<string, string>
  channels: Map<string, Channel>
  /** What was changed about each channel and its members, oldest first. */
  channelChanges: Map<string, ChannelChange[]>
  sections: Map<string, Section>
  files: Map<string, StoredFile>
  messages: Map<string, Message>
  /** Messages that are no replies, by channel slug, oldest first. */
  channelMessages: Map<string, Message[]>
  /** Direct messages that are no replies, oldest first. */
  directMessages: Message[]
  /** By the parent's id, oldest first. */
  replies: Map<string, Message[]>
  /** By the parent's id and the person's tag. */
  threads: Map<string, Map<string, ThreadPlace>>
  /** Up to when each person has read the notification feed. */
  feedReadAt: Map<string, number>
  /** The present time, later than every time given out before: lists are paged by time, so no two messages may share one. */
  stamp(): number
}

export function createWorld(company: Company, surroundings: Surroundings): World {
  let latest = 0
  const world: World = {
    ...surroundings,
    people: new Map(company.people.map((person) => [person.tag, person])),
    chosenNames: new Map(),
    channels: new Map(company.channels.map((channel) => [channel.slug, channel])),
    channelChanges: new Map(company.channels.map((channel) => [channel.slug, changesOfThePast(channel)])),
    sections: new Map(company.sections.map((section) => [section.id, section])),
    files: new Map(company.files.map((file) => [file.key, file])),
    messages: new Map(),
    channelMessages: new Map(),
    directMessages: [],
    replies: new Map(),
    threads: new Map(),
    feedReadAt: new Map(company.people.map((person) => [person.tag, person.feedReadAt ?? person.lastSeenAt])),
    stamp() {
      latest = Math.max(world.now(), latest + 1)
      return latest
    },
  }
  for (const message of company.messages) {
    latest = Math.max(message.createdAt, latest + 1)
    message.createdAt = latest
    keepMessage(world, message)
    if (message.replyTo) joinThreadOfThePast(world, message)
  }
  return world
}

/** Adds a message to the lists it belongs to. */
export function keepMessage(world: World, message: Message): void {
  world.messages.set(message.id, message)
  if (message.replyTo) listIn(world.replies, message.replyTo).push(message)
  else if (message.channel) listIn(world.channelMessages, message.channel).push(message)
  else world.directMessages.push(message)
}

function listIn(lists: Map<string, Message[]>, key: string): Message[] {
  const known = lists.get(key)
  if (known) return known
  const list: Message[] = []
  lists.set(key, list)
  return list
}

export function threadPlaces(world: World, parentId: string): Map<string, ThreadPlace> {
  const known = world.threads.get(parentId)
  if (known) return known
  const places = new Map<string, ThreadPlace>()
  world.threads.set(parentId, places)
  return places
}

/** Who wrote the parent or a reply takes part. How far they have read a thread of the past follows from where they are in its conversation. */
function joinThreadOfThePast(world: World, reply: Message): void {
  const parent = world.messages.get(reply.replyTo ?? '')
  if (!parent) return
  const places = threadPlaces(world, parent.id)
  for (const message of [parent, reply]) {
    const tag = message.from.type === 'user' ? message.from.id : ''
    if (!world.people.has(tag)) continue
    const place = places.get(tag)
    if (place) place.lastReadAt = Math.max(place.lastReadAt, message === reply ? reply.createdAt : 0)
    else {
      const conversationReadAt = parent.channel ? (world.channels.get(parent.channel)?.members.get(tag)?.lastReadAt ?? 0) : 0
      places.set(tag, { since: message.createdAt, lastReadAt: Math.max(message.createdAt, conversationReadAt), muted: false, left: false })
    }
  }
  if (parent.channel) return
  for (const tag of reply.readBy) {
    const place = places.get(tag)
    if (place) place.lastReadAt = Math.max(place.lastReadAt, reply.createdAt)
  }
}
