/*
 * Checks over HTTP who may see, answer and manage the two kinds of card requests. Each test starts
 * its own sandbox and acts as three people: a requester, the other side of a direct conversation,
 * and an outsider to it.
 */
import { expect, onTestFinished, test } from 'vitest'
import { controlSandbox } from '../../../control'
import { startSandbox } from '../../../start'
import { smallCompany } from '../../../testing/small-company'

/**
 * Port 0 lets the system pick a free port, so sandboxes can run side by side. The stop is
 * registered before anybody signs in, so it also runs when a later step fails.
 */
async function startWithThree() {
  const sandbox = await startSandbox({ port: 0, company: smallCompany })
  onTestFinished(sandbox.stop)
  const { actAs } = controlSandbox(sandbox.address)
  const [ara, bom, dan] = await Promise.all([actAs('ara'), actAs('bom'), actAs('dan')])
  return { address: sandbox.address, ara, bom, dan }
}

test('a submission is kept within the limits, and seen by its submitter and the requester only', async () => {
  const { address, ara, bom, dan } = await startWithThree()
  const asked = { channel: 'dm:bom', title: '서류', mode: 'open', max_files: 1, allowed_exts: ['.txt'] }
  const path = `/document-requests/${(await ara.ask('POST', '/document-requests', asked)).body.request.id}`
  const form = new FormData()
  form.set('file', new File(['내용'], 'a.txt'))
  const file = await (
    await fetch(`${address}/api/v1/uploads`, { method: 'POST', body: form, headers: { 'x-client-token': bom.token } })
  ).json()

  // In turn: no file, two where one is allowed, an extension that is not on the list, and an
  // address other than the one the upload returned.
  for (const attachments of [[], [file, file], [{ ...file, name: 'a.exe' }], [{ ...file, url: 'https://other.example/a.txt' }]]) {
    expect((await bom.ask('POST', `${path}/submit`, { attachments })).status).toBe(400)
  }
  await ara.ask('POST', `${path}/submit`, { attachments: [file], note: '요청자의 것' })
  await bom.ask('POST', `${path}/submit`, { attachments: [file] })
  expect((await ara.ask('GET', path)).body.roster).toHaveLength(2)
  // toMatchObject compares the length of arrays too, so this also proves that the requester's own
  // submission is hidden from the other submitter.
  expect((await bom.ask('GET', path)).body.roster).toMatchObject([{ tag: 'bom' }])
  expect((await dan.ask('GET', path)).status).toBe(404)
  expect((await bom.ask('PATCH', `${path}/submissions/bom/review`, { status: 'accepted' })).status).toBe(403)
  expect((await bom.ask('POST', `${path}/close`, {})).status).toBe(403)
})

test('only those who were asked sign, and only the requester manages', async () => {
  const { ara, bom } = await startWithThree()
  const notice = { channel: 'dm:bom', title: '서약', signature_mode: 'simple' }
  // The outsider is no candidate in this conversation, so naming them refuses the whole request.
  expect((await ara.ask('POST', '/ack-requests', { ...notice, required_tags: ['dan'] })).status).toBe(400)
  const path = `/ack-requests/${(await ara.ask('POST', '/ack-requests', { ...notice, required_tags: ['bom'] })).body.request.id}`

  // Asking for signatures does not make the requester a target.
  expect((await ara.ask('POST', `${path}/sign`, {})).status).toBe(403)
  expect((await bom.ask('GET', path)).body.request).toMatchObject({ can_manage: false, excluded: [] })
  expect((await bom.ask('POST', `${path}/remind`, {})).status).toBe(403)
  expect((await bom.ask('GET', `${path}/export.csv`)).status).toBe(403)
  await ara.ask('POST', `${path}/close`, {})
  // The signer is a target and has not signed, so the 409 can come only from the closing.
  expect((await bom.ask('POST', `${path}/sign`, {})).status).toBe(409)
})
