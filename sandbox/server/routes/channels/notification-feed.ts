import type { Message } from '../../../people/types'
import type { Context } from '../../context'
import { fieldsOf, timeOf } from '../../request-fields'
import { isAddressedTo, sentBy } from '../../world/access'
import { isoTime } from '../../world/iso-time'
import { pageOf } from '../../world/paging'
import { isMuted, messageRecord } from '../../world/records'

/** Everything that has come in for somebody, in channels, threads and direct conversations alike. */
export function routes({ app, world, asker }: Context): void {
  const readUpTo = (tag: string) => world.feedReadAt.get(tag) ?? 0
  const incomingFor = (tag: string) => (message: Message) => !sentBy(message, tag) && isAddressedTo(world, message, tag)

  /** Muted conversations stand in the feed, but don't call for attention. */
  function unreadFor(tag: string): number {
    const isIncoming = incomingFor(tag)
    const isNew = (message: Message) => message.createdAt > readUpTo(tag) && !message.deletedAt
    return [...world.messages.values()].filter((message) => isNew(message) && isIncoming(message) && !isMuted(world, message, tag)).length
  }

  app.get('/api/v1/messages/feed', async (request) => {
    const person = asker(request)
    const incoming = [...world.messages.values()].filter(incomingFor(person.tag))
    const page = pageOf(incoming, request.query, 30)
    const oldest = page.at(-1)
    return {
      messages: page.map((message) => messageRecord(world, message, person)),
      has_more: oldest !== undefined && oldest !== incoming[0],
      oldest_at: isoTime(oldest?.createdAt),
      last_read_at: isoTime(readUpTo(person.tag)),
      unread: unreadFor(person.tag),
    }
  })

  app.get('/api/v1/messages/feed/unread', async (request) => {
    const { tag } = asker(request)
    return { unread: unreadFor(tag), last_read_at: isoTime(readUpTo(tag)) }
  })

  app.post('/api/v1/messages/feed/read', async (request) => {
    const { tag } = asker(request)
    const upTo = timeOf(fieldsOf(request.body).up_to) ?? world.stamp()
    const hadUnread = unreadFor(tag) > 0
    world.feedReadAt.set(tag, Math.max(readUpTo(tag), upTo))
    if (hadUnread) world.push([tag], { type: 'notifications.read-all' })
    return { last_read_at: isoTime(readUpTo(tag)) }
  })
}
