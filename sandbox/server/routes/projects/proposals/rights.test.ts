/*
 * One proposal, the lounge's, is taken through its whole life over HTTP by four people, and each
 * answer's status is checked. The steps share one sandbox and build on each other, so their order
 * is part of the test.
 */
import { expect, onTestFinished, test } from 'vitest'
import { controlSandbox } from '../../../control'
import { startSandbox } from '../../../start'

test('who may move a proposal, from where, and who may change its activities', async () => {
  const sandbox = await startSandbox({ port: 0 })
  onTestFinished(sandbox.stop)
  const { actAs } = controlSandbox(sandbox.address)
  const [jiwoo, chief, admin, guest] = await Promise.all([
    actAs('jiwoo.han'),
    actAs('seongho.bae'),
    actAs('yerin.shin'),
    actAs('seoyul.jang'),
  ])
  const path = '/proposals/jeju-lounge'

  expect((await guest.ask('GET', '/proposals')).status).toBe(403)
  expect((await jiwoo.ask('GET', path)).body.proposal.channel_slug).toBe('proposal-jeju-lounge')
  // The administrator may read the proposal, but its channel is withheld from the answer.
  expect((await admin.ask('GET', path)).body.proposal.channel_slug).toBeNull()

  // Promotion conflicts until the proposal is advanced. A second advance conflicts too, and after
  // promotion there is no way back, even for someone allowed to promote.
  for (const [person, move, status] of [
    [jiwoo, 'advance', 403],
    [admin, 'promote', 409],
    [chief, 'advance', 200],
    [chief, 'advance', 409],
    [jiwoo, 'revert', 403],
    [jiwoo, 'promote', 403],
    [admin, 'promote', 200],
    [admin, 'revert', 409],
  ] as const)
    expect((await person.ask('POST', `${path}/${move}`, {})).status, move).toBe(status)

  // Only the author changes an entry: the administrator, who could promote the proposal, is
  // refused both the edit and the deletion.
  const { activity } = (await jiwoo.ask('POST', `${path}/activities`, { body: '통화', kind: 'call' })).body
  const entry = `${path}/activities/${activity.id}`
  expect((await admin.ask('PATCH', entry, { body: '방문' })).status).toBe(403)
  expect((await admin.ask('DELETE', entry)).status).toBe(403)
  expect((await jiwoo.ask('PATCH', entry, { body: '방문' })).body.activity).toMatchObject({ body: '방문', edited: true })
})
