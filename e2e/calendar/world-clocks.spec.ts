/*
 * Registers a colleague as travelling on one desktop page and follows the entry to another
 * person's phone, where the hour board is dragged and the entry is deleted and restored. The first
 * half has to finish before the second, as the phone's card is the entry made there. The API is
 * asked in between to make sure that the server has it.
 */
import type { Page } from '@playwright/test'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, showSidebar, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'

const panelOn = (page: Page) => dialog(page, /출장 현황 · 세계 시계/)
const widgetOn = (page: Page) => button(page, '출장 현황 자세히 보기 · 직원 등록')

test("a colleague registered abroad shows in another's panel, whose board is scrubbed", async ({ signIn, control }) => {
  const [jiwoo, harin] = await Promise.all([signIn('한지우'), signIn('박하린', phone)])
  await button(jiwoo, '출장 시계 · 서버 상태').click()
  await widgetOn(jiwoo).click()
  await button(panelOn(jiwoo), '출장 직원 등록').click()
  await jiwoo.getByLabel('이름·이메일로 직원 검색').fill('도윤')
  await dialog(jiwoo, '출장 직원 등록').getByText('이도윤').click()
  await panelOn(jiwoo)
    .getByLabel(/도시·지역 검색/)
    .fill('인도')
  await panelOn(jiwoo).getByText('Asia/Kolkata').click()
  await expect(widgetOn(jiwoo)).toContainText('Kolkata')
  const { ask } = await control.actAs('harin.park')
  await expect.poll(async () => (await ask('GET', '/world-clocks')).body.clocks.at(-1).userTag).toBe('doyun.lee')
  await expectAccessible(jiwoo, '[role="dialog"]')

  await showSidebar(harin)
  await button(harin, '내 정보').click()
  await widgetOn(harin).click()
  const panel = panelOn(harin)
  const card = panel.getByRole('listitem').filter({ hasText: 'Kolkata · UTC+5:30 · 1명' })
  await expect(button(card, '이도윤 정보')).toBeVisible()

  const lane = panel.getByRole('slider', { name: 'Kolkata 시각' })
  await lane.click()
  // Kolkata is three and a half hours behind Seoul. A click lands in the middle of the lane, which
  // is noon in Seoul and about 08:30 here; the pattern leaves room for some minutes either way.
  await expect(lane).toHaveAttribute('aria-valuetext', /^08:[234]\d$/)
  await harin.mouse.down()
  await harin.mouse.move(389, 400)
  await harin.mouse.up()
  await expect(lane).toHaveAttribute('aria-valuetext', '20:30')
  // The drag ended at 20:30, which is midnight in Seoul. One key press goes back half an hour, and
  // Seoul's lane must follow to 23:30.
  await lane.press('ArrowLeft')
  await expect(panel.getByRole('slider', { name: '나 · Seoul 시각' })).toHaveAttribute('aria-valuetext', '23:30')
  await button(panel, '지금으로').click()
  await expect(panel.getByText('현재', { exact: true })).toBeVisible()

  await button(card, '국가 삭제(직원 포함)').click()
  await expect.poll(async () => JSON.stringify((await ask('GET', '/world-clocks')).body)).not.toContain('Kolkata')
  // Undo has to bring back the person as well as the city, on the page and on the server.
  await button(toast(harin, '세계 시계에서 삭제했습니다: Kolkata'), '실행 취소').click()
  await expect(button(card, '이도윤 정보')).toBeVisible()
  await expect.poll(async () => (await ask('GET', '/world-clocks')).body.clocks.at(-1).userTag).toBe('doyun.lee')
})
