// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { errorMessage } from './bridge/errors'
import { apiFetch, buildApiUrl, restDelete, restGet, restPost } from './rest'
import { keepInSession } from './session/session-state'

/** `stored` is what another window of the browser has put there. */
const session = vi.hoisted((): { token: string | null; stored: string | null } => ({ token: 'old', stored: 'old' }))
// `adoptStoredDevice` copies `stored` into `token`, so the token can change between a refused
// request and its repetition.
vi.mock('./session/session', () => ({
  initSession: async () => {},
  getClientToken: () => session.token,
  adoptStoredDevice: async () => {
    session.token = session.stored
  },
}))

/**
 * Used up one per request, in order. They are functions so that an answer can change the session
 * at the moment it arrives.
 */
let answers: (() => Response)[]
let sent: RequestInit[]
const expired = vi.fn()
window.addEventListener('parlora:auth-expired', expired)

beforeEach(() => {
  session.token = session.stored = 'old'
  sent = []
  expired.mockClear()
  vi.stubGlobal('fetch', async (_address: string, request: RequestInit) => {
    sent.push(request)
    return answers.shift()?.()
  })
})

const json = (body: unknown, status = 200) => Response.json(body, { status })

test('a query leaves out what is absent and joins one that the path already has', () => {
  const query = { q: '김 민준', limit: 0, before: null, after: undefined, empty: '' }
  // Zero and the empty text count as values and stay; only null and undefined go. The space
  // becomes a plus sign.
  expect(buildApiUrl('/api/v1/x', query)).toMatch(/\/api\/v1\/x\?q=%EA%B9%80\+%EB%AF%BC%EC%A4%80&limit=0&empty=$/)
  expect(buildApiUrl('/api/v1/x?a=1', { b: 2 })).toMatch(/x\?a=1&b=2$/)
})

test('after a rejected token the request goes once more, with the one another window may have got', async () => {
  session.stored = 'new'
  answers = [() => json({ error: 'expired' }, 401), () => json({ ok: true })]
  expect(await restGet('/api/v1/x')).toEqual({ ok: true })
  // The headers are built anew for each attempt, which is how the second one picks up the adopted
  // token.
  expect(sent.map((request) => new Headers(request.headers).get('X-Client-Token'))).toEqual(['old', 'new'])
  expect(expired).not.toHaveBeenCalled()
})

test('a token rejected twice ends the session, unless the request was none of the session', async () => {
  // The first call uses two of the refusals, its request and the repetition. The one without
  // `auth` is not repeated and uses the third.
  answers = Array.from({ length: 3 }, () => () => json({ error: 'no' }, 401))
  await expect(restGet('/api/v1/x')).rejects.toMatchObject({ status: 401 })
  expect(expired).toHaveBeenCalledTimes(1)
  await expect(apiFetch('/api/v1/auth/config', { auth: false })).rejects.toMatchObject({ status: 401 })
  expect(expired).toHaveBeenCalledTimes(1)
  expect(sent).toHaveLength(3)
})

// In the first case no token is left before the repetition, so there is no session to end. In the
// second the repetition goes out with `old`, but the token is `new` when its refusal arrives, and
// the two must match for the event.
test.each([
  { when: 'after the sign-out', stored: null, since: null },
  { when: 'after the next sign-in', stored: 'old', since: 'new' },
])('a refusal that comes $when ends no session', async ({ stored, since }) => {
  session.stored = stored
  const refuse = () => json({}, 401)
  answers = [
    refuse,
    () => {
      session.token = since
      return refuse()
    },
  ]
  await expect(restGet('/api/v1/x')).rejects.toMatchObject({ status: 401 })
  expect(expired).not.toHaveBeenCalled()
})

// The user is checked before the status is looked at. So a 200 is not handed over, and a 401 leads
// neither to a repetition nor to an expired session.
test.each([200, 401])('an answer %i after somebody else has signed in is dropped, and nothing goes out in their name', async (status) => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  const becomes = (user_tag: string) => void keepInSession('identity', { user_tag, display_name: user_tag })
  becomes('kim')
  answers = [
    () => {
      becomes('lee')
      return json({}, status)
    },
  ]
  await expect(restPost('/api/v1/x')).rejects.toThrow('로그인한 사용자가 바뀌어')
  expect([sent.length, expired.mock.calls]).toEqual([1, []])
})

// Only an `error` field becomes the message; otherwise the status does. The body is kept in each
// case, as plain text where it does not parse.
test.each([
  { answer: () => json({ error: '이름이 이미 있습니다' }, 409), message: '이름이 이미 있습니다', body: { error: '이름이 이미 있습니다' } },
  { answer: () => json({ detail: 1 }, 500), message: 'HTTP 500', body: { detail: 1 } },
  { answer: () => new Response('<h1>Bad gateway</h1>', { status: 502 }), message: 'HTTP 502', body: '<h1>Bad gateway</h1>' },
])('a refusal says why: $message', async ({ answer, message, body }) => {
  answers = [answer]
  await expect(restPost('/api/v1/x')).rejects.toMatchObject({ name: 'ApiError', message, body })
})

test('answers come as their content type says, and requests carry a body where the route expects one', async () => {
  answers = [() => new Response(null, { status: 204 }), () => new Response('text'), () => json([1])]
  // The calls run one after the other, so each gets the answer at its own place in the list.
  expect([await restDelete('/api/v1/x'), await restPost('/api/v1/x', null), await restGet('/api/v1/x')]).toEqual([undefined, 'text', [1]])
  // A missing body becomes an empty record for DELETE, an explicit null is sent as JSON, and GET
  // has no body at all.
  expect(sent.map(({ body }) => body)).toEqual(['{}', 'null', undefined])
})

test('a page in place of an answer is a failure, and an empty answer is none, whatever its type', async () => {
  const headers = { 'Content-Type': 'text/html; charset=utf-8' }
  // Both come with status 200, so it is the content that decides: the page is refused, the empty
  // text returned.
  answers = [() => new Response('\n<!doctype html><title>Sign in</title>', { headers }), () => new Response('', { headers })]
  await expect(restPost('/api/v1/x')).rejects.toThrow('서버 대신 다른 페이지가 응답했습니다')
  expect(await restPost('/api/v1/x')).toBe('')
  expect(expired).not.toHaveBeenCalled()
})

// A GET can simply be tried again later, but another method may have reached the server before the
// wait ended, so its advice differs.
test.each([
  ['GET', restGet, '잠시 후'],
  ['POST', restPost, '이미 처리되었을 수'],
])('a %s without an answer is abandoned, and says so', async (_, ask, advice) => {
  vi.useFakeTimers()
  // Never answers by itself and rejects only with the reason of the abort, as the real `fetch`
  // does.
  vi.stubGlobal(
    'fetch',
    (_address: string, { signal }: RequestInit) =>
      new Promise((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason))),
  )
  // The handler is attached before the clock moves; otherwise the rejection would come while
  // nobody handles it.
  const failure = ask('/api/v1/x').catch((reason: unknown) => reason)
  // The default wait of `apiFetch`, which these calls leave unchanged.
  await vi.advanceTimersByTimeAsync(30_000)
  expect(errorMessage(await failure)).toContain(`서버가 제때 응답하지 않았습니다. ${advice}`)
  vi.useRealTimers()
})
