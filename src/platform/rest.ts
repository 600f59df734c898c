import { answerText } from '~/foundation/server/answer-text'
import { ApiError, NoAnswerInTimeError } from '~/platform/bridge/errors'
import { restUrl } from '~/platform/bridge/host'
import { adoptStoredDevice, getClientToken, initSession } from './session/session'
import { sameUserCheck } from './session/session-state'

export type Query = Record<string, unknown>

interface RequestOptions {
  method?: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'
  /** Any JSON value. */
  body?: unknown
  query?: Query
  /** Without it the request neither waits for the session nor carries the client token. */
  auth?: boolean
  /** How long to wait for the answer's headers; the body may take longer. */
  timeoutMs?: number
}

/** The address of a path that begins with "/api/v1/"; null and absent query values are left out. */
export function buildApiUrl(path: string, query: Query = {}): string {
  const parameters = new URLSearchParams()
  for (const [name, value] of Object.entries(query)) {
    if (value !== null && value !== undefined) parameters.append(name, String(value))
  }
  const address = restUrl(path)
  if (parameters.size === 0) return address
  return `${address}${address.includes('?') ? '&' : '?'}${parameters}`
}

/**
 * Asks the messenger server. `Answer` is the caller's word for what the route answers; leave it out to get `unknown`
 * and read the answer field by field.
 */
export async function apiFetch<Answer = unknown>(path: string, options: RequestOptions = {}): Promise<Answer> {
  const { auth = true } = options
  if (auth) await initSession()
  const checkUser = sameUserCheck()
  let response = await send(path, options)
  if (auth) checkUser()
  if (response.status === 401 && auth) {
    await adoptStoredDevice()
    const token = getClientToken()
    response = await send(path, options)
    checkUser()
    // A refusal that comes late says nothing about the session that has begun since.
    if (response.status === 401 && token && token === getClientToken()) announceExpiredSession()
  }
  if (!response.ok) throw await refusal(response)
  return readAnswer(response)
}

async function send(path: string, { method = 'GET', body, query, auth = true, timeoutMs = 30_000 }: RequestOptions): Promise<Response> {
  const headers: Record<string, string> = { Accept: 'application/json' }
  if (body !== undefined) headers['Content-Type'] = 'application/json'
  const token = auth ? getClientToken() : null
  if (token) headers['X-Client-Token'] = token

  const abandon = new AbortController()
  const timer = setTimeout(() => abandon.abort(new NoAnswerInTimeError({ mayHaveArrived: method !== 'GET' })), timeoutMs)
  try {
    return await fetch(buildApiUrl(path, query), { method, headers, body: JSON.stringify(body), signal: abandon.signal })
  } finally {
    clearTimeout(timer)
  }
}

function announceExpiredSession(): void {
  window.dispatchEvent(new Event('parlora:auth-expired'))
}

async function refusal(response: Response): Promise<ApiError> {
  const text = await response.text().catch(() => undefined)
  const body = parseJson(text)
  const hasReason = typeof body === 'object' && body !== null && 'error' in body
  return new ApiError(hasReason ? String(body.error) : `HTTP ${response.status}`, response.status, body)
}

/** The parsed value, or the text itself when it is no JSON. */
function parseJson(text: string | undefined): unknown {
  try {
    return JSON.parse(text ?? '')
  } catch {
    return text
  }
}

async function readAnswer(response: Response) {
  if (response.status === 204) return undefined
  const isJson = response.headers.get('content-type')?.includes('application/json')
  return isJson ? response.json() : answerText(response)
}

export const restGet = <Answer = unknown>(path: string, query?: Query) => apiFetch<Answer>(path, { query })
export const restPost = <Answer = unknown>(path: string, body: unknown = {}) => apiFetch<Answer>(path, { method: 'POST', body })
export const restPatch = <Answer = unknown>(path: string, body: unknown = {}) => apiFetch<Answer>(path, { method: 'PATCH', body })
export const restPut = <Answer = unknown>(path: string, body: unknown = {}) => apiFetch<Answer>(path, { method: 'PUT', body })
export const restDelete = <Answer = unknown>(path: string, body: unknown = {}) => apiFetch<Answer>(path, { method: 'DELETE', body })

/** A copy of a request's body or query that also names this device, which many routes ask for. */
export function withClientToken<Fields extends object>(fields: Fields): Fields & { client_token?: string } {
  const token = getClientToken()
  return token ? { ...fields, client_token: token } : fields
}

/** The outcome as a record with a status, for callers that decide by it; never fails. */
export async function wrapStatus<Answer>(pending: Promise<Answer>): Promise<{ status: number; data: Answer | null }> {
  try {
    return { status: 200, data: await pending }
  } catch (failure) {
    return { status: failure instanceof ApiError ? failure.status : 500, data: null }
  }
}
