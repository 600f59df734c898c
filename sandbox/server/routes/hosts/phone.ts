import type { ServerResponse } from 'node:http'
import { fileURLToPath } from 'node:url'
import type { Context } from '../../context'
import { serveSources } from '../../page'
import { createPushService } from '../../push/push-service'
import { fieldsOf, requiredText } from '../../request-fields'

/** The phone at "/phone/", and the pushes that reach it. */
export function routes({ app, world, devices, connections }: Context): void {
  const service = createPushService(devices, (slug) => world.channels.get(slug)?.name ?? slug)
  connections.onPush(service.push)

  app.post('/api/v1/devices/push-token', async (request) => {
    const body = fieldsOf(request.body)
    service.attach(requiredText(body, 'push_token'), requiredText(body, 'client_token'))
    return { ok: true }
  })

  const lines = new Set<ServerResponse>()
  world.onEnd(() => {
    for (const line of lines) line.end()
  })
  /** The phone's line to the push service, as server-sent events. */
  app.get('/phone/pushes', (request, reply) => {
    const token = requiredText(fieldsOf(request.query), 'token')
    reply.hijack()
    const line = reply.raw
    lines.add(line)
    line.writeHead(200, { 'content-type': 'text/event-stream', 'cache-control': 'no-cache' })
    line.write('retry: 500\n\n')
    const disconnect = service.connect(token, (push) => line.write(`data: ${JSON.stringify(push)}\n\n`))
    line.on('close', () => {
      disconnect()
      lines.delete(line)
    })
  })

  /**
   * The in-app browser finds here what it can't follow itself: an address that belongs to the app. It keeps nobody signed
   * in, so that the next one at this phone is asked who they are.
   */
  app.get('/phone/app-link', (_request, reply) =>
    reply.header('clear-site-data', '"cookies"').type('text/html').send('<!doctype html><title>Parlora</title>'),
  )

  app.get('/phone', (_request, reply) => reply.redirect('/phone/'))
  app.register(async (scope) => {
    // Under a name of its own for this machine, the phone shares no sign-in with the page that "/web/" has in the same browser.
    scope.addHook('onRequest', async (request, reply) => {
      if (request.hostname !== 'localhost') return reply.redirect(`http://localhost:${request.port}${request.url}`)
    })
    serveSources(scope, '/phone/', fileURLToPath(new URL('../../../phone', import.meta.url)))
  })
}
