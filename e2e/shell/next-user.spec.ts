/*
 * Replaces the user of one browser page after her session has been refused. The first user stores
 * the settings of the report tool and leaves an unsaved entry, then the server answers her
 * requests with 401 until the page is back at its sign-in. A colleague signs in on that same page,
 * and the tool has to meet him with its set-up dialog and an empty list.
 */
import type { Page } from '@playwright/test'
import { button, dialog, openTool } from '../support/locators'
import { expect, test } from '../support/people'
import { askProvider, pickCompany } from '../support/sign-in'

const done = (page: Page) => page.getByRole('region', { name: '이번 주 한 일' })
const setup = (page: Page) => dialog(page, '주간보고 설정')

/**
 * The option is looked up on the whole page, so a list drawn outside the dialog is found as well.
 */
async function choose(page: Page, field: string, option: string) {
  await button(setup(page), field).click()
  await page.getByRole('option', { name: option }).click()
}

test('whoever signs in after an expired session finds neither drafts nor settings of the one before', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openTool(page, '주간보고')
  await choose(page, '제출할 메신저 채널을 선택하세요', 'weekly-reports')
  await choose(page, '본인 팀을 선택하거나 검색하세요', '현장운영')
  await button(setup(page), '저장').click()
  await expect(setup(page)).toBeHidden()
  await button(done(page), '+ 항목').click()
  await done(page).getByRole('textbox').fill('인수 검토')
  await expect(page.getByRole('button', { name: /작성 중/ }).first()).toBeVisible()

  const expiry = await control.refuse('*', 401, { error: 'expired' }, { person: 'jiwoo.han' })
  // Whatever asks the server first finds out.
  await page.evaluate(() => api.fetchChannels().catch(() => undefined))
  await pickCompany(page)
  await expiry.release()
  // The identity provider, too, has forgotten her.
  await page.context().clearCookies()
  await askProvider(page)
  await page.getByRole('button', { name: '최민준' }).click()

  await openTool(page, '주간보고')
  await expect(button(setup(page), '본인 팀을 선택하거나 검색하세요')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(button(done(page), '+ 항목')).toBeVisible()
  // The add button was awaited first, because a region that is not yet drawn would have no text
  // box either.
  await expect(done(page).getByRole('textbox')).toHaveCount(0)
})
