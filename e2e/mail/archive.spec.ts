/*
 * Follows one mail with a hidden recipient, a remote picture and an attachment into the archive
 * after it has been purged from the inbox. Sending and purging go through the API, and the rest
 * happens in the archive dialog. The downloaded original is parsed and compared with what was
 * sent, so the values in the first request and the expectations at the end must be changed
 * together.
 */
import { readFile } from 'node:fs/promises'
import type { Locator } from '@playwright/test'
import PostalMime from 'postal-mime'
import { button, dialog, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { openMail } from './mailbox'

async function download(by: Locator): Promise<Buffer> {
  // Listens before clicking so that the download is not missed; `path()` then waits until it is
  // complete.
  const [saved] = await Promise.all([by.page().waitForEvent('download'), by.click()])
  return readFile(await saved.path())
}

test('a mail that was deleted for good is found in the archive, and its original is whole', async ({ signIn, control }) => {
  const [seoyeon, jiwoo] = await Promise.all([control.actAs('seoyeon.kim'), control.actAs('jiwoo.han')])
  await seoyeon.ask('POST', '/mail/messages/send', {
    account_id: 'mail-seoyeon.kim-1',
    to: ['jiwoo.han@brevant.example'],
    bcc: ['seongho.bae@brevant.example'],
    subject: 'Re: 로비 화면 최종 견적',
    text: '최종 견적입니다.',
    html: '<p><b>최종</b> 견적입니다.</p><img src="https://pictures.example/seal.png">',
    in_reply_to: '<second@client.example>',
    references: ['<first@client.example>', '<second@client.example>'],
    attachments: [{ url: '/uploads/quote.pdf', name: '최종 견적.pdf' }],
    no_channel: { reason_code: 'test' },
  })
  // The mailbox gives the mail its uid on arrival, so it has to be looked up before the mail can
  // be purged.
  const [{ uid }] = (await jiwoo.ask('GET', '/mail/search?account=mail-jiwoo.han-1&q=최종 견적')).body.messages
  await jiwoo.ask('POST', '/mail/messages/delete', { account_id: 'mail-jiwoo.han-1', folder: 'INBOX', uid, purge: true })

  const page = await signIn('한지우')
  await openMail(page)
  await page.getByRole('button', { name: '메일 보관함' }).click()
  const archive = dialog(page)
  const row = (subject: string) => archive.getByRole('button', { name: subject })
  await expect(archive).toContainText('메일 서버에서 삭제된 메일 3통')

  await row('원격 점검 프로그램 전달').click()
  await archive.getByRole('button', { name: '원격점검.exe' }).click()
  await expect(toast(page, '실행 파일은 받을 수 없습니다')).toBeVisible()
  await button(archive, '목록으로').click()

  // Seen first without the filter, so that its absence under the tab 삭제됨 is the work of the
  // filter.
  await expect(row('원격 점검 프로그램 전달')).toBeVisible()
  await archive.getByRole('tab', { name: '삭제됨' }).click()
  await expect(row('원격 점검 프로그램 전달')).toBeHidden()
  await row('로비 화면 최종 견적').click()
  await expect(archive.getByText('받은편지함 · 삭제됨')).toBeVisible()
  // Finding a `b` element in the frame shows that the HTML part is rendered and not printed as
  // text.
  await expect(archive.frameLocator('iframe').locator('b')).toHaveText('최종')

  // Its sender learns nothing of where the mail is read.
  await page.context().route('https://pictures.example/**', (route) => route.abort())
  // The route and the wait are both in place before the button is pressed. Aborting keeps the
  // request off the network, yet it is still reported and its headers can be read.
  const asked = page.waitForRequest('https://pictures.example/**')
  await button(archive, '원격 이미지 표시').click()
  expect(await (await asked).allHeaders()).not.toHaveProperty('referer')

  const quote = await readFile('sandbox/people/files/quote.pdf')
  expect(await download(archive.getByRole('button', { name: '최종 견적.pdf' }))).toEqual(quote)
  const original = await download(button(archive, '원문(.eml)'))
  // Base64 makes the attachment a string, which can be compared directly with the encoded file on
  // disk.
  const mail = await PostalMime.parse(original, { attachmentEncoding: 'base64' })
  expect(mail).toMatchObject({
    subject: 'Re: 로비 화면 최종 견적',
    text: expect.stringContaining('최종 견적입니다.'),
    html: expect.stringContaining('<p><b>최종</b> 견적입니다.</p>'),
    inReplyTo: '<second@client.example>',
    references: '<first@client.example> <second@client.example>',
    attachments: [{ filename: '최종 견적.pdf', content: quote.toString('base64') }],
  })
  // Searches the whole raw source, so the hidden recipient may appear in no header and no part of
  // it.
  expect(original.toString()).not.toContain('seongho.bae')

  await button(archive, '목록으로').click()
  // Going back to the list must keep the chosen tab.
  await expect(archive.getByRole('tab', { name: '삭제됨' })).toHaveAttribute('aria-selected', 'true')
})
