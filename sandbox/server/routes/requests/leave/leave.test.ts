/*
 * Runs leave requests through the HTTP interface of one sandbox that all the tests share. Each
 * test books leave for a different person, so their balances and overlaps stay apart although
 * nothing is reset between them.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { controlSandbox } from '../../../control'
import { type Sandbox, startSandbox } from '../../../start'

let sandbox: Sandbox
beforeAll(async () => {
  sandbox = await startSandbox({ port: 0 })
})
afterAll(() => sandbox.stop())

/** Nothing is seeded in 2091, whose July begins on a Sunday. */
async function leaveAs(tag: string) {
  const { ask } = await controlSandbox(sandbox.address).actAs(tag)
  // Pads the day to two digits, so 6 becomes 2091-07-06.
  const july = (day: number) => `2091-07-${String(day).padStart(2, '0')}`
  return {
    get: async (path: string) => (await ask('GET', `/leave${path}`)).body,
    act: async (id: string, action: string) => (await ask('POST', `/leave/requests/${id}/${action}`)).status,
    grant: async (to: string, days: object) => (await ask('PATCH', `/leave/balances/${to}?year=2091`, days)).status,
    // Requests are submitted unless the extra fields say otherwise; these come last and so
    // override the defaults.
    request: async (first: number, last: number, more = {}) =>
      (await ask('POST', '/leave/requests', { type: 'annual', start_date: july(first), end_date: july(last), submit: true, ...more })).body,
  }
}

test('a plan is private, and only somebody else who leads a team decides, once', async () => {
  const [lead, otherLead, colleague] = await Promise.all([leaveAs('harin.park'), leaveAs('seoyeon.kim'), leaveAs('doyun.lee')])
  // The 6th is a Friday and the 9th a Monday, so with the weekend left out this plan takes two
  // working days.
  const { id } = await lead.request(6, 9, { submit: false })
  const seen = async () => (await colleague.get('/calendar?start=2091-07-01&end=2091-07-31')).requests
  expect(await seen()).toEqual([])
  // The answer is 404 and not 403, which would give away that the draft exists.
  expect(await otherLead.act(id, 'approve')).toBe(404)

  await lead.act(id, 'submit')
  expect(await seen()).toMatchObject([{ working_days: ['2091-07-06', '2091-07-09'], total_days: 2 }])
  // Three different grounds for the same status: a lead deciding on their own leave, a colleague
  // who leads no team, and a colleague cancelling leave that is not theirs.
  expect([await lead.act(id, 'approve'), await colleague.act(id, 'approve'), await colleague.act(id, 'cancel')]).toEqual([403, 403, 403])
  // The calls are awaited one after another, so the rejection and the recall both meet leave that
  // is already approved.
  expect([await otherLead.act(id, 'approve'), await otherLead.act(id, 'reject'), await lead.act(id, 'recall')]).toEqual([200, 409, 409])
  // No ledger exists for 2091, so the 15 days granted are the default.
  expect((await lead.get('/me?year=2091')).summary.annual).toEqual({ granted: 15, used: 2, remaining: 13, pending: 0 })
})

test('overlaps are refused, but the two halves of a day go together', async () => {
  const { request } = await leaveAs('minjun.choi')
  expect(await request(2, 2, { half_day: 'am' })).toMatchObject({ ok: true })
  // Both days are asked for in full, and the morning of the first is taken.
  expect((await request(2, 3)).error).toContain('겹칩니다')
  expect(await request(2, 2, { half_day: 'pm' })).toMatchObject({ ok: true })
})

test('the ledger and what already waits limit a request, and a vacation is split', async () => {
  const [jiwoo, keeper] = await Promise.all([leaveAs('jiwoo.han'), leaveAs('yerin.shin')])
  const days = { annual_granted: 1, annual_carried: 1.5, annual_adjust: -0.5 }
  // The owner does not keep the ledger and is refused. The keeper's update grants 1 + 1.5 - 0.5 =
  // 2 annual days.
  expect([await jiwoo.grant('jiwoo.han', days), await keeper.grant('jiwoo.han', days)]).toEqual([403, 200])

  // Monday to Thursday makes four days, of which the company pays three and the annual balance
  // one.
  await jiwoo.request(2, 5, { type: 'vacation' })
  const { summary, requests } = await jiwoo.get('/me?year=2091')
  expect(requests[0].breakdown).toEqual({ company_days: 3, personal_days: 1, personal_source: 'annual' })
  expect(summary.annual).toEqual({ granted: 2, used: 0, remaining: 2, pending: 1 })
  // Two days are asked for, and of the 2 remaining one is pending.
  expect((await jiwoo.request(9, 10)).error).toBe('쓸 수 있는 연차가 1일뿐입니다.')
  // The pending vacation holds all three company days, so these three would all be personal, one
  // more than allowed.
  expect((await jiwoo.request(9, 11, { type: 'vacation', personal_source: 'monthly' })).error).toContain('2일까지만')
  // The same two days pass as a plan, because the balances are not checked for a draft and the
  // refused requests above left nothing to overlap with.
  expect(await jiwoo.request(9, 10, { submit: false })).toMatchObject({ ok: true })
})
