// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
// Read once before the tests, so that no test's time goes into it.
import './install'

/**
 * Hoisted because `vi.mock` factories are moved above the imports and could not reach ordinary
 * constants. The mocks read `token` at each call, so a test sets it before it opens the page.
 */
const session = vi.hoisted(() => ({ token: null as string | null }))
const signOutLocal = vi.hoisted(() => vi.fn(async () => {}))
const startSharedWs = vi.hoisted(() => vi.fn(async () => {}))
const startWebLogin = vi.hoisted(() => vi.fn(async () => {}))
vi.mock('./session/session', () => ({
  initSession: async () => {},
  hasClientToken: () => session.token !== null,
  getClientToken: () => session.token,
  getIdentity: () => null,
  logoutSession: async () => {},
  signOutLocal,
}))
vi.mock('./session/login', () => ({ startWebLogin, startNativeLogin: async () => {} }))
vi.mock('./socket/connection', () => ({
  startSharedWs,
  stopWs: vi.fn(),
  reconnectWs: vi.fn(),
  getWsState: () => 'disconnected',
  subscribePresenceTags: vi.fn(),
  unsubscribePresenceTags: vi.fn(),
  queryPresenceTags: vi.fn(),
}))

/** The page as it starts at an address. */
async function openPage(address: string) {
  // The adapter remembers in a module variable that it is installed; without fresh modules, a
  // second page would return from `installWebAdapter` at once.
  vi.resetModules()
  // The adapter sets `api` only where it is undefined, so one left by an earlier page would stay,
  // tied to that page's modules.
  Reflect.deleteProperty(globalThis, 'api')
  history.replaceState(null, '', address)
  const { installWebAdapter } = await import('./install')
  installWebAdapter()
  // A timer fires after the promise callbacks already waiting, so the session's start has passed
  // its mocked awaits by then.
  await new Promise((resolve) => setTimeout(resolve))
}

beforeEach(() => {
  vi.clearAllMocks()
  session.token = null
})

// Without a token, the login starts once and the whole query goes, `x=2` included, since only path
// and hash are written back. With one, the start returns after connecting and never looks at the
// address.
test.each([
  { what: 'a link may ask for the login', token: null, connects: 0, logsIn: 1, search: '' },
  { what: 'which leaves those alone who are signed in', token: 'token', connects: 1, logsIn: 0, search: '?login=1&x=2' },
])('$what', async ({ token, connects, logsIn, search }) => {
  session.token = token
  await openPage('/web/?login=1&x=2#notice')
  expect(startSharedWs).toHaveBeenCalledTimes(connects)
  expect(startWebLogin).toHaveBeenCalledTimes(logsIn)
  expect(location.search).toBe(search)
  expect(location.hash).toBe('#notice')
})

test('several requests that find the session expired sign out once', async () => {
  session.token = 'token'
  await openPage('/web/')
  const loggedOut = vi.fn()
  api.onLoggedOut(loggedOut)
  signOutLocal.mockClear()
  window.dispatchEvent(new Event('parlora:auth-expired'))
  // Arrives while the first event still awaits `signOutLocal`, so `endingSession` turns it away.
  window.dispatchEvent(new Event('parlora:auth-expired'))
  await new Promise((resolve) => setTimeout(resolve))
  expect(loggedOut).toHaveBeenCalledTimes(1)
  expect(loggedOut).toHaveBeenCalledWith({})
})
