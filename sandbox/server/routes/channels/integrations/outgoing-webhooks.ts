import { createHmac, randomBytes, randomUUID } from 'node:crypto'
import type { OutgoingWebhook } from '~/platform/bridge/namespaces/integrations'
import type { Message } from '../../../../people/types'
import { refuseOthersThanAdministrators } from '../../../company/rights'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, requiredText, textOf, textsOf } from '../../../request-fields'
import { isoTime } from '../../../world/iso-time'
import { nameOf } from '../../../world/records'
import { type Outside, refuseInsideAddress } from './outside'

interface KeptWebhook extends OutgoingWebhook {
  excludes_replies: boolean
  excluded_types: string[]
}

interface ById {
  Params: { id: string }
}

const path = '/api/v1/outgoing-webhooks'
/** After so many failures in a row nobody is expected to listen any more. */
const mostFailures = 20
/** What counts as the status when the receiver could not be reached. */
const unreachable = 502

function reports({ active, channel_slug, trigger_words, excludes_replies, excluded_types }: KeptWebhook, message: Message): boolean {
  if (!active || message.channel !== channel_slug) return false
  if ((excludes_replies && message.replyTo) || excluded_types.includes(message.msgType)) return false
  const text = `${message.title ?? ''} ${message.body}`.toLowerCase()
  return trigger_words.length === 0 || trigger_words.some((word) => text.includes(word.toLowerCase()))
}

/** Reports the messages of a channel to an outside address. Only administrators may arrange it. */
export function outgoingWebhooks({ app, world, connections, asker }: Context, outside: Outside): void {
  const webhooks = new Map<string, KeptWebhook>()

  function webhookOf(id: string): KeptWebhook {
    const webhook = webhooks.get(id)
    if (!webhook) throw new Refusal(404, '발신 웹훅을 찾을 수 없습니다.')
    return webhook
  }

  /** Signed over time and body, so that nobody else's request, and no old one, passes for this one. */
  async function deliver(webhook: KeptWebhook, report: object): Promise<number> {
    const body = JSON.stringify(report)
    const timestamp = String(Math.floor(Date.now() / 1000))
    const signature = createHmac('sha256', webhook.signing_secret).update(`${timestamp}.${body}`).digest('hex')
    const headers = { 'Content-Type': 'application/json', 'X-Parlora-Timestamp': timestamp, 'X-Parlora-Signature': `sha256=${signature}` }
    const answer = await outside.call(webhook.target_url, { method: 'POST', headers, body }).catch(() => undefined)
    webhook.last_status = answer?.status ?? unreachable
    return webhook.last_status
  }

  async function report(webhook: KeptWebhook, message: Message): Promise<void> {
    const status = await deliver(webhook, {
      event: 'message',
      channel: { slug: webhook.channel_slug, name: world.channels.get(webhook.channel_slug)?.name },
      message: {
        id: message.id,
        sender: message.from.type === 'user' ? nameOf(world, message.from.id) : message.from.display_name,
        title: message.title,
        body: message.body,
        created_at: isoTime(message.createdAt),
        reply_to_id: message.replyTo,
      },
    })
    const isTaken = status >= 200 && status < 300
    webhook.consecutive_failures = isTaken ? 0 : webhook.consecutive_failures + 1
    if (webhook.consecutive_failures >= mostFailures) webhook.active = false
  }

  let reported = ''
  connections.onPush((_people, frame) => {
    const id = frame.type === 'notification' ? textOf(fieldsOf(frame.notification).notification_id) : undefined
    const message = id && world.messages.get(id)
    // Each reader of a message is told apart, one right after the other.
    if (!message || id === reported) return
    reported = id
    for (const webhook of webhooks.values()) if (reports(webhook, message)) void report(webhook, message)
  })

  app.register(async (scope) => {
    scope.addHook('preHandler', async (request) => refuseOthersThanAdministrators(world, asker(request)))

    scope.get(path, async () => ({
      webhooks: [...webhooks.values()].map(({ excludes_replies, excluded_types, ...webhook }) => webhook),
    }))

    scope.post(path, async (request) => {
      const body = fieldsOf(request.body)
      const slug = requiredText(body, 'channel_slug')
      if (!world.channels.has(slug)) throw new Refusal(404, '채널을 찾을 수 없습니다.')
      const target = requiredText(body, 'target_url')
      refuseInsideAddress(target)
      const webhook: KeptWebhook = {
        _id: randomUUID(),
        name: requiredText(body, 'name'),
        channel_slug: slug,
        target_url: target,
        trigger_words: textsOf(body.trigger_words),
        excludes_replies: body.exclude_replies === true,
        excluded_types: textsOf(body.exclude_msg_types),
        active: true,
        last_status: null,
        consecutive_failures: 0,
        signing_secret: randomBytes(32).toString('hex'),
      }
      webhooks.set(webhook._id, webhook)
      return { ok: true }
    })

    scope.patch<ById>(`${path}/:id`, async (request) => {
      const webhook = webhookOf(request.params.id)
      const { active } = fieldsOf(request.body)
      if (typeof active !== 'boolean') throw new Refusal(400, 'active 값이 필요합니다.')
      webhook.active = active
      if (active) webhook.consecutive_failures = 0
      return { ok: true }
    })

    scope.delete<ById>(`${path}/:id`, async (request) => {
      webhooks.delete(webhookOf(request.params.id)._id)
      return { ok: true }
    })

    scope.post<ById>(`${path}/:id/test`, async (request) => {
      const status = await deliver(webhookOf(request.params.id), { event: 'test' })
      return { ok: status >= 200 && status < 300, status }
    })
  })
}
