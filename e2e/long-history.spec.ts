/*
 * Scrolls a very long channel up to its first message and jumps back to the newest, in a wide and
 * a narrow window, checking that only a limited number of rows stays in the page.
 */
import type { Page } from '@playwright/test'
import { expect, phone, test } from './people'

const rows = (page: Page) => page.locator('[data-msg-id]')

/** Turns the wheel over the list until the text shows. */
async function scrollUntil(page: Page, direction: 1 | -1, text: string) {
  await rows(page).last().hover({ force: true })
  await expect(async () => {
    // One attempt turns the wheel by 15 × 2500 = 37,500 pixels, then looks only briefly, and
    // `toPass` starts the next at once.
    for (let turn = 0; turn < 15; turn++) await page.mouse.wheel(0, direction * 2500)
    await expect(page.getByText(text)).toBeInViewport({ timeout: 50 })
  }).toPass({ timeout: 90_000, intervals: [0] })
}

for (const [width, options] of [
  ['in a wide window', undefined],
  ['in a narrow one', { viewport: phone.viewport }],
] as const) {
  test(`three thousand messages are read up to the first and back down ${width}`, async ({ signIn }) => {
    test.setTimeout(240_000)
    const page = await signIn('한지우', options)
    await page.getByRole('button', { name: '점심 번개' }).first().click()
    // Remembered before scrolling, because the last row in the page may be another one later.
    const newest = await rows(page).last().getAttribute('data-msg-id')

    await scrollUntil(page, -1, '- 채널의 시작 -')
    expect(await rows(page).count()).toBeLessThanOrEqual(200)
    await page.getByRole('button', { name: '최신으로' }).click()
    await expect(page.locator(`[data-msg-id="${newest}"]`)).toBeInViewport()
  })
}
