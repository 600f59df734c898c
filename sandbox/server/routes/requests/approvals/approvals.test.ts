/*
 * Follows one document from draft to rejection over HTTP, with four approvers in three groups.
 * Each call depends on the state the earlier ones left, so the calls must run in turn.
 */
import { expect, onTestFinished, test } from 'vitest'
import { controlSandbox } from '../../../control'
import { startSandbox } from '../../../start'

test('groups act in turn, a draft is private, and one rejection ends the document', async () => {
  const sandbox = await startSandbox({ port: 0 })
  onTestFinished(sandbox.stop)
  const ask = async (tag: string, method: string, path: string, body?: object) =>
    (await controlSandbox(sandbox.address).actAs(tag)).ask(method, `/approvals${path}`, body)
  const [drafter, first, second, third, last] = ['jiwoo.han', 'harin.park', 'yerin.shin', 'naeun.kwon', 'seongho.bae'] as const
  // Every box must hold something from the start, or its view would open empty.
  expect(Object.values((await ask(drafter, 'GET', '/stats')).body)).not.toContain(0)

  // Orders 1, 2, 2 and 3 put the second and third approver in one group: they may act in either
  // order, and both must approve before the last one's turn.
  const steps = [first, second, third, last].map((approver_tag, place) => ({ approver_tag, order: [1, 2, 2, 3][place] }))
  const draft = { template_key: 'general', title: '검토', fields: [{ key: 'content', value: '내용' }], steps, action: 'save' }
  // The same draft is refused from the person who stands first in its line and accepted from the
  // drafter.
  expect((await ask(first, 'POST', '', draft)).status).toBe(400)
  const path = `/${(await ask(drafter, 'POST', '', draft)).body._id}`
  expect((await ask(first, 'GET', path)).status).toBe(403)

  // After the third approver the second is still pending, so the last gets 403. Once the second
  // rejects, the document is over and the answer turns to 409, for the drafter's cancel too.
  const turns = [
    [drafter, 'submit', 200],
    [second, 'approve', 403],
    [first, 'cancel', 403],
    [first, 'approve', 200],
    [third, 'approve', 200],
    [last, 'approve', 403],
    [second, 'reject', 200],
    [last, 'approve', 409],
    [drafter, 'cancel', 409],
  ] as const
  for (const [tag, action, status] of turns) {
    expect([tag, action, (await ask(tag, 'POST', `${path}/${action}`, { comment: '의견' })).status]).toEqual([tag, action, status])
  }
  expect((await ask(drafter, 'DELETE', path)).status).toBe(409)
  expect((await ask('doyun.lee', 'GET', path)).status).toBe(403)
})
