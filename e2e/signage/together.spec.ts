/*
 * Lets two signed-in people edit the same playlist, schedule and campaign from the same starting
 * point. The first one saves, then the second saves from a page that still shows the old state,
 * and the result must hold the changes of both.
 */
import type { Page } from '@playwright/test'
import { button, dialog, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { openConsole, openTab } from './signage-windows'

const playlist = (page: Page) => page.getByRole('region', { name: '플레이리스트 편집' })
const schedule = (page: Page) => page.getByRole('region', { name: '스케줄 편집' })
const blocks = (page: Page) => page.getByRole('region', { name: '주간 편성' }).getByRole('button')
const campaign = (page: Page) => dialog(page, '캠페인 편집')

/** What was open before a colleague saved is saved after them. */
test('two people change one playlist, one schedule and one campaign, and both changes stay', async ({ signIn }) => {
  const pages = [await signIn('박하린'), await signIn('한지우')] as const
  const [harin, jiwoo] = pages
  const openBoth = async (tab: string) => {
    for (const page of pages) await openTab(page, tab)
  }
  for (const page of pages) await openConsole(page, '플레이리스트')
  const items = (page: Page) => playlist(page).getByRole('listitem')
  // Both pages must have loaded the four rows before anything is saved, or the second would simply
  // start from the newer state.
  for (const page of pages) await expect(items(page)).toHaveCount(4)
  // The label is kept to recognise the removed row later, when its position says nothing any more.
  const removed = (await items(harin).nth(1).getAttribute('aria-label')) ?? ''
  await button(items(harin).nth(1), '제거').click()
  await items(harin).first().getByLabel('노출시간(초)').fill('33')
  await button(playlist(harin), '저장').click()
  await expect(toast(harin, '편성 저장됨')).toBeVisible()
  await button(items(jiwoo).first(), '사용').click()
  await button(playlist(jiwoo), '저장').click()
  // The second person removed nothing; the fourth row goes because the colleague's removal is
  // taken over with the save.
  await expect(items(jiwoo)).toHaveCount(3)
  await expect(playlist(jiwoo).getByRole('listitem', { name: removed })).toBeHidden()
  await expect(items(jiwoo).first().getByLabel('노출시간(초)')).toHaveValue('33')
  await expect(button(items(jiwoo).first(), '꺼짐')).toBeVisible()

  await openBoth('스케줄')
  for (const page of pages) await expect(schedule(page).getByLabel('스케줄 이름')).toHaveValue('선착장 하루')
  // Counted before either removal. The second page still shows them all, so count - 1 is its last
  // block, and count - 2 must remain.
  const count = await blocks(harin).count()
  const remove = async (page: Page, place: number) => {
    await blocks(page).nth(place).click()
    await page.keyboard.press('Delete')
    await button(schedule(page), '저장').click()
    await expect(toast(page, '스케줄 저장됨')).toBeVisible()
  }
  await remove(harin, 0)
  await remove(jiwoo, count - 1)
  await expect(blocks(jiwoo)).toHaveCount(count - 2)

  await openBoth('캠페인')
  for (const page of pages) await button(page.getByRole('article').first(), '편집').click()
  await campaign(harin).getByLabel('이름').fill('함께 고친 캠페인')
  await campaign(jiwoo).getByLabel('우선순위').fill('321')
  // Both dialogs are already filled in, so the second save comes from a form opened before the
  // first one.
  for (const page of pages) {
    await button(campaign(page), '저장').click()
    await expect(campaign(page)).toBeHidden()
  }
  await expect(jiwoo.getByRole('article', { name: '함께 고친 캠페인' })).toContainText('우선순위 321')
})
