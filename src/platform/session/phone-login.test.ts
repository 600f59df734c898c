/*
 * Runs the phone login from the opened address to the stored client token, with the shell's
 * plugins and the server's answers replaced. `openedAt` and `openApp` carry the address out and
 * the callback in, so each test plays the browser's part itself. `beginLogin` must run first,
 * since it sets both.
 */
import 'fake-indexeddb/auto'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const callbackUri = 'bvt.relaydesk://oauth/callback'
const requests: string[] = []
let openedAt: string
let openApp: (url: string) => void

beforeEach(() => {
  // The login module keeps its listener flag and pending login in module variables. Left over, the
  // flag would keep the new `App` stub from getting a listener.
  vi.resetModules()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  localStorage.clear()
  requests.length = 0
  vi.stubGlobal('phoneShell', {
    plugins: {
      App: {
        addListener: (_event: string, listener: (event: { url: string }) => void) => {
          openApp = (url) => listener({ url })
        },
      },
      InAppBrowser: {
        open: async (address: string) => {
          openedAt = address
        },
        close: async () => {},
      },
      NativeHttp: {
        post: async (address: string) => {
          requests.push(new URL(address).pathname)
          return { status: 200, data: address.endsWith('/token') ? { access_token: 'a' } : { client_token: 'client-1' } }
        },
      },
    },
  })
  vi.stubGlobal('fetch', async () =>
    Response.json({
      sso_enabled: true,
      authorization_endpoint: 'https://id.example/auth',
      token_endpoint: 'https://id.example/token',
      client_id: 'parlora',
    }),
  )
})

afterEach(() => {
  vi.useRealTimers()
})

async function beginLogin() {
  openedAt = ''
  const { startNativeLogin } = await import('./login')
  const outcome = startNativeLogin()
  // Marks a rejection as handled before the test gets to await it; `outcome` itself still rejects
  // there.
  outcome.catch(() => {})
  await vi.waitUntil(() => openedAt)
  return { outcome, callback: `${callbackUri}?code=abc&state=${new URL(openedAt).searchParams.get('state')}` }
}

const clientToken = async () => (await import('./session')).getClientToken()

test('the app is signed in once the in-app browser hands the login back', async () => {
  const { outcome, callback } = await beginLogin()
  expect(new URL(openedAt).searchParams.get('redirect_uri')).toBe(callbackUri)
  openApp(callback)
  await outcome
  expect(await clientToken()).toBe('client-1')
})

test('a callback with a foreign state signs nobody in', async () => {
  const { outcome } = await beginLogin()
  openApp(`${callbackUri}?code=abc&state=forged`)
  await expect(outcome).rejects.toThrow('로그인 콜백 검증 실패(state 불일치)')
  expect(requests).toEqual([])
})

test('a login ends after five minutes, and a late callback still registers the device', async () => {
  const { outcome, callback } = await beginLogin()
  vi.advanceTimersByTime(300_000)
  await expect(outcome).rejects.toThrow('로그인 시간이 초과되었습니다.')
  // The timeout has already taken the pending login, so nothing is left to await and the token is
  // polled for.
  openApp(callback)
  await vi.waitUntil(clientToken)
})

test('a login begun anew settles the one that was left', async () => {
  const left = await beginLogin()
  vi.advanceTimersByTime(200_000)
  const { outcome, callback } = await beginLogin()
  // 400 seconds have now passed since the first login, but the second cleared its timer and is
  // itself 200 seconds old.
  vi.advanceTimersByTime(200_000)
  openApp(callback)
  await Promise.all([left.outcome, outcome])
})
