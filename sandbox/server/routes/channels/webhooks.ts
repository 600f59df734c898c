import { randomBytes, randomUUID } from 'node:crypto'
import type { Person } from '../../../people/types'
import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { fieldsOf, oneOf, requiredText, textOf } from '../../request-fields'
import { canSeeChannel, refuseArchived, visibleChannel } from '../../world/access'
import { postMessage } from '../../world/writing'

interface Webhook {
  _id: string
  name: string
  channel_slug: string
  token: string
}

const path = '/api/v1/webhooks'

/** Addresses at which other systems post into a channel. Whoever can see the channel looks after them, guests aside. */
export function routes({ app, world, asker }: Context): void {
  const webhooks = new Map<string, Webhook>()

  const mayManage = (webhook: Webhook, person: Person) => {
    const channel = world.channels.get(webhook.channel_slug)
    return channel !== undefined && person.kind === 'internal' && canSeeChannel(channel, person)
  }

  app.get(path, async (request) => {
    const person = asker(request)
    return { webhooks: [...webhooks.values()].filter((webhook) => mayManage(webhook, person)) }
  })

  app.post(path, async (request) => {
    const person = asker(request)
    const body = fieldsOf(request.body)
    const channel = visibleChannel(world, requiredText(body, 'channel_slug'), person)
    refuseArchived(channel)
    if (person.kind === 'external') throw new Refusal(403, '외부 사용자는 웹훅을 만들 수 없습니다.')
    const name = requiredText(body, 'name', '웹훅 이름을 입력하세요.')
    const webhook = { _id: randomUUID(), name, channel_slug: channel.slug, token: randomBytes(24).toString('base64url') }
    webhooks.set(webhook._id, webhook)
    return { webhook }
  })

  app.delete<{ Params: { id: string } }>(`${path}/:id`, async (request) => {
    const webhook = webhooks.get(request.params.id)
    if (!webhook || !mayManage(webhook, asker(request))) throw new Refusal(404, '웹훅을 찾을 수 없습니다.')
    webhooks.delete(webhook._id)
    return { ok: true }
  })

  app.post<{ Params: { token: string } }>(`${path}/incoming/:token`, { config: { open: true } }, async (request) => {
    const webhook = [...webhooks.values()].find(({ token }) => token === request.params.token)
    const channel = webhook && world.channels.get(webhook.channel_slug)
    if (!channel) throw new Refusal(404, '웹훅을 찾을 수 없습니다.')
    refuseArchived(channel)
    const payload = fieldsOf(request.body)
    const title = textOf(payload.title) ?? null
    const body = textOf(payload.message) ?? ''
    if (!title && !body) throw new Refusal(400, 'title 이나 message 값이 필요합니다.')
    const from = { type: 'service', id: webhook._id, display_name: webhook.name } as const
    const { id } = postMessage(world, {
      from,
      channel: channel.slug,
      title,
      body,
      priority: oneOf(['low', 'normal', 'high'], payload.priority),
    })
    return { notification_id: id }
  })
}
