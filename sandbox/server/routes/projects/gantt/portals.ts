/*
 * Connects report portals to the timeline and lets administrators manage them. A pasted address is
 * split into an `Access`, `fetchFeed` reads the feed with it, and `sync` turns its tasks into
 * nodes that `timelineFor` later picks up. Each connection keeps the secret `access` beside the
 * public `record`, and handlers answer with the record or a sync or test result. Connections live
 * in one map per world, changed in place.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { idOf, listOf, oneOf, orElse, recordOf, recordOrDefaults, textOf } from '~/platform/bridge/json-fields'
import type { GanttNode, ReportPortal } from '~/projects/gantt-chart/records'
import { isAdministrator } from '../../../company/rights'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, requiredText } from '../../../request-fields'
import { isoTime } from '../../../world/iso-time'
import { perWorld } from '../../../world/per-world'
import type { World } from '../../../world/world'
import { feedPath, feedTokens } from '../report-portal/feeds'
import { portalAddressOf } from '../report-portal/home'
import { nodeOf } from './plan'

/** How a feed is reached. The token is kept apart from everything that is sent to a client. */
interface Access {
  /**
   * Ends with the feed path. A token found in a pasted address is cut off, because this value is
   * copied into the public record.
   */
  base_url: string
  auth_mode: ReportPortal['auth_mode']
  token: string
}

interface Connection {
  access: Access
  record: ReportPortal
  /**
   * From the last sync that succeeded; empty until then.
   */
  nodes: GanttNode[]
}

/** From a pasted address, whatever follows its token. */
function accessOf(body: Fields): Access {
  const url = requiredText(body, 'url', '피드 URL이 필요합니다.')
  const [, base_url, pathToken = ''] = new RegExp(`^(https?://[^?#@]+?${feedPath})(?:/([^/?#]*))?`).exec(url) ?? []
  if (!base_url || !URL.canParse(base_url)) throw new Refusal(400, '간트 피드의 주소가 아닙니다.')
  // With bearer, a token in the path is ignored and the one in the body counts. Any other mode is
  // treated as `path`.
  if (body.auth_mode === 'bearer') return { base_url, auth_mode: 'bearer', token: textOf(body.token)?.trim() ?? '' }
  return { base_url, auth_mode: 'path', token: pathToken }
}

/**
 * A task needs an id and is dropped without one. Dates, status, assignee and parent fall back to
 * null or `planned` when they cannot be read, so one bad field does not cost the whole task.
 */
const readFeed = recordOf({
  project: recordOrDefaults({ title: '', timezone: '' }),
  tasks: listOf(
    recordOf({
      id: idOf,
      title: '',
      start: orElse(textOf, null),
      end: orElse(textOf, null),
      progress: 0,
      status: orElse(oneOf(['planned', 'active', 'blocked', 'done']), 'planned'),
      assignee: orElse(textOf, null),
      milestone: false,
      parent: orElse(idOf, null),
      after: listOf(idOf),
    }),
  ),
})

/** Its errors are worded here, since those of `fetch` may hold the address with its token. */
async function fetchFeed({ base_url, auth_mode, token }: Access) {
  // Compares the parsed host name, not the text of the address, so `localhost.example` does not
  // pass as `localhost`.
  if (!['127.0.0.1', 'localhost'].includes(new URL(base_url).hostname)) return { error: '샌드박스는 이 컴퓨터 밖으로 연결하지 않습니다.' }
  const isBearer = auth_mode === 'bearer'
  // Refusing redirects keeps a local address from leading the request, and its token, to another
  // host. A redirect, a timeout after 20 seconds and a failed connection all end as `undefined`
  // and share one message.
  const response = await fetch(isBearer ? `${base_url}/schedule` : `${base_url}/${token}/schedule`, {
    headers: isBearer ? { authorization: `Bearer ${token}` } : {},
    redirect: 'error',
    signal: AbortSignal.timeout(20_000),
  }).catch(() => undefined)
  if (!response) return { error: '포털에 연결할 수 없습니다.' }
  // An unreadable body becomes `undefined` instead of throwing. The status is looked at next, so
  // an HTTP error is reported as such even if its body is no feed.
  const feed = readFeed(await response.json().catch(() => undefined))
  if (!response.ok) return { error: `포털이 요청을 거절했습니다 (HTTP ${response.status})` }
  return feed ? { feed } : { error: '포털의 응답이 간트 피드가 아닙니다.' }
}

/** A failure leaves the items of the last good sync. */
async function sync(world: World, connection: Connection, force: boolean) {
  const { record } = connection
  // The record is shared, so a list requested during the fetch shows `syncing`.
  record.sync_status = 'syncing'
  const { feed, error } = await fetchFeed(connection.access)
  Object.assign(record, { sync_status: feed ? 'ok' : 'error', sync_error: error ?? null })
  // Returns before nodes, `task_count` or `last_synced_at` are touched.
  if (!feed) return { ok: false, error }

  // The portal's id is part of the node's id, so two portals may use the same task ids: `power`
  // becomes `portal:seongsu:power`. Parents and predecessors need the same prefix to find their
  // nodes.
  const nodeId = (id: string) => `portal:${record.id}:${id}`
  // Taken before the nodes are replaced, as text, so that a change in any field shows when
  // compared.
  const before = new Map(connection.nodes.map((node) => [node.id, JSON.stringify(node)]))
  const nodes = feed.tasks.map(({ id, title, status, parent, after, ...task }) =>
    nodeOf('portal', id, title, {
      ...task,
      id: nodeId(id),
      statusCategory: status,
      color: record.color,
      parentId: parent && nodeId(parent),
      dependsOn: after.map(nodeId),
    }),
  )
  connection.nodes = nodes
  Object.assign(record, { last_synced_at: isoTime(world.now()), task_count: nodes.length, project_meta: feed.project })
  // `upserted` counts new and changed nodes, or all when forced. `deleted` is the old count less
  // the ids still present: 5 before with 1 kept gives 4.
  return {
    ok: true,
    upserted: nodes.filter((node) => force || before.get(node.id) !== JSON.stringify(node)).length,
    deleted: before.size - nodes.filter(({ id }) => before.has(id)).length,
    task_count: nodes.length,
  }
}

/**
 * A bad address or missing name throws before anything is fetched. A failed sync does not throw:
 * the connection is returned with `sync_status` set to `error`.
 */
async function connect(world: World, id: string, body: Fields): Promise<Connection> {
  const access = accessOf(body)
  // This object goes to clients, so it says only whether there is a bearer token. A colour that is
  // not six hex digits after `#` is replaced by the default.
  const record: ReportPortal = {
    id,
    name: requiredText(body, 'name', '이름이 필요합니다.'),
    base_url: access.base_url,
    auth_mode: access.auth_mode,
    has_token: access.auth_mode === 'bearer' && access.token !== '',
    color: /^#[\da-f]{6}$/i.exec(String(body.color))?.[0] ?? '#6366f1',
    enabled: true,
    sync_status: 'syncing',
    sync_error: null,
    last_synced_at: null,
    task_count: 0,
    project_meta: { title: '', timezone: '' },
  }
  const connection = { access, record, nodes: [] }
  await sync(world, connection, true)
  return connection
}

/** By id. */
export const connectionsOf = perWorld(async (world): Promise<Map<string, Connection>> => {
  // The seeded portal is reached over HTTP like any other, so the first use of the connections
  // waits for a real fetch.
  const url = (await portalAddressOf(world)) + feedPath
  const seongsu = { name: '시공사 리포트포털', url, auth_mode: 'bearer', token: feedTokens.seongsu, color: '#0ea5e9' }
  return new Map([['seongsu', await connect(world, 'seongsu', seongsu)]])
})

export function portalRoutes({ app, world, asker }: Context): void {
  const path = '/api/v1/gantt/portals'

  // The check comes before the connections are handed out, so a handler that goes through here
  // cannot skip it.
  function managedBy(request: FastifyRequest) {
    if (!isAdministrator(world, asker(request).tag)) throw new Refusal(403, 'admin only')
    return connectionsOf(world)
  }

  async function named(request: FastifyRequest): Promise<Connection> {
    const connection = (await managedBy(request)).get(String(fieldsOf(request.params).id))
    if (!connection) throw new Refusal(404, '포털을 찾을 수 없습니다.')
    return connection
  }

  async function test(access: Access) {
    // Leaves the record and nodes alone and gives back only the outcome, not the feed.
    const { error } = await fetchFeed(access)
    return { ok: !error, error }
  }

  app.get(path, async (request) => ({ portals: [...(await managedBy(request)).values()].map(({ record }) => record) }))
  app.post(path, async (request) => {
    const connections = await managedBy(request)
    const connection = await connect(world, randomUUID(), fieldsOf(request.body))
    // Also stored when the first sync failed, so that it can be synced again later.
    connections.set(connection.record.id, connection)
    return { portal: connection.record }
  })
  app.patch(`${path}/:id`, async (request) => {
    const { record } = await named(request)
    const { enabled } = fieldsOf(request.body)
    // A disabled portal keeps its nodes; the timeline merely skips them, and enabling it shows
    // them again without a sync.
    if (typeof enabled === 'boolean') record.enabled = enabled
    return { portal: record }
  })
  app.delete(`${path}/:id`, async (request, reply) => {
    const { record } = await named(request)
    const connections = await connectionsOf(world)
    connections.delete(record.id)
    return reply.code(204).send()
  })
  app.post(`${path}/test`, async (request) => {
    // Must be awaited before the address is read, or others than administrators could have the
    // server fetch it.
    await managedBy(request)
    return test(accessOf(fieldsOf(request.body)))
  })
  app.post(`${path}/:id/test`, async (request) => test((await named(request)).access))
  app.post(`${path}/:id/sync`, async (request) => ({
    result: await sync(world, await named(request), fieldsOf(request.body).force === true),
  }))
}
