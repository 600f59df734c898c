/*
 * Plays two scenarios through the HTTP routes of a freshly started sandbox. The first follows one
 * text file through sharing, trashing and locking by two people, and its steps build on each
 * other: the colleague can lock the file only because the owner's card made it visible. The second
 * stores attachments of one mail.
 */
import { expect, onTestFinished, test } from 'vitest'
import { controlSandbox } from '../../../control'
import { startSandbox } from '../../../start'
import { smallCompany } from '../../../testing/small-company'

test('rights and locks of a stored file', async () => {
  const sandbox = await startSandbox({ port: 0 })
  onTestFinished(sandbox.stop)
  const control = controlSandbox(sandbox.address)
  const [owner, colleague] = await Promise.all([control.actAs('jiwoo.han'), control.actAs('haneul.ryu')])
  async function store(name: string) {
    const { file } = (await owner.ask('POST', '/vault/from-upload', { url: `/uploads/${name}`, name })).body
    return { id: file.id, path: `/vault/files/${file.id}` }
  }
  const notes = await store('site-notes.txt')

  // A card that somebody else wrote shares nothing.
  const card = { channel: 'product-planning', body: '메모', msg_type: 'vault_file', vault_file: { file_id: notes.id } }
  expect((await colleague.ask('POST', '/messages', card)).status).toBe(200)
  expect((await colleague.ask('GET', `${notes.path}/content`)).status).toBe(404)
  await owner.ask('POST', '/messages', card)
  expect((await colleague.ask('GET', `${notes.path}/content`)).status).toBe(200)
  // The colleague now sees the file, so the answer is 403 for not owning it, no longer 404.
  expect((await colleague.ask('POST', `${notes.path}/remove`, {})).status).toBe(403)

  await owner.ask('POST', `${notes.path}/lock`, { name: '한지우' })
  // Releasing somebody else's lock changes nothing, which the next line proves.
  await colleague.ask('POST', `${notes.path}/release`, {})
  expect((await colleague.ask('POST', `${notes.path}/lock`, {})).body).toEqual({ ok: false, locked_by: '한지우' })
  // A lock lives for less than 45,000 ms after it was last heard of, so at exactly that age it is
  // free.
  await control.advanceClock(45_000)
  expect((await colleague.ask('POST', `${notes.path}/lock`, {})).body.ok).toBe(true)
  expect((await owner.ask('POST', `${notes.path}/heartbeat`, {})).body).toEqual({ mine: false })

  expect((await owner.ask('POST', `${(await store('checklist.xlsx')).path}/lock`, {})).status).toBe(415)
})

test("a mail's attachment is stored unless the policy blocks it", async () => {
  const sandbox = await startSandbox({ port: 0, company: smallCompany })
  onTestFinished(sandbox.stop)
  const ara = await controlSandbox(sandbox.address).actAs('ara')
  const [{ uid }] = (await ara.ask('GET', '/mail/search?account=mail-ara-1&q=원격 점검')).body.messages
  const store = (partId: string) => ara.ask('POST', '/vault/from-mail', { account_id: 'mail-ara-1', folder: 'INBOX', uid, partId })
  expect((await store('1')).status).toBe(403)
  const { file } = (await store('2')).body
  // A single entry in the list also shows that the refused part left nothing behind.
  expect((await ara.ask('GET', '/vault/files')).body.files).toMatchObject([{ ...file, source: 'mail' }])
})
