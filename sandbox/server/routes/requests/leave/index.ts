/*
 * Serves the leave endpoints: personal requests, the team calendar, decisions, the ledger and a
 * spreadsheet export. Each handler first settles the asker's right through askerWith or
 * namedLeave, the latter also checking ownership and status. Plans and submissions are written by
 * store, which splits, checks and saves them; recall, cancel and the decisions change the status
 * on the stored object itself. Balances follow from those statuses, so nothing else has to be
 * updated.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { isEmployee } from '../../../company/accounts'
import { type Leave, leaveOf } from '../../../company/leave'
import { unitsLedBy } from '../../../company/organisation'
import { seoulDay } from '../../../company/seoul-time'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, textOf } from '../../../request-fields'
import { defaultLedger, type Ledger, ledgerKey, ledgersOf, refuseUncovered, rosterOf, summaryOf, withSplit, yearOf } from './balances'
import { dayOf, planOf, recordsOf, refuseOverlap, statusLabels } from './requests'

const base = '/api/v1/leave'
const done = { ok: true }

const missingRights = {
  can_request: '재직 중인 직원만 휴가를 보고 신청할 수 있습니다.',
  can_approve: '휴가를 승인할 권한이 없습니다.',
  can_admin: '원장을 고칠 권한이 없습니다.',
}

/**
 * Merges a partial update into the ledger before it: an amount that is left out or null keeps its
 * old value.
 */
function ledgerOf(body: Fields, before: Ledger): Ledger {
  const days = (name: keyof typeof defaultLedger, least = 0) => {
    const value = body[name] ?? before[name]
    // Doubling tests for half-day steps: 1.5 becomes 3 and passes, 1.25 becomes 2.5 and is
    // refused. Adjustments may go below zero, down to -365; the other amounts may not.
    if (typeof value === 'number' && Number.isInteger(value * 2) && value >= least && value <= 365) return value
    throw new Refusal(400, '일수는 0.5일 단위로, 0일에서 365일까지 정할 수 있습니다.')
  }
  return {
    annual_granted: days('annual_granted'),
    annual_carried: days('annual_carried'),
    annual_adjust: days('annual_adjust', -365),
    monthly_granted: days('monthly_granted'),
    monthly_adjust: days('monthly_adjust', -365),
    company_vacation_granted: days('company_vacation_granted'),
    note: textOf(body.note),
  }
}

/** Every team lead decides on leave, except on their own. The lead of the office team keeps the ledger. */
export function routes({ app, world, asker }: Context): void {
  // Rights are derived at each call from the units the person leads, not stored, so a change in
  // the organisation takes effect at once.
  function rightsOf(request: FastifyRequest) {
    const person = asker(request)
    const teams = unitsLedBy(world, person.tag).filter(({ kind }) => kind === 'team')
    const can_admin = teams.some(({ slug }) => slug === 'office')
    return { user_tag: person.tag, can_request: isEmployee(person), can_approve: teams.length > 0, can_admin }
  }

  /** The asker's tag, when they hold the right. */
  function askerWith(right: keyof typeof missingRights, request: FastifyRequest): string {
    const rights = rightsOf(request)
    if (!rights[right]) throw new Refusal(403, missingRights[right])
    return rights.user_tag
  }

  // Without a year in the query the current one in Seoul applies. Text that is no number becomes
  // NaN and is refused.
  function askedYear(request: FastifyRequest): number {
    const year = Number(fieldsOf(request.query).year ?? seoulDay(world.now()).slice(0, 4))
    if (!Number.isInteger(year)) throw new Refusal(400, '연도가 올바르지 않습니다.')
    return year
  }

  const find = async (matches: (leave: Leave) => boolean) => recordsOf(world, [...(await leaveOf(world)).values()].filter(matches))

  /** Somebody else's plan does not exist for the asker. */
  async function namedLeave(request: FastifyRequest, by: 'owner' | 'approver', statuses: Leave['status'][]): Promise<Leave> {
    // The order decides the answer: a missing right gives 403 before anything is looked up, and
    // somebody else's draft gives the same 404 as an unknown id, so its existence does not show.
    // Ownership and status are told apart only after that.
    const tag = askerWith(by === 'owner' ? 'can_request' : 'can_approve', request)
    const leave = (await leaveOf(world)).get(String(fieldsOf(request.params).id))
    if (!leave || (leave.status === 'draft' && leave.tag !== tag)) throw new Refusal(404, '회수되었거나 없는 휴가 신청입니다.')
    if (by === 'owner' && leave.tag !== tag) throw new Refusal(403, '본인의 휴가만 바꿀 수 있습니다.')
    if (by === 'approver' && leave.tag === tag) throw new Refusal(403, '본인의 휴가는 다른 승인자가 처리합니다.')
    if (!statuses.includes(leave.status)) throw new Refusal(409, `이미 '${statusLabels[leave.status]}' 상태인 휴가입니다.`)
    // This is the object in the map, not a copy, so callers that assign to its status change the
    // stored leave.
    return leave
  }

  /** A plan may exceed the balances; a submitted request may not. */
  async function store(plan: Leave, submit: boolean) {
    const all = await leaveOf(world)
    // The plan itself is not in these sums: it is either new or still a draft, and drafts are not
    // counted.
    const summary = await summaryOf(world, plan.tag, yearOf(plan))
    // The split is worked out again at each saving, because other leave may have used up company
    // days since the draft was written.
    const leave = withSplit(plan, summary)
    refuseOverlap(leave, all.values())
    if (submit) refuseUncovered(leave, summary, 'submit')
    // Writes under the leave's own id, so an edited or submitted draft replaces its earlier
    // version. A refusal above leaves that version untouched.
    all.set(leave.id, { ...leave, status: submit ? 'pending' : 'draft' })
    return { ...done, id: leave.id }
  }

  app.get(`${base}/whoami`, async (request) => rightsOf(request))

  app.get(`${base}/me`, async (request) => {
    const [tag, year] = [askerWith('can_request', request), askedYear(request)]
    return { summary: await summaryOf(world, tag, year), requests: await find((leave) => leave.tag === tag && yearOf(leave) === year) }
  })

  app.get(`${base}/calendar`, async (request) => {
    askerWith('can_request', request)
    const query = fieldsOf(request.query)
    const [start, end] = [dayOf(query.start), dayOf(query.end)]
    // Pending leave is shown unless the query says exactly 0. Drafts are in neither list, so they
    // never reach the calendar.
    const shown = query.include_pending === '0' ? ['approved'] : ['approved', 'pending']
    // Two spans overlap when each begins before the other ends. Leave from 30 July to 2 August
    // therefore shows in a query for July and in one for August.
    return { requests: await find(({ status, startDate, endDate }) => shown.includes(status) && startDate <= end && endDate >= start) }
  })

  app.get(`${base}/balances`, async (request) => {
    askerWith('can_request', request)
    return { rows: await rosterOf(world, askedYear(request)) }
  })

  app.patch(`${base}/balances/:tag`, async (request) => {
    askerWith('can_admin', request)
    const tag = String(fieldsOf(request.params).tag)
    if (!world.people.has(tag)) throw new Refusal(404, '직원을 찾을 수 없습니다.')
    const [ledgers, key] = [ledgersOf(world), ledgerKey(tag, askedYear(request))]
    // Somebody without a ledger starts from the defaults, so a first update of one amount still
    // stores a complete ledger.
    ledgers.set(key, ledgerOf(fieldsOf(request.body), ledgers.get(key) ?? defaultLedger))
    return done
  })

  app.get(`${base}/requests`, async (request) => {
    const tag = askerWith('can_approve', request)
    const { status, year } = fieldsOf(request.query)
    // A filter that is missing or empty lets everything through.
    const isAsked = (leave: Leave) => (!status || leave.status === status) && (!year || yearOf(leave) === Number(year))
    // The asker's own requests are left out, as they could not decide on them anyway.
    return { requests: await find((leave) => leave.tag !== tag && leave.status !== 'draft' && isAsked(leave)) }
  })

  app.post(`${base}/requests`, async (request) => {
    const body = fieldsOf(request.body)
    // Only the boolean true submits; anything else, even the text 'true', saves a draft.
    return store(planOf(randomUUID(), askerWith('can_request', request), body), body.submit === true)
  })

  app.put(`${base}/requests/:id`, async (request) => {
    // Id and owner come from the stored draft and not from the body, so an edit cannot move a plan
    // to somebody else. Pending leave has to be recalled before it can be edited.
    const { id, tag } = await namedLeave(request, 'owner', ['draft'])
    const body = fieldsOf(request.body)
    return store(planOf(id, tag, body), body.submit === true)
  })

  app.delete(`${base}/requests/:id`, async (request) => {
    const all = await leaveOf(world)
    all.delete((await namedLeave(request, 'owner', ['draft'])).id)
    return done
  })

  // Runs the stored draft through store once more, so the split and the limits follow the balances
  // at submission.
  app.post(`${base}/requests/:id/submit`, async (request) => store(await namedLeave(request, 'owner', ['draft']), true))

  app.post(`${base}/requests/:id/recall`, async (request) => {
    const leave = await namedLeave(request, 'owner', ['pending'])
    // As a draft it stops counting as pending and disappears from the calendar and from the
    // approvers' list.
    leave.status = 'draft'
    return done
  })

  app.post(`${base}/requests/:id/cancel`, async (request) => {
    const leave = await namedLeave(request, 'owner', ['pending', 'approved'])
    // The starting day matters for approved leave alone; a pending request can be cancelled
    // whatever its dates.
    if (leave.status === 'approved' && leave.startDate < seoulDay(world.now()))
      throw new Refusal(409, '이미 시작한 휴가는 취소할 수 없습니다.')
    leave.status = 'cancelled'
    return done
  })

  for (const decision of ['approve', 'reject']) {
    app.post(`${base}/requests/:id/${decision}`, async (request) => {
      // Accepting pending leave only makes a decision final: a second one, of either kind, gets a
      // 409.
      const leave = await namedLeave(request, 'approver', ['pending'])
      // Checked again because the ledger or other approvals may have changed since submission.
      // Pending days are left out of this check, since they include this very leave: with 2 days
      // granted and this request for 2 waiting, it would otherwise block itself.
      if (decision === 'approve') refuseUncovered(leave, await summaryOf(world, leave.tag, yearOf(leave)), 'approve')
      leave.status = decision === 'approve' ? 'approved' : 'rejected'
      leave.decisionNote = textOf(fieldsOf(request.body).note) ?? ''
      return done
    })
  }

  app.get(`${base}/export.xlsx`, async (request, reply) => {
    askerWith('can_request', request)
    const year = askedYear(request)
    const { writeWorkbook } = await import('./workbook')
    const requests = await find((leave) => leave.status !== 'draft' && yearOf(leave) === year)
    const workbook = await writeWorkbook(await rosterOf(world, year), requests)
    // A header cannot carry Hangul as it stands, so the file name goes out percent-encoded in the
    // filename* form.
    return reply
      .type('application/vnd.openxmlformats-officedocument.spreadsheetml.sheet')
      .header('content-disposition', `attachment; filename*=UTF-8''${encodeURIComponent(`휴가현황_${year}.xlsx`)}`)
      .send(workbook)
  })
}
