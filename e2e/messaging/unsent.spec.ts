/*
 * Checks that text and files not yet sent survive what happens around them: changing channels,
 * reloading, a second window, a closed window, or losing the channel itself. Most tests hold an
 * upload or a message, wait with `caught` until the request is really out, and then do the
 * disturbing thing, since the order decides which case is tested. Further tests cover where typed
 * keys go right after something opens. Pages of one browser context share their drafts, which is
 * how one window sees what another has begun.
 */
import { readFileSync } from 'node:fs'
import type { Locator, Page } from '@playwright/test'
import { button, messageField, messageRow, messageRows, openChannel, sendMessage, thread, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'

const channel = '성수 플래그십 오픈'
/**
 * The file is made in memory and its content is its own name. In UTF-8, 도면.txt is 10 bytes long:
 * three for each syllable and four for the ending.
 */
const plan = (name: string) => ({ name, mimeType: 'text/plain', buffer: Buffer.from(name) })
/**
 * Limited to the message field, so the attachments of messages already sent don't match.
 */
const chip = (page: Page, name: string) => page.locator('[data-message-field]').getByRole('listitem').filter({ hasText: name })
/**
 * Files are set on the input directly, without opening the system's file dialog.
 */
const attach = (page: Page, name: string) => page.locator('[data-message-field] input[type=file]').first().setInputFiles(plan(name))

test('a message that is not sent yet waits with its files, also for another window and after a reload', async ({
  signIn,
  address,
  control,
}) => {
  const jiwoo = await signIn('한지우')
  await openChannel(jiwoo, channel)
  const upload = await control.holdAnswer('POST /api/v1/uploads')
  await messageField(jiwoo, channel).fill('도면 보냅니다')
  await attach(jiwoo, '도면.txt')
  await upload.caught()
  // The channel is left while the upload still waits for its answer. Its text and file must not
  // follow into the other channel, and must be complete on return.
  await openChannel(jiwoo, '공지사항')
  await expect(messageField(jiwoo, '공지사항')).toHaveValue('')
  await expect(chip(jiwoo, '도면.txt')).toHaveCount(0)
  await upload.release()
  await openChannel(jiwoo, channel)
  await expect(messageField(jiwoo, channel)).toHaveValue('도면 보냅니다')
  // The unit of the file's size appears once the upload is done.
  await expect(chip(jiwoo, '도면.txt')).toContainText('B')

  const slow = await control.holdAnswer('POST /api/v1/uploads')
  await attach(jiwoo, '배치.txt')
  await slow.caught()
  // The reload comes while the answer is outstanding, so the page no longer learns how this upload
  // ended. The chip has to say so and block sending until it is removed.
  await jiwoo.reload()
  await slow.release()
  await expect(chip(jiwoo, '배치.txt')).toContainText('업로드가 끝나지 않았습니다')
  await expect(button(jiwoo, '메시지 전송')).toBeDisabled()
  await chip(jiwoo, '배치.txt').hover()
  await button(chip(jiwoo, '배치.txt'), '제거').click()

  // A window of its own for this channel, in the same browser context. It has to find the draft,
  // and sending there must clear it in the first window too.
  const popOut = await jiwoo.context().newPage()
  await popOut.goto(`${address}/web/#app-window?kind=channel&arg=seongsu-open`)
  await expect(messageField(popOut)).toHaveValue('도면 보냅니다')
  await button(popOut, '메시지 전송').click()
  await expect(messageRow(jiwoo, '도면 보냅니다')).toContainText('도면.txt')
  await expect(messageField(jiwoo)).toHaveValue('')
  await expect(chip(jiwoo, '도면.txt')).toHaveCount(0)
})

test('while six photos are on their way another channel opens and a text goes out, and so once they were taken away', async ({
  signIn,
  control,
}) => {
  const [jiwoo, seoyeon] = await Promise.all([signIn('한지우'), signIn('김서연')])
  await Promise.all([openChannel(jiwoo, channel), openChannel(seoyeon, '공지사항')])
  // Held until the test ends: no release follows, so the uploads stay unanswered while the other
  // channel is used.
  const upload = await control.hold('POST /api/v1/uploads')
  const photos = [1, 2, 3, 4, 5, 6].map((number) => plan(`${number}.jpg`))
  await jiwoo.locator('[data-message-field] input[type=file]').first().setInputFiles(photos)
  await upload.caught()
  await openChannel(jiwoo, '공지사항')
  await sendMessage(jiwoo, '사진은 곧 올립니다')
  await expect(messageRow(seoyeon, '사진은 곧 올립니다')).toBeVisible()

  await openChannel(jiwoo, channel)
  // Counts the upload requests seen so far, those of removed photos included.
  const uploads = async () => (await control.requests({ path: '/api/v1/uploads' })).length
  // The photos go up one at a time. At the first, `before` is 0 and one request is out; removing
  // that photo lets the next one start, until the sixth makes six. Waiting for the number makes
  // sure that it is the running upload that gets removed.
  for (const [before, { name }] of photos.entries()) {
    await expect.poll(uploads).toBe(before + 1)
    await chip(jiwoo, name).hover()
    await button(chip(jiwoo, name), '제거').click()
  }
  // With the photos gone, sending must still work and not wait for uploads that never got an
  // answer.
  await openChannel(jiwoo, '공지사항')
  await sendMessage(jiwoo, '사진은 내일 올립니다')
  await expect(messageRow(seoyeon, '사진은 내일 올립니다')).toBeVisible()
})

test('a file dropped on the conversation does not take the place of the window, and on the field is attached', async ({ signIn }) => {
  const jiwoo = await signIn('한지우')
  await openChannel(jiwoo, channel)
  // `dispatchEvent` returns false when a handler has prevented the default. That is wanted for
  // both places, the list and the field, although the field alone takes the file.
  const dropOn = (target: Locator) =>
    target.evaluate((element) => {
      const dataTransfer = new DataTransfer()
      dataTransfer.items.add(new File(['도면'], '도면.txt', { type: 'text/plain' }))
      // What the page leaves to the browser, that opens in the window.
      return element.dispatchEvent(new DragEvent('drop', { bubbles: true, cancelable: true, dataTransfer }))
    })
  expect(await dropOn(messageRows(jiwoo).last())).toBe(false)
  await expect(chip(jiwoo, '도면.txt')).toHaveCount(0)
  expect(await dropOn(messageField(jiwoo))).toBe(false)
  await expect(chip(jiwoo, '도면.txt')).toBeVisible()
})

test('a file that one window uploads is missing in the other, and holds the message there until it has arrived', async ({
  signIn,
  address,
  control,
}) => {
  const jiwoo = await signIn('한지우')
  await openChannel(jiwoo, channel)
  const popOut = await jiwoo.context().newPage()
  await popOut.goto(`${address}/web/#app-window?kind=channel&arg=seongsu-open`)
  // The text is typed in one window and later sent from the other, so it has to cross over as
  // well.
  await messageField(popOut).fill('도면 보냅니다')
  const upload = await control.holdAnswer('POST /api/v1/uploads')
  await attach(popOut, '도면.txt')
  await upload.caught()
  // This window doesn't have the file, just the news that one is missing, and so it must not send
  // the message without it.
  await expect(chip(jiwoo, '도면.txt')).toContainText('업로드가 끝나지 않았습니다')
  await expect(button(jiwoo, '메시지 전송')).toBeDisabled()
  await upload.release()
  // The click waits until the button is enabled, which happens after the released upload has been
  // reported here.
  await button(jiwoo, '메시지 전송').click()
  await expect(messageRow(jiwoo, '도면 보냅니다')).toContainText('도면.txt')
  await expect(chip(popOut, '도면.txt')).toHaveCount(0)
})

test('a message whose window was closed or reloaded before the answer can be copied at the next start, and only then', async ({
  signIn,
  address,
  control,
}) => {
  const jiwoo = await signIn('한지우')
  await openChannel(jiwoo, channel)
  // Waiting for the field means that the page has finished starting before the test goes on.
  const openTab = async () => {
    const tab = await jiwoo.context().newPage()
    await tab.goto(`${address}/web/`)
    await expect(messageField(tab, channel)).toBeVisible()
    return tab
  }
  const lost = (page: Page) => toast(page, '보내는 중에 닫힌 메시지입니다. 도착하지 않았으면 복사해 다시 보내세요.')
  const closed = await openTab()
  // Nothing releases this, so both messages sent below stay without an answer. `caught` makes sure
  // that the first is on its way before its window closes.
  const sending = await control.hold('POST /api/v1/messages')
  await sendMessage(closed, '세 시에 봐요')
  await sending.caught()
  await closed.close()
  await sendMessage(jiwoo, '네 시가 낫겠어요')

  // A window opened afterwards offers the text of the closed one. The second message still belongs
  // to a living window, so it is not offered until that window reloads.
  const next = await openTab()
  await expect(lost(next)).toContainText('세 시에 봐요')
  await jiwoo.reload()
  await expect(lost(jiwoo)).toContainText('네 시가 낫겠어요')
  // The text comes back as something to copy and not as a draft, because it may have arrived after
  // all.
  await expect(messageField(jiwoo, channel)).toHaveValue('')
  // The window that was already open must not pick up the message lost in the later reload.
  await expect(lost(next)).toHaveCount(1)
})

test('what somebody was writing in a channel that is archived, or that they are taken out of, can be copied', async ({
  signIn,
  control,
}) => {
  const jiwoo = await signIn('한지우')
  const harin = await control.actAs('harin.park')
  // Two ways to lose a channel: it is archived, or the person is removed from it. The slug is the
  // third part when the path is split at the slashes, as in closing or leaving.
  const ends = [
    ['시공 회의', 'DELETE', '/channels/closing'],
    ['가구 회의', 'DELETE', '/channels/leaving/members/jiwoo.han'],
  ] as const
  for (const [name, method, path] of ends) {
    const slug = path.split('/')[2]
    await harin.ask('POST', '/channels', { slug, name, visibility: 'private' })
    // The channel is private, so the person has to be added before it can be opened.
    await harin.ask('POST', `/channels/${slug}/members`, { user_tag: 'jiwoo.han' })
    await openChannel(jiwoo, name)
    // Gives the thread a message to hang on. Text then stands in two fields, the channel's and the
    // thread's, and both have to be offered for copying.
    await harin.ask('POST', '/messages', { channel: slug, body: `${name}는 세 시` })
    await messageField(jiwoo, name).fill(`${name} 안건입니다`)
    await messageRow(jiwoo, `${name}는 세 시`).hover()
    await button(messageRow(jiwoo, `${name}는 세 시`), '답글').click()
    await messageField(thread(jiwoo)).fill(`${name} 답글입니다`)
    await harin.ask(method, path)
    await expect(toast(jiwoo, `${name} 안건입니다`)).toContainText('복사')
    await expect(toast(jiwoo, `${name} 답글입니다`)).toContainText('복사')
    await expect(messageField(jiwoo)).toHaveCount(0)
  }
})

test('what is typed right after a thread, a direct message or the search was opened stands there', async ({ signIn }) => {
  const jiwoo = await signIn('한지우')
  await openChannel(jiwoo, channel)
  await messageField(jiwoo, channel).fill('안내판은')
  // Lists the resources the page has fetched, to tell when the panels' code is there. The test
  // goes on once at least two of them match, so that typing is not outrun by a first download.
  const loaded = () => jiwoo.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name))
  await expect.poll(async () => (await loaded()).filter((name) => /OpenThread|DmSidePanel/.test(name)).length).toBeGreaterThan(1)
  await messageRows(jiwoo).last().hover()
  await button(messageRows(jiwoo).last(), '답글').click()
  // No field is focused by the test: the keys go wherever the page has put the focus, which is the
  // point here.
  await jiwoo.keyboard.type('see you')
  // Inside this test the name stands for this locator and hides the imported helper.
  const thread = jiwoo.getByRole('complementary', { name: '스레드' })
  await expect(messageField(thread)).toHaveValue('see you')
  await jiwoo.keyboard.press('Escape')
  await expect(thread).toHaveCount(0)
  await messageRows(jiwoo).last().hover()
  await button(messageRows(jiwoo).last(), '답글').click()
  await expect(messageField(thread)).toBeFocused()
  await jiwoo.keyboard.type(' soon')
  // The draft survived closing the thread, and the cursor stands behind it: the new keys are added
  // at the end.
  await expect(messageField(thread)).toHaveValue('see you soon')

  await jiwoo.getByRole('button', { name: '박하린 정보' }).last().click()
  await button(jiwoo, '메시지').click()
  await jiwoo.keyboard.type('on my way')
  await expect(messageField(jiwoo.getByRole('complementary', { name: '다이렉트 메시지' }))).toHaveValue('on my way')

  const search = jiwoo.getByRole('textbox', { name: '메시지 검색' })
  await jiwoo.keyboard.press('Control+f')
  await search.fill('zzz')
  await expect(jiwoo.getByRole('search')).toContainText('없음')
  await messageField(jiwoo, channel).focus()
  // Opening the search again from the message field has to select the old word, so that typing
  // replaces it. Without that the result would be zzzposter.
  await jiwoo.keyboard.press('Control+f')
  await jiwoo.keyboard.type('poster')
  await expect(search).toHaveValue('poster')
  await expect(messageField(jiwoo, channel)).toHaveValue('안내판은')
})

test('on a phone what is typed after "답글" does not go into the channel’s field below', async ({ signIn }) => {
  const page = await signIn('한지우', phone)
  // A plain tap presses and lets go at once. The protocol session allows the two halves to be sent
  // apart, which a long press needs.
  const touch = await page.context().newCDPSession(page)
  await openChannel(page, channel)
  await messageField(page, channel).tap()
  const box = await messageRows(page).last().boundingBox()
  // A point inside the row, measured from its upper left corner.
  const finger = { x: (box?.x ?? 0) + 150, y: (box?.y ?? 0) + 30 }
  await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [finger] })
  await page.getByRole('dialog', { name: '메시지 작업' }).waitFor()
  // The finger is lifted after the menu has appeared, so the press lasts exactly as long as
  // needed.
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await button(page, '답글 (스레드)').tap()
  await page.keyboard.type('see you')
  await expect(messageField(page, '이 스레드')).toHaveValue('see you')
  // The channel's field had the focus before the menu opened, so it would receive the keys if the
  // focus had not moved.
  await expect(messageField(page, channel)).toHaveValue('')
})

test('a picture’s own window has its sender draw on it, whatever the main window shows, and the drawing waits', async ({
  signInOnDesktop,
}) => {
  const main = await signInOnDesktop('한지우')
  await openChannel(main, channel)
  // A real image this time, read from the working directory, and under a name that hides the
  // helper above.
  const plan = { name: 'plan.webp', mimeType: 'image/webp', buffer: readFileSync('sandbox/people/files/floor-plan.webp') }
  await main.locator('[data-message-field] input[type=file]').first().setInputFiles(plan)
  await expect(chip(main, 'plan.webp')).toContainText('KB')
  await button(main, '메시지 전송').click()
  // The locator is looked up afresh at each use, so it still works after the reload below.
  const picture = messageRow(main, 'PDF로 변환').last().getByRole('button', { name: 'plan.webp' })
  // The wait for the new window starts together with the click, or a window that opens quickly
  // could be missed.
  const [pictures] = await Promise.all([main.waitForEvent('popup'), picture.click()])
  // The main window now shows another channel, yet the drawing started from the picture's window
  // has to open here.
  await openChannel(main, '공지사항')

  await button(pictures, '그림 그리기').click()
  const surface = main.getByLabel('그림', { exact: true })
  await surface.dragTo(surface, { sourcePosition: { x: 40, y: 40 }, targetPosition: { x: 200, y: 100 } })
  // Undo becomes available once the stroke has been taken in. Leaving earlier could test a drawing
  // without content.
  await expect(button(main, '되돌리기')).toBeEnabled()
  await pictures.close()
  // The stroke was never finished with the button for it, so after the reload it has to come back
  // as an unsaved change.
  await main.reload()
  await openChannel(main, channel)
  const [again] = await Promise.all([main.waitForEvent('popup'), picture.click()])
  await button(again, '그림 그리기').click()
  await expect(main.getByText('저장하지 않은 변경이 있습니다')).toBeVisible()
  await button(main, '완료').click()
  await expect(surface).toBeHidden()
  // Finishing stores the drawing with the message, whose picture must now carry a line or path.
  await expect(messageRow(main, 'PDF로 변환').last().locator('svg line, svg path').first()).toBeAttached()
})
