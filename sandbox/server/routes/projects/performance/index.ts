/*
 * Serves monthly performance scores, profiles and weights. Each handler gets its visit first,
 * checks the viewer's right, and then reads or changes the book in place. Snapshots are stored per
 * month by the compute route, while the trend against the month before is added on reading. The HR
 * routes share `visitByHr`, and the routes for reviews are registered at the end.
 */
import type { FastifyRequest } from 'fastify'
import { performanceDimensions } from '~/projects/employee-performance/metrics'
import { halfYearLabel, periodOf, shiftPeriod } from '~/projects/employee-performance/periods'
import type { PerformanceSnapshot } from '~/projects/employee-performance/records'
import { employeesOf } from '../../../company/organisation'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, requiredText, textOf } from '../../../request-fields'
import { base, periodIn, refuseUnless, visitOf } from './access'
import { newProfile, oneDecimal, type PerformanceBook, type Snapshot, snapshotOf } from './records'
import { reviewRoutes } from './reviews'
import { computeMonth, statsOf } from './scores'

const trendMonths = 12

/**
 * Compares with the calendar month directly before, not the last one available: 71.5 after 70
 * gives 1.5, and a gap gives null. As it is not stored, recomputing an old month also corrects the
 * delta of the next.
 */
function withTrend(book: PerformanceBook, snapshot: Snapshot): PerformanceSnapshot {
  const before = snapshotOf(book, snapshot.user_tag, shiftPeriod(snapshot.period, -1))
  return { ...snapshot, trend_delta: before ? oneDecimal(snapshot.composite - before.composite) : null }
}

/** The oldest first. Only the team's list says whose each one is. */
function historyOf(book: PerformanceBook, tag: string) {
  // Periods are `YYYY-MM`, so sorting them as text puts them in order of time. Months without a
  // snapshot of this person are skipped.
  const snapshots = [...book.snapshots.keys()].sort().flatMap((period) => snapshotOf(book, tag, period) ?? [])
  return snapshots.map((snapshot) => {
    // Takes the identifying fields out; the unused names exist only to keep them from `scores`.
    const { id, user_tag, display_name, department_slug, ...scores } = withTrend(book, snapshot)
    return scores
  })
}

/** Monthly scores. Everybody sees their own, a team lead those of the team, HR all of them with the statistics. */
export function routes(context: Context): void {
  const { app, world } = context
  const visit = (request: FastifyRequest) => visitOf(context, request)

  async function visitByHr(request: FastifyRequest) {
    const made = await visit(request)
    refuseUnless(made.viewer.is_hr)
    return made
  }

  // Serves both POST and PATCH: the tag comes from the body or from the path, and a profile that
  // does not exist yet is created either way. Without a department the known one is kept.
  async function storeProfile(request: FastifyRequest) {
    const { book, fields } = await visitByHr(request)
    const tag = requiredText(fields, 'user_tag')
    // Checked first, so no profile is stored for a tag that belongs to nobody.
    if (!world.people.has(tag)) throw new Refusal(404, '사용자를 찾을 수 없습니다.')
    const known = book.profiles.get(tag) ?? newProfile(world, tag)
    const profile = { ...known, department_slug: textOf(fields.department_slug) ?? known.department_slug }
    book.profiles.set(tag, profile)
    return { profile }
  }

  app.get(`${base}/whoami`, async (request) => (await visit(request)).viewer)

  app.get(`${base}/me`, async (request) => {
    const { book, viewer, fields } = await visit(request)
    const period = periodIn(fields, periodOf(world.now()))
    // Later months are cut off here, so the trend ends with the chosen period and not with the
    // newest one.
    const history = historyOf(book, viewer.user_tag).filter((snapshot) => snapshot.period <= period)
    // The snapshot is null if the month has not been computed, yet the trend still shows up to 12
    // earlier ones. The review is found by the half-year that the period falls in.
    return {
      period,
      snapshot: history.find((snapshot) => snapshot.period === period) ?? null,
      trend: history.slice(-trendMonths).map((snapshot) => ({ period: snapshot.period, composite: snapshot.composite })),
      review:
        book.reviews.find(({ subject_tag, cycle_id }) => subject_tag === viewer.user_tag && cycle_id === halfYearLabel(period)) ?? null,
    }
  })

  app.get(`${base}/snapshots`, async (request) => {
    const { book, viewer, fields, oversees } = await visit(request)
    const tag = requiredText(fields, 'user_tag')
    // People may ask for themselves without overseeing anyone.
    refuseUnless(tag === viewer.user_tag || oversees(tag))
    const snapshots = historyOf(book, tag)
    // The period is compared as it came, so a malformed one gives a null snapshot and not a 400.
    return fields.period ? { snapshot: snapshots.find(({ period }) => period === fields.period) ?? null } : { snapshots }
  })

  app.get(`${base}/team`, async (request) => {
    const { book, viewer, fields, oversees } = await visit(request)
    // Being a lead only opens the route; the filter by `oversees` below decides whose scores are
    // in it. Asking for another team's department therefore gives an empty list.
    refuseUnless(viewer.is_manager || viewer.is_hr)
    const members = (book.snapshots.get(periodIn(fields)) ?? [])
      .filter(({ user_tag }) => oversees(user_tag))
      .filter(({ department_slug }) => !fields.department_slug || department_slug === fields.department_slug)
    return { members: members.map((member) => withTrend(book, member)) }
  })

  app.get(`${base}/stats`, async (request) => {
    const { book, fields } = await visitByHr(request)
    // A month that has not been computed is passed on as an empty list.
    return statsOf(book.snapshots.get(periodIn(fields)) ?? [])
  })

  app.post(`${base}/compute`, async (request) => {
    const { book, fields } = await visitByHr(request)
    const period = periodIn(fields)
    // Text comparison again; the current month may be computed although it is not over.
    if (period > periodOf(world.now())) throw new Refusal(400, '아직 오지 않은 기간입니다.')
    const snapshots = computeMonth(world, book, period)
    // Replaces the whole month, so computing it twice does not double anybody. It comes after
    // `computeMonth` has returned, so a failure there keeps the old scores.
    book.snapshots.set(period, snapshots)
    return { cohort_size: snapshots.length }
  })

  app.get(`${base}/profiles`, async (request) => ({ profiles: [...(await visitByHr(request)).book.profiles.values()] }))
  app.post(`${base}/profiles`, storeProfile)
  app.patch(`${base}/profiles/:user_tag`, storeProfile)

  app.post(`${base}/profiles/bootstrap`, async (request) => {
    const { profiles } = (await visitByHr(request)).book
    // Existing profiles keep their department, and a second call creates 0. `total` also counts
    // profiles that were there before.
    const missing = employeesOf(world).filter(({ tag }) => !profiles.has(tag))
    for (const { tag } of missing) profiles.set(tag, newProfile(world, tag))
    return { created: missing.length, total: profiles.size }
  })

  app.get(`${base}/config`, async (request) => ({ weights: (await visitByHr(request)).book.weights }))

  app.put(`${base}/config`, async (request) => {
    const { book, fields } = await visitByHr(request)
    for (const dimension of performanceDimensions) {
      // Goes through the known dimensions, so other keys are ignored. A missing, negative or
      // non-numeric weight leaves the old one in place, which allows partial updates. Stored
      // snapshots are not recomputed here.
      const weight = fieldsOf(fields.weights)[dimension]
      if (typeof weight === 'number' && weight >= 0) book.weights[dimension] = weight
    }
    return { weights: book.weights }
  })

  reviewRoutes(context)
}
