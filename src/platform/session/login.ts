import type { AuthConfig } from '~/platform/bridge/core'
import { isPhoneShell, restUrl } from '~/platform/bridge/host'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import { getNativePlugin } from '~/platform/bridge/phone-shell'
import { keptState, loginCallbackUri, newAuthorizationRequest } from './authorization-request'
import { exchangeCode } from './provider-tokens'
import { hasClientToken, keepInSession } from './session-state'

const phoneLoginTimeoutMs = 300_000

async function loadAuthConfig(): Promise<AuthConfig> {
  const address = restUrl(`/api/v1/auth/config?client=${isPhoneShell ? 'mobile' : 'web'}`)
  const response = await fetch(address, { headers: { Accept: 'application/json' } })
  if (!response.ok) throw new Error(`auth/config ${response.status}`)
  const answer = fieldsOf(await response.json())
  return {
    sso_enabled: answer.sso_enabled === true,
    authorization_endpoint: textOf(answer.authorization_endpoint),
    token_endpoint: textOf(answer.token_endpoint),
    end_session_endpoint: textOf(answer.end_session_endpoint),
    client_id: textOf(answer.client_id),
  }
}

/** Asks the server where its users sign in. The session keeps what is needed once they come back. */
export async function findProvider(): Promise<AuthConfig> {
  const config = await loadAuthConfig()
  const { token_endpoint, end_session_endpoint, client_id } = config
  if (!config.sso_enabled || !config.authorization_endpoint || !token_endpoint || !client_id) {
    throw new Error('SSO 가 구성되지 않았습니다(서버 auth/config).')
  }
  await keepInSession('endpoints', { token_endpoint, end_session_endpoint, client_id })
  return config
}

/** Prepares a login and answers the address where it goes on. */
const beginLogin = async (): Promise<string> => newAuthorizationRequest(await findProvider())

/** Leaves the page for the identity provider, which sends the browser back with a code. */
export async function startWebLogin(): Promise<void> {
  location.assign(await beginLogin())
}

interface PendingLogin {
  resolve(outcome?: Promise<void>): void
  reject(failure: unknown): void
}

let pendingNativeLogin: PendingLogin | undefined
let phoneLoginTimer: ReturnType<typeof setTimeout> | undefined
let listening = false

/** Signs in through the phone's in-app browser; settles when this device is registered. */
export async function startNativeLogin(): Promise<void> {
  const address = await beginLogin()
  listenLoginCallback()
  const browser = getNativePlugin('InAppBrowser')
  if (!browser) throw new Error('인앱 브라우저 플러그인을 찾을 수 없습니다.')

  const outcome = waitForCallback()
  browser.open(address).catch(failPendingLogin)
  await outcome
}

function waitForCallback(): Promise<void> {
  const abandoned = pendingNativeLogin
  const outcome = new Promise<void>((resolve, reject) => {
    pendingNativeLogin = { resolve, reject }
  })
  // Whoever closed the in-app browser and started again waits for one login, not for two.
  abandoned?.resolve(outcome)
  clearTimeout(phoneLoginTimer)
  phoneLoginTimer = setTimeout(() => failPendingLogin(new Error('로그인 시간이 초과되었습니다.')), phoneLoginTimeoutMs)
  return outcome
}

function takePendingLogin(): PendingLogin | undefined {
  const login = pendingNativeLogin
  pendingNativeLogin = undefined
  clearTimeout(phoneLoginTimer)
  return login
}

function failPendingLogin(failure: unknown): void {
  takePendingLogin()?.reject(failure)
}

function listenLoginCallback(): void {
  if (listening) return
  listening = true
  getNativePlugin('App')?.addListener('urlOpened', ({ url }) => void handleLoginCallback(url))
}

/** A login that comes back after its time still registers this device; only nobody waits for it any more. */
async function handleLoginCallback(url: string): Promise<void> {
  if (!url.startsWith(loginCallbackUri)) return
  const login = takePendingLogin()
  getNativePlugin('InAppBrowser')
    ?.close()
    .catch(() => {})
  try {
    await completeNativeLogin(new URL(url).searchParams)
    login?.resolve()
  } catch (failure) {
    login?.reject(failure)
  }
}

async function completeNativeLogin(answer: URLSearchParams): Promise<void> {
  const code = answer.get('code')
  const state = keptState()
  if (!code || !state || answer.get('state') !== state) throw new Error('로그인 콜백 검증 실패(state 불일치)')
  await exchangeCode(code)
  if (!hasClientToken()) throw new Error('디바이스 등록 실패')
}
