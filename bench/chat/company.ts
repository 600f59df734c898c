import type { Channel, Company, Message, Person } from '../../sandbox/people/types'
import type { ChatData } from './data'

export const slugOf = (channel: number): string => `channel-${channel}`

/** The bench's people, channels and messages as a company of the sandbox. Everybody has read everything. */
export function benchCompany({ people, channels }: ChatData, now: number): Company {
  const newest = Math.max(...channels.flatMap((channel) => channel.messages.map((message) => message.at)))
  const shift = now - 3_600_000 - newest
  const nameOf = new Map(people.map(({ id, name }) => [id, name]))

  const message = (id: string, channel: number, author: string, body: string, at: number): Message => ({
    id,
    channel: slugOf(channel),
    from: { type: 'user', id: author, display_name: nameOf.get(author) },
    to: [],
    title: null,
    body,
    priority: 'normal',
    msgType: 'standard',
    cards: {},
    attachments: [],
    createdAt: at + shift,
    replyTo: null,
    revisions: [],
    reactions: [],
    readBy: new Set(),
  })

  return {
    people: people.map(({ id, name }): Person => {
      return { tag: id, name, email: `${id}@brevant.example`, role: '', team: '', kind: 'internal', lastSeenAt: now }
    }),
    channels: channels.map(({ index, name }): Channel => {
      const joined = { joinedAt: 0, lastReadAt: now, sortOrder: index }
      return {
        slug: slugOf(index),
        name,
        description: '',
        visibility: 'public',
        historyVisibility: 'full',
        tags: [],
        createdBy: 'p0',
        createdAt: 0,
        defaultSubscribe: true,
        defaultPriority: 'normal',
        members: new Map(people.map(({ id }) => [id, { ...joined }])),
      }
    }),
    sections: [],
    messages: channels
      .flatMap((channel) => channel.messages)
      .flatMap(({ id, channel, author, text, at, reactions, replies }) => [
        { ...message(id, channel, author, text, at), reactions: reactions.map(({ emoji, people: userTags }) => ({ emoji, userTags })) },
        ...replies.map((reply, n) => ({ ...message(`${id}-${n}`, channel, reply.author, reply.text, reply.at), replyTo: id })),
      ])
      .sort((a, b) => a.createdAt - b.createdAt),
    files: [],
  }
}
