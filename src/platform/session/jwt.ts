import { type Fields, fieldsOf, textOf } from '~/platform/bridge/json-fields'
import { fromBase64Url } from './base64url'
import type { SessionIdentity } from './session-state'

/** How long an access token is taken to live when it does not say. */
const defaultLifeMs = 300_000

function payloadOf(token: string): Fields {
  try {
    return fieldsOf(JSON.parse(new TextDecoder().decode(fromBase64Url(token.split('.')[1] ?? ''))))
  } catch {
    return {}
  }
}

/** Epoch milliseconds at which the token expires. */
export function tokenExpiry(token: string): number {
  const { exp } = payloadOf(token)
  return typeof exp === 'number' && exp ? exp * 1000 : Date.now() + defaultLifeMs
}

export function decodeIdToken(token: string): SessionIdentity | null {
  const claims = payloadOf(token)
  const userTag = String(claims.preferred_username ?? claims.email ?? claims.sub ?? '')
  if (!userTag) return null
  return {
    user_tag: userTag,
    display_name: String(claims.name ?? claims.preferred_username ?? userTag),
    email: textOf(claims.email),
    user_sub: textOf(claims.sub),
  }
}
