import { ApiError } from '~/platform/bridge/errors'
import { jsonOf, mustRead, type Reader } from '~/platform/bridge/json-fields'
import { answerText } from './answer-text'
import { fileNameOf } from './file-name'
import { type RefusalText, reasonIn } from './refusal-text'
import { fetchFromServer } from './server-request'

/** Sent in its order. What is absent or empty is left out, and a list is joined with commas. */
export type Query = Record<string, string | number | boolean | readonly (string | number)[] | null | undefined>

export interface RouteOptions {
  query?: Query
  /** Any JSON value, or a form from `formOf` for an upload. */
  body?: unknown
  signal?: AbortSignal
  /** In place of the client's own wording. */
  errorText?: RefusalText
}

interface RouteCall {
  /** Fails when the answer can't be read. */
  <Answer>(path: string, options: RouteOptions & { read: Reader<Answer> }): Promise<Answer>
  (path: string, options?: RouteOptions): Promise<unknown>
}

type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'

interface RouteClient extends Record<Lowercase<Method>, RouteCall> {
  /** A file under the name the server gives it, else under `name`; ready for `saveBlob`. */
  download(path: string, name: string, options?: RouteOptions): Promise<{ name: string; data: Blob }>
  /** For a successful answer that is neither JSON nor a file, to be read with `answerText`. */
  send(method: Method, path: string, options?: RouteOptions): Promise<Response>
}

/** With its question mark; empty when there is nothing to ask. */
export function queryText(query: Query = {}): string {
  const entries = Object.entries(query).map(([name, value]) => [name, String(value ?? '')])
  const text = String(new URLSearchParams(entries.filter(([, value]) => value)))
  return text && `?${text}`
}

/** The body of an upload. A blob without a name of its own comes as `new File([blob], name)`. */
export function formOf(parts: Record<string, string | Blob | undefined>): FormData {
  const form = new FormData()
  for (const [name, part] of Object.entries(parts)) if (part !== undefined) form.append(name, part)
  return form
}

function contentOf(body: unknown): RequestInit {
  if (body === undefined || body instanceof FormData) return { body }
  return { body: JSON.stringify(body), headers: { 'Content-Type': 'application/json' } }
}

const parseOrNothing = jsonOf((value) => value)

/**
 * The client for a tool's own routes, on every host. A refusal raises an `ApiError` with the status, a network failure
 * the platform's own error. Nothing is repeated or timed out.
 *
 *   const leave = createRouteClient('/api/v1/leave', reasonIn('detail', 'error'))
 *   const requests = (year: number) => leave.get('/requests', { query: { year }, read: fieldOf('requests', listOf(readRequest)) })
 *   const reject = (id: string, reason: string) => leave.post(routePath`/requests/${id}/reject`, { body: { reason } })
 */
export function createRouteClient(basePath: string, usualErrorText: RefusalText = reasonIn('error')): RouteClient {
  async function send(method: Method, path: string, { query, body, signal, errorText = usualErrorText }: RouteOptions = {}) {
    const response = await fetchFromServer(basePath + path + queryText(query), { method, signal, ...contentOf(body) })
    if (response.ok) return response
    const text = await response.text().catch(() => '')
    const refusal = { status: response.status, text, body: parseOrNothing(text) }
    throw new ApiError(errorText(refusal), refusal.status, refusal.body)
  }

  const call =
    (method: Method): RouteCall =>
    async (path: string, options: RouteOptions & { read?: Reader<unknown> } = {}) => {
      const response = await send(method, path, options)
      const answer: unknown = JSON.parse((await answerText(response)) || '{}')
      return options.read ? mustRead(options.read, answer) : answer
    }

  return {
    get: call('GET'),
    post: call('POST'),
    put: call('PUT'),
    patch: call('PATCH'),
    delete: call('DELETE'),
    send,
    async download(path, name, options) {
      const response = await send('GET', path, options)
      return { name: fileNameOf(response, undefined, name), data: await response.blob() }
    },
  }
}
