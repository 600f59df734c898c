/*
 * Works out who is asking for performance data and what they may see. Handlers start with
 * `visitOf`, which refuses guests and returns the book, the viewer and the merged request fields;
 * they then pass its flags or `oversees` to `refuseUnless`. `visitOf` itself refuses only guests,
 * so any narrower right is up to the handler.
 */
import type { FastifyRequest } from 'fastify'
import { isPeriod } from '~/projects/employee-performance/periods'
import type { PerformanceIdentity } from '~/projects/employee-performance/records'
import { unitsLedBy, unitsOf } from '../../../company/organisation'
import { refuseGuests } from '../../../company/rights'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, textOf } from '../../../request-fields'
import { perWorld } from '../../../world/per-world'
import type { PerformanceBook } from './records'

export const base = '/api/v1/performance'

const humanResources = ['yerin.shin']

/**
 * The seed module is loaded only when a book is first needed.
 */
const bookOf = perWorld(async (world) => (await import('./seed')).seedPerformance(world))

/** A request with the one who made it. */
interface Visit {
  book: PerformanceBook
  viewer: PerformanceIdentity
  /** Of path, query and body together. */
  fields: Fields
  /** HR oversees everybody, a lead their own team. */
  oversees(tag: string): boolean
}

export async function visitOf({ world, asker }: Context, request: FastifyRequest): Promise<Visit> {
  const person = asker(request)
  refuseGuests(person)
  const led = unitsLedBy(world, person.tag).map(({ id }) => id)
  const is_hr = humanResources.includes(person.tag)
  // In `fields` the later spreads win: path over body over query. A body therefore cannot swap the
  // `user_tag` named in the path.
  return {
    book: await bookOf(world),
    viewer: { user_tag: person.tag, is_manager: led.length > 0, is_hr, review_text_enabled: true },
    fields: { ...fieldsOf(request.query), ...fieldsOf(request.body), ...fieldsOf(request.params) },
    // Reaches a led unit and the units directly below it, but not those two levels down.
    oversees: (tag) => is_hr || unitsOf(world, tag).some(({ id, parentId }) => led.includes(id) || led.includes(parentId ?? '')),
  }
}

export function refuseUnless(isAllowed: boolean): void {
  if (!isAllowed) throw new Refusal(403, '권한이 없습니다.')
}

export function periodIn({ period }: Fields, usual = ''): string {
  const month = textOf(period) ?? usual
  // The shape alone would let a month like `2025-13` through; parsing its first day catches that.
  if (!isPeriod(month) || Number.isNaN(Date.parse(`${month}-01T00:00Z`))) throw new Refusal(400, '기간은 YYYY-MM 형식이어야 합니다.')
  return month
}
