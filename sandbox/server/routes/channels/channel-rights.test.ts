/*
 * Checks over HTTP who may do what with a channel, against one sandbox that is started for all the
 * tests and stopped after them. A table of requests covers the single rules, and a last test
 * compares what several people see of the same webhook.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { controlSandbox, type SandboxControl } from '../../control'
import { type Sandbox, startSandbox } from '../../start'
import { smallCompany } from '../../testing/small-company'

let sandbox: Sandbox
let control: SandboxControl

beforeAll(async () => {
  // Port 0 lets the system pick a free one, so the control can only be made afterwards, from the
  // address the sandbox reports.
  sandbox = await startSandbox({ port: 0, company: smallCompany })
  control = controlSandbox(sandbox.address)
})
afterAll(() => sandbox.stop())

// Each row gives the rule, who asks, the request, its body and the expected status. The rows share
// one sandbox, so a change that succeeds stays for those below. The row with 31 tags is one over
// the limit.
it.each([
  ['a member may rename', 'bom', 'POST /channels/open/name', { name: '새 이름' }, 200],
  ['others may not', 'dan', 'POST /channels/open/name', { name: '새 이름' }, 403],
  ['nobody renames what is archived', 'ara', 'POST /channels/old/name', { name: '새 이름' }, 409],
  ['whoever sees it may tag it', 'dan', 'PUT /channels/open/tags', { tags: ['전시'] }, 200],
  ['with 30 tags at most', 'dan', 'PUT /channels/open/tags', { tags: Array.from({ length: 31 }, String) }, 400],
  ['only the creator hides it', 'bom', 'POST /channels/open/visibility', { visibility: 'private' }, 403],
  ['a public past stays open', 'ara', 'POST /channels/open/history-visibility', { history_visibility: 'since_join' }, 400],
  ['only the creator archives it', 'bom', 'DELETE /channels/open', {}, 403],
  ['a guest adds nobody', 'guest', 'POST /channels/closed/members', { user_tag: 'dan' }, 403],
  ['nor invites', 'guest', 'POST /channels/closed/invites', { email: 'kim@partner.example' }, 403],
  ['only the creator removes members', 'bom', 'DELETE /channels/closed/members/guest', {}, 403],
  ['and never themselves', 'ara', 'DELETE /channels/closed/members/ara', {}, 409],
  ['other systems are let in by those who see it', 'dan', 'POST /webhooks', { channel_slug: 'closed', name: 'CI' }, 404],
  ['guests aside', 'guest', 'POST /webhooks', { channel_slug: 'closed', name: 'CI' }, 403],
])('%s', async (_rule, tag, request, body, status) => {
  // "POST /channels/open/name" splits at its space into method and path. The defaults only satisfy
  // the type checker.
  const [method = '', path = ''] = request.split(' ')
  const answer = await (await control.actAs(tag)).ask(method, path, body)
  expect(answer.status).toBe(status)
  // A refusal must carry a text with at least one Korean syllable.
  if (status !== 200) expect(answer.body.error).toMatch(/[가-힣]/)
})

it('shows the address of a webhook to colleagues who see its channel', async () => {
  const [ara, bom, dan, guest] = await Promise.all(['ara', 'bom', 'dan', 'guest'].map((tag) => control.actAs(tag)))
  await ara?.ask('POST', '/webhooks', { channel_slug: 'closed', name: 'CI' })
  // The webhook has to exist before anyone looks, so its creation is awaited first. No row above
  // succeeds in making one, so the counts start from zero.
  const seen = await Promise.all([bom, dan, guest].map(async (person) => (await person?.ask('GET', '/webhooks'))?.body.webhooks.length))
  expect(seen).toEqual([1, 0, 0])
})
