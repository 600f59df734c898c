import { readLocal } from '~/foundation/storage/local-storage'
import type { AuthConfig } from '~/platform/bridge/core'
import { isPhoneShell, serverBaseUrl, webEntryPath } from '~/platform/bridge/host'
import { toBase64Url } from './base64url'

/** The address by which the phone's in-app browser hands a login back to the app. */
export const loginCallbackUri = 'bvt.relaydesk://oauth/callback'
export const webEntryAddress = serverBaseUrl + webEntryPath
export const loginRedirectUri = isPhoneShell ? loginCallbackUri : webEntryAddress

const verifierKey = 'parlora:pkce_verifier'
const stateKey = 'parlora:pkce_state'

export const keptVerifier = (): string | null => readLocal(verifierKey)
export const keptState = (): string | null => readLocal(stateKey)

export function forgetAuthorizationRequest(): void {
  localStorage.removeItem(verifierKey)
  localStorage.removeItem(stateKey)
}

const randomText = (bytes: number): string => toBase64Url(crypto.getRandomValues(new Uint8Array(bytes)))

async function challengeOf(verifier: string): Promise<string> {
  return toBase64Url(new Uint8Array(await crypto.subtle.digest('SHA-256', new TextEncoder().encode(verifier))))
}

/**
 * The address at which the identity provider asks the user to sign in. The secrets that prove the answer is meant for us
 * stay in local storage, since the page may be gone until it arrives.
 */
export async function newAuthorizationRequest(config: AuthConfig): Promise<string> {
  const verifier = randomText(32)
  const state = randomText(16)
  localStorage.setItem(verifierKey, verifier)
  localStorage.setItem(stateKey, state)
  const parameters = new URLSearchParams({
    response_type: 'code',
    client_id: config.client_id ?? '',
    redirect_uri: loginRedirectUri,
    scope: 'openid profile email',
    state,
    code_challenge: await challengeOf(verifier),
    code_challenge_method: 'S256',
  })
  return `${config.authorization_endpoint}?${parameters}`
}
