import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { isoTime } from '../../../world/iso-time'

interface Answer {
  status: number
  body: unknown
}

const minuteMs = 60_000
const dayMs = 24 * 60 * minuteMs

/** Takes what it is sent. A path that ends in a status is answered with that, as "/webhook/500". */
function receiver({ pathname }: URL): Answer {
  const status = Number(/\/([2-5]\d\d)$/.exec(pathname)?.[1] ?? 200)
  return { status, body: { ok: status < 300 } }
}

/** How many people came to the shop on each of three days; today's number grows by the minute. */
function visitorCounter({ pathname, searchParams }: URL): Answer {
  if (pathname !== '/v1/feed') return { status: 404, body: { error: 'not found' } }
  const now = Date.now()
  const today = now - (now % dayMs)
  const days = [today - 2 * dayMs, today - dayMs, today]
  const entries = days.map((day) => {
    const countedAt = Math.min(now - (now % minuteMs), day + dayMs - minuteMs)
    const visitors = 40 + Math.round((countedAt - day) / (3 * minuteMs))
    return {
      id: `visitors-${isoTime(day).slice(0, 10)}`,
      title: `방문객 집계 ${isoTime(day).slice(0, 10)}`,
      body: `성수 플래그십 스토어에 ${visitors}명이 다녀갔습니다.`,
      updated_at: isoTime(countedAt),
    }
  })
  const since = searchParams.get('since') ?? ''
  return { status: 200, body: { entries: entries.filter((entry) => entry.updated_at > since) } }
}

/** Who answers at which name. */
const actors: Record<string, (address: URL) => Answer> = {
  'hooks.example': receiver,
  'visitors.example': visitorCounter,
}

/** Other people's systems, played here. They begin to listen when they are first called. */
export function createActors() {
  let listening: Promise<Server> | undefined

  const listen = () =>
    new Promise<Server>((resolve) => {
      const server = createServer((request, response) => {
        const address = new URL(request.url ?? '/', `http://${request.headers['x-forwarded-host']}`)
        const { status, body } = actors[address.hostname]?.(address) ?? { status: 404, body: { error: 'not found' } }
        request.resume()
        response.writeHead(status, { 'Content-Type': 'application/json' }).end(JSON.stringify(body))
      })
      server.listen(0, '127.0.0.1', () => resolve(server))
    })

  return {
    async port(): Promise<number> {
      listening ??= listen()
      return ((await listening).address() as AddressInfo).port
    },
    stop(): void {
      void listening?.then((server) => {
        server.close()
        server.closeAllConnections()
      })
    },
  }
}
