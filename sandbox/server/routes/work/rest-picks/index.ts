/*
 * Lists, filters and changes the recommendations that a map holds for each world, filled at first
 * by seedPicks. Handlers get the caller's tag through employeeTag, which turns guests away, and
 * find a single pick through namedPick or editablePick, which throw a Refusal instead of returning
 * nothing. Changes are made on the stored objects, so the next read shows them. What goes out
 * passes through recordOf, since my_like and can_edit depend on who asks.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { type RestPick, type RestPickBody, type RestPickList, readRestPickBody } from '~/platform/bridge/tool-records/rest-picks'
import { isAdministrator, refuseGuests } from '../../../company/rights'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, limitOf, textOf } from '../../../request-fields'
import { perWorld } from '../../../world/per-world'
import { nameOf } from '../../../world/records'
import type { StoredPick } from './seed'

const areasShown = 8

const picksOf = perWorld(async (world) => new Map((await import('./seed')).seedPicks(world).map((pick) => [pick.id, pick])))

function checkedBody(fields: unknown): RestPickBody {
  const body = readRestPickBody(fields)
  if (!body?.description) throw new Refusal(400, '종류와 이름, 설명이 필요합니다.')
  if (body.link && !/^https?:\/\//i.test(body.link)) throw new Refusal(400, '링크는 http(s):// 로 시작해야 합니다.')
  return body
}

function areasOf(picks: StoredPick[]): RestPickList['areas'] {
  // Repeats are kept in this list because they are the count: two picks in 부산 and one in 제주 give
  // 부산 2, then 제주 1.
  const names = picks.map(({ body }) => body.area).filter(Boolean)
  return [...new Set(names)]
    .map((name) => ({ name, count: names.filter((other) => other === name).length }))
    .sort((a, b) => b.count - a.count)
    .slice(0, areasShown)
}

/** Recommendations for days off. All employees read and like them; their author and the administrators change them. */
export function routes({ app, world, asker }: Context): void {
  function employeeTag(request: FastifyRequest): string {
    refuseGuests(asker(request))
    return asker(request).tag
  }

  const canEdit = (pick: StoredPick, tag: string) => pick.author === tag || isAdministrator(world, tag)

  const recordOf = (pick: StoredPick, tag: string): RestPick => ({
    ...pick.body,
    pick_id: pick.id,
    like_count: pick.likes.size,
    my_like: pick.likes.has(tag),
    author_name: nameOf(world, pick.author),
    created_at: new Date(pick.createdAt).toISOString(),
    can_edit: canEdit(pick, tag),
  })

  async function namedPick(request: FastifyRequest): Promise<StoredPick> {
    const pick = (await picksOf(world)).get(String(fieldsOf(request.params).id))
    if (!pick) throw new Refusal(404, '추천을 찾을 수 없습니다.')
    return pick
  }

  async function editablePick(request: FastifyRequest): Promise<StoredPick> {
    const pick = await namedPick(request)
    if (!canEdit(pick, employeeTag(request))) throw new Refusal(403, '작성자만 바꿀 수 있습니다.')
    return pick
  }

  app.get('/api/v1/rest-picks', async (request): Promise<RestPickList> => {
    const tag = employeeTag(request)
    const query = fieldsOf(request.query)
    const sought = textOf(query.q)?.toLowerCase() ?? ''
    const all = [...(await picksOf(world)).values()]
    // The cursor is a place in the order, not a count, so that a deleted pick does not make the next page skip one.
    const rankOf = (pick: StoredPick) =>
      `${String(query.sort === 'top' ? pick.likes.size : 0).padStart(6, '0')}-${pick.createdAt}-${pick.id}`
    // Ranks are compared as text, hence the padding: 12 likes give 000012, which sorts above
    // 000009. In any order but top the first part is equal for all, so the creation time decides,
    // and the id settles a tie.
    const found = all
      .filter(({ body }) => !query.category || body.category === query.category)
      .filter(({ body }) => [body.title, body.area, ...body.tags].some((text) => text.toLowerCase().includes(sought)))
      .filter((pick) => !query.before || rankOf(pick) < String(query.before))
      .sort((a, b) => (rankOf(a) < rankOf(b) ? 1 : -1))
    const page = found.slice(0, limitOf(query.limit, 24))
    // Set only when something is left over. With 30 found and a page of 24, the cursor is the rank
    // of the 24th, and the next request takes the 6 ranked strictly below it; with exactly 24
    // found there is no cursor.
    const last = found.length > page.length ? page.at(-1) : undefined
    // Counted over all picks, not the found ones, so the totals stay put while somebody searches
    // or pages.
    const food = all.filter(({ body }) => body.category === 'food').length
    return {
      items: page.map((pick) => recordOf(pick, tag)),
      has_more: last !== undefined,
      next_cursor: last ? rankOf(last) : null,
      counts: { total: all.length, food, place: all.length - food },
      areas: areasOf(all),
    }
  })

  app.post('/api/v1/rest-picks', async (request) => {
    const author = employeeTag(request)
    const picks = await picksOf(world)
    const pick = { id: randomUUID(), author, body: checkedBody(request.body), createdAt: world.now(), likes: new Set<string>() }
    picks.set(pick.id, pick)
    return { item: recordOf(pick, author) }
  })

  app.patch('/api/v1/rest-picks/:id', async (request) => {
    const pick = await editablePick(request)
    // The new body replaces the old one whole; nothing is merged. A body that fails the check
    // throws first and leaves the pick unchanged.
    pick.body = checkedBody(request.body)
    return { item: recordOf(pick, asker(request).tag) }
  })

  app.delete('/api/v1/rest-picks/:id', async (request) => {
    const { id } = await editablePick(request)
    return { ok: (await picksOf(world)).delete(id) }
  })

  app.post('/api/v1/rest-picks/:id/like', async (request) => {
    const tag = employeeTag(request)
    const { likes } = await namedPick(request)
    // A toggle: delete returns false when the tag was not in the set, and only then is it added.
    // This is the stored set itself, so nothing needs writing back.
    if (!likes.delete(tag)) likes.add(tag)
    return { liked: likes.has(tag), like_count: likes.size }
  })
}
