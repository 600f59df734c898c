// @vitest-environment happy-dom
import 'fake-indexeddb/auto'
import { createHash } from 'node:crypto'
import { IDBFactory } from 'fake-indexeddb'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'

/** What the identity provider and the messenger server answer, by the end of the address. */
let answers: Record<string, () => unknown>
/**
 * The fetch stub notes each request before it works out an answer, so failed requests count too.
 * Tests empty the list to count only what follows.
 */
let requests: { path: string; body: string }[]

/**
 * Only the middle part holds data, as base64url JSON. The other two are plain words, so nothing
 * that verifies a signature would accept this token.
 */
const jwt = (claims: object) => `head.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.signature`
const inSeconds = (seconds: number) => Math.floor(Date.now() / 1000) + seconds
const refused = (status: number) => () => new Response('refused', { status })

/** The window after a load of its page at that address. */
async function openPage(address = '/web/') {
  // Fresh modules lose what they held in memory, while localStorage and IndexedDB stay, just as
  // after a reload. What a page still knows afterwards it must have read from storage or from its
  // address.
  vi.resetModules()
  history.replaceState(null, '', address)
  const session = await import('./session')
  const login = await import('./login')
  const store = await import('./secure-store/secure-store')
  const values = await import('./secure-store/plugin-values')
  return { ...session, ...login, ...store, ...values }
}

/**
 * Compares the whole path, unlike the keys of `answers`, which match by their end.
 */
const fieldsSentTo = (path: string) => requests.filter((request) => request.path === path).map(({ body }) => new URLSearchParams(body))

beforeEach(() => {
  vi.stubGlobal('indexedDB', new IDBFactory())
  localStorage.clear()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  requests = []
  answers = {
    '/auth/config': () => ({
      sso_enabled: true,
      authorization_endpoint: 'https://id.example/auth',
      token_endpoint: 'https://id.example/token',
      end_session_endpoint: 'https://id.example/end',
      client_id: 'parlora',
    }),
    '/token': () => ({
      access_token: jwt({ exp: inSeconds(3600) }),
      refresh_token: 'refresh-1',
      id_token: jwt({ sub: 's-1', preferred_username: 'provider.kim', name: '김민준' }),
    }),
    '/register': () => ({ client_token: 'client-1', device_id: 'd-1', identity: { user_tag: 'kim', avatar_url: '/uploads/kim.png' } }),
  }
  // The first key that ends the path wins. A plain value is wrapped as JSON with status 200, and a
  // `Response` passes as it is, so `refused(502)` can stand in for either.
  vi.stubGlobal('fetch', async (address: string, { body = '' }: { body?: string | URLSearchParams } = {}) => {
    const path = new URL(address).pathname
    requests.push({ path, body: String(body) })
    const answer = Object.entries(answers).find(([end]) => path.endsWith(end))?.[1]()
    return answer instanceof Response ? answer : Response.json(answer)
  })
})

/** Starts a browser login and answers the request that the provider receives. */
async function leaveForProvider(): Promise<URL> {
  // `assign` is replaced so that the test can read the address that the login would leave for.
  // Spying again on a method that is already spied on gives the same spy, with its earlier calls.
  const leave = vi.spyOn(location, 'assign').mockImplementation(() => {})
  await (await openPage()).startWebLogin()
  return new URL(String(leave.mock.calls[0]?.[0]))
}

async function signIn() {
  const request = await leaveForProvider()
  // The state is echoed from the request, so it equals the kept one and the code is exchanged.
  // This is a new load of the page, hence the state has to outlive the modules that made it.
  const page = await openPage(`/web/?code=abc&state=${request.searchParams.get('state')}&iss=x#/here`)
  await page.initSession()
  return { request, page }
}

test('a browser login comes back with a registered device, which the next start restores', async () => {
  const { request, page } = await signIn()
  const [exchange] = fieldsSentTo('/token')
  const verifier = exchange?.get('code_verifier') ?? ''
  // 43 is the shortest length that PKCE allows, and what 32 bytes give in base64url without
  // padding.
  expect(verifier).toHaveLength(43)
  expect(request.searchParams.get('code_challenge')).toBe(createHash('sha256').update(verifier).digest('base64url'))
  expect(page.getClientToken()).toBe('client-1')
  // The tag comes from the registration and `user_sub` from the ID token. The display name is the
  // tag too, although the ID token carries another name.
  expect(page.getIdentity()).toMatchObject({ user_tag: 'kim', display_name: 'kim', user_sub: 's-1' })
  // The code and state are gone from the address, so a reload cannot exchange them again; the
  // fragment survives.
  expect(location.pathname + location.search + location.hash).toBe('/web/#/here')

  // This address has no code, so token and identity can only come from the store.
  const later = await openPage()
  await later.initSession()
  expect([later.getClientToken(), later.getIdentity()?.user_tag]).toEqual(['client-1', 'kim'])
})

test('a login comes back also where the disk is full and keeps nothing', async () => {
  // Every IndexedDB write fails, including that of the provider's endpoints. The returning page
  // finds none and has to ask for them again before the exchange.
  const writing = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('The disk is full', 'QuotaExceededError')
  })
  onTestFinished(() => writing.mockRestore())
  const { page } = await signIn()
  expect([page.getClientToken(), page.getIdentity()?.user_tag]).toEqual(['client-1', 'kim'])
})

test('an answer to a login that this browser did not start is not exchanged', async () => {
  await leaveForProvider()
  // The state differs from the kept one, so the exchange is skipped, yet the query is still
  // removed from the address.
  const page = await openPage('/web/?code=abc&state=forged')
  await page.initSession()
  expect([page.hasClientToken(), location.search, fieldsSentTo('/token').length]).toEqual([false, '', 0])
})

test('an expired session is forgotten for good, and the settings stay', async () => {
  const { page } = await signIn()
  await page.secureSet('app:settings', { mute_all: true })
  await page.signOutLocal()
  // `signOutLocal` lets `initSession` run anew. It finds neither tokens nor a device, and the
  // session stays empty although the stub would still answer a registration.
  await page.initSession()
  expect([page.hasClientToken(), page.getIdentity()]).toEqual([false, null])
  expect(await page.listSecureKeys()).toEqual(['app:settings', 'auth:endpoints', 'plugin:owner'])
})

// The columns are the case, the tag that registers next, whether the owner record can be read, and
// whether the old values are found.
test.each([
  ['the same user, who finds their draft and settings', 'kim', true, true],
  ['somebody else, who finds none', 'lee', true, false],
  ['somebody else, while it cannot be read whose they are', 'lee', false, false],
])('after an expired session comes %s', async (_who, user_tag, isOwnerKnown, isFound) => {
  const { page } = await signIn()
  const values = { 'plugin:kv:weekly-report:draft:2026-W10': '쓰던 보고', 'app:settings': { mute_all: true } }
  for (const [key, value] of Object.entries(values)) await page.secureSet(key, value)
  await page.signOutLocal()
  const get = IDBObjectStore.prototype.get
  // Only the read of the owner record fails; other keys go to the saved original, which needs the
  // store as `this`.
  const reading = vi.spyOn(IDBObjectStore.prototype, 'get').mockImplementation(function (this: IDBObjectStore, key) {
    if (key === 'plugin:owner' && !isOwnerKnown) throw new Error('disk busy')
    return get.call(this, key)
  })
  answers['/register'] = () => ({ client_token: 'client-2', identity: { user_tag } })
  // Without this, `leaveForProvider` would read the first login's address from `calls[0]`, and
  // with it an outdated state.
  vi.spyOn(location, 'assign').mockClear()
  const later = await signIn()
  expect(later.page.getIdentity()?.user_tag).toBe(user_tag)
  // The login itself succeeds with the owner unknown; only the check of the values rejects. Once
  // reading works again, the same call succeeds and the other user's values are gone.
  if (!isOwnerKnown) await expect(later.page.ensureOwnValues()).rejects.toThrow('disk busy')
  reading.mockRestore()
  await later.page.ensureOwnValues()
  for (const [key, value] of Object.entries(values)) expect(await later.page.secureGet(key)).toEqual(isFound ? value : undefined)
})

test('a session that another window began meanwhile outlives the old one', async () => {
  const { page } = await signIn()
  // The store now holds `client-2` while the first page still has `client-1`. `signOutLocal` sees
  // the difference and returns before it removes anything.
  await (await openPage()).secureSet('auth:device', { client_token: 'client-2' })
  await page.signOutLocal()
  expect(page.hasClientToken()).toBe(false)
  const later = await openPage()
  await later.initSession()
  expect(later.getClientToken()).toBe('client-2')
})

// The stored token is taken over only if the stored identity is the same user: `kim` moves to
// `client-2`, while `lee` leaves this window at `client-1`.
test.each([
  ['kim', 'client-2'],
  ['lee', 'client-1'],
])('when %s has signed in anew in another window, this one goes on with %s', async (user_tag, token) => {
  const { page } = await signIn()
  const other = await openPage()
  await other.secureSet('auth:device', { client_token: 'client-2' })
  await other.secureSet('auth:identity', { user_tag })
  await page.adoptStoredDevice()
  expect(page.getClientToken()).toBe(token)
})

// The cases lie on both sides of the 30-second margin. Rounding the expiry down costs up to 999
// ms, so 31 seconds leave at least 30,001 ms and 29 leave at most 29,000.
test.each([
  { name: 'not yet due', expiresIn: 31, answer: undefined, requests: 0, refreshToken: 'refresh-1' },
  { name: 'due, the old refresh token stays', expiresIn: 29, answer: { access_token: 'opaque' }, requests: 1, refreshToken: 'refresh-1' },
  { name: 'refused', expiresIn: 29, answer: refused(400), requests: 1, refreshToken: undefined },
])('refreshing at the start: $name', async ({ expiresIn, answer, requests: expected, refreshToken }) => {
  // On a loaded machine a login takes longer than the second between the cases.
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  answers['/token'] = () => ({
    access_token: jwt({ exp: inSeconds(expiresIn) }),
    refresh_token: 'refresh-1',
    id_token: jwt({ sub: 's-1' }),
  })
  await signIn()
  // Drops the exchange made by the login, so that only a refresh is counted.
  requests = []
  answers['/token'] = typeof answer === 'function' ? answer : () => answer
  const page = await openPage()
  await page.initSession()
  expect(fieldsSentTo('/token')).toHaveLength(expected)
  // A refused refresh removes the tokens, but the device and the identity stay, as the next line
  // checks.
  expect(await page.secureGet('auth:tokens')).toEqual(refreshToken ? expect.objectContaining({ refresh_token: refreshToken }) : undefined)
  expect([page.getClientToken(), page.getIdentity()?.user_tag]).toEqual(['client-1', 'kim'])
})

test('signing out forgets everything and ends the session at the provider', async () => {
  const { page } = await signIn()
  const leave = vi.spyOn(location, 'assign').mockImplementation(() => {})
  // The login has already called this spy; what remains in `calls[0]` must be the sign-out's
  // address.
  leave.mockClear()
  await page.logoutSession()
  expect(await page.listSecureKeys()).toEqual([])
  // The page leaves in a timer of its own, after `logoutSession` has resolved.
  await vi.waitFor(() => expect(leave).toHaveBeenCalled())
  const end = new URL(String(leave.mock.calls[0]?.[0]))
  expect(end.origin + end.pathname).toBe('https://id.example/end')
  expect([...end.searchParams.keys()]).toEqual(['client_id', 'post_logout_redirect_uri', 'id_token_hint'])
})

test.each([
  {
    name: 'without single sign-on',
    path: '/auth/config',
    answer: () => ({ sso_enabled: false }),
    text: 'SSO 가 구성되지 않았습니다(서버 auth/config).',
  },
  { name: 'without an answer of the server', path: '/auth/config', answer: refused(502), text: 'auth/config 502' },
])('a login fails with a reason $name', async ({ path, answer, text }) => {
  answers[path] = answer
  await expect((await openPage()).startWebLogin()).rejects.toThrow(text)
})
