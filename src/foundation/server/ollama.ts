import { fieldOf, fieldsOf, listOf, textOf } from '~/platform/bridge/json-fields'
import type { ChatTurn } from '~/platform/bridge/namespaces/assistant'

/* A language model server of the user's or the company's. It is an outside party: the plain `fetch` knows nothing of our token. */

/** "localhost:11434" means http; without a scheme it would be a path on the messenger's own server. */
const withScheme = (endpoint: string) => (/^https?:\/\//i.test(endpoint) ? endpoint : `http://${endpoint}`)

/** Slashes at the end of the address don't matter. */
export const askOllama = (endpoint: string, path: '/api/tags' | '/api/chat', request?: RequestInit): Promise<Response> =>
  fetch(withScheme(endpoint).replace(/\/+$/, '') + path, request)

const within = (timeoutMs: number | undefined) => (timeoutMs ? { signal: AbortSignal.timeout(timeoutMs) } : undefined)

export function probeOllama(endpoint: string, timeoutMs: number): Promise<boolean> {
  return askOllama(endpoint, '/api/tags', within(timeoutMs)).then(
    ({ ok }) => ok,
    () => false,
  )
}

const readModelNames = fieldOf('models', listOf(fieldOf('name', textOf)))

/** The names of its models; none, whatever goes wrong. */
export function listOllamaModels(endpoint: string, timeoutMs?: number): Promise<string[]> {
  return askOllama(endpoint, '/api/tags', within(timeoutMs))
    .then(async (response) => (response.ok ? readModelNames(await response.json()) : []))
    .catch(() => [])
}

/** Asks for a whole answer, not a stream. `more` are further fields of the request. */
export function ollamaChatRequest(model: string, messages: ChatTurn[], timeoutMs: number, more: object): RequestInit {
  return {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ model, messages, stream: false, ...more }),
    signal: AbortSignal.timeout(timeoutMs),
  }
}

/** The text of a whole answer; empty when it has none. */
export const ollamaReply = (answer: unknown): string => textOf(fieldsOf(fieldsOf(answer).message).content) ?? ''
