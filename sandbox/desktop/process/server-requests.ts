import { Refusal } from '../../server/refusal'
import { type Fields, fieldsOf, textOf } from '../../server/request-fields'
import type { Keychain } from './keychain'

const maxWaitMs = 30_000

/** Asks the messenger server as the signed-in user, with a path below "/api/v1". Fails with the server's own words. */
export type AskServer = (method: string, path: string, body?: unknown) => Promise<Fields>

export const serverRequests =
  (keychain: Keychain): AskServer =>
  async (method, path, body) => {
    const session = keychain.session()
    if (!session) throw new Refusal(401, 'HTTP 401')
    return requestJson(`${session.serverUrl}/api/v1${path}`, { method, body, headers: { 'x-client-token': session.token } })
  }

/** The token goes to the user's own server, and only for what lies among its uploads; any other address gives no answer. */
export async function fetchUpload(keychain: Keychain, path: string): Promise<Response | undefined> {
  const session = keychain.session()
  const address = session && URL.canParse(path, session.serverUrl) ? new URL(path, session.serverUrl) : undefined
  if (!session || address?.origin !== new URL(session.serverUrl).origin || !address.pathname.startsWith('/uploads/')) return
  return fetch(address, { headers: { 'x-client-token': session.token } })
}

interface JsonRequest {
  method?: string
  headers?: Record<string, string>
  /** A form goes as it is, anything else as JSON. */
  body?: unknown
}

export async function requestJson(address: string, { method, headers, body }: JsonRequest = {}): Promise<Fields> {
  const isForm = body instanceof URLSearchParams
  const answer = await fetch(address, {
    method,
    headers: { ...headers, ...(body !== undefined && !isForm && { 'content-type': 'application/json' }) },
    body: isForm ? body : JSON.stringify(body),
    signal: AbortSignal.timeout(maxWaitMs),
  })
  const content = fieldsOf(await answer.json().catch(() => undefined))
  if (!answer.ok) throw new Refusal(answer.status, textOf(content.error) ?? `HTTP ${answer.status}`)
  return content
}
