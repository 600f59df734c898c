/*
 * Walks the whole sign-in over HTTP against one sandbox, which starts on a free port before the
 * tests and is shared by them. A walk goes from the start address to the choice of a person and on
 * to a redirect that carries a code. The code, together with the verifier behind the start
 * address's challenge, is traded for tokens, and `register` then uses the access token to enrol a
 * device. Each `openBrowser()` keeps its own cookies, so a test decides which requests come from
 * the same visitor.
 */
import { createHash, randomBytes } from 'node:crypto'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { type Sandbox, startSandbox } from '../start'
import { smallCompany } from '../testing/small-company'

let sandbox: Sandbox
beforeAll(async () => {
  sandbox = await startSandbox({ port: 0, company: smallCompany })
})
afterAll(() => sandbox.stop())

/** Walks addresses as a browser does: with cookies, one redirect at a time. */
function openBrowser() {
  const cookies = new Map<string, string>()
  return async (address: string, form?: Record<string, string>) => {
    const answer = await fetch(new URL(address, sandbox.address), {
      redirect: 'manual',
      headers: { cookie: [...cookies].map((cookie) => cookie.join('=')).join('; ') },
      ...(form && { method: 'POST', body: new URLSearchParams(form) }),
    })
    for (const cookie of answer.headers.getSetCookie()) {
      // Keeps the name and value and drops the attributes: `sid=abc; Path=/` is stored as `sid`
      // with `abc`. A later cookie of the same name replaces the earlier one.
      const [, name = '', value = ''] = cookie.match(/^([^=]+)=([^;]*)/) ?? []
      cookies.set(name, value)
    }
    return { status: answer.status, next: answer.headers.get('location') ?? '', text: await answer.text() }
  }
}

/**
 * 32 bytes become 43 base64url characters, the shortest verifier that PKCE allows. The start
 * address carries only its SHA-256 hash; the verifier itself is first sent when the code is
 * exchanged.
 */
const verifier = randomBytes(32).toString('base64url')

async function signInConfig() {
  const config = await (await fetch(`${sandbox.address}/api/v1/auth/config?client=web`)).json()
  const page = `${sandbox.address}/web/`
  const question = new URLSearchParams({
    response_type: 'code',
    client_id: config.client_id,
    redirect_uri: page,
    scope: 'openid profile email',
    state: 'state',
    code_challenge: createHash('sha256').update(verifier).digest('base64url'),
    code_challenge_method: 'S256',
  })
  return { ...config, page, start: `${config.authorization_endpoint}?${question}` }
}

/**
 * Needs a browser that is not signed in yet, since the first redirect must lead to the choice of a
 * person. Answers with an empty string if the last redirect has no `code`, and throws if there was
 * no redirect, because `new URL('')` is invalid.
 */
async function codeFor(browse: ReturnType<typeof openBrowser>, start: string, person: string): Promise<string> {
  const choice = await browse(start)
  const chosen = await browse(choice.next, { person })
  const arrival = await browse(chosen.next)
  return new URL(arrival.next).searchParams.get('code') ?? ''
}

async function register(accessToken: string) {
  const headers = { authorization: `Bearer ${accessToken}`, 'content-type': 'application/json' }
  const body = JSON.stringify({ platform: 'web', device_name: 'Web', device_key: 'key', app_version: 'web' })
  const answer = await fetch(`${sandbox.address}/api/v1/devices/register`, { method: 'POST', headers, body })
  return { status: answer.status, body: await answer.json() }
}

it('signs in with a code, renews the tokens, and asks again after signing out', async () => {
  const browse = openBrowser()
  const { client_id, page, start, token_endpoint, end_session_endpoint } = await signInConfig()
  const code = await codeFor(browse, start, 'ara')
  const exchange = { grant_type: 'authorization_code', code, redirect_uri: page, client_id, code_verifier: verifier }
  const tokens = JSON.parse((await browse(token_endpoint, exchange)).text)
  expect(JSON.parse(Buffer.from(tokens.id_token.split('.')[1], 'base64url').toString())).toMatchObject({
    preferred_username: 'ara',
    email: 'ara@example.com',
    name: 'ara',
  })
  const device = await register(tokens.access_token)
  expect(device).toMatchObject({ status: 200, body: { identity: { user_tag: 'ara' } } })
  const profiles = await fetch(`${sandbox.address}/api/v1/devices/profiles`, { headers: { 'x-client-token': device.body.client_token } })
  expect(profiles.status).toBe(200)

  const renewed = JSON.parse(
    (await browse(token_endpoint, { grant_type: 'refresh_token', refresh_token: tokens.refresh_token, client_id })).text,
  )
  expect((await register(renewed.access_token)).status).toBe(200)

  // The cookies still hold the session, so the same start address gives a code at once, without
  // asking for a person.
  expect((await browse(start)).next).toContain('code=')
  const leave = new URLSearchParams({ client_id, post_logout_redirect_uri: page, id_token_hint: tokens.id_token })
  const leaving = await browse(`${end_session_endpoint}?${leave}`)
  // Signing out has to be confirmed in a form, so its address and `xsrf` value are read from the
  // page and sent back with the same cookies.
  const [, confirm = ''] = leaving.text.match(/action="([^"]+)"/) ?? []
  const [, xsrf = ''] = leaving.text.match(/name="xsrf" value="([^"]+)"/) ?? []
  expect((await browse(confirm, { xsrf, logout: 'yes' })).next).toBe(page)
  expect((await browse(start)).next).toContain('/interaction/')
})

it('gives nothing for a stolen code or a made-up token, nor to who has left the company', async () => {
  const { client_id, page, start, token_endpoint } = await signInConfig()
  const code = await codeFor(openBrowser(), start, 'ara')
  // The code is genuine, but this fresh verifier does not hash to the challenge that the code was
  // issued for.
  const theft = {
    grant_type: 'authorization_code',
    code,
    redirect_uri: page,
    client_id,
    code_verifier: randomBytes(32).toString('base64url'),
  }
  expect((await openBrowser()(token_endpoint, theft)).status).toBe(400)
  expect((await register('made-up')).status).toBe(401)
  // The walk may end without a code or break off with an error; `catch` turns both into the same
  // empty string.
  expect(await codeFor(openBrowser(), start, 'gone').catch(() => '')).toBe('')
})

it('leads into the messenger from a sign-in that is over', async () => {
  const browse = openBrowser()
  const { next: choice } = await browse((await signInConfig()).start)
  await browse((await browse(choice, { person: 'ara' })).next)
  // The person was already chosen at this address, so opening it again, or even choosing somebody
  // else there, leads to the messenger's page.
  expect((await browse(choice)).next).toBe('/web/')
  expect((await browse(choice, { person: 'bom' })).next).toBe('/web/')
})
