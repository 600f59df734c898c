import { Readable } from 'node:stream'
import fastify from 'fastify'
import { fieldsOf, textOf } from '../request-fields'
import { isoTime } from '../world/iso-time'
import { perWorld } from '../world/per-world'
import type { World } from '../world/world'
import { askModel, turnsOf } from './model'

export const localModelName = 'sandbox:latest'

const corsHeaders = {
  'access-control-allow-origin': '*',
  'access-control-allow-methods': 'GET, POST, OPTIONS',
  'access-control-allow-headers': 'content-type',
}

/**
 * The address of a model server on the user's own machine, which speaks Ollama's wire format. It starts when the address
 * is first asked for, on a free port: the usual one is left to a real server that may be running here.
 */
export const localServerOf = perWorld(async (world): Promise<string> => {
  const app = createLocalServer(world)
  const listening = app.listen({ port: 0, host: '127.0.0.1' })
  world.onEnd(() => void listening.then(() => app.close()))
  return listening
})

function createLocalServer(world: World) {
  const app = fastify({ bodyLimit: 16 * 1024 * 1024, forceCloseConnections: true })
  app.addHook('onRequest', async (_request, reply) => void reply.headers(corsHeaders))
  app.options('/*', (_request, reply) => reply.code(204).send())

  app.get('/api/tags', async () => ({ models: [{ name: localModelName, model: localModelName, size: 0 }] }))

  app.post('/api/chat', async (request, reply) => {
    const body = fieldsOf(request.body)
    const model = textOf(body.model)
    if (!model) return reply.code(400).send({ error: 'model is required' })
    // A name without a tag means the latest.
    if (![model, `${model}:latest`].includes(localModelName)) return reply.code(404).send({ error: `model '${model}' not found` })

    const turns = turnsOf(body.messages)
    const system = turns.flatMap(({ role, content }) => (role === 'system' ? [content] : [])).join('\n\n')
    const answer = await askModel(world, { door: 'local-server', model, system, messages: turns.filter(({ role }) => role !== 'system') })
    if (!answer.ok) return reply.code(500).send({ error: answer.error })

    const piece = (content: string) => ({ model, created_at: isoTime(world.now()), message: { role: 'assistant', content }, done: false })
    const lastPiece = (content: string) => ({ ...piece(content), done: true, done_reason: 'stop' })
    if (body.stream === false) return lastPiece(answer.text)
    const words = answer.text.split(/(?<=\s)/)
    const lines = [...words.map(piece), lastPiece('')].map((line) => `${JSON.stringify(line)}\n`)
    return reply.type('application/x-ndjson').send(Readable.from(lines))
  })
  return app
}
