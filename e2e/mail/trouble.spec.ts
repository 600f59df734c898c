/*
 * Puts the mail view through refusals, delays and an expired session, and checks that nothing the
 * user wrote or saw is lost or falsely shown. `control.refuse` and `control.hold` give back
 * handles: `caught()` waits until a request has run into the obstacle, and `release()` takes it
 * away. This lets a test look at the state in between without guessing at times. The usual order
 * is to set the obstacle, act, check what the user is told, release, and check the outcome. An
 * obstacle has to be set before the step that sends the request.
 */
import { button, dialog, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { askProvider, pickCompany } from '../support/sign-in'
import {
  beginMail,
  bodyField,
  composeWindow,
  departedMail,
  exemptFromChannels,
  pastePicture,
  picture,
  subjectField,
} from './compose-window'
import { mailFolders, mailList, mailRow, openMail } from './mailbox'

const olderPath = '/api/v1/mail/messages/load-older'

test('a server that refuses: paging is tried again, the usage keeps its figures, and an account stays until it is removed', async ({
  signIn,
  control,
}) => {
  const page = await signIn('정유진')
  // Both refusals stand before the mail view is opened, so that its first requests already fail.
  const noUsage = await control.refuse('GET /api/v1/mail/accounts/*/usage', 500)
  const noOlder = await control.refuse(`POST ${olderPath}`, 500)
  await openMail(page)

  const list = mailList(page)
  const height = () => list.evaluate((box) => box.scrollHeight)
  // A list that is already at its end would not move on a turn downwards. The 100 pixels up make
  // sure that there is a way down again, and so another reason to ask for older mails. All of it
  // is repeated until the check passes.
  const scrollToEndUntil = (check: () => Promise<void>) =>
    expect(async () => {
      await list.hover()
      await page.mouse.wheel(0, -100)
      await page.mouse.wheel(0, 5000)
      await check()
    }).toPass()
  await scrollToEndUntil(async () => expect(await control.requests({ path: olderPath })).not.toEqual([]))
  const firstPage = await height()
  await noOlder.release()
  // Asks for more than 100 pixels of growth, so that a small change in the list does not pass for
  // older mails.
  await scrollToEndUntil(async () => expect(await height()).toBeGreaterThan(firstPage + 100))

  const usage = page.getByRole('region', { name: '메일함 용량' })
  await expect(usage).toContainText('조회 실패 — 다시 시도')
  await noUsage.release()
  await button(usage, '다시 계산').click()
  await expect(usage).toContainText(/원본 서버.*B/)
  // This time there are figures to lose, and a failed count must leave them standing. `caught()`
  // and the enabled button show that the attempt is over; without them, the check would only see
  // the figures before the failure.
  const again = await control.refuse('GET /api/v1/mail/accounts/*/usage', 500)
  await button(usage, '다시 계산').click()
  await again.caught()
  await expect(button(usage, '다시 계산')).toBeEnabled()
  await expect(usage).toContainText(/원본 서버.*B/)

  await button(page, '메일 설정 · 계정 추가').click()
  const accounts = page.getByRole('region', { name: '연결된 계정' }).getByRole('listitem')
  async function removeFirst() {
    const question = dialog(page, /계정을 삭제할까요/)
    await button(accounts.first(), '계정 삭제').click()
    await button(question, '삭제').click()
    // The question has to close after a refusal as well, and the next call opens a new one.
    await expect(question).toBeHidden()
  }
  // Refuses a single deletion. The first call of `removeFirst` therefore leaves all 3 accounts,
  // and the second brings them down to 2.
  await control.refuse('DELETE /api/v1/mail/accounts/*', 500, { error: '지금은 지울 수 없습니다' }, { times: 1 })
  await removeFirst()
  await expect(toast(page, '지금은 지울 수 없습니다').last()).toBeVisible()
  await expect(accounts).toHaveCount(3)
  await removeFirst()
  await expect(accounts).toHaveCount(2)
  // The account at the top is gone, so the one that moved up has to be the current one. The check
  // after the dialog is closed shows that the list has mails again.
  await expect(accounts.first().getByRole('button').first()).toHaveAttribute('aria-current', 'true')
  await button(dialog(page, '메일 설정'), '닫기').click()
  await expect(mailRow(list, /./).first()).toBeVisible()
})

test('a folder and an address book that could not be loaded do not look empty, and are asked for again', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openMail(page)
  await mailList(page).waitFor()
  // One that went through would load the list by itself.
  await control.refuse('POST /api/v1/mail/sync', 500)
  const noMails = await control.refuse('GET /api/v1/mail/messages', 500)
  await mailFolders(page).getByRole('button', { name: '거래처' }).click()
  await button(page, '다시 시도').waitFor()
  await noMails.release()
  await button(page, '다시 시도').click()
  await expect(mailRow(mailList(page), /./).first()).toBeVisible()

  const noContacts = await control.refuse('GET /api/v1/mail/contacts', 500)
  await button(page, '새 메일').click()
  await button(composeWindow(page), '주소록').click()
  const book = dialog(page, '주소록')
  await button(book, '다시 시도').waitFor()
  await noContacts.release()
  await button(book, '다시 시도').click()
  await expect(book.getByRole('checkbox').first()).toBeVisible()

  // What the whole company uses takes more than one press to delete.
  await book.getByRole('tab', { name: '공용' }).click()
  await book.getByRole('checkbox').first().hover()
  await button(book, '삭제').first().click()
  await button(dialog(page, /^공용 주소록에서 .* 삭제할까요/), '취소').click()
  // Looks at the requests and not at the list, so it also shows that nothing was sent before the
  // question was answered.
  expect(await control.requests({ method: 'DELETE', person: 'jiwoo.han' })).toEqual([])
})

test('a mail does not leave without the picture that is still on its way into it', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openMail(page)
  await beginMail(page, 'curator@museum.example', '도면')
  await exemptFromChannels(page)
  // Set before the paste, so that the upload cannot finish before the attempts to send and to
  // close.
  const upload = await control.hold('POST /api/v1/uploads')
  await pastePicture(bodyField(page), '도면.webp')
  await upload.caught()
  await page.keyboard.press('Control+Enter')
  await expect(toast(page, '첨부 업로드가 끝나면 보낼 수 있어요')).toBeVisible()
  // Nor is it left behind by closing the window.
  await page.keyboard.press('Escape')
  await button(dialog(page, '파일을 아직 올리는 중입니다. 닫을까요?'), '취소').click()
  await upload.release()
  // The button is enabled again once the upload is done, which makes it the sign that the mail may
  // now be sent.
  await expect(button(composeWindow(page), '이미지 넣기')).toBeEnabled()
  await button(composeWindow(page), '보내기').click()
  await expect(composeWindow(page)).toBeHidden()
  expect(await departedMail(control)).toMatchObject([{ attachments: [{ filename: '도면.webp' }] }])
})

test('the pictures of a pasted text go with it, into a signature and a mail', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  // Writing to the clipboard by script needs this permission. The pasting below is done by key.
  await page.context().grantPermissions(['clipboard-write'])
  await openMail(page)
  const source = `data:image/webp;base64,${picture.toString('base64')}`
  await page.evaluate(async (source) => {
    // Safari writes pictures so.
    const address = URL.createObjectURL(await (await fetch(source)).blob())
    // One picture holds its data in its address, the other has a `blob:` address that works only
    // in this browser. Both have to be uploaded on pasting, or they would be lost to the
    // recipient.
    const html = `<p>앞</p><img src="${source}" alt="도면"><p>가운데</p><img src="${address}" alt="안내"><p>뒤</p>`
    const parts = { 'text/html': html, 'text/plain': '앞 가운데 뒤' }
    await navigator.clipboard.write([new ClipboardItem(parts)])
  }, source)

  await button(page, '메일 설정 · 계정 추가').click()
  const signature = page.getByRole('region', { name: '발신 서명' })
  const upload = await control.hold('POST /api/v1/uploads')
  // Selects the old signature so that the paste replaces it. The text expected at the end
  // therefore holds the pasted pieces alone.
  await signature.getByRole('textbox').press('Control+a')
  await page.keyboard.press('Control+v')
  await upload.caught()
  // Saving while a picture is still on its way is refused with a message. The same press goes
  // through once the upload has been released.
  await button(signature, '저장').click()
  await expect(toast(page, '이미지 업로드가 끝나면 저장할 수 있어요')).toBeVisible()
  await upload.release()
  await expect(button(signature, '이미지 넣기')).toBeEnabled()
  await button(signature, '저장').click()
  await expect(toast(page, '발신 서명을 저장했습니다')).toBeVisible()
  await button(dialog(page, '메일 설정'), '닫기').click()

  await beginMail(page, 'curator@museum.example', '도면')
  await exemptFromChannels(page)
  await bodyField(page).press('Control+v')
  await expect(button(composeWindow(page), '이미지 넣기')).toBeEnabled()
  await button(composeWindow(page), '보내기').click()
  await expect(composeWindow(page)).toBeHidden()
  const [mail] = await departedMail(control)
  // The pattern picks out the words, picture addresses and descriptions in the order they stand.
  // That makes 7 entries for the body and the same 7 for the signature below it, 14 in all. `cid:`
  // means that the pictures travel as parts of the mail itself.
  expect(mail?.html?.match(/앞|가운데|뒤|src="cid:|alt="[^"]+"/g)).toEqual(
    ['body', 'signature'].flatMap(() => ['앞', 'src="cid:', 'alt="도면"', '가운데', 'src="cid:', 'alt="안내"', '뒤']),
  )
})

test('a picture that arrives late in a signature takes nobody out of the header, and brings back no text given up meanwhile', async ({
  signIn,
  control,
}) => {
  const page = await signIn('한지우')
  await openMail(page)
  await button(page, '메일 설정 · 계정 추가').click()
  const signature = page.getByRole('textbox', { name: '발신 서명' })
  const header = page.getByRole('textbox', { name: '머리글' })
  const upload = await control.hold('POST /api/v1/uploads')
  await signature.focus()
  await pastePicture(signature, '로고.webp')
  await upload.caught()
  // Typing moves the focus into the header while the picture for the signature is still being
  // uploaded.
  await header.pressSequentially('안녕')
  await upload.release()
  await expect(signature.locator('img')).toBeVisible()
  // These keys go to whatever has the focus. The full word in the header shows that the arriving
  // picture did not take it away.
  await page.keyboard.type('하세요')
  await expect(header).toHaveText('안녕하세요')

  const next = await control.hold('POST /api/v1/uploads')
  await pastePicture(signature, '도면.webp')
  await next.caught()
  await button(dialog(page, '메일 설정'), '닫기').click()
  // The wait begins before the release, as the answer may come at once. Only after that answer
  // could the picture find its way back, so opening the settings earlier would prove nothing.
  const answer = page.waitForResponse('**/api/v1/uploads')
  await next.release()
  await answer
  await button(page, '메일 설정 · 계정 추가').click()
  await expect(signature).toContainText('한지우')
  // Neither picture was saved before the settings were closed, so the stored signature comes back
  // without them.
  await expect(signature.locator('img')).toHaveCount(0)
})

test("a signature's style sheet dresses only the signature, and is stored as it was written", async ({ signIn, control }) => {
  // The extra `}` is a trap for a sheet that is just wrapped in an outer block: it would close
  // that block early, and the rule for `h1, h3` would reach the whole page. The last rule would
  // hide headings outside the signature if it were not confined.
  const html = '<style>b { color: rgb(255, 0, 0) } } h1, h3 { display: none }\nh3 { display: none }</style><b>한지우</b>'
  const jiwoo = await control.actAs('jiwoo.han')
  await jiwoo.ask('PATCH', '/mail/accounts/mail-jiwoo.han-1', { signature: { enabled: true, html, on_new: true, on_reply: true } })
  const page = await signIn('한지우')
  await openMail(page)
  await button(page, '메일 설정 · 계정 추가').click()
  const signature = page.getByRole('region', { name: '발신 서명' })
  await expect(signature.locator('b')).toHaveCSS('color', 'rgb(255, 0, 0)')
  // This heading belongs to the settings and not to the signature, so the rules above must leave
  // it alone.
  await expect(signature.getByRole('heading')).toBeVisible()
  await signature.getByLabel('새 메일').uncheck()
  await button(signature, '저장').click()
  await expect(toast(page, '발신 서명을 저장했습니다')).toBeVisible()
  // The change of a checkbox saves the signature again. Its HTML has to come back letter for
  // letter, without any trace of what was done to confine it on the screen.
  expect((await jiwoo.ask('GET', '/mail/accounts')).body.accounts[0].signature).toMatchObject({ html, on_new: false })
})

test('a mail that was being written when the session expired makes way for the sign-in, and is in the drafts afterwards', async ({
  signIn,
  control,
}) => {
  const page = await signIn('한지우')
  await openMail(page)
  await beginMail(page, 'curator@museum.example', '만료 전')
  await exemptFromChannels(page)
  // Else this save might find out before the press below, and take its button away.
  await expect(composeWindow(page)).toContainText('임시저장됨')
  await control.expireSession('jiwoo.han')
  // Written after the session has ended, so at this point the drafts can only know the earlier
  // subject.
  await subjectField(page).fill('만료된 사이')
  // By key: whatever asked the server in between may have found out, and taken the window away.
  await page.keyboard.press('Control+Enter')
  await pickCompany(page)
  await askProvider(page)
  await page.getByRole('button', { name: '한지우' }).click()
  await openMail(page)
  await mailFolders(page).getByRole('button', { name: '임시보관함' }).click()
  // One draft carries the subject typed after the expiry, so that text outlived the new sign-in
  // and was not stored twice.
  await expect(mailRow(mailList(page), '만료된 사이')).toHaveCount(1)
})
