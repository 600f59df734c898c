/*
 * Pins the browser's clock around a new year and types a month and day without a year, expecting
 * the latest such day that has passed rather than the next one to come.
 */
import { button, dialog, openTool } from '../support/locators'
import { expect, test } from '../support/people'

test('around the new year, a day without a year is a past one for a period of receipts and for a sick day', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  const firstWorkday = '2027-01-04T09:00+09:00'
  await control.setClock(firstWorkday)
  await page.clock.setFixedTime(firstWorkday)

  await openTool(page, '영수증 관리')
  await page.getByLabel('시작일').fill('10/1')
  await page.getByLabel('종료일').fill('10/31')
  await page.keyboard.press('Enter')
  await expect(page.getByLabel('시작일')).toHaveValue('2026-10-01')
  await expect(page.getByLabel('종료일')).toHaveValue('2026-10-31')

  await openTool(page, '연차·휴가')
  // On 4 January 2027, 12/31 is four days back and not almost a year ahead. On 29 December 2026,
  // 11/19 stays in the running year.
  for (const [today, typed, day] of [
    [firstWorkday, '12/31', '2026-12-31'],
    ['2026-12-29T09:00+09:00', '11/19', '2026-11-19'],
  ] as const) {
    await page.clock.setFixedTime(today)
    await button(page, '휴가 신청').click()
    const form = dialog(page, '휴가 신청')
    await form.getByLabel('시작일').fill(typed)
    // Leaving the start field is what completes its date.
    await form.getByLabel('종료일').click()
    await expect(form.getByLabel('시작일')).toHaveValue(day)
    await expect(form.getByLabel('종료일')).toHaveValue(day)
    await button(form, '취소').click()
  }
})
