import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { createPlans, type Trouble } from './plans'

/** Which requests something happens to. What is left out matches everything. */
export interface RequestPattern {
  method?: string
  /** The whole path without the query; "*" stands for one step of it. */
  path?: string
  /** Tag of the person whose device asks. */
  person?: string
}

/**
 * What happens to a request. On its arrival the server has not yet handled it: a refused message is not sent.
 * At its answer everything is done and told to the others, and only the answer is late, another one, or lost.
 */
export type Mishap = { at: 'arrival' | 'answer' } & (
  | { kind: 'delay'; ms: number }
  | { kind: 'hold' }
  | { kind: 'answer'; status: number; body?: unknown }
  | { kind: 'cut' }
)

export interface LoggedRequest {
  /** Epoch milliseconds of the arrival. */
  at: number
  method: string
  path: string
  query: unknown
  person: string | null
  body: unknown
  /** Null while the request is being answered, and for one that was cut. */
  status: number | null
}

/** Lets planned trouble happen to requests, and remembers all that came. */
export function createTrouble(app: FastifyInstance, personOf: (request: FastifyRequest) => string | undefined) {
  const plans = createPlans<RequestPattern, Mishap, LoggedRequest>(matches)
  const struck = new WeakMap<FastifyRequest, Trouble<Mishap>>()
  const logged = new WeakMap<FastifyRequest, LoggedRequest>()

  app.addHook('onRequest', async (request, reply) => {
    const path = pathOf(request)
    if (path.startsWith('/sandbox/')) return
    const person = personOf(request)
    const entry = {
      at: Date.now(),
      method: request.method,
      path,
      query: request.query,
      person: person ?? null,
      body: undefined,
      status: null,
    }
    logged.set(request, entry)
    const trouble = plans.arrive(entry)
    if (!trouble) return
    struck.set(request, trouble)
    if (trouble.mishap.at !== 'arrival') return
    const answer = await befall(trouble, request)
    if (answer) await sendInstead(reply, answer)
    // A request that has arrived whole would be carried out even without its connection.
    if (trouble.mishap.kind === 'cut') reply.hijack()
  })
  app.addHook('preHandler', async (request) => {
    const entry = logged.get(request)
    if (entry) entry.body = request.body
  })
  app.addHook('onSend', async (request, reply, payload) => {
    const trouble = struck.get(request)
    if (trouble?.mishap.at !== 'answer') return payload
    const answer = await befall(trouble, request)
    if (!answer) return payload
    reply.code(answer.status).removeHeader('content-length')
    if (answer.body === undefined) {
      reply.removeHeader('content-type')
      return ''
    }
    reply.type('application/json; charset=utf-8')
    return JSON.stringify(answer.body)
  })
  app.addHook('onResponse', async (request, reply) => {
    const entry = logged.get(request)
    if (entry) entry.status = reply.statusCode
  })

  plans.serve(app, 'requests')
  return { clear: plans.clear }
}

function pathOf(request: FastifyRequest): string {
  return request.url.split('?', 1)[0] ?? ''
}

function matches(pattern: RequestPattern, request: LoggedRequest): boolean {
  if (pattern.method && pattern.method !== request.method) return false
  if (pattern.person && pattern.person !== request.person) return false
  if (!pattern.path) return true
  const wanted = pattern.path.split('/')
  const steps = request.path.split('/')
  return wanted.length === steps.length && wanted.every((step, index) => step === '*' || step === steps[index])
}

async function befall({ mishap, released }: Trouble<Mishap>, request: FastifyRequest) {
  if (mishap.kind === 'delay') await new Promise((resolve) => setTimeout(resolve, mishap.ms))
  if (mishap.kind === 'hold') await released
  if (mishap.kind === 'cut') request.raw.socket.destroy()
  return mishap.kind === 'answer' ? mishap : undefined
}

function sendInstead(reply: FastifyReply, { status, body }: { status: number; body?: unknown }) {
  return body === undefined
    ? reply.code(status).send()
    : reply.code(status).type('application/json; charset=utf-8').send(JSON.stringify(body))
}
