import type { Page } from '@playwright/test'
import { messageRows, numberOf, openChannel } from '../support/locators'
import { expect, phone, test } from '../support/people'

const newestRendered = (page: Page) => numberOf(messageRows(page).last())

/** Turns the wheel over the list until the expectation holds. */
async function scrollUntil(page: Page, direction: 1 | -1, expectation: () => Promise<void>) {
  await messageRows(page).last().hover({ force: true })
  await expect(async () => {
    for (let turn = 0; turn < 15; turn++) await page.mouse.wheel(0, direction * 2500)
    await expectation()
  }).toPass({ timeout: 200_000, intervals: [0] })
}

for (const [width, options] of [
  ['in a wide window', undefined],
  ['in a narrow one', { viewport: phone.viewport }],
] as const) {
  test(`three thousand messages are read up to the first and back down ${width}`, async ({ signIn }) => {
    test.setTimeout(300_000)
    const page = await signIn('한지우', options)
    await openChannel(page, '점심 번개')
    const newest = await messageRows(page).last().getAttribute('data-msg-id')

    await scrollUntil(page, -1, () => expect(page.getByText('- 채널의 시작 -')).toBeInViewport({ timeout: 50 }))
    expect(await messageRows(page).count()).toBeLessThanOrEqual(200)
    const early = await newestRendered(page)
    await scrollUntil(page, 1, async () => expect(await newestRendered(page)).toBeGreaterThan(early + 300))
    await page.getByRole('button', { name: '최신으로' }).click()
    await expect(page.locator(`[data-msg-id="${newest}"]`)).toBeInViewport()
  })
}
