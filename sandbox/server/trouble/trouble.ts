import { randomUUID } from 'node:crypto'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'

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

export interface PlannedTrouble {
  pattern: RequestPattern
  mishap: Mishap
  /** How many requests it catches; without it, all until the trouble is cleared. */
  times?: number
}

interface Trouble extends PlannedTrouble {
  id: string
  caught: number
  /** Settles when the trouble has caught its first request. */
  firstCatch: Promise<void>
  noteCatch(): void
  released: Promise<void>
  release(): void
}

export interface LoggedRequest {
  /** Epoch milliseconds of the arrival. */
  at: number
  method: string
  path: string
  query: unknown
  person: string | null
  body: unknown
  /** Null while the request is being answered. */
  status: number | null
}

const longestLog = 5000

export type TroubleMaker = ReturnType<typeof createTrouble>

/** Lets planned trouble happen to requests, and remembers all that came. */
export function createTrouble(app: FastifyInstance, personOf: (request: FastifyRequest) => string | undefined) {
  const planned = new Map<string, Trouble>()
  const struck = new WeakMap<FastifyRequest, Trouble>()
  const logged = new WeakMap<FastifyRequest, LoggedRequest>()
  let log: LoggedRequest[] = []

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
    log.push(entry)
    if (log.length > longestLog) log = log.slice(-longestLog / 2)

    const trouble = [...planned.values()].find(({ pattern, caught, times }) => caught < (times ?? Infinity) && matches(pattern, entry))
    if (!trouble) return
    trouble.caught += 1
    trouble.noteCatch()
    struck.set(request, trouble)
    if (trouble.mishap.at !== 'arrival') return
    const answer = await befall(trouble, request)
    if (answer) await sendInstead(reply, answer)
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

  return {
    plan(plan: PlannedTrouble): string {
      const { promise: firstCatch, settle: noteCatch } = signal()
      const { promise: released, settle: release } = signal()
      const id = randomUUID()
      planned.set(id, { ...plan, id, caught: 0, firstCatch, noteCatch, released, release })
      return id
    },
    caught: async (id: string) => planned.get(id)?.firstCatch,
    /** Ends one trouble and lets go what it holds. */
    release(id: string): void {
      planned.get(id)?.release()
      planned.delete(id)
    },
    clear(): void {
      for (const trouble of planned.values()) trouble.release()
      planned.clear()
    },
    requests: (pattern: RequestPattern) => log.filter((entry) => matches(pattern, entry)),
    forgetRequests(): void {
      log = []
    },
  }
}

function signal() {
  let settle = () => {}
  const promise = new Promise<void>((resolve) => {
    settle = resolve
  })
  return { promise, settle }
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

async function befall({ mishap, released }: Trouble, request: FastifyRequest) {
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
