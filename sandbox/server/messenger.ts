import { readdir } from 'node:fs/promises'
import multipart from '@fastify/multipart'
import websocket from '@fastify/websocket'
import fastify, { type FastifyInstance, type FastifyRequest } from 'fastify'
import type { Company } from '../people/types'
import { createConnections } from './connections'
import type { Context, RouteModule } from './context'
import { createDevices, type Device } from './devices'
import { createGatheredNotices } from './gathered-notices'
import { servePage } from './page'
import { Refusal } from './refusal'
import { createReleases } from './releases/releases'
import { fieldsOf, textOf } from './request-fields'
import { createSignIn } from './sign-in/provider'
import { controlRoutes } from './trouble/control-routes'
import { createTrouble } from './trouble/trouble'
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
  stop(): void
}

/** One messenger server with its own world, ready to be handed requests. */
export async function createMessenger(company: Company, { page, kit }: BuiltPages, reset: () => Promise<void>): Promise<Messenger> {
  const connections = createConnections(
    () => world,
    () => devices,
  )
  const notices = createGatheredNotices(connections.push)
  const world: World = createWorld(company, connections.push, notices)
  const devices = createDevices(world)
  const app = fastify({ bodyLimit: 16 * 1024 * 1024, forceCloseConnections: true })
  const deviceOf = (request: FastifyRequest) => devices.byToken(tokenOf(request))
  const endTasks: (() => void)[] = []
  const context: Context = {
    app,
    world,
    devices,
    connections,
    signIn: createSignIn(world),
    page,
    releases: createReleases(page),
    onEnd: (task) => void endTasks.push(task),
    asker: (request) => ownerOf(world, deviceOf(request)),
  }
  const trouble = createTrouble(app, (request) => deviceOf(request)?.owner)

  readJson(app)
  app.setErrorHandler((failure: Error & { statusCode?: number }, _request, reply) => {
    const status = failure instanceof Refusal ? failure.status : (failure.statusCode ?? 500)
    if (status === 500) console.error('[sandbox]', failure)
    return reply.code(status).send({ error: failure.message })
  })
  // An unknown address has no text for the user.
  app.setNotFoundHandler((_request, reply) => reply.code(404).send({}))
  app.addHook('preHandler', async (request) => {
    if (request.url.startsWith('/api/v1/') && !request.is404 && !request.routeOptions.config.open) context.asker(request)
  })
  await app.register(multipart, { limits: { fileSize: largestUpload, files: 1 } })
  await app.register(websocket)
  app.get('/api/v1/ws', { websocket: true, config: { open: true } }, (socket) => connections.accept(socket))
  app.get('/', (_request, reply) => reply.redirect('/web/'))
  if (page) servePage(app, '/web/', page)
  if (kit) servePage(app, '/kit/', kit)
  context.signIn.routes(app)
  controlRoutes(context, trouble, reset)
  for (const module of await routeModules()) await module.routes(context)
  await app.ready()

  return {
    app,
    stop() {
      trouble.clear()
      notices.stop()
      connections.close(undefined, undefined)
      for (const task of endTasks) task()
    },
  }
}

/** The token comes in a header, with pictures and downloads in the address, and from a phone's background tasks in the body. */
function tokenOf(request: FastifyRequest): string {
  const query = fieldsOf(request.query)
  const body = fieldsOf(request.body)
  return textOf(request.headers['x-client-token']) ?? textOf(query.client_token ?? query.token ?? body.client_token) ?? ''
}

function ownerOf(world: World, device: Device | undefined) {
  const owner = device && world.people.get(device.owner)
  if (!owner) throw new Refusal(401, '인증이 만료되었습니다. 다시 로그인 해주세요.')
  return owner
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

async function routeModules(): Promise<RouteModule[]> {
  const routes = new URL('./routes/', import.meta.url)
  const families = await Promise.all((await readdir(routes)).map((subsystem) => familiesIn(new URL(`${subsystem}/`, routes))))
  return Promise.all(families.flat().map((family): Promise<RouteModule> => import(family.href)))
}

async function familiesIn(folder: URL): Promise<URL[]> {
  const entries = await readdir(folder, { withFileTypes: true })
  return entries.flatMap((entry) => {
    if (entry.isDirectory()) return [new URL(`${entry.name}/index.ts`, folder)]
    return entry.name.endsWith('.ts') && !entry.name.endsWith('.test.ts') ? [new URL(entry.name, folder)] : []
  })
}
