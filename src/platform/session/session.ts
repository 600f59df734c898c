import { isPhoneShell } from '~/platform/bridge/host'
import { keptState, webEntryAddress } from './authorization-request'
import { registerWebDevice } from './device-registration'
import { findProvider } from './login'
import { exchangeCode, refreshTokens } from './provider-tokens'
import { clearSecureStore, secureRemove } from './secure-store/secure-store'
import { currentSession, forgetSession, getClientToken, readStoredDevice, restoreEndpoints, restoreSession } from './session-state'

export { adoptStoredDevice, changeIdentity, getClientToken, getIdentity, hasClientToken } from './session-state'

const refreshMarginMs = 30_000

let starting: Promise<void> | undefined

/**
 * Waits until this window knows whether somebody is signed in: restores its session, or completes the login the browser comes
 * back from. Runs once until the session expires.
 */
export function initSession(): Promise<void> {
  starting ??= startSession().catch((failure) => {
    starting = undefined
    throw failure
  })
  return starting
}

async function startSession(): Promise<void> {
  await restoreEndpoints()
  const answer = new URLSearchParams(location.search)
  const code = answer.get('code')
  if (code) {
    await completeWebLogin(code, answer.get('state'))
    return
  }
  await restoreSession()
  const { tokens } = currentSession()
  if (tokens && tokens.expires_at - Date.now() < refreshMarginMs) {
    // The messenger server asks for the client token only; without fresh provider tokens the session goes on.
    await refreshTokens().catch(() => {})
  }
  if (!getClientToken()) await registerWebDevice()
}

async function completeWebLogin(code: string, state: string | null): Promise<void> {
  if (state && state === keptState()) {
    try {
      // A browser whose disk is full has kept nothing of the provider.
      if (!currentSession().endpoints.token_endpoint) await findProvider()
      await exchangeCode(code)
    } catch (failure) {
      console.error('[web-auth] 코드 교환 실패', failure)
    }
  }
  // A code is good for one exchange; reloading the page must not try it again.
  history.replaceState(history.state, '', location.pathname + location.hash)
}

/** Forgets the session after it has expired. Settings and what plugins keep stay for the next login. */
export async function signOutLocal(): Promise<void> {
  const expired = getClientToken()
  forgetSession()
  const stored = await readStoredDevice()
  // Another window may have signed in anew meanwhile; that session is not this window's to remove.
  if (stored && stored.client_token !== expired) return
  await Promise.all(['auth:tokens', 'auth:device', 'auth:identity'].map((key) => secureRemove(key).catch(() => {})))
  starting = undefined
}

/** The user's own sign-out: forgets everything this device keeps. In a browser the page then leaves. */
export async function logoutSession(): Promise<void> {
  const { tokens, endpoints } = currentSession()
  forgetSession()
  await clearSecureStore()
  if (isPhoneShell) return
  const address = endSessionAddress(endpoints.end_session_endpoint, endpoints.client_id, tokens?.id_token)
  // What would ask before the page leaves has to hear of the sign-out first.
  setTimeout(() => location.assign(address))
}

function endSessionAddress(endpoint: string | undefined, clientId: string | undefined, idToken: string | undefined): string {
  if (!endpoint || !clientId) return webEntryAddress
  const parameters = new URLSearchParams({ client_id: clientId, post_logout_redirect_uri: webEntryAddress })
  if (idToken) parameters.set('id_token_hint', idToken)
  return `${endpoint}?${parameters}`
}
