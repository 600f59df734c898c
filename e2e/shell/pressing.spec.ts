/*
 * Sends touches and held keys at a lower level than a normal click, to check that one press has
 * one effect. The touches go through the browser's debugging protocol at measured coordinates, and
 * a held key is a series of key-downs without a key-up. The outcome is judged by the screen, by
 * where the focus is and by the requests that the server has recorded.
 */
import type { Locator } from '@playwright/test'
import { mailList, mailReader, mailRow, openMail } from '../mail/mailbox'
import { openConsole, showTab } from '../org/console'
import { button, dialog, messageField, openChannel } from '../support/locators'
import { expect, phone, test } from '../support/people'

/** A finger on a laptop with a touch screen, where the page still hovers, comes down where the row's button will be. */
async function tapAtButton(row: Locator, name: string) {
  const page = row.page()
  const control = button(row, name)
  // Hovering brings up the button so that its place can be measured. The mouse then leaves for the
  // corner, so the button is out of sight when the finger lands.
  await row.hover()
  const { x, y, width, height } = (await control.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
  await page.mouse.move(0, 0)
  const touch = await page.context().newCDPSession(page)
  // Touches the middle of the measured box: a button at x 200 that is 30 wide is hit at 215.
  await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + width / 2, y: y + height / 2 }] })
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test('a finger on a laptop presses what was in sight, not the button that its tap brings up', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openChannel(page, '성수 플래그십 오픈')
  const pins = page.getByRole('region', { name: '고정된 메시지' })
  await pins.getByRole('button', { name: /^고정된 메시지/ }).click()
  await tapAtButton(pins.getByRole('article'), '고정 해제')

  await openMail(page)
  // The server's record shows whether anything was unpinned, whatever the screen may look like by
  // now.
  expect(await control.requests({ path: '/api/v1/messages/*/pin' })).toEqual([])
  const mail = mailRow(mailList(page), '뚝섬 선착장 현장 사진')
  await tapAtButton(mail, '휴지통으로 이동')
  await expect(mailReader(page)).toContainText('뚝섬 선착장 현장 사진')
  await expect(mail.getByRole('button').first()).toBeFocused()
})

test('the second tap of a double tap does not answer the question that the first has asked', async ({ signIn }) => {
  const page = await signIn('신예린', phone)
  await openConsole(page)
  await button(page, '더보기').tap()
  const entry = page.getByRole('menuitem', { name: '권한 회수' })
  // Waits until it has come to rest, as below.
  await entry.hover()
  const { x, y, width, height } = (await entry.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
  const touch = await page.context().newCDPSession(page)
  const question = dialog(page, '권한 회수')
  // The protocol counts in seconds, so the second tap is stamped 200 milliseconds after the first
  // even if the dialog took far longer.
  const start = Date.now() / 1000
  // The times are those of a double tap, however long the question takes to appear.
  for (const timestamp of [start, start + 0.2]) {
    await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + width - 40, y: y + height / 2 }], timestamp })
    await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })
    // After the first tap this waits until the button of the question is there to be hit. After
    // the second it shows that the question still stands.
    await button(question, '권한 회수').hover()
  }
  await button(question, '취소').tap()
})

test('an Enter that is held a little too long takes the role of one person, and not of the next one too', async ({ signIn, control }) => {
  const page = await signIn('신예린')
  await openConsole(page)
  await showTab(page, '역할·권한')
  await page.getByRole('button', { name: '공지 담당' }).click()
  const revoke = button(page, '회수')
  await revoke.first().focus()
  await page.keyboard.down('Enter')
  await expect(revoke).toHaveCount(1)
  await expect(revoke).toBeFocused()
  // The key was never released, so Playwright sends these as repeats of the same press, now on the
  // next person's button.
  for (let repeat = 0; repeat < 5; repeat++) await page.keyboard.down('Enter')
  await page.keyboard.up('Enter')
  expect(await control.requests({ method: 'DELETE' })).toHaveLength(1)
  // A new press after the release must work again; ignoring repeats may not disable the button.
  await page.keyboard.press('Enter')
  await expect(revoke).toHaveCount(0)
})

test('an Enter that is held a little too long leaves alone what waits in the field that it opens', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  const field = messageField(page, '성수 플래그십 오픈')
  // Five key-downs and one release. If Enter is already down, all five are repeats; otherwise the
  // first is a fresh press and four are repeats.
  const hold = async () => {
    for (let repeat = 0; repeat < 5; repeat++) await page.keyboard.down('Enter')
    await page.keyboard.up('Enter')
  }
  await openChannel(page, '성수 플래그십 오픈')
  await field.fill('금요일에는 아직')
  await openChannel(page, '공지사항')
  await page.keyboard.press('Control+k')
  await page.keyboard.type('성수')
  await page.keyboard.down('Enter')
  await expect(field).toBeFocused()
  await hold()
  await expect(field).toHaveValue('금요일에는 아직')

  await page.keyboard.down('Shift')
  await hold()
  await page.keyboard.up('Shift')
  // With Shift, the fresh press and its four repeats all count, which makes five line breaks after
  // the draft.
  await expect(field).toHaveValue(/아직\n{5}$/)
  expect(await control.requests({ method: 'POST', path: '/api/v1/messages' })).toEqual([])
})
