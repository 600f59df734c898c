/*
 * Serves the company timeline, its analysis, and the changes employees make to free items, links
 * and annotations. Reads go through `timelineFor`, which gathers nodes from several sources for
 * one person; writes go to the shared object of `planOf`, changed in place. Handlers pass the
 * guest check before they touch either. Links and annotations may point at nodes of other sources,
 * so their targets are first looked up in what the asker can see.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import type { GanttNode } from '~/projects/gantt-chart/records'
import { dateToDayIndex } from '~/projects/gantt-chart/timeline/days'
import type { Company } from '../../../../people/types'
import { isEmployee } from '../../../company/accounts'
import { refuseGuests } from '../../../company/rights'
import { dayMs, seoulDay } from '../../../company/seoul-time'
import type { Context } from '../../../context'
import { askModel } from '../../../model/model'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, oneOf, requiredText, textOf } from '../../../request-fields'
import { isoTime } from '../../../world/iso-time'
import { findingsOf } from './findings'
import { nodeOf, planOf, statusAt } from './plan'
import { portalRoutes } from './portals'
import { timelineFor } from './timeline'

/** Items are shared to this channel. */
export function seedCompany(company: Company, now: number): void {
  const createdAt = now - 100 * dayMs
  const members = company.people.filter(isEmployee)
  // The argument is built before the push, so `company.channels.length` still counts the earlier
  // channels only: after three of them, `sortOrder` is 3, the index this channel is about to get.
  company.channels.push({
    slug: 'general',
    name: 'general',
    description: '모두가 함께 보는 채널',
    visibility: 'public',
    historyVisibility: 'full',
    tags: [],
    createdBy: 'yerin.shin',
    createdAt,
    defaultSubscribe: false,
    defaultPriority: 'normal',
    members: new Map(members.map(({ tag }) => [tag, { joinedAt: createdAt, lastReadAt: now, sortOrder: company.channels.length }])),
  })
}

/**
 * Null or a missing value means no date. Anything else must be a ten-character string that
 * `dateToDayIndex` can place, or the request ends with a 400.
 */
function dateOf(value: unknown): string | null {
  if (value === null || value === undefined) return null
  if (typeof value !== 'string' || value.length !== 10 || dateToDayIndex(value) === null)
    throw new Refusal(400, '날짜가 올바르지 않습니다.')
  return value
}

function datesOf(fields: Fields): Pick<GanttNode, 'start' | 'end'> {
  const [start, end] = [dateOf(fields.start), dateOf(fields.end)]
  // Dates of this fixed shape sort as text in calendar order, so no parsing is needed. Equal dates
  // pass as a one-day item, and an open end skips the check.
  if (start && end && end < start) throw new Refusal(400, '종료일이 시작일보다 빠릅니다.')
  return { start, end }
}

/** One timeline of the company's work, with its analysis. Guests have none. */
export function routes(context: Context): void {
  const { app, world, asker } = context
  const base = '/api/v1/gantt'
  portalRoutes(context)

  function employee(request: FastifyRequest) {
    refuseGuests(asker(request))
    return asker(request)
  }

  function planFor(request: FastifyRequest) {
    employee(request)
    return planOf(world)
  }

  // Looks up by `refId`, so the path holds `install` and not `gantt:install`. Nodes of other
  // sources are not in this map and give a 404, which keeps them read-only here.
  function namedItem(request: FastifyRequest): GanttNode {
    const item = planFor(request).items.get(String(fieldsOf(request.params).id))
    if (!item) throw new Refusal(404, '항목을 찾을 수 없습니다.')
    return item
  }

  // No filter is passed, so this is everything the asker may see, including their own tasks and
  // events.
  const seenIds = async (request: FastifyRequest) => new Set((await timelineFor(world, employee(request))).nodes.map(({ id }) => id))

  // An id that does not exist and one that the asker cannot see get the same 404, so the answer
  // does not reveal somebody else's task.
  async function refuseUnseen(request: FastifyRequest, ...ids: string[]): Promise<void> {
    const seen = await seenIds(request)
    if (!ids.every((id) => seen.has(id))) throw new Refusal(404, '항목을 찾을 수 없습니다.')
  }

  // Findings cover only the nodes and links that the filter leaves. `count` is the number of those
  // nodes, not of the findings.
  async function analyse(request: FastifyRequest, filter: unknown) {
    const { nodes, links } = await timelineFor(world, employee(request), fieldsOf(filter))
    return { count: nodes.length, findings: findingsOf(nodes, links, seoulDay(world.now())) }
  }

  // Does not check `target_id`; callers pass ids that the asker has been shown to see.
  function annotate(request: FastifyRequest, target_id: string, kind: string, body: string): void {
    const written = { author_tag: asker(request).tag, created_at: isoTime(world.now()) }
    planFor(request).annotations.push({ _id: randomUUID(), target_kind: 'node', target_id, kind, body, ...written })
  }

  app.get(`${base}/timeline`, async (request) => timelineFor(world, employee(request), fieldsOf(request.query)))
  app.get(`${base}/analysis`, async (request) => ({ findings: (await analyse(request, request.query)).findings }))

  app.post(`${base}/coordinate`, async (request) => {
    const { filter, persist } = fieldsOf(request.body)
    const { count, findings } = await analyse(request, filter)
    const lines = findings.map(({ severity, title, detail, suggestion }) => `[${severity}] ${title} — ${suggestion || detail}`)
    const answer = await askModel(world, {
      door: 'server',
      system: '통합 일정의 충돌과 위험을 검토해 조율안을 한국어 마크다운으로 쓰세요.',
      messages: [{ role: 'user', content: [`[항목] ${count}`, ...lines].join('\n') }],
    })
    if (!answer.ok) return answer
    // Reached only after the model has answered, so a failure stores nothing. The set gives each
    // node one annotation: findings about a, b and b, c write three, not four.
    if (persist === true)
      for (const id of new Set(findings.flatMap(({ nodes }) => nodes))) annotate(request, id, 'ai_coordination', answer.text)
    return { ok: true, text: answer.text, model: answer.model }
  })

  app.post(`${base}/nodes`, async (request) => {
    const { items } = planFor(request)
    const body = fieldsOf(request.body)
    const node = nodeOf('gantt', randomUUID(), requiredText(body, 'title', '제목이 필요합니다.'), {
      ...datesOf(body),
      milestone: body.milestone === true,
    })
    items.set(node.refId, node)
    return { node }
  })

  app.patch(`${base}/nodes/:id`, async (request) => {
    const node = namedItem(request)
    // The body is laid over the stored item, so the checks see the resulting pair of dates.
    // Sending only `end` compares it with the stored `start`, and an explicit null clears a date.
    const changed = { ...node, ...fieldsOf(request.body) }
    const { progress } = changed
    if (typeof progress !== 'number' || progress < 0 || progress > 100) throw new Refusal(400, '진행률은 0에서 100 사이여야 합니다.')
    // `datesOf` runs before the assignment, so a refused date leaves the item as it was. Of the
    // merged fields only the dates and progress are written back, and the status is derived from
    // progress.
    return { node: Object.assign(node, datesOf(changed), { progress, statusCategory: statusAt(progress) }) }
  })

  app.delete(`${base}/nodes/:id`, async (request, reply) => {
    const { id, refId } = namedItem(request)
    const { items, links } = planFor(request)
    items.delete(refId)
    // Links hold full ids such as `gantt:install`, hence `id` here and `refId` above. A Map allows
    // the current entry to be deleted while it is being iterated.
    for (const link of links.values()) if (link.from_node === id || link.to_node === id) links.delete(link._id)
    return reply.code(204).send()
  })

  app.post(`${base}/links`, async (request) => {
    const { links } = planFor(request)
    const body = fieldsOf(request.body)
    const [from_node, to_node] = [requiredText(body, 'from_node'), requiredText(body, 'to_node')]
    const kind = oneOf(['depends_on', 'blocks', 'relates', 'impacts'], body.kind)
    if (!kind || from_node === to_node) throw new Refusal(400, '이렇게는 연결할 수 없습니다.')
    // Both ends must be visible before the link is stored; they may belong to any source.
    await refuseUnseen(request, from_node, to_node)
    const link = { _id: randomUUID(), from_node, to_node, kind, note: textOf(body.note) ?? '' }
    links.set(link._id, link)
    return { link }
  })

  app.delete(`${base}/links/:id`, async (request, reply) => {
    if (!planFor(request).links.delete(String(fieldsOf(request.params).id))) throw new Refusal(404, '연결을 찾을 수 없습니다.')
    return reply.code(204).send()
  })

  app.get(`${base}/annotations`, async (request) => {
    const seen = await seenIds(request)
    const asked = textOf(fieldsOf(request.query).target_id)
    // Annotations on nodes that the asker cannot see are left out, even when asked for by
    // `target_id`.
    return { annotations: planFor(request).annotations.filter(({ target_id }) => seen.has(target_id) && (!asked || target_id === asked)) }
  })

  app.post(`${base}/annotations`, async (request, reply) => {
    const body = fieldsOf(request.body)
    const target = requiredText(body, 'target_id')
    await refuseUnseen(request, target)
    // An unknown kind becomes `note`, so a client cannot pass its own text off as
    // `ai_coordination`.
    annotate(request, target, oneOf(['impact', 'decision'], body.kind) ?? 'note', requiredText(body, 'body', '내용이 필요합니다.'))
    return reply.code(204).send()
  })
}
