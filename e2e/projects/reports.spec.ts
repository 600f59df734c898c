/*
 * Takes two report cards in two channels from the message list to their opened reports and checks
 * that pictures, frames and video hold real content. The portal's state is switched before the
 * first card is opened, so that report goes through three kinds of failure before a retry loads
 * it. The requests the portal recorded are read last, once both reports have been fetched.
 */
import type { Page } from '@playwright/test'
import { readPortalRequests, setPortalState } from '../../sandbox/server/routes/projects/report-portal/switches'
import { expectAccessible } from '../support/accessibility'
import { button, messageRow, messageRows, openChannel } from '../support/locators'
import { expect, test } from '../support/people'

/** The card lies somewhere up in its channel, of which only the rows near the view are on the page. */
async function openCard(page: Page, channel: string, title: string) {
  await openChannel(page, channel)
  // Runs in the browser, hence the title as an argument. While no row matches, the topmost
  // rendered row is moved to the bottom edge, which brings earlier rows into view, and the poll
  // tries again. An empty list scrolls nothing.
  const scrollTowardsCard = () =>
    messageRows(page).evaluateAll((rows, title) => {
      const found = rows.find((row) => row.textContent.includes(title))
      if (found) found.scrollIntoView({ block: 'center' })
      else rows[0]?.scrollIntoView({ block: 'end' })
      return found !== undefined
    }, title)
  await expect.poll(scrollTowardsCard, { intervals: [100], timeout: 30_000 }).toBe(true)
  await messageRow(page, title).getByRole('button', { name: title }).click()
}

async function expectLoaded(page: Page, picture: string, frameTitle: string) {
  // An image that has not loaded has a natural width of 0, so visibility alone would prove
  // nothing.
  await expect(page.getByRole('img', { name: picture })).not.toHaveJSProperty('naturalWidth', 0)
  const frame = page.getByTitle(frameTitle)
  await frame.scrollIntoViewIfNeeded()
  await expect(frame.contentFrame().getByRole('button')).toBeVisible()
}

test('both report cards open their reports from the portal, which never sees the client token', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await control.turn(setPortalState, { state: 'refusing' })
  await openCard(page, '성수 플래그십 오픈', '성수 사전 예약 리포트')
  await expect(page.getByText('불러오기 실패 (403)')).toBeVisible()
  for (const [state, error] of [
    ['down', '연결하지 못했습니다.'],
    ['html', 'not valid JSON'],
  ] as const) {
    await control.turn(setPortalState, { state })
    await button(page, '다시 시도').click()
    await expect(page.getByText(error)).toBeVisible()
  }
  await control.turn(setPortalState, { state: 'well' })
  await button(page, '다시 시도').click()
  await expect(page.getByRole('img', { name: '유입 경로' })).toContainText('1.3k 건')
  await expectLoaded(page, '예약 화면', '예약 인원 고르기')
  await expectAccessible(page)

  await openCard(page, '부산 전시관 안내', '부산 전시관 관람 동선')
  await expectLoaded(page, '전시관 안내도', '관람 순서')
  await expect(page.locator('article video')).not.toHaveJSProperty('videoWidth', 0)

  const { client_token } = await page.evaluate(() => api.getSettings())
  const requests = (await control.turn(readPortalRequests, undefined)).join('\n')
  // This match shows that the record does contain tokens; without it the next check would also
  // pass on an empty record.
  expect(requests).toContain('ctoken=busan-visitors-share')
  expect(requests).not.toContain(client_token)
})
