import { answerText } from '~/foundation/server/answer-text'
import { createRouteClient } from '~/foundation/server/route-client'
import { routePath } from '~/foundation/server/route-path'
import { fieldOf, fieldsOf, jsonOf, listOf, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'

const readWebhook = recordOf({ _id: textOf, name: '', channel_slug: '', token: textOf })

/** Lets another system post into a channel. Whoever knows the token can, so it is shown in full nowhere. */
export type IncomingWebhook = Read<typeof readWebhook>

const path = '/api/v1/webhooks'
const webhooks = createRouteClient(path, ({ body, text }) => textOf(fieldsOf(body).error) ?? text)

/** Those of every channel the user may know of. A refusal is an `ApiError` with the server's words, here as below. */
export function fetchIncomingWebhooks(): Promise<IncomingWebhook[]> {
  return webhooks.get('', { read: fieldOf('webhooks', listOf(readWebhook)) })
}

/** The new webhook, where the server hands it back. */
export async function createIncomingWebhook(channelSlug: string, name: string): Promise<IncomingWebhook | undefined> {
  const response = await webhooks.send('POST', '', { body: { name, channel_slug: channelSlug } })
  return jsonOf(fieldOf('webhook', readWebhook))(await answerText(response))
}

export async function deleteIncomingWebhook(id: string): Promise<void> {
  await answerText(await webhooks.send('DELETE', routePath`/${id}`))
}

/** Where the other system posts to. */
export function webhookAddress(serverUrl: string, { token }: IncomingWebhook): string {
  return `${serverUrl.replace(/\/$/, '')}${path}/incoming/${token}`
}

/** Enough of the token to tell one webhook from another. */
export function shortToken({ token }: IncomingWebhook): string {
  return `${token.slice(0, 8)}...`
}
