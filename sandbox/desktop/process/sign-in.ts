/*
 * Registers this device with a messenger server and stores the resulting token and identity. A
 * sign-in by tag goes straight to register. Single sign-on takes two calls: begin remembers a
 * request and returns the address to visit, then complete trades the returned code for an access
 * token and registers with that. Only one such request is open at a time, so a second begin
 * replaces the first.
 */
import { createHash, randomBytes, randomUUID } from 'node:crypto'
import { hostname } from 'node:os'
import { Refusal } from '../../server/refusal'
import { type Fields, textOf } from '../../server/request-fields'
import type { Keychain } from './keychain'
import { requestJson } from './server-requests'

/**
 * A platform that isn't listed goes out under Node's own name, so Linux is sent as "linux".
 */
const platforms: Record<string, string> = { darwin: 'macos', win32: 'windows' }

interface OpenRequest {
  serverUrl: string
  config: Fields
  state: string
  verifier: string
}

export type SignIn = ReturnType<typeof createSignIn>

/** Signing in to a messenger server; what comes of it is kept in the keychain. */
export function createSignIn(keychain: Keychain, callback: string, appVersion: () => string) {
  // Made once for each createSignIn call, so repeated registrations through the same object carry
  // the same key.
  const deviceKey = randomUUID()
  let open: OpenRequest | undefined

  async function register(serverUrl: string, headers: Record<string, string>, more: Fields = {}): Promise<void> {
    const deviceName = hostname()
    const device = { device_key: deviceKey, device_name: deviceName, platform: platforms[process.platform] ?? process.platform }
    // A refusal by the server throws here, before anything is written, so the keychain keeps what
    // it had.
    const { identity, client_token, device_id } = await requestJson(`${serverUrl}/api/v1/devices/register`, {
      method: 'POST',
      headers,
      body: { ...device, app_version: appVersion(), ...more },
    })
    keychain.set('auth:device', { client_token, device_id })
    keychain.set('auth:identity', identity)
    // The old settings are spread first, so the others survive and only these four are replaced.
    keychain.set('app:settings', {
      ...keychain.settings(),
      server_url: serverUrl,
      device_id,
      device_key: deviceKey,
      device_name: deviceName,
    })
  }

  const config = (serverUrl: string) => requestJson(`${serverUrl}/api/v1/auth/config?client=desktop`)

  return {
    config,
    /** Where the server has no single sign-on. */
    byTag: (serverUrl: string, userTag: string) => register(serverUrl, {}, { user_tag: userTag }),

    /** The address at which the company's identity provider asks who it is. */
    async begin(serverUrl: string): Promise<string> {
      // The configuration is awaited before open is set, so a failed fetch leaves an earlier
      // request in place. The verifier stays in this process until complete sends it; the address
      // carries only its SHA-256 hash.
      const request = { serverUrl, config: await config(serverUrl), state: randomText(), verifier: randomText() }
      open = request
      const parameters = new URLSearchParams({
        response_type: 'code',
        client_id: String(request.config.client_id),
        redirect_uri: callback,
        scope: 'openid profile email',
        state: request.state,
        code_challenge: createHash('sha256').update(request.verifier).digest('base64url'),
        code_challenge_method: 'S256',
        // The provider may remember the one who signed out here before.
        prompt: 'login',
      })
      return `${request.config.authorization_endpoint}?${parameters}`
    },

    async complete({ code, state }: Fields): Promise<void> {
      const request = open
      // Cleared before the checks, so each request gets one attempt: a wrong state or a missing
      // code also uses it up, and the user has to begin again.
      open = undefined
      if (!request || !textOf(code) || state !== request.state) throw new Refusal(400, '로그인을 처음부터 다시 시작해 주세요.')
      // The parameters go as a form because requestJson leaves a URLSearchParams body as it is.
      const { access_token } = await requestJson(String(request.config.token_endpoint), {
        method: 'POST',
        body: new URLSearchParams({
          grant_type: 'authorization_code',
          code: String(code),
          redirect_uri: callback,
          client_id: String(request.config.client_id),
          code_verifier: request.verifier,
        }),
      })
      await register(request.serverUrl, { authorization: `Bearer ${access_token}` })
    },
  }
}

/**
 * 32 bytes become 43 characters without padding, which is the shortest code verifier that PKCE
 * accepts.
 */
const randomText = () => randomBytes(32).toString('base64url')
