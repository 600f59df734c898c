/*
 * Starts a sandbox with the small company and plays one task through three people: its requester,
 * its assignee and an outsider. The order matters, as the deletion comes last and the final read
 * relies on it.
 */
import { expect, onTestFinished, test } from 'vitest'
import { controlSandbox } from '../../../control'
import { startSandbox } from '../../../start'
import { smallCompany } from '../../../testing/small-company'

test('only its two parties see and change a task, and only its requester deletes it', async () => {
  const sandbox = await startSandbox({ port: 0, company: smallCompany })
  onTestFinished(sandbox.stop)
  const { actAs } = controlSandbox(sandbox.address)
  const [requester, assignee, other] = await Promise.all([actAs('ara'), actAs('bom'), actAs('dan')])
  const { body } = await requester.ask('POST', '/tasks', { title: '검토', assignee_tag: 'bom' })
  const path = `/tasks/${body.task.id}`

  // Even with the widest scope, the outsider finds nothing.
  expect((await other.ask('GET', '/tasks?assignee_tag=bom&scope=all')).body.total).toBe(0)
  expect((await other.ask('PATCH', path, { status: 'done' })).status).toBe(403)
  expect((await assignee.ask('PATCH', path, { status: 'done' })).body.task).toMatchObject({ title: '검토', status: 'done' })
  expect((await assignee.ask('DELETE', path)).status).toBe(403)
  expect((await requester.ask('DELETE', path)).status).toBe(200)
  // The assignee could read the task before, so 404 rather than 403 shows that it is gone.
  expect((await assignee.ask('GET', path)).status).toBe(404)
})
