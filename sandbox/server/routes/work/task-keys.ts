/*
 * Answers a request to hand a message over with a random token, its expiry and where the message
 * is, after `visibleMessage` has looked the message up for the asker.
 */
import { randomBytes } from 'node:crypto'
import type { Context } from '../../context'
import { fieldsOf, requiredText } from '../../request-fields'
import { visibleMessage } from '../../world/access'

const lifeInSeconds = 10 * 60

/** One-time tokens with which an outside work assistant may read one message. */
export function routes({ app, world, asker }: Context): void {
  app.post('/api/v1/backlog/handoff', async (request) => {
    const message = visibleMessage(world, requiredText(fieldsOf(request.body), 'message_id'), asker(request))
    // `exp` is in whole seconds, so the clock's milliseconds are divided by 1000 before the
    // lifetime is added.
    return {
      channel: message.channel,
      message_id: message.id,
      token: randomBytes(24).toString('base64url'),
      exp: Math.floor(world.now() / 1000) + lifeInSeconds,
      ttl_seconds: lifeInSeconds,
    }
  })
}
