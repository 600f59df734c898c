/*
 * Checks the access rules of the performance routes end to end, by sending requests as five
 * different people to a running sandbox and comparing status codes. It leans on the seeded review
 * of doyun.lee, which starts in manager_review.
 */
import { expect, onTestFinished, test } from 'vitest'
import { controlSandbox } from '../../../control'
import { startSandbox } from '../../../start'

test('a lead sees and moves only their own team, and the rest is for HR', async () => {
  const sandbox = await startSandbox({ port: 0 })
  // Registered right after the start, so the sandbox is stopped even when an expectation further
  // down fails.
  onTestFinished(sandbox.stop)
  const { actAs } = controlSandbox(sandbox.address)
  const [member, lead, otherLead, hr, guest] = await Promise.all([
    actAs('doyun.lee'),
    actAs('hyunwoo.kang'),
    actAs('harin.park'),
    actAs('yerin.shin'),
    actAs('seoyul.jang'),
  ])
  const { period, trend } = (await member.ask('GET', '/performance/me')).body
  expect(trend).toHaveLength(12)
  const review = '/reviews/review-doyun.lee'

  // The rows run one after another and their order matters. HR cannot jump from manager_review to
  // finalized, and the row after it really moves the review to calibration, so rows that need the
  // seeded state must come before that one.
  for (const [person, method, path, body, status] of [
    [guest, 'GET', '/whoami', undefined, 403],
    [member, 'GET', `/team?period=${period}`, undefined, 403],
    [lead, 'GET', `/stats?period=${period}`, undefined, 403],
    [otherLead, 'GET', '/snapshots?user_tag=doyun.lee', undefined, 403],
    [otherLead, 'PATCH', review, { manager_review: '…' }, 403],
    [member, 'PATCH', review, { goals: [] }, 403],
    [lead, 'PATCH', review, { self_assessment: '…' }, 403],
    [lead, 'POST', `${review}/transition`, { to: 'calibration' }, 403],
    [hr, 'POST', `${review}/transition`, { to: 'finalized' }, 403],
    [hr, 'POST', `${review}/transition`, { to: 'calibration' }, 200],
    [hr, 'POST', '/compute', { period: '2026-13' }, 400],
  ] as const)
    expect((await person.ask(method, `/performance${path}`, body)).status, `${method} ${path}`).toBe(status)
})
