/*
 * Reads mail in the layouts that the view can take: three panes, two panes, the phone shell, and a
 * window of its own under the desktop host. The usual path is `openMail`, a click on a row, and
 * then checks that list, folders and reader agree on what was done, such as a star or the unread
 * mark. The subjects at the top pick out mails of the mailbox, and `row` finds them in the list.
 * Marks, stars and deletions last through a test, so later steps rely on the order of the earlier
 * ones.
 */
import type { Page } from '@playwright/test'
import { deliverMail } from '../../sandbox/server/routes/mail/email/switches'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageRow, openChannel, pressToClose, toast } from '../support/locators'
import { expect, press, test } from '../support/phone-in-hand'
import { bodyField, composeWindow, departedMail, exemptFromChannels, subjectField } from './compose-window'
import { allowMail, mailBody, mailFolders, mailHits, mailList, mailReader, mailRow, mailShortcut, openMail } from './mailbox'

const quote = '실외 화면 견적서 보내드립니다'
const photo = '뚝섬 선착장 현장 사진'
const newsletter = '공간을 바꾸는 화면 세 가지'
const program = '원격 점검 프로그램 전달'

const row = (page: Page, subject: string) => mailRow(mailList(page), subject).first()

test('three panes: pictures, attachments, deleting with undo, and a mail registered in a channel', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openMail(page)
  const reader = mailReader(page)
  const inbox = mailFolders(page).getByRole('button').first()
  await row(page, photo).waitFor()
  // Drops all but the digits, so a label that ends in 12 gives 12, and one without a count gives
  // 0. The name of the folder must hold no digit itself.
  const unread = Number((await inbox.innerText()).replace(/\D/g, ''))

  await row(page, photo).click()
  await expect(mailBody(page).getByRole('img')).toHaveAttribute('src', /^data:image\/webp/)
  await expect(row(page, photo).getByLabel('안 읽음')).toBeHidden()
  // Opening the mail has made it read, so the count falls by one. With 5 unread the pattern is
  // `\D4$`, where `\D` keeps a 14 from passing for a 4.
  await expect(inbox).toHaveText(new RegExp(`\\D${unread - 1}$`))
  await button(reader, '별표').click()
  // The star is set in the reader and taken off in the row, so the check after it shows that the
  // reader follows the list.
  await button(row(page, photo), '별표 해제').click()
  await expect(button(reader, '별표')).toHaveAttribute('aria-pressed', 'false')

  await expectAccessible(page)

  const splitter = page.getByRole('separator', { name: '메일 목록 너비 조절' })
  await splitter.hover()
  const { x = 0, y = 0, width = 0 } = (await splitter.boundingBox()) ?? {}
  await page.mouse.down()
  // `hover` left the pointer in the middle of the splitter, so it ends 100 pixels to the right of
  // where it was pressed. The movement down the page must not matter.
  await page.mouse.move(x + width / 2 + 100, y + 200, { steps: 4 })
  await page.mouse.up()
  await expect(splitter).toHaveAttribute('aria-valuenow', '460')

  // Remote pictures come only when asked for, through the proxy, and for this mail alone.
  await row(page, newsletter).click()
  await expect(mailBody(page).locator('.mail-img-icononly')).toHaveCount(3)
  expect(await control.requests({ path: '/api/v1/mail/image-proxy' })).toEqual([])
  await button(reader, '이미지 표시').click()
  await expect(mailBody(page).getByRole('img').first()).not.toHaveJSProperty('naturalWidth', 0)

  await row(page, program).click()
  const download = (name: string) => reader.getByRole('listitem').filter({ hasText: name }).getByLabel('다운로드').click()
  await download('원격점검.exe')
  await expect(page.getByRole('alert')).toBeVisible()
  // The wait begins only after the program has been refused, and the name checked below has to be
  // that of the text file.
  const saving = page.waitForEvent('download')
  await download('설치 안내.txt')
  expect((await saving).suggestedFilename()).toBe('설치 안내.txt')

  await button(reader, '삭제').click()
  await button(dialog(page, '휴지통으로 옮길까요?'), '휴지통으로').click()
  await button(toast(page, '휴지통으로 이동했습니다'), '실행 취소').click()
  await expect(toast(page, '메일을 복구했습니다')).toBeVisible()
  // The undo brings the mail back into the list, but the reader stays empty. The row's own button
  // then deletes it again, this time without a question.
  await expect(reader).toContainText('메일을 선택하세요')
  await row(page, program).hover()
  await button(row(page, program), '휴지통으로 이동').click()
  await expect(row(page, program)).toBeHidden()

  await row(page, newsletter).click()
  // The pictures of this same mail were shown before, but that consent ended when another mail was
  // opened, so the button is back.
  await expect(button(reader, '이미지 표시')).toBeVisible()
  await button(reader, '채널에 등록').click()
  const picker = dialog(page, '메일 등록')
  await picker.getByRole('tab', { name: /채널/ }).click()
  await picker.getByText('제품 기획').click()
  await picker.getByLabel('메모').fill('수조 화면을 봐 주세요')
  await button(picker, '등록').click()
  await expect(toast(page, '채널에 등록되었습니다')).toBeVisible()
  await openChannel(page, '제품 기획')
  await expect(messageRow(page, newsletter)).toContainText('수조 화면을 봐 주세요')
  await messageRow(page, newsletter).getByRole('button', { name: newsletter }).click()
  // The click puts the focus into the frame of the mail. The Escape that follows is pressed in
  // there, and still has to close the dialog around it.
  await mailBody(page).getByText('벽 전체가 수조가 되다').click()
  await page.keyboard.press('Escape')
  await expect(dialog(page, newsletter)).toBeHidden()
})

test('a mail marked as unread stays so when its reader comes back, until they open it', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openMail(page)
  await row(page, newsletter).click()
  await button(mailReader(page), '안읽음으로').click()
  // Going to a channel and back shows the reader again with the same mail. That must not count as
  // opening it, while the click on the row further down must.
  await openChannel(page, '제품 기획')
  await openMail(page)
  await expect(button(mailReader(page), '읽음으로')).toBeVisible()
  await expect(row(page, newsletter).getByLabel('안 읽음')).toBeVisible()
  await row(page, newsletter).click()
  await expect(row(page, newsletter).getByLabel('안 읽음')).toBeHidden()
  await expect(button(mailReader(page), '안읽음으로')).toBeVisible()
})

test('two panes in a browser: mails and hits open in place of the list, and a reply outlives the layout', async ({ signIn }) => {
  const page = await signIn('한지우', { viewport: { width: 1100, height: 800 } })
  // Holds back the editor's script until the test calls `bringEditor`. A promise runs its executor
  // at once, so the variable already holds the real `resolve` before the route is set up, and the
  // empty function is never the one called.
  let bringEditor = () => {}
  const isWanted = new Promise<void>((resolve) => {
    bringEditor = resolve
  })
  await page.route('**/assets/RichBodyEditor*.js', async (route) => {
    await isWanted
    await route.continue()
  })
  await openMail(page)
  await mailFolders(page).getByRole('button', { name: '거래처' }).click()
  await page.getByLabel('메일 검색 (제목·보낸이·내용)').fill('공간을 바꾸는')
  await expect(toast(page, '검색 결과 1건')).toBeVisible()
  // The search was started in another folder. The star set on this hit has to appear on the row in
  // the first folder, which is opened after the search is closed.
  await button(mailHits(page), '별표').click()
  await mailRow(mailHits(page), newsletter).click()
  await expect(mailBody(page)).toContainText('벽 전체가 수조가 되다')
  await button(page, '목록으로').click()
  await expect(mailHits(page).getByLabel('안 읽음')).toBeHidden()
  await button(page, '검색 닫기').click()
  await mailFolders(page).getByRole('button').first().click()
  await expect(button(row(page, newsletter), '별표 해제')).toBeVisible()

  await row(page, quote).click()
  await button(mailReader(page), '답장').click()
  const subject = subjectField(page)
  // Selecting puts the focus into the subject, and typing replaces what is selected. Had the late
  // editor taken the focus, the words would land in the body and the value checked at the end
  // would be wrong.
  await subject.selectText()
  // The editor takes the focus only from somebody who is in no other field yet.
  bringEditor()
  await expect(bodyField(page)).toBeVisible()
  await page.keyboard.type('견적 잘 받았습니다')
  // The wider window brings the list back beside the reply. The subject that was typed before has
  // to survive this change.
  await page.setViewportSize({ width: 1440, height: 900 })
  await expect(mailList(page)).toBeVisible()
  await expect(subject).toHaveValue('견적 잘 받았습니다')
})

test('in the phone shell a wide mail is fitted, and the back button walks back through reader and drawer', async ({ device }) => {
  const { page, app } = device
  await device.signIn('한지우')
  await press(page, '허용')
  await openMail(app)
  await mailRow(mailList(app), newsletter).click()
  // The matrix is a scale of 0.4 in both directions without any shift, so 1000 pixels of the mail
  // would take up 400 on the screen.
  await expect(app.getByTitle('email-body')).toHaveCSS('transform', 'matrix(0.4, 0, 0, 0.4, 0, 0)')
  await button(app, '더보기').click()
  await app.getByRole('menuitem', { name: '안읽음으로' }).click()
  await press(page, '뒤로')
  await expect(mailRow(mailList(app), newsletter).getByLabel('안 읽음')).toBeVisible()

  await button(app, '폴더').click()
  await mailFolders(app).waitFor()
  // With the drawer open, the back button closes just that. Choosing a folder, as below, closes it
  // without the button.
  await press(page, '뒤로')
  await expect(mailFolders(app)).toBeHidden()
  await button(app, '폴더').click()
  await mailFolders(app).getByRole('button', { name: '거래처' }).click()
  await expect(mailFolders(app)).toBeHidden()
  await expect(app.getByText('· 거래처')).toBeVisible()
})

test('under the desktop host a mail opens in a window, and the list follows what is done there', async ({ signInOnDesktop, control }) => {
  const main = await signInOnDesktop('한지우')
  const [page] = await Promise.all([main.context().waitForEvent('page'), mailShortcut(main).click()])
  await page.setViewportSize({ width: 900, height: 800 })
  await allowMail(page)
  const opening = page.context().waitForEvent('page')
  await row(page, quote).click()
  const own = await opening
  await expect(mailBody(own)).toContainText('납기는 발주일로부터 3주')
  await expect(own).toHaveTitle(quote)
  await button(own, '별표').click()
  // The star was set in the window of the mail, and the list in the other window has to show it.
  await expect(button(row(page, quote), '별표 해제')).toBeVisible()

  // The addresses of files hold the token, by which the server knows its user.
  await button(own, '답장').click()
  await bodyField(own).evaluate(async (element) => {
    const { client_token } = await api.getSettings()
    const file = `${location.origin}/uploads/plan.webp?token=${encodeURIComponent(client_token)}`
    const clipboardData = new DataTransfer()
    // The address is pasted in three places: as the target of a link, as its visible text and as
    // the source of a picture.
    clipboardData.setData('text/html', `<p><a href="${file}">${file}</a></p><img src="${file}">`)
    element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  })
  // Shows that the paste has arrived with its token. Otherwise the check on the sent mail could
  // pass with nothing to remove.
  await expect(bodyField(own)).toContainText('token=')
  await exemptFromChannels(own)
  await button(composeWindow(own), '보내기').click()
  await expect(composeWindow(own)).toBeHidden()
  const [reply] = await departedMail(control)
  expect(reply?.text).toContain('/uploads/plan.webp')
  // Both versions are checked, since the visible text of the link also goes into the plain one.
  // The path itself has to remain there, just without the token.
  expect(`${reply?.html} ${reply?.text}`).not.toContain('token=')

  await button(own, '삭제').click()
  await pressToClose(button(own, '휴지통으로'))
  await expect(row(page, quote)).toBeHidden()
})

test('a mail that was written here has its letters, also where the device has no Korean font', async ({ signIn, control }) => {
  const fonts = "'Apple SD Gothic Neo','Malgun Gothic','Noto Sans KR',sans-serif"
  // Both boxes have the same size and style, so their pictures can differ only by the letter. The
  // two letters used are the first and the last of the Hangul syllables.
  const boxOf = (letter: string) => `<div style="font:30px/40px ${fonts};width:40px;height:40px">${letter}</div>`
  const raw = `Subject: Letters\r\nContent-Type: text/html; charset=utf-8\r\n\r\n${['가', '힣'].map(boxOf).join('')}`
  await control.turn(deliverMail, { to: 'jiwoo.han@brevant.example', raw })
  const page = await signIn('한지우')
  await openMail(page)
  await mailRow(mailList(page), 'Letters').click()
  // Without a font all letters are the same box.
  const look = async (letter: string) => (await mailBody(page).getByText(letter, { exact: true }).screenshot()).toString('base64')
  // A font may arrive after the text, so the two pictures are taken again until they differ.
  await expect.poll(async () => (await look('가')) === (await look('힣'))).toBe(false)
})
