/*
 * Plays one person against a running sandbox: write to an outside address, look it up, delete the
 * contact, write again.
 */
import { expect, onTestFinished, test } from 'vitest'
import { controlSandbox } from '../../../control'
import { startSandbox } from '../../../start'

test('an address that is written to is collected, but never again once it was deleted', async () => {
  // Port 0 lets the system pick a free one.
  const sandbox = await startSandbox({ port: 0 })
  onTestFinished(() => sandbox.stop())
  const jiwoo = await controlSandbox(sandbox.address).actAs('jiwoo.han')
  async function writeAndLookUp() {
    const sent = await jiwoo.ask('POST', '/mail/messages/send', {
      account_id: 'mail-jiwoo.han-1',
      to: ['New@far.example'],
      subject: '문의',
      no_channel: { reason_code: 'personal' },
    })
    expect(sent.status).toBe(200)
    return (await jiwoo.ask('GET', '/mail/contacts?q=new@far.example')).body.contacts
  }

  // The first mail creates the contact with a use_count of 1, and the second raises it to 2.
  await writeAndLookUp()
  const collected = await writeAndLookUp()
  expect(collected).toMatchObject([{ email: 'new@far.example', source: 'auto', status: 'pending', use_count: 2 }])
  await jiwoo.ask('DELETE', `/mail/contacts/${collected[0].id}`)
  expect(await writeAndLookUp()).toEqual([])
}, 60_000)
