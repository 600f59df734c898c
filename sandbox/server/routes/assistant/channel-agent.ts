/*
 * Answers questions about a channel through two doors: one returns the context itself, the other
 * puts the same context into a system prompt and asks the server's model. Both find the asker,
 * then the channel as that person may see it, and then gather its messages.
 */
import { buildChannelAiPrompt } from '~/assistant/prompts/channel-prompt'
import type { Channel, Person } from '../../../people/types'
import type { Context } from '../../context'
import { askModel, modelOf, turnsOf } from '../../model/model'
import { matching } from '../../model/rule'
import { fieldsOf, requiredText } from '../../request-fields'
import { canSeeMessage, visibleChannel } from '../../world/access'
import { nameOf } from '../../world/records'

const recentCount = 20
const retrievedCount = 6

/** What the assistant is told about a channel, and the server's own answer from it. Neither knows more than the asker may see. */
export function routes({ app, world, asker }: Context): void {
  function contextOf(channel: Channel, query: string, person: Person) {
    // Filtering comes before counting, searching and cutting, so even the numbers in the digest
    // reveal nothing of hidden messages.
    const messages = (world.channelMessages.get(channel.slug) ?? []).filter(
      (message) => !message.deletedAt && message.body.trim() && canSeeMessage(world, message, person),
    )
    const said = messages.map(({ from, body }) => ({ sender_name: from.display_name ?? nameOf(world, from.id), body }))
    // Names are counted once: five messages by ara alone give 5 messages and 1 speaker.
    const speakers = new Set(said.map(({ sender_name }) => sender_name))
    const retrieved = matching(said, query, ({ body }) => body, retrievedCount)
    return {
      digest: { text: `${channel.description || channel.name}. 메시지 ${said.length}개, 말한 사람 ${speakers.size}명.` },
      retrieved: retrieved.map(({ sender_name, body }) => ({ sender_name, text: body })),
      recent: said.slice(-recentCount),
    }
  }

  app.post('/api/v1/channel-ai/context', async (request) => {
    const person = asker(request)
    const body = fieldsOf(request.body)
    return contextOf(visibleChannel(world, requiredText(body, 'slug'), person), requiredText(body, 'query'), person)
  })

  app.post('/api/v1/channel-ai/ask', async (request) => {
    const person = asker(request)
    const body = fieldsOf(request.body)
    const channel = visibleChannel(world, requiredText(body, 'slug'), person)
    const question = requiredText(body, 'query')
    // Checked after the channel, so an outsider is refused even while the gateway is off. Others
    // get an ordinary reply with `ok: false`, not an error status.
    if (!modelOf(world).hasGateway) return { ok: false, unavailable: true }
    const system = buildChannelAiPrompt(channel.name, contextOf(channel, question, person))
    return askModel(world, { door: 'server', system, messages: [...turnsOf(body.history), { role: 'user', content: question }] })
  })
}
