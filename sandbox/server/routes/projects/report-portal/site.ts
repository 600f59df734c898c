/*
 * Answers the portal's requests from memory. `answer` notes each request, drops the connection if
 * the portal is "down", and otherwise sends what `route` picks: a shared report, an attachment, a
 * feed or a live page. The feeds, the request log and the state belong to one site and change
 * while it runs, through the methods returned at the end.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import type { World } from '../../../world/world'
import { feedPath, seedFeeds } from './feeds'
import { livePages, reports } from './reports'

interface Answer {
  status?: number
  type: string
  body: string | Uint8Array
}

const json = (value: unknown, status = 200): Answer => ({ status, type: 'application/json', body: JSON.stringify(value) })
const html = (body: string): Answer => ({ type: 'text/html; charset=utf-8', body })
const notFound = json({ error: 'not found' }, 404)
const refused = json({ error: 'invalid token' }, 403)
/**
 * Older requests are dropped beyond this number, one for each new one.
 */
const requestsKept = 200

/** Shared reports with their attachments and live pages, and the gantt feeds. Each token opens only what it belongs to. */
export function createPortalSite(world: World) {
  const feeds = seedFeeds(world.now())
  const requests: string[] = []
  let state = 'well'

  function sharedReport(slug: string, token: string | null): Answer {
    // An unknown slug is answered 404 whatever the token; 403 means that the report exists but the
    // token isn't its own.
    const report = reports.get(slug)
    if (!report) return notFound
    return token === report.token ? json({ component: report.component }) : refused
  }

  function attachment(key: string, token: string | null): Answer {
    // The token must belong to a report that lists this very file. The token of the booking report
    // doesn't open guide-map.webp, and a file in no report is refused before the company's files
    // are looked at.
    const isShared = [...reports.values()].some((report) => report.token === token && report.attachments.includes(key))
    if (!isShared) return refused
    const file = world.files.get(key)
    return file ? { type: file.mime, body: file.bytes } : notFound
  }

  function feed(token = ''): Answer {
    return feeds.has(token) ? json(feeds.get(token)) : refused
  }

  function route({ url = '/', headers }: IncomingMessage): Answer {
    if (state === 'refusing') return refused
    if (state === 'html') return html('<!doctype html><title>점검 중</title><h1>점검 중입니다</h1>')
    const [path = '', search] = url.split('?')
    const query = new URLSearchParams(search)
    // Gives the first captured part of the path, or undefined when the whole path doesn't match.
    // Nothing is decoded.
    const step = (pattern: string) => new RegExp(`^${pattern}$`).exec(path)?.[1]

    const slug = step('/api/components/([^/]+)/shared')
    if (slug) return sharedReport(slug, query.get('token'))
    const key = step('/api/attachments/(.+)')
    if (key) return attachment(key, query.get('ctoken'))
    // A feed's token comes either in the Authorization header, on this path, or as a part of the
    // path below. Without the header the token is empty.
    if (path === `${feedPath}/schedule`) return feed(headers.authorization?.replace(/^Bearer /, ''))
    const token = step(`${feedPath}/([^/]+)/schedule`)
    if (token) return feed(token)
    const page = livePages.get(path)
    return page ? html(page) : notFound
  }

  return {
    requests,
    setState(next: string): void {
      state = next
    },
    setTasks(token: string, tasks: unknown[]): void {
      // The project is kept. A token without a feed gets one that has no project, and is accepted
      // from then on.
      feeds.set(token, { project: feeds.get(token)?.project, tasks })
    },
    answer(request: IncomingMessage, response: ServerResponse): void {
      // Noted before the state is looked at, so requests to a portal that is "down" are kept as
      // well.
      if (requests.push(`${request.url} ${request.rawHeaders.join(' ')}`) > requestsKept) requests.shift()
      if (state === 'down') return void response.destroy()
      const { status = 200, type, body } = route(request)
      // The length is counted in bytes, since a Hangul syllable takes three in UTF-8 and the
      // string's own length would cut the body short.
      response
        .writeHead(status, {
          'content-type': type,
          'content-length': Buffer.byteLength(body),
          'access-control-allow-origin': '*',
          'cache-control': 'no-store',
        })
        .end(body)
    },
  }
}
