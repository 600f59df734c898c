/*
 * Lists the notices that wait for the asker's signature, read straight from the cards on messages.
 * Nothing is stored for it, so closing a notice or deleting its message takes it off the list at
 * the next request.
 */
import type { PendingAck } from '~/platform/bridge/namespaces/requests'
import type { Context } from '../../context'
import { fieldsOf, textOf } from '../../request-fields'
import { isAddressedTo, sentBy } from '../../world/access'
import { nameOf } from '../../world/records'

/** Notices to read and sign. Nobody can sign yet, so every open one waits for all who got it. */
export function routes({ app, world, asker }: Context): void {
  app.get('/api/v1/ack-requests/mine', async (request) => {
    const { tag } = asker(request)
    const items = [...world.messages.values()].flatMap((message): PendingAck[] => {
      const { request_id, title, status, due_at } = fieldsOf(message.cards.ack_request)
      // The sender never waits for their own notice, even when it is addressed to a group they
      // belong to.
      const isWaiting = status === 'open' && !message.deletedAt && !sentBy(message, tag) && isAddressedTo(world, message, tag)
      // Under `flatMap` an empty array leaves the message out, so filtering and mapping take a
      // single pass.
      if (!isWaiting) return []
      const requester = { requester_tag: message.from.id, requester_name: nameOf(world, message.from.id) }
      return [
        { id: String(request_id), title: String(title), ...requester, channel_slug: message.channel, deadline: textOf(due_at) ?? null },
      ]
    })
    return { items }
  })
}
