/*
 * Plays both sides of a device sign-in and remembers who is connected. A request for a device code
 * stores a grant, the page lets somebody answer it by its user code, and the next poll by the same
 * person turns an allowed grant into a login. Grants and logins live in memory inside
 * githubRoutes, and expiry follows the world's clock, so advancing that clock ages the codes.
 */
import { randomBytes, randomUUID } from 'node:crypto'
import type { GithubDeviceCode, GithubDevicePoll } from '~/platform/bridge/tool-records/weekly-report'
import { minuteMs } from '../../../company/seoul-time'
import type { Context } from '../../../context'
import { fieldsOf, textOf } from '../../../request-fields'
import { defineSwitch } from '../../../trouble/switch'
import { answeredPage, codePage } from './github-page'
import { repositories } from './repositories'

/** Whether the administrator has set up personal connections. */
const setGithub = defineSwitch<{ configured: boolean }>('weekly-report/github')

/**
 * One attempt to connect. It stays without an answer until the page is submitted, and the answer
 * takes effect only when the device polls.
 */
interface Grant {
  tag: string
  userCode: string
  expiresAt: number
  polledAt?: number
  answer?: 'allow' | 'deny'
}

const base = '/api/v1/weekly-report/github'
const pagePath = '/github/device'
const intervalSeconds = 2
const codeLifeMs = 15 * minuteMs

/**
 * Four random bytes make eight hex digits, and the replacement puts a hyphen after the first four:
 * a1b2c3d4 becomes A1B2-C3D4.
 */
const newUserCode = () => randomBytes(4).toString('hex').toUpperCase().replace(/^.{4}/, '$&-')

/** Both ends of the device flow: the server's routes and GitHub's page. Answers with the way to ask who is connected. */
export function githubRoutes({ app, world, asker, onSwitch }: Context): (tag: string) => string | undefined {
  /** By device code. */
  const grants = new Map<string, Grant>()
  // Login by user tag.
  const logins = new Map<string, string>()
  let configured = true
  onSwitch(setGithub, (order) => {
    configured = order.configured
  })

  app.get(`${base}/status`, async (request) => {
    const login = logins.get(asker(request).tag)
    return { connected: login !== undefined, configured, login }
  })

  app.post(`${base}/device-code`, async (request): Promise<GithubDeviceCode> => {
    if (!configured) return { ok: false, error: 'GitHub 연결이 설정되지 않았습니다.' }
    const device_code = randomUUID()
    const user_code = newUserCode()
    grants.set(device_code, { tag: asker(request).tag, userCode: user_code, expiresAt: world.now() + codeLifeMs })
    return {
      ok: true,
      device_code,
      user_code,
      verification_uri: `${request.protocol}://${request.host}${pagePath}`,
      interval: intervalSeconds,
    }
  })

  app.post(`${base}/device-poll`, async (request): Promise<GithubDevicePoll> => {
    const deviceCode = textOf(fieldsOf(request.body).device_code) ?? ''
    const grant = grants.get(deviceCode)
    // An unknown code leaves grant undefined, which equals no tag, so it gets the same error as a
    // code that belongs to somebody else.
    if (grant?.tag !== asker(request).tag) return { status: 'error', error: '알 수 없는 코드입니다.' }
    // Expiry is checked before the answer, so a code that was allowed but not polled in time
    // doesn't connect.
    if (world.now() > grant.expiresAt) return { status: 'error', error: '코드가 만료되었습니다. 다시 연결하세요.' }
    if (grant.answer === 'deny') return { status: 'error', error: 'GitHub에서 연결을 거부했습니다.' }
    if (grant.answer === 'allow') {
      // Gives harin.park the login harin-park, the form in which the repositories name the authors
      // of changes.
      const login = grant.tag.replace('.', '-')
      logins.set(grant.tag, login)
      // A grant connects once; polling again with the same code finds nothing and reports an
      // unknown code.
      grants.delete(deviceCode)
      return { status: 'connected', login }
    }
    // Polls at 0, 1.5 and 3 seconds give pending, slow_down and slow_down, because a hasty poll
    // also restarts the two seconds.
    const isHasty = grant.polledAt !== undefined && world.now() - grant.polledAt < intervalSeconds * 1000
    grant.polledAt = world.now()
    return { status: isHasty ? 'slow_down' : 'pending' }
  })

  app.post(`${base}/disconnect`, async (request) => {
    logins.delete(asker(request).tag)
    return { ok: true }
  })

  // The changes are taken out of each entry, so the list shows only what describes the repository
  // itself.
  app.get(`${base}/repos`, async (request) => ({
    repos: logins.has(asker(request).tag) ? repositories.map(({ changes, ...listed }) => listed) : [],
  }))

  app.register(async (scope) => {
    // Registered inside this scope, the form parser doesn't apply to the routes above. It passes
    // the body on as text, which URLSearchParams reads below.
    scope.addContentTypeParser('application/x-www-form-urlencoded', { parseAs: 'string' }, (_request, body, done) => done(null, body))
    scope.get(pagePath, async (_request, reply) => reply.type('text/html').send(codePage()))
    scope.post(pagePath, async (request, reply) => {
      const form = new URLSearchParams(textOf(request.body))
      const typed = form.get('code')?.trim().toUpperCase()
      // Case and outer spaces don't matter in what was typed, but the hyphen does. An answered
      // grant no longer matches, so the first answer stands.
      const grant = [...grants.values()].find(
        ({ userCode, expiresAt, answer }) => userCode === typed && !answer && world.now() <= expiresAt,
      )
      if (!grant) return reply.code(400).type('text/html').send(codePage('틀렸거나 만료된 코드입니다.'))
      // Anything other than allow counts as a refusal.
      grant.answer = form.get('answer') === 'allow' ? 'allow' : 'deny'
      return reply.type('text/html').send(answeredPage(grant.answer === 'allow'))
    })
  })

  return (tag) => logins.get(tag)
}
