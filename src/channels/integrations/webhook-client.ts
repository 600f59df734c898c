import { fetchFromServer } from '~/foundation/server/server-request'
import { ApiError } from '~/platform/bridge/errors'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'

/** Lets another system post into a channel. Whoever knows the token can, so it is shown in full nowhere. */
export interface IncomingWebhook {
  _id: string
  name: string
  channel_slug: string
  token: string
}

const path = '/api/v1/webhooks'

/** Those of every channel the user may know of. A refusal is an `ApiError` with the server's words, here as below. */
export async function fetchIncomingWebhooks(): Promise<IncomingWebhook[]> {
  const response = await send(path)
  const { webhooks } = fieldsOf(await response.json())
  return Array.isArray(webhooks) ? webhooks.flatMap((record) => readWebhook(record) ?? []) : []
}

/** The new webhook, where the server hands it back. */
export async function createIncomingWebhook(channelSlug: string, name: string): Promise<IncomingWebhook | undefined> {
  const response = await send(path, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ name, channel_slug: channelSlug }),
  })
  return readWebhook(fieldsOf(parseJson(await response.text())).webhook)
}

export async function deleteIncomingWebhook(id: string): Promise<void> {
  await send(`${path}/${encodeURIComponent(id)}`, { method: 'DELETE' })
}

/** Where the other system posts to. */
export function webhookAddress(serverUrl: string, { token }: IncomingWebhook): string {
  return `${serverUrl.replace(/\/$/, '')}${path}/incoming/${token}`
}

/** Enough of the token to tell one webhook from another. */
export function shortToken({ token }: IncomingWebhook): string {
  return `${token.slice(0, 8)}...`
}

async function send(address: string, request?: RequestInit): Promise<Response> {
  const response = await fetchFromServer(address, request)
  if (response.ok) return response
  const text = await response.text()
  const answer = parseJson(text)
  throw new ApiError(textOf(fieldsOf(answer).error) ?? text, response.status, answer)
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

function readWebhook(record: unknown): IncomingWebhook | undefined {
  const { _id, name, channel_slug, token } = fieldsOf(record)
  const id = textOf(_id)
  const secret = textOf(token)
  if (!id || !secret) return undefined
  return { _id: id, name: textOf(name) ?? '', channel_slug: textOf(channel_slug) ?? '', token: secret }
}
