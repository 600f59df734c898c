import { UserChangedError } from '~/platform/bridge/errors'
import { fieldsOf, oneOf, textOf } from '~/platform/bridge/json-fields'
import { secureGet, secureRemove, secureSet } from './secure-store/secure-store'

/** The identity provider's tokens. The messenger server knows this device by its client token alone. */
export interface TokenSet {
  access_token: string
  refresh_token?: string
  id_token?: string
  /** Epoch milliseconds. */
  expires_at: number
}

/** Who is signed in, as the identity provider and then the messenger server name them. */
export interface SessionIdentity {
  user_tag: string
  display_name: string
  /** The name that the organisation gave, where the user has chosen another one. */
  base_display_name?: string
  custom_display_name?: string
  email?: string
  avatar_url?: string
  user_sub?: string
  /** Absent until the server has said whether the user is a guest. */
  user_kind?: 'internal' | 'external'
}

interface DeviceBinding {
  client_token: string
  device_id?: string
}

interface AuthEndpoints {
  token_endpoint?: string
  end_session_endpoint?: string
  client_id?: string
}

interface Session {
  tokens: TokenSet | null
  identity: SessionIdentity | null
  device: DeviceBinding | null
  endpoints: AuthEndpoints
}

/** What this window knows; each item is stored as "auth:" and its name. */
const session: Session = { tokens: null, identity: null, device: null, endpoints: {} }

export const currentSession = (): Readonly<Session> => session
export const getClientToken = (): string | null => session.device?.client_token ?? null
export const hasClientToken = (): boolean => session.device !== null
export const getIdentity = (): SessionIdentity | null => session.identity

/** Taken before a request, it throws once somebody else has signed in meanwhile. */
export function sameUserCheck(): () => void {
  const asker = session.identity?.user_tag
  return () => {
    const present = session.identity?.user_tag
    if (asker && present && asker !== present) throw new UserChangedError()
  }
}

/** Changes the session and what the next start restores. */
export async function keepInSession<Item extends keyof Session>(item: Item, value: Session[Item]): Promise<void> {
  session[item] = value
  await secureSet(`auth:${item}`, value)
}

/** The user changed their own name or picture. Without this, the settings would go on giving the old one. */
export async function changeIdentity(change: Partial<SessionIdentity>): Promise<void> {
  if (session.identity) await keepInSession('identity', { ...session.identity, ...change })
}

export async function forgetTokens(): Promise<void> {
  session.tokens = null
  await secureRemove('auth:tokens')
}

/** Forgets who is signed in, in this window's memory only. */
export function forgetSession(): void {
  session.tokens = null
  session.identity = null
  session.device = null
}

export async function restoreEndpoints(): Promise<void> {
  const stored = fieldsOf(await secureGet('auth:endpoints'))
  session.endpoints = {
    token_endpoint: textOf(stored.token_endpoint),
    end_session_endpoint: textOf(stored.end_session_endpoint),
    client_id: textOf(stored.client_id),
  }
}

export async function restoreSession(): Promise<void> {
  const [tokens, identity, device] = await Promise.all([secureGet('auth:tokens'), secureGet('auth:identity'), readStoredDevice()])
  session.tokens = readTokens(tokens)
  session.identity = readIdentity(identity)
  session.device = device
}

export async function readStoredDevice(): Promise<DeviceBinding | null> {
  return readDevice(await secureGet('auth:device'))
}

/**
 * Another window of this browser may have registered the device anew, which ends the token held here; the new one then
 * holds for this window too. Whoever signed in as somebody else there changes nothing here.
 */
export async function adoptStoredDevice(): Promise<void> {
  const identity = readIdentity(await secureGet('auth:identity'))
  const device = await readStoredDevice()
  if (device && identity?.user_tag === session.identity?.user_tag) session.device = device
}

export function readDevice(value: unknown): DeviceBinding | null {
  const { client_token, device_id } = fieldsOf(value)
  const token = textOf(client_token)
  return token ? { client_token: token, device_id: textOf(device_id) } : null
}

export function readIdentity(value: unknown): SessionIdentity | null {
  const fields = fieldsOf(value)
  const userTag = textOf(fields.user_tag)
  if (!userTag) return null
  return {
    user_tag: userTag,
    display_name: textOf(fields.display_name) ?? userTag,
    base_display_name: textOf(fields.base_display_name),
    custom_display_name: textOf(fields.custom_display_name),
    email: textOf(fields.email),
    avatar_url: textOf(fields.avatar_url),
    user_sub: textOf(fields.user_sub),
    user_kind: oneOf(['internal', 'external'])(fields.user_kind),
  }
}

function readTokens(value: unknown): TokenSet | null {
  const { access_token, refresh_token, id_token, expires_at } = fieldsOf(value)
  const accessToken = textOf(access_token)
  if (!accessToken || typeof expires_at !== 'number') return null
  return { access_token: accessToken, refresh_token: textOf(refresh_token), id_token: textOf(id_token), expires_at }
}
