/*
 * Runs a whole sandbox with a small company and drives the mail host as a signed-in window would.
 * The window makes the host calls, while `ara` asks the server directly for the ids and tokens
 * that those calls need. The steps cover attachments, contact approval and the event for a fetched
 * share link.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { controlSandbox } from '../../../server/control'
import { mailPassword } from '../../../server/routes/mail/email/post/logins'
import { startSandbox } from '../../../server/start'
import { smallCompany } from '../../../server/testing/small-company'
import { signInOnHost } from '../../testing/host-window'

test('the host saves what the policy allows, approves an address, and tells of a fetched link', async () => {
  const sandbox = await startSandbox({ port: 0, company: smallCompany })
  // Registered at once, so the sandbox stops even if a later expectation fails.
  onTestFinished(sandbox.stop)
  const window = await signInOnHost(sandbox.address, 'ara')
  const ara = await controlSandbox(sandbox.address).actAs('ara')

  const [{ uid }] = (await ara.ask('GET', '/mail/search?account=mail-ara-1&q=원격 점검')).body.messages
  const save = (partId: string) => window.call('mail.saveAttachment', { account: 'mail-ara-1', folder: 'INBOX', uid, partId })
  // A refusal by policy is an answer with its category, not a rejected call.
  expect(await save('1')).toMatchObject({ saved: false, blocked: true, policy: { category: 'executable' } })
  expect(await save('2')).toMatchObject({ saved: true })

  const { contacts } = (await ara.ask('GET', '/mail/contacts')).body
  // The contact must still be pending, or the approval would prove nothing.
  const { id } = contacts.find(({ status }: { status: string }) => status === 'pending')
  expect(await window.call('mail.approveContact', id)).toMatchObject({ contact: { id, status: 'verified' } })

  const [{ token, filename }] = (await ara.ask('GET', '/mail/share-links')).body.links
  const answer = await fetch(`${sandbox.address}/mail-share/${token}`, {
    method: 'POST',
    body: new URLSearchParams({ password: mailPassword }),
  })
  // The body is read to its end, so the download is complete before the event is expected.
  await answer.arrayBuffer()
  // The event arrives on its own time, hence the waiting. Comparing the whole list also proves
  // that it came just once.
  await vi.waitFor(() => expect(window.heard('mail.onShareDownloaded')).toEqual([{ filename }]), { timeout: 10_000 })
})
