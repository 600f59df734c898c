/*
 * Writes mail inside the two shells around the web app, where windows and navigation differ from a
 * plain browser. On the desktop the mail shortcut opens a second page, and the steps after it work
 * on that page. On the phone, `page` takes the presses on the permission prompt and the back
 * button, while `app` is the view that holds the mail. Both tests end by comparing the mail that
 * left.
 */
import { button, dialog, toast } from '../support/locators'
import { expect, press, test } from '../support/phone-in-hand'
import { bodyField, composeWindow, departedMail, exemptFromChannels, pastePicture, subjectField } from './compose-window'
import { allowMail, mailList, mailRow, mailShortcut, openMail } from './mailbox'

test('under the desktop host a collected address is approved, edited and written to', async ({ signInOnDesktop, control }) => {
  const main = await signInOnDesktop('한지우')
  // The wait starts together with the click, since a page that opens quickly would be missed by a
  // wait begun afterwards.
  const [page] = await Promise.all([main.context().waitForEvent('page'), mailShortcut(main).click()])
  await allowMail(page)
  await button(page, '새 메일').click()
  await button(composeWindow(page), '주소록').click()
  const book = dialog(page, '주소록')
  await book.getByRole('button', { name: /^미승인/ }).click()
  // A locator is looked up anew at each use. The approval further down therefore acts on the first
  // row that the search has left.
  const contact = book.locator('.has-row-controls').first()
  await contact.hover()
  await button(contact, '수정').click()
  const form = book.getByRole('form', { name: '연락처' })
  await form.getByLabel('이름').fill('박물관 학예사')
  // Typed with a capital letter, yet the search below finds it by `curator@` and the mail leaves
  // for the address in small letters.
  await form.getByLabel('이메일*').fill('Curator@museum.example')
  await button(form, '수정').click()
  await expect(toast(page, '주소록을 수정했습니다')).toBeVisible()
  await book.getByLabel('이름·이메일·회사 검색').fill('curator@')
  await book.getByRole('checkbox', { name: '박물관 학예사' }).check()
  await button(contact, '승인').click()
  await expect(toast(page, '박물관 학예사 을(를) 승인했습니다')).toBeVisible()
  await button(book, '받는사람').click()

  await subjectField(page).fill('전시 일정')
  await pastePicture(bodyField(page), '도면.webp')
  await expect(bodyField(page).getByRole('img', { name: '도면.webp' })).not.toHaveJSProperty('naturalWidth', 0)
  await exemptFromChannels(page)
  await button(composeWindow(page), '보내기').click()
  await expect(composeWindow(page)).toBeHidden()
  expect(await departedMail(control)).toMatchObject([{ recipients: ['curator@museum.example'], attachments: [{ filename: '도면.webp' }] }])
})

test('in the phone shell a reply is written, and the back button closes only what lies on top', async ({ device, control }) => {
  const { page, app } = device
  await device.signIn('한지우')
  await press(page, '허용')
  await openMail(app)
  await mailRow(mailList(app), '뚝섬 선착장 현장 사진').first().click()
  await button(app, '답장').click()
  await bodyField(app).fill('사진 잘 받았습니다')
  await button(composeWindow(app), '주소록').click()
  // Without this wait, the count of 0 below would also hold for a list that has not loaded yet.
  await dialog(app, '주소록').getByRole('checkbox').first().waitFor()
  await expect(button(dialog(app, '주소록'), '승인')).toHaveCount(0)
  await press(page, '뒤로')
  await expect(dialog(app, '주소록')).toBeHidden()
  await composeWindow(app).getByRole('checkbox', { name: '채널 없음' }).check()
  // The reason must not appear beneath the buttons.
  const isClearOfButtons = async () => {
    const places = [composeWindow(app).getByLabel('상세 사유'), composeWindow(app).locator('footer')]
    const [reason, footer] = await Promise.all(places.map((place) => place.boundingBox()))
    // A missing box makes the result `null`, so the poll goes on until both are laid out. A reason
    // at 500 with a height of 80 ends at 580, and the footer has to begin below that.
    return reason && footer && reason.y + reason.height < footer.y
  }
  await expect.poll(isClearOfButtons).toBe(true)
  await exemptFromChannels(app)
  await button(composeWindow(app), '보내기').click()
  await expect(composeWindow(app)).toBeHidden()
  expect(await departedMail(control)).toMatchObject([{ text: expect.stringContaining('사진 잘 받았습니다') }])
})
