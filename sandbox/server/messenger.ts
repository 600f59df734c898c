import multipart from '@fastify/multipart'
import websocket from '@fastify/websocket'
import fastify, { type FastifyInstance, type FastifyRequest } from 'fastify'
import type { Company } from '../people/types'
import type { Context } from './context'
import { createDevices } from './devices'
import { routeFamilies } from './families'
import { serveIntroduction } from './introduction'
import { servePage } from './page'
import { createConnections } from './push/connections'
import { createGatheredNotices } from './push/gathered-notices'
import { Refusal } from './refusal'
import { createReleases } from './releases/releases'
import { fieldsOf, textOf } from './request-fields'
import { createSignIn } from './sign-in/provider'
import { controlRoutes } from './trouble/control-routes'
import { answerSwitch } from './trouble/switch'
import { createTrouble } from './trouble/trouble'
import { createClock } from './world/clock'
import { createWorld, type World } from './world/world'

const largestUpload = 600 * 1024 * 1024

/** Folders of built pages; what is missing is not served. */
export interface BuiltPages {
  /** The client, at "/web/" and inside the phone at "/phone/". */
  page?: string
  /** The interface kit side by side, at "/kit/". */
  kit?: string
}

export interface Messenger {
  app: FastifyInstance
  stop(): Promise<void>
}

/** One messenger server with its own world, ready to be handed requests. */
export async function createMessenger(
  company: Company,
  { page, kit }: BuiltPages,
  reset: (afterYears?: boolean) => Promise<void>,
): Promise<Messenger> {
  const connections = createConnections(
    () => world,
    () => devices,
  )
  const notices = createGatheredNotices(connections.push)
  const clock = createClock()
  const endTasks: (() => void | Promise<void>)[] = []
  const growthTasks: (() => void | Promise<void>)[] = []
  const world: World = createWorld(company, {
    now: clock.now,
    at: clock.at,
    push: connections.push,
    countsChanged: notices.countsChanged,
    messageRead: notices.messageRead,
    onEnd: (task) => void endTasks.push(task),
  })
  const devices = createDevices(world)
  const app = fastify({ bodyLimit: 16 * 1024 * 1024, forceCloseConnections: true })
  const deviceOf = (request: FastifyRequest) => devices.byToken(tokenOf(request))
  const context: Context = {
    app,
    world,
    devices,
    connections,
    signIn: createSignIn(world),
    page,
    releases: createReleases(page),
    asker: (request) => signedIn(world.people.get(context.askingDevice(request).owner)),
    askingDevice: (request) => signedIn(deviceOf(request)),
    onSwitch: (which, turn) => answerSwitch(app, which, turn),
    onGrowth: (grow) => void growthTasks.push(grow),
    introduce: serveIntroduction(app, world),
  }

  readJson(app)
  app.setErrorHandler((failure: Error & { statusCode?: number }, { socket }, reply) => {
    const status = failure instanceof Refusal ? failure.status : (failure.statusCode ?? 500)
    // Whoever takes a file out of a message hangs up.
    if (status === 500 && !socket.destroyed) console.error('[sandbox]', failure)
    return reply.code(status).send({ error: failure.message })
  })
  // An unknown address has no text for the user.
  app.setNotFoundHandler((_request, reply) => reply.code(404).send({}))
  app.addHook('preHandler', async (request) => {
    if (request.url.startsWith('/api/v1/') && !request.is404 && !request.routeOptions.config.open) context.asker(request)
  })
  await app.register(multipart, { limits: { fileSize: largestUpload, files: 1 } })
  await app.register(websocket)
  // After the sockets' plugin, which only then closes a connection whose upgrade was refused.
  const trouble = createTrouble(app, (request) => deviceOf(request)?.owner)
  app.get('/api/v1/ws', { websocket: true, config: { open: true } }, (socket) => connections.accept(socket))
  app.get('/', (_request, reply) => reply.redirect('/web/'))
  if (page) servePage(app, '/web/', page)
  if (kit) servePage(app, '/kit/', kit)
  context.signIn.routes(app)
  controlRoutes(context, { clock, reset })
  for (const family of await routeFamilies()) await family.routes(context)
  if (company.grown) for (const grow of growthTasks) await grow()
  await app.ready()

  return {
    app,
    async stop() {
      clock.stop()
      trouble.clear()
      notices.stop()
      connections.close(undefined, undefined)
      await Promise.all(endTasks.map((task) => task()))
    },
  }
}

/** The token comes in a header, with pictures and downloads in the address, and from a phone's background tasks in the body. */
function tokenOf(request: FastifyRequest): string {
  const query = fieldsOf(request.query)
  const body = fieldsOf(request.body)
  return textOf(request.headers['x-client-token']) ?? textOf(query.client_token ?? query.token ?? body.client_token) ?? ''
}

function signedIn<Who>(who: Who | undefined): Who {
  if (!who) throw new Refusal(401, '인증이 만료되었습니다. 다시 로그인 해주세요.')
  return who
}

/** A request may announce JSON and carry nothing. */
function readJson(app: FastifyInstance): void {
  app.addContentTypeParser('application/json', { parseAs: 'string' }, (_request, body, done) => {
    try {
      done(null, body.length > 0 ? JSON.parse(String(body)) : undefined)
    } catch {
      done(new Refusal(400, '요청을 읽을 수 없습니다.'))
    }
  })
}
