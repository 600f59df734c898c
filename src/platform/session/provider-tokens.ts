/*
 * Turns an authorization code into stored tokens, an identity and a registered device, and later
 * trades the refresh token for new tokens. Both paths post a form to the token endpoint kept in
 * the session and read the answer alike. A login needs the verifier and endpoints kept beforehand;
 * a refresh needs the endpoints and tokens that a login left.
 */
import { errorMessage } from '~/platform/bridge/errors'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import { forgetAuthorizationRequest, keptVerifier, loginRedirectUri } from './authorization-request'
import { registerWebDevice } from './device-registration'
import { decodeIdToken, tokenExpiry } from './jwt'
import { postForm, refusalText } from './post-form'
import { currentSession, forgetTokens, keepInSession, type TokenSet } from './session-state'

const formHeaders = { 'Content-Type': 'application/x-www-form-urlencoded' }

function readTokenAnswer(answer: unknown): TokenSet {
  const { access_token, refresh_token, id_token } = fieldsOf(answer)
  const accessToken = textOf(access_token) ?? ''
  return {
    access_token: accessToken,
    refresh_token: textOf(refresh_token),
    id_token: textOf(id_token),
    expires_at: tokenExpiry(accessToken),
  }
}

async function applyTokens(answer: unknown): Promise<void> {
  const tokens = readTokenAnswer(answer)
  await keepInSession('tokens', tokens)
  const identity = tokens.id_token ? decodeIdToken(tokens.id_token) : null
  // Without an ID token, or with one that names nobody, the identity held so far stays.
  if (identity) await keepInSession('identity', identity)
}

/** Completes a login: the code becomes tokens, and these a registered device. */
export async function exchangeCode(code: string): Promise<void> {
  const verifier = keptVerifier()
  const { token_endpoint: endpoint, client_id: clientId } = currentSession().endpoints
  if (!verifier || !endpoint || !clientId) throw new Error('PKCE 상태 누락 — 로그인 재시도 필요')

  const text = await step('token-fetch', async () => {
    const answer = await postForm(endpoint, formHeaders, {
      grant_type: 'authorization_code',
      code,
      redirect_uri: loginRedirectUri,
      client_id: clientId,
      code_verifier: verifier,
    })
    if (!answer.ok) throw new Error(refusalText('token exchange', answer))
    return answer.text
  })
  // Parsing is a step of its own, so an answer that is no JSON reads as `[token-json]` and not as
  // a failed request.
  const answer = await step('token-json', async (): Promise<unknown> => JSON.parse(text))
  await step('applyTokens', () => applyTokens(answer))
  await step('register', registerWebDevice)
  // Reached only when the device is registered: a failure in an earlier step leaves the
  // authorization request kept.
  forgetAuthorizationRequest()
}

/** Names the step in the failure's text: a login passes through several hands, and the user reports what they read. */
async function step<Result>(name: string, run: () => Promise<Result>): Promise<Result> {
  try {
    return await run()
  } catch (failure) {
    throw new Error(`[${name}] ${failure === undefined ? 'undefined-thrown' : errorMessage(failure)}`, { cause: failure })
  }
}

let refreshing: Promise<string | null> | undefined

/** The new access token, or null when the provider grants none. */
export function refreshTokens(): Promise<string | null> {
  // Callers that come while a refresh is under way share its promise, so the refresh token is sent
  // once. Clearing it on success and failure alike lets the next call ask again.
  refreshing ??= requestRefresh().finally(() => {
    refreshing = undefined
  })
  return refreshing
}

async function requestRefresh(): Promise<string | null> {
  const { tokens, endpoints } = currentSession()
  if (!tokens?.refresh_token || !endpoints.token_endpoint || !endpoints.client_id) return null
  const answer = await postForm(endpoints.token_endpoint, formHeaders, {
    grant_type: 'refresh_token',
    refresh_token: tokens.refresh_token,
    client_id: endpoints.client_id,
  })
  if (!answer.ok) {
    // A refusal ends these tokens, in memory even where removing the stored copy fails. A request
    // that throws instead rejects and leaves them in place.
    await forgetTokens().catch(() => {})
    return null
  }
  const fresh = readTokenAnswer(JSON.parse(answer.text))
  // A refresh changes nothing about who is signed in: the identity stays as the messenger server gave it.
  await keepInSession('tokens', { ...fresh, refresh_token: fresh.refresh_token ?? tokens.refresh_token })
  return fresh.access_token
}
