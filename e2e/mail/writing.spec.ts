/*
 * Drives the mail composer in a signed-in browser and then checks through departedMail what has
 * left. The usual path is openMail, beginMail, some text, a choice of channels and send; the
 * choice is made with registerIn or exemptFromChannels, because a send without either is held
 * back. The control handle also delays, cuts or refuses single API requests and acts as another
 * user, so races and failures happen at a known moment. Drafts are checked by leaving the composer
 * and opening it again.
 */
import { readFileSync } from 'node:fs'
import type { Locator, Page } from '@playwright/test'
import { typeKorean } from '../support/korean-input'
import { button, dialog, messageField, messageRow, openChannel, openSettings, settings, toast } from '../support/locators'
import { expect, test } from '../support/people'
import {
  beginMail,
  bodyField,
  composeWindow,
  departedMail,
  exemptFromChannels,
  pastePicture,
  picture,
  recipientField,
  subjectField,
} from './compose-window'
import { mailBody, mailFolders, mailList, mailReader, openMail } from './mailbox'

const pdf = readFileSync('sandbox/people/files/quote.pdf')

const openFolder = (page: Page, name: string) => mailFolders(page).getByRole('button', { name }).click()
const openRow = (page: Page, subject: string) => mailList(page).getByText(subject, { exact: true }).first().click()

/**
 * Waits until the composer is gone, so a send that is refused fails here and not later in
 * departedMail. Sends that end in a question or an error have to click the button themselves.
 */
async function send(page: Page) {
  await button(composeWindow(page), '보내기').click()
  await expect(composeWindow(page)).toBeHidden()
}

/**
 * The wait for the chooser starts before the click; started after it, the event could already have
 * passed. The files are set together in one call, in the order given.
 */
async function chooseFiles(opener: Locator, ...files: { name: string; mimeType: string; buffer: Buffer }[]) {
  const [chooser] = await Promise.all([opener.page().waitForEvent('filechooser'), opener.click()])
  await chooser.setFiles(files)
}

async function registerIn(page: Page, name: string) {
  await button(composeWindow(page), '추가').click()
  const picker = dialog(page, '채널·프로젝트 선택')
  await picker.getByRole('textbox').fill(name)
  await picker.getByRole('button', { name }).first().click()
  await button(picker, '선택').click()
}

test('a Korean mail with formatting, a picture and files arrives whole, is registered, and is answered to all', async ({
  signIn,
  control,
}) => {
  test.slow()
  const [jiwoo, haneul] = await Promise.all([signIn('한지우'), signIn('류하늘')])
  const subject = '강릉 도면과 견적'
  // 11 * 1024 ** 2 is 11,534,336 bytes, filled with the same six UTF-8 bytes over and over. A file
  // of this size is expected to leave as a password-protected link, not as an attachment.
  const video = Buffer.alloc(11 * 1024 ** 2, '영상')
  const sheet = composeWindow(jiwoo)
  await openMail(jiwoo)
  await beginMail(jiwoo, 'Curator@museum.example', subject)
  await recipientField(jiwoo, '받는사람').fill('류하늘')
  await jiwoo.getByRole('option', { name: /haneul\.ryu@/ }).click()
  await button(sheet, '숨은참조').click()
  await recipientField(jiwoo, '숨은참조').fill('audit@outside.example')

  await (await typeKorean(bodyField(jiwoo), '안녕하세요')).commit()
  await jiwoo.keyboard.press('Enter')
  await button(sheet, '굵게 (⌘B)').click()
  await (await typeKorean(bodyField(jiwoo), '금요일 마감')).commit()
  // Tab indents the paragraph instead of moving the focus; the HTML below expects it as a left
  // margin of 32px.
  await jiwoo.keyboard.press('Tab')
  await pastePicture(bodyField(jiwoo), '도면.webp')
  await expect(bodyField(jiwoo).getByRole('img', { name: '도면.webp' })).toBeVisible()
  await chooseFiles(
    button(sheet, '첨부'),
    { name: '견적서.pdf', mimeType: 'application/pdf', buffer: pdf },
    { name: '현장 영상.webm', mimeType: 'video/webm', buffer: video },
  )
  await sheet.getByLabel('링크 비밀번호').fill('바다')

  // This first click must be refused, because no channel is chosen yet. send() would not do here:
  // it waits for the composer to disappear.
  await button(sheet, '보내기').click()
  await expect(sheet.getByText('채널·프로젝트를 지정하거나')).toBeVisible()
  await registerIn(jiwoo, '제품 기획')
  await registerIn(jiwoo, '강릉 바다박물관 상설전')
  // Listening starts before the send so that a quick answer is not missed. It is awaited before
  // the sent mail is opened, where the registration has to be shown as done.
  const reported = jiwoo.waitForResponse(/\/channel-link-status$/)
  await send(jiwoo)
  await expect(toast(jiwoo, '제품 기획, 강릉 바다박물관 상설전에 등록했습니다')).toBeVisible()
  await reported

  const [mail] = await departedMail(control)
  // toMatchObject compares arrays at full length, so the colleague 류하늘 must not be among the
  // recipients here; she finds the mail in her own mailbox further down. The hidden recipient is
  // listed for delivery, while the next line wants no bcc on the mail itself.
  expect(mail).toMatchObject({ subject, recipients: ['curator@museum.example', 'audit@outside.example'] })
  expect(mail?.bcc).toBeUndefined()
  expect(mail?.text).toMatch(/^안녕하세요\n금요일 마감\n도면\.webp\n\n-- \n한지우/)
  expect(mail?.html).toMatch(/<p style="margin:0;margin-left: ?32px;?"><strong>금요일 마감<\/strong><\/p><img src="cid:/)
  expect(`${mail?.html} ${mail?.text}`).not.toMatch(/token=|\/uploads\//)
  // Content that is not an ArrayBuffer becomes false and fails the comparison. The list has to be
  // exactly the picture and the PDF, so the video may not be attached as well.
  const parts = mail?.attachments.map(({ filename, content }) => [filename, content instanceof ArrayBuffer && Buffer.from(content)])
  expect(parts).toEqual([
    ['도면.webp', picture],
    ['견적서.pdf', pdf],
  ])
  const link = /http\S+\/mail-share\/\S+/.exec(mail?.text ?? '')?.[0] ?? ''
  // The link from the text is opened outside the browser session, with the password sent as a form
  // field; the bytes that come back must be those of the video.
  const download = await fetch(link, { method: 'POST', body: new URLSearchParams({ password: '바다' }) })
  expect(video.equals(Buffer.from(await download.arrayBuffer()))).toBe(true)

  await openFolder(jiwoo, '보낸')
  await openRow(jiwoo, subject)
  await expect(mailReader(jiwoo)).toContainText(/등록된 채널.*제품 기획.*강릉 바다박물관 상설전.*등록됨/)
  await openChannel(haneul, '제품 기획')
  await expect(messageRow(haneul, subject)).toBeVisible()

  await openMail(haneul)
  await openRow(haneul, subject)
  await expect(mailBody(haneul).getByText('금요일 마감')).toBeVisible()
  await button(mailReader(haneul), '전체답장').click()
  await expect(bodyField(haneul)).toBeFocused()
  await haneul.keyboard.type('확인했습니다')
  await exemptFromChannels(haneul)
  // What is written outlives every layout, and on a phone all of the window is within reach.
  await haneul.setViewportSize({ width: 1100, height: 800 })
  // An opened keyboard takes half of a phone's page, and gives it back.
  for (const height of [430, 844]) {
    await haneul.setViewportSize({ width: 390, height })
    // The window needs over three quarters of the page: 322.5 of 430 pixels, then 633 of 844.
    // Polling gives the layout time to settle after each resize.
    await expect.poll(async () => (await composeWindow(haneul).boundingBox())?.height).toBeGreaterThan(height * 0.75)
  }
  await expect(haneul.locator('html')).toHaveAttribute('data-narrow')
  await expect(button(composeWindow(haneul), '취소')).toBeInViewport({ ratio: 1 })
  await haneul.keyboard.press('Control+Enter')
  await expect(composeWindow(haneul)).toBeHidden()

  const [, reply] = await departedMail(control)
  expect(reply).toMatchObject({ subject: `Re: ${subject}`, inReplyTo: mail?.messageId, references: mail?.messageId })
  // Neither the hidden recipient nor the person replying may turn up in to or cc, which are
  // compared in full.
  expect(reply).toMatchObject({ to: [{ address: 'jiwoo.han@brevant.example' }], cc: [{ address: 'curator@museum.example' }] })
  expect(reply?.text).toMatch(/^확인했습니다\n[\s\S]*한지우 님이 작성:\n> 안녕하세요\n> 금요일 마감/)
})

test("a reply's draft is opened again and sent in its thread; a forward leaves a blocked file behind", async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openMail(page)
  await openRow(page, '뚝섬 선착장 현장 사진')
  await button(mailReader(page), '답장').click()
  await expect(bodyField(page)).toBeFocused()
  await page.keyboard.type('사진 잘 받았습니다')
  await expect(composeWindow(page).getByText(/임시저장됨 오[전후] \d\d:\d\d/)).toBeVisible()
  // Saves also happen without the button, so the wait looks for the request that carries the
  // finished sentence. A request without a body counts as no match.
  const saved = page.waitForResponse((response) => response.request().postData()?.includes('사진 잘 받았습니다') ?? false)
  await button(composeWindow(page), '임시저장').click()
  await saved

  // Escape takes one thing at a time, also from inside the editor.
  await bodyField(page).press('Control+k')
  await expect(dialog(page, '링크 URL')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(bodyField(page)).toBeFocused()
  await recipientField(page, '받는사람').focus()
  await expect(page.getByRole('listbox')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('listbox')).toBeHidden()
  await bodyField(page).press('Escape')
  await expect(composeWindow(page)).toBeHidden()

  await openRow(page, '원격 점검 프로그램 전달')
  await expect(mailReader(page)).toContainText('원격점검.exe')
  await button(mailReader(page), '전달').click()
  await expect(toast(page, '원본 첨부 "원격점검.exe" 는 보안 정책으로 제외했습니다')).toBeVisible()
  await expect(composeWindow(page).getByText('설치 안내.txt')).toBeVisible()
  await recipientField(page, '받는사람').fill('help@outside.example')
  await exemptFromChannels(page)
  await send(page)

  await openFolder(page, '임시보관함')
  await openRow(page, 'Re: 뚝섬 선착장 현장 사진')
  await expect(bodyField(page)).toHaveText('사진 잘 받았습니다')
  await exemptFromChannels(page)
  await send(page)

  // Mails come in the order they left: the forward went out first, the reply from the drafts
  // folder second.
  const [forward, reply] = await departedMail(control)
  expect(forward).toMatchObject({ subject: 'Fwd: 원격 점검 프로그램 전달', attachments: [{ filename: '설치 안내.txt' }] })
  expect(reply).toMatchObject({ recipients: ['taemin.noh@hannaru.example'], inReplyTo: expect.stringContaining('@') })
  expect(reply?.text).toContain('> 안녕하세요, 한강나루운영 노태민입니다.')
})

test('a send whose answer was cut is repeated with Ctrl+Enter and arrives once', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openMail(page)
  await beginMail(page, 'curator@museum.example', '한 번만')
  await exemptFromChannels(page)
  await bodyField(page).fill('본문입니다')
  // The answer to this route is cut until release(), so the composer shows a failure and keeps its
  // content. The final list is compared in length too, so a second copy of the mail would fail the
  // test.
  const trouble = await control.cutAnswer('POST /api/v1/mail/messages/send')
  await page.keyboard.press('Control+Enter')
  await expect(toast(page, '발신 실패: ')).toBeVisible()
  await expect(subjectField(page)).toHaveValue('한 번만')
  await trouble.release()
  await page.keyboard.press('Control+Enter')
  await expect(composeWindow(page)).toBeHidden()
  await expect(toast(page, '발신 실패: ')).toBeHidden()
  expect(await departedMail(control)).toMatchObject([{ subject: '한 번만' }])
})

test('a window that is closed while it sends a mail asks first, and at a sign-out it does not', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  const questions: string[] = []
  // Once a listener is set, Playwright leaves each dialog to it, and one that is not answered
  // blocks the page. Dismissing beforeunload keeps the page open, which the sign-out below needs.
  page.on('dialog', (question) => {
    questions.push(question.type())
    void question.dismiss()
  })
  await openMail(page)
  await beginMail(page, 'curator@museum.example', '큰 파일')
  await exemptFromChannels(page)
  // The request is held and not released in this test, so the mail is still being sent both at the
  // close and at the sign-out.
  const sending = await control.hold('POST /api/v1/mail/messages/send')
  await button(composeWindow(page), '보내기').click()
  await sending.caught()
  // Without runBeforeUnload the page would close without asking. With it close() does not wait for
  // the outcome, hence the poll.
  await page.close({ runBeforeUnload: true })
  await expect.poll(() => questions).toEqual(['beforeunload'])

  await openSettings(page, '계정')
  await settings(page).getByRole('button', { name: '로그아웃' }).click()
  await settings(page).getByRole('button', { name: '로그아웃' }).click()
  await page.getByRole('button', { name: '주식회사 Brevant' }).waitFor()
  expect(questions).toHaveLength(1)
})

test('a signature with a resized picture goes with a mail to somebody added to the address book', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openMail(page)
  await page.getByRole('button', { name: '메일 설정' }).click()
  const signature = dialog(page, '메일 설정').getByRole('region', { name: '발신 서명' })
  await chooseFiles(button(signature, '이미지 넣기'), { name: '로고.webp', mimeType: 'image/webp', buffer: picture })
  // The size button acts on the picture selected by this click; 작게 ends up as width="120" in the
  // HTML that is sent.
  await signature.getByRole('img', { name: '로고.webp' }).click()
  await button(signature, '작게').click()
  await button(signature, '저장').click()
  await expect(toast(page, '발신 서명을 저장했습니다')).toBeVisible()
  await button(dialog(page, '메일 설정'), '닫기').first().click()

  await button(page, '새 메일').click()
  await button(composeWindow(page), '주소록').click()
  const book = dialog(page, '주소록')
  await button(book, '추가').click()
  await book.getByLabel('이메일*').fill('Curator@Museum.example')
  await button(book, '저장').click()
  await book.getByLabel('이름·이메일·회사 검색').fill('curator@')
  await book.getByRole('checkbox', { name: 'curator@museum.example' }).check()
  await button(book, '받는사람').click()
  await button(composeWindow(page), '미리보기').click()
  // An image that could not be loaded has a naturalWidth of 0, so this checks the picture itself
  // and not just its element.
  await expect(composeWindow(page).getByRole('img', { name: '로고.webp' })).not.toHaveJSProperty('naturalWidth', 0)
  await exemptFromChannels(page)
  // The subject was left empty, so a question has to be confirmed before the composer closes;
  // send() would wait in vain.
  await button(composeWindow(page), '보내기').click()
  await button(dialog(page, /제목이 없습니다/), '확인').click()
  await expect(composeWindow(page)).toBeHidden()

  const [mail] = await departedMail(control)
  expect(mail).toMatchObject({ recipients: ['curator@museum.example'], attachments: [{ filename: '로고.webp' }] })
  expect(mail?.html).toMatch(/class="parlora-signature">[\s\S]*<img src="cid:[^>]*width="120"/)
})

test('after a recipient was chosen, clicks on the body choose nobody else, and a name left in a row stops the send', async ({
  signIn,
  control,
}) => {
  const page = await signIn('한지우')
  await openMail(page)
  await beginMail(page, 'curator@museum.example', '견적')
  await recipientField(page, '받는사람').click()
  await expect(page.getByRole('listbox')).toBeVisible()
  await recipientField(page, '받는사람').fill('help@outside.example')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('listbox')).toBeHidden()
  // Two clicks at a fixed spot near the top of the body must not pick a suggestion. That shows
  // only at the end, where exactly two recipients are expected.
  for (let press = 0; press < 2; press++) await bodyField(page).click({ position: { x: 200, y: 20 } })
  // Nobody has opened this project's conversation yet.
  await registerIn(page, '세종 누리도서관 미디어 월')

  await recipientField(page, '받는사람').fill('없는사람')
  await subjectField(page).click()
  await expect(recipientField(page, '받는사람')).toHaveAttribute('aria-invalid', 'true')
  await button(composeWindow(page), '보내기').click()
  await expect(toast(page, '올바르지 않은 주소: 없는사람')).toBeVisible()
  await recipientField(page, '받는사람').fill('')
  await send(page)
  await expect(toast(page, '세종 누리도서관 미디어 월에 등록했습니다')).toBeVisible()
  expect(await departedMail(control)).toMatchObject([{ recipients: ['curator@museum.example', 'help@outside.example'] }])
})

test('what was written last is in the drafts after closing the window, after a reload, and beside what came from the phone', async ({
  signIn,
  control,
}) => {
  const page = await signIn('한지우')
  const reopen = async (subject: string) => {
    await openFolder(page, '임시보관함')
    await openRow(page, subject)
  }
  await openMail(page)
  await beginMail(page, 'curator@museum.example', '닫은 메일')
  await bodyField(page).fill('마지막 문장')
  await button(composeWindow(page), '닫기').first().click()
  await reopen('닫은 메일')
  await expect(bodyField(page)).toHaveText('마지막 문장')

  await bodyField(page).fill('고친 문장')
  // No wait for a save stands between typing and reload, so the edit has to survive the page going
  // away. The count below makes sure it went into the same draft.
  await page.reload()
  await openMail(page)
  await reopen('닫은 메일')
  await expect(bodyField(page)).toHaveText('고친 문장')
  await expect(mailList(page).getByText('닫은 메일')).toHaveCount(1)

  await bodyField(page).fill('버릴 문장')
  await button(composeWindow(page), '취소').click()
  const resolved = page.waitForResponse(/\/drafts\/resolve/)
  await reopen('닫은 메일')
  await expect(bodyField(page)).toHaveText('고친 문장')

  const { draft } = await (await resolved).json()
  const phone = await control.actAs('jiwoo.han')
  // The phone saves over the same draft, spread from the answer the page got on opening it, with
  // only the body changed. The page then writes from an older state, and both texts must be kept,
  // as two rows.
  await phone.ask('POST', '/mail/drafts', { ...draft, body: '고친 문장\n전화기에서' })
  await bodyField(page).fill('책상에서')
  await expect(toast(page, '다른 기기에서 이어 쓴 내용은 임시보관함에 따로 남아 있습니다.')).toBeVisible()
  await expect(mailList(page).getByText('닫은 메일')).toHaveCount(2)
})

test('a mail from an account without a drafts folder is offered beside an empty "새 메일" until it is sent', async ({
  signIn,
  control,
}) => {
  const page = await signIn('정유진')
  const choose = async (account: string) => {
    await page.getByRole('button', { name: '정유진 yujin' }).click()
    await page.getByRole('list', { name: '메일 계정' }).getByRole('button', { name: account }).click()
  }
  await openMail(page)
  await choose('sales@brevant.example')
  await beginMail(page, 'curator@museum.example', '견적 문의')
  await bodyField(page).fill('지난주 견적의')
  await button(composeWindow(page), '닫기').first().click()
  await page.reload()
  await openMail(page)
  await choose('sales@brevant.example')
  // A new mail starts empty even though an unfinished one exists; that one comes back through its
  // own button, after a reload and without a drafts folder.
  await button(page, '새 메일').click()
  await expect(subjectField(page)).toHaveValue('')
  await button(page, '이어서 쓰기').click()
  await expect(bodyField(page)).toHaveText('지난주 견적의')
  await exemptFromChannels(page)
  await send(page)
  expect(await departedMail(control)).toMatchObject([{ subject: '견적 문의' }])
  await button(page, '새 메일').click()
  await expect(subjectField(page)).toHaveValue('')
})

test('a double click leaves the new mail open, and "전달" holds against a slow "답장"', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openMail(page)
  await openRow(page, '거치대 납품 일정 안내')
  await mailBody(page).getByText('하차 장소').waitFor()
  const accounts = await control.hold('GET /api/v1/mail/accounts')
  await button(page, '답장').click()
  // The reply must be waiting for the accounts before 전달 is clicked. Released afterwards, it comes
  // last and still may not replace the forward.
  await accounts.caught()
  await button(page, '전달').click()
  await accounts.release()
  await expect(subjectField(page)).toHaveValue('Fwd: 거치대 납품 일정 안내')
  await button(composeWindow(page), '취소').click()

  await button(page, '새 메일').dblclick()
  await expect(recipientField(page, '받는사람')).toBeFocused()
})

test('the notice of a message leads to it from a mail that is being written, which waits as it is', async ({ signIn, control }) => {
  const [page, subin] = await Promise.all([signIn('한지우'), control.actAs('subin.oh')])
  // Not every server shows a draft by its id.
  await control.refuse('GET /api/v1/mail/drafts/*', 404)
  await openMail(page)
  await beginMail(page, 'gangneung@museum.example', '월요일 방문')
  await exemptFromChannels(page)
  await bodyField(page).fill('두 시에 뵙겠습니다.')
  await subin.ask('POST', '/messages', { channel: 'busan-exhibit', body: '안내 화면 글자를 키웠습니다' })
  await page.getByRole('region', { name: '메시지 알림' }).getByRole('button', { name: '안내 화면 글자를' }).click()
  await expect(composeWindow(page)).toBeHidden()
  await expect(messageRow(page, '안내 화면 글자를 키웠습니다')).toBeVisible()
  await expect(messageField(page, '부산 전시관 안내')).toBeFocused()

  await button(page, '이어서 쓰기').click()
  await expect(bodyField(page)).toHaveText('두 시에 뵙겠습니다.')
  await expect(composeWindow(page)).toContainText('임시저장됨')

  // The notice closes itself; the mail tool leads back to it as well, with its channels.
  await subin.ask('POST', '/messages', { channel: 'busan-exhibit', body: '색도 바꿨습니다' })
  await page.getByRole('region', { name: '메시지 알림' }).getByRole('button', { name: '색도 바꿨습니다' }).click()
  await expect(composeWindow(page)).toBeHidden()
  await openMail(page)
  await expect(bodyField(page)).toHaveText('두 시에 뵙겠습니다.')
  // No exemptFromChannels here: the choice made before the first notice has to have survived both
  // detours, or the send would be refused.
  await send(page)
  expect(await departedMail(control)).toMatchObject([{ subject: '월요일 방문', text: expect.stringContaining('두 시에') }])
})

test('files dropped on the window are attached, and a spreadsheet keeps its cells apart', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openMail(page)
  await beginMail(page, 'curator@museum.example', '표')
  // Runs in the page, where DataTransfer and File objects can be made; the names go in as an
  // argument because the function cannot see variables of the test. dispatchEvent returns false
  // when a handler called preventDefault, which is how a taken drop is recognized. Each file holds
  // its own name as content.
  const drop = (target: Locator, names: string[]) =>
    target.evaluate((element, names) => {
      const dataTransfer = new DataTransfer()
      for (const name of names) dataTransfer.items.add(new File([name], name, { type: name.endsWith('png') ? 'image/png' : 'text/csv' }))
      const { left, top } = element.getBoundingClientRect()
      const place = { clientX: left + 20, clientY: top + 20 }
      return element.dispatchEvent(new DragEvent('drop', { dataTransfer, bubbles: true, cancelable: true, ...place }))
    }, names)
  // An event that nobody has taken opens the file in place of the page.
  expect(await drop(subjectField(page), ['a.csv'])).toBe(false)
  // One drop is split by kind: the picture goes into the text, the CSV into the attachments. In
  // the mail that leaves, all three files are among the attachments.
  expect(await drop(bodyField(page), ['b.csv', 'c.png'])).toBe(false)
  await expect(bodyField(page).getByRole('img', { name: 'c.png' })).toBeVisible()
  const attachments = composeWindow(page).getByRole('region', { name: '첨부' })
  await expect(attachments).toContainText('b.csv')
  await expect(attachments).not.toContainText('c.png')

  await bodyField(page).evaluate((element) => {
    const clipboardData = new DataTransfer()
    clipboardData.setData('text/html', '<table><tr><td>화면</td><td>12</td><td>340</td></tr><tr><td>합계</td></tr></table>')
    element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  })
  await exemptFromChannels(page)
  await send(page)
  const [mail] = await departedMail(control)
  expect(mail?.text).toMatch(/화면\s+12\s+340\n합계/)
  expect(mail?.attachments.map(({ filename }) => filename).sort()).toEqual(['a.csv', 'b.csv', 'c.png'])
})
