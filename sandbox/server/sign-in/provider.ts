/*
 * Runs an OpenID Connect provider inside the Fastify server and lets people sign in by choosing
 * who they are. A request first finds the provider for the address it came in on, which is created
 * on first use. The provider sends the browser to the interaction page, the chosen tag finishes
 * the interaction, and the provider goes on to issue codes and tokens. Keys and stored records are
 * shared by all of these providers and last as long as the process.
 */
import { generateKeyPairSync, randomBytes } from 'node:crypto'
import type { ServerResponse } from 'node:http'
import type { FastifyInstance, FastifyRequest } from 'fastify'
import type Provider from 'oidc-provider'
import type { Configuration } from 'oidc-provider'
import type { Person } from '../../people/types'
import { canSignIn } from '../company/accounts'
import { fieldsOf, requiredText } from '../request-fields'
import { nameOf } from '../world/records'
import type { World } from '../world/world'
import { leavingPage, loginPage, refusalPage } from './login-page'
import { createMemoryAdapters } from './memory-adapter'

const mountPath = '/oidc'
/**
 * Serves both as the mobile client's registered redirect and as the prefix that keepAppLinks looks
 * for, so the two can't drift apart.
 */
const mobileCallback = 'bvt.relaydesk://oauth/callback'
/**
 * In seconds, the unit of the provider's lifetimes: 14 days are 1,209,600.
 */
const day = 24 * 60 * 60

type ClientKind = 'web' | 'mobile' | 'desktop'

export interface SignIn {
  routes(app: FastifyInstance): void
  /** What the client needs to know to send somebody to the provider. */
  endpoints(request: FastifyRequest, client: ClientKind): Record<string, unknown>
  /** Whose access token this is, when the provider issued it and it still holds. */
  ownerOfAccessToken(request: FastifyRequest, token: string): Promise<Person | undefined>
}

/** The identity provider: authorization code with PKCE, refresh and end of session. Everybody of the company signs in with one press. */
export function createSignIn(world: World): SignIn {
  // Made anew for each sign-in object, so ID tokens signed before a restart no longer verify. The
  // P-256 curve is what ES256 requires.
  const { privateKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  // Held in common so that a session or token stored through one address can be found through
  // another.
  const shared = {
    jwks: { keys: [{ ...privateKey.export({ format: 'jwk' }), alg: 'ES256', use: 'sig' }] },
    cookieKeys: [randomBytes(32).toString('hex')],
    adapter: createMemoryAdapters(),
  }
  /** The issuer is the address the browser uses, so there is a provider for each of this machine's names. */
  const providers = new Map<string, Promise<Provider>>()

  function providerFor(request: FastifyRequest): Promise<Provider> {
    const origin = originOf(request)
    const known = providers.get(origin)
    if (known) return known
    const provider = createProvider(world, origin, shared)
    // The promise is stored before it settles, so requests that arrive together wait for the same
    // provider and don't each build one.
    providers.set(origin, provider)
    return provider
  }

  return {
    routes(app) {
      app.register(async (scope) => {
        // This path also falls under the wildcard route below, but Fastify prefers the more
        // specific one.
        const address = `${mountPath}/interaction/:id`
        scope.addContentTypeParser('application/x-www-form-urlencoded', { parseAs: 'string' }, (_request, body, done) =>
          done(null, Object.fromEntries(new URLSearchParams(String(body)))),
        )
        // The browser's Back leads to a sign-in that is over; the messenger knows whether another is needed.
        scope.addHook('preHandler', async (request, reply) => {
          const provider = await providerFor(request)
          // interactionDetails rejects when the cookie or its interaction is gone. That is turned
          // into undefined, and the reply sent from the hook keeps the route's handler from
          // running.
          const interaction = await provider.interactionDetails(request.raw, reply.raw).catch(() => undefined)
          // Status 303 makes the browser follow with a GET, even after a submitted form.
          if (!interaction) return reply.redirect('/web/', 303)
        })
        scope.get(address, async (_request, reply) => {
          return reply.type('text/html; charset=utf-8').send(loginPage([...world.people.values()]))
        })
        scope.post(address, async (request, reply) => {
          const provider = await providerFor(request)
          // Read before the hijack, while Fastify can still answer an error.
          const accountId = requiredText(fieldsOf(request.body), 'person')
          // From here on Fastify sends nothing, and the provider writes its redirect to the raw
          // response.
          reply.hijack()
          await provider.interactionFinished(request.raw, reply.raw, { login: { accountId } })
        })
      })
      app.register(async (scope) => {
        // The provider reads bodies itself.
        scope.removeAllContentTypeParsers()
        // Calls done without touching the payload, so the stream is still unread when the provider
        // gets it.
        scope.addContentTypeParser('*', (_request, _payload, done) => done(null))
        scope.all(`${mountPath}/*`, async (request, reply) => {
          const provider = await providerFor(request)
          reply.hijack()
          // Must come before the callback, which sets the Location header on this response.
          if (request.headers['sec-fetch-dest'] === 'iframe') keepAppLinks(reply.raw)
          // The provider routes without the mount: /oidc/auth?x=1 becomes /auth?x=1. It still
          // needs originalUrl to work out the prefix for the addresses it generates.
          const raw = Object.assign(request.raw, { originalUrl: request.url, url: request.url.slice(mountPath.length) })
          await provider.callback()(raw, reply.raw)
        })
      })
    },
    endpoints(request, client) {
      // Derived from the request like the provider's own issuer, so the client is sent to the
      // provider that serves the address it already uses. The client_id below must match one
      // registered in configure.
      const issuer = `${originOf(request)}${mountPath}`
      return {
        sso_enabled: true,
        authorization_endpoint: `${issuer}/auth`,
        token_endpoint: `${issuer}/token`,
        end_session_endpoint: `${issuer}/session/end`,
        client_id: `messenger-${client}`,
      }
    },
    async ownerOfAccessToken(request, token) {
      const provider = await providerFor(request)
      const found = await provider.AccessToken.find(token)
      // A token may outlive the right to sign in, so the person is looked up again each time.
      return found && activePerson(world, found.accountId)
    },
  }
}

/** The phone's in-app browser can't follow an address that belongs to an app; it gets a page whose address names it. */
function keepAppLinks(response: ServerResponse): void {
  // Bound before the method is replaced; otherwise the new setHeader would call itself.
  const setHeader = response.setHeader.bind(response)
  response.setHeader = (name, value) => {
    const isAppLink = name.toLowerCase() === 'location' && String(value).startsWith(mobileCallback)
    return setHeader(name, isAppLink ? `/phone/app-link?to=${encodeURIComponent(String(value))}` : value)
  }
}

/**
 * The host includes a port other than the default. Issuer, redirect addresses and the key in
 * providers all rest on this string, so they have to come from here.
 */
function originOf(request: FastifyRequest): string {
  return `http://${request.host}`
}

/**
 * Undefined both for an unknown tag and for a person who may no longer sign in.
 */
function activePerson(world: World, tag: string): Person | undefined {
  const person = world.people.get(tag)
  return person && canSignIn(person) ? person : undefined
}

async function createProvider(world: World, origin: string, shared: Shared): Promise<Provider> {
  const { default: OpenIdProvider, interactionPolicy } = await loadQuietly()
  const policy = interactionPolicy.base()
  // Without the consent prompt nothing would grant the scopes, which is why loadExistingGrant does
  // so itself.
  policy.remove('consent')
  // A browser's session outlives an account that was closed meanwhile.
  policy.get('login')?.checks.add(new interactionPolicy.Check('account_closed', 'The account is closed', ({ oidc }) => !oidc.account))
  const configuration = configure(world, origin, shared)
  // The policy can only be built once the package has loaded, so it is joined here to the
  // interaction address from configure.
  const interactions = { ...configuration.interactions, policy }
  return new OpenIdProvider(`${origin}${mountPath}`, { ...configuration, interactions })
}

/** The package greets every start on Node.js 20 with a warning that asks for 22, though all we use of it works on both. */
async function loadQuietly() {
  const warn = console.warn
  console.warn = () => {}
  try {
    // The await is needed: without it the finally block would restore console.warn before the
    // package had loaded.
    return await import('oidc-provider')
  } finally {
    console.warn = warn
  }
}

interface Shared {
  jwks: Configuration['jwks']
  cookieKeys: string[]
  adapter: Configuration['adapter']
}

function configure(world: World, origin: string, { jwks, cookieKeys, adapter }: Shared): Configuration {
  // Redirect addresses are compared as exact strings, so the slash at the end counts.
  const page = `${origin}/web/`
  // None means that these clients have no secret to show at the token endpoint. The ID token
  // algorithm has to match the key in shared.
  const publicClient = {
    token_endpoint_auth_method: 'none',
    grant_types: ['authorization_code', 'refresh_token'],
    response_types: ['code'],
    id_token_signed_response_alg: 'ES256',
  } as const
  return {
    adapter,
    jwks,
    cookies: { keys: cookieKeys },
    clients: [
      { ...publicClient, client_id: 'messenger-web', redirect_uris: [page], post_logout_redirect_uris: [page] },
      { ...publicClient, client_id: 'messenger-mobile', application_type: 'native', redirect_uris: [mobileCallback] },
      { ...publicClient, client_id: 'messenger-desktop', redirect_uris: [`${origin}/desktop/signed-in`] },
    ],
    // Scripts in a browser may call the provider only from the origin it serves.
    clientBasedCORS: (_context, asking) => asking === origin,
    claims: { openid: ['sub'], profile: ['preferred_username', 'name'], email: ['email'] },
    conformIdTokenClaims: false,
    // Undefined for a closed account leaves the provider's context without one, and the
    // account_closed check then asks for a new login.
    findAccount(_context, tag) {
      const person = activePerson(world, tag)
      if (!person) return undefined
      return {
        accountId: tag,
        claims: () => ({ sub: tag, preferred_username: tag, name: nameOf(world, tag), email: person.email }),
      }
    },
    features: {
      devInteractions: { enabled: false },
      rpInitiatedLogout: {
        logoutSource(context, form) {
          context.body = leavingPage(form)
        },
        // Used when a sign-out names no address to return to.
        postLogoutSuccessSource(context) {
          context.redirect(page)
        },
      },
    },
    interactions: { url: (_context, interaction) => `${mountPath}/interaction/${interaction.uid}` },
    // Replaces the default rule, which also looks for the offline_access scope. All three clients
    // are registered with this grant type.
    issueRefreshToken: async (_context, client) => client.grantTypeAllowed('refresh_token'),
    /** Nobody is asked whether the messenger may know their name. */
    async loadExistingGrant(context) {
      const { client, session, provider } = context.oidc
      // Without a signed-in session there is nothing to attach a grant to, and the login prompt
      // comes first.
      if (!client || !session?.accountId) return undefined
      const known = session.grantIdFor(client.clientId)
      const grant =
        (known && (await provider.Grant.find(known))) || new provider.Grant({ clientId: client.clientId, accountId: session.accountId })
      // Covers every scope that the claims above define, whether the grant was found or is new.
      grant.addOIDCScope('openid profile email')
      // Saving gives the grant the id by which codes and tokens refer to it.
      await grant.save()
      return grant
    },
    renderError(context, _out, error) {
      context.type = 'html'
      context.body = refusalPage(error.message)
    },
    ttl: {
      AccessToken: 60 * 60,
      AuthorizationCode: 60,
      Grant: 14 * day,
      IdToken: 60 * 60,
      Interaction: 60 * 60,
      RefreshToken: 14 * day,
      Session: 14 * day,
    },
  }
}
