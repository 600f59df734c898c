/*
 * Tests mail from end to end against a running sandbox: what a recipient gets, how a download link
 * closes, and how foreign mail is cleaned. `start` gives each test a sandbox of its own with two
 * people, of whom Ara sends and Bom reads. Besides the public routes, the tests use control
 * switches to read mail that left the company, to deliver mail from outside and to move the clock.
 */
import PostalMime from 'postal-mime'
import { expect, onTestFinished, test } from 'vitest'
import { controlSandbox } from '../../../control'
import { startSandbox } from '../../../start'
import { smallCompany } from '../../../testing/small-company'
import { deliverMail, readDepartedMail } from './switches'

const files = [
  { key: 'logo.png', name: '로고.png', mime: 'image/png', bytes: Buffer.from('picture') },
  { key: 'plan.pdf', name: '도면.pdf', mime: 'application/pdf', bytes: Buffer.from('plan') },
  { key: 'film.mp4', name: '영상.mp4', mime: 'video/mp4', bytes: Buffer.alloc(11 * 1024 ** 2) },
]

async function start() {
  // Port 0 lets the system pick a free one, so sandboxes can run side by side.
  const sandbox = await startSandbox({ port: 0, company: () => ({ ...smallCompany(), files }) })
  // Registered right after the start, so the sandbox stops even when the test fails.
  onTestFinished(sandbox.stop)
  const control = controlSandbox(sandbox.address)
  const [ara, bom] = await Promise.all([control.actAs('ara'), control.actAs('bom')])
  // `more` is spread last and may override any field. The send id stays the same unless
  // overridden, so two calls in one sandbox count as the same send.
  const send = (more: object) =>
    ara.ask('POST', '/mail/messages/send', {
      account_id: 'mail-ara-1',
      to: ['bom@example.com'],
      subject: '도면 송부',
      text: '보냅니다',
      html: '<p>보냅니다<img src="/uploads/logo.png"></p>',
      client_send_id: 'once',
      no_channel: { reason_code: 'test' },
      ...more,
    })
  const inbox = 'account=mail-bom-1&folder=INBOX'
  const list = async () => (await bom.ask('GET', `/mail/messages?${inbox}`)).body.messages
  const open = async (uid: number) => (await bom.ask('GET', `/mail/message?${inbox}&uid=${uid}`)).body.message
  return { control, ara, bom, send, list, open }
}

test('a mail arrives once, with its picture inside and without its blind copies, and only in its readers’ hands', async () => {
  const { control, ara, send, list, open } = await start()
  const mail = { bcc: ['boss@client.example'], attachments: [{ url: '/uploads/plan.pdf', name: '도면.pdf' }] }
  await Promise.all([send(mail), send(mail)])

  const [newest, next] = await list()
  // The second entry is a mail that was there before, which proves that the two sends delivered
  // one.
  expect([newest.subject, next.subject]).toEqual(['도면 송부', '실외 화면 견적서 보내드립니다'])
  const { html, attachments } = await open(newest.uid)
  // Cuts the angle brackets off the content id, as the HTML names it without them.
  expect(html).toContain(`data-cid="${attachments[0].contentId.slice(1, -1)}"`)
  expect((await ara.ask('GET', `/mail/message?account=mail-bom-1&folder=INBOX&uid=${newest.uid}`)).status).toBe(404)

  const [departed] = await control.turn(readDepartedMail, undefined)
  const read = await PostalMime.parse(Buffer.from(departed?.base64 ?? '', 'base64'))
  // The blind copy is known to the delivery but must not appear among the headers, which the next
  // line checks.
  expect(departed?.recipients).toEqual(['boss@client.example'])
  expect(read.bcc).toBeUndefined()
  expect(read.attachments.map(({ filename }) => filename)).toEqual(['로고.png', '도면.pdf'])
})

test('a download link keeps to its password, its single use and its expiry', async () => {
  const { control, ara, send, list, open } = await start()
  await send({ attachments: [{ url: '/uploads/film.mp4' }], share_password: '비밀', share_once: true, share_ttl_days: 1 })
  const address = (await open((await list())[0].uid)).text.match(/http\S+/)[0]
  async function download(password: string) {
    const answer = await fetch(address, { method: 'POST', body: new URLSearchParams({ password }) })
    return answer.ok ? (await answer.arrayBuffer()).byteLength : answer.status
  }

  // The elements are awaited in order. The wrong password gives 403 without using up the link, the
  // right one yields 11 × 1,048,576 = 11,534,336 bytes, and the repeat finds it used.
  expect([await download('틀림'), await download('비밀'), await download('비밀')]).toEqual([403, 11 * 1024 ** 2, 410])
  await ara.ask('PATCH', `/mail/share-links/${address.split('/').at(-1)}`, { once: false })
  // The earlier download still counts, but no longer matters once the single use is switched off.
  expect(await download('비밀')).toBe(11 * 1024 ** 2)
  // 86,400,000 ms are exactly the one day the link was given, so it expires to the millisecond.
  await control.advanceClock(86_400_000)
  expect(await download('비밀')).toBe(410)
})

test('mail from outside is cleaned, and read as far as it goes', async () => {
  const { control, list, open } = await start()
  const body = `<p onclick="a()" style="color:rgb(1,2,3);background:url(//x.example)">글<script>a()</script>
    <img src="https://x.example/a.png" data-safe-src="https://x.example/b.png">`
  // The raw mail has no header but its content type, hence the empty subject and the null sender
  // and date below.
  const { uid } = await control.turn(deliverMail, { to: 'bom@example.com', raw: `Content-Type: text/html; charset=utf-8\r\n\r\n${body}` })

  const mail = await open(uid)
  expect(mail).toMatchObject({ subject: '', from: null, date: null, has_remote_images: true })
  // Handler, script and background address are gone, while the harmless colour stays. The
  // picture's address moves to `data-ext-src`, so it does not load by itself, and the
  // `data-safe-src` that the sender wrote is dropped.
  expect(mail.html.replace(/\n */, '')).toBe('<p style="color:rgb(1,2,3)">글<img data-ext-src="https://x.example/a.png" /></p>')
  const inOldCharset = (await list()).find(({ subject }: { subject: string }) => subject === '거치대 납품 일정 안내')
  expect((await open(inOldCharset.uid)).text).toContain('벽걸이 거치대 12조')
})
