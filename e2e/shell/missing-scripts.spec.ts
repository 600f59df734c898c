import type { Page, Request } from '@playwright/test'
import { messageField, messageRows, openChannel } from '../support/locators'
import { expect, test } from '../support/people'

const failure = '화면을 불러오지 못했습니다'

/** Once the window stands, the server has no more scripts: neither a screen's own nor those it shares. Answers how to end that. */
async function loseScripts(page: Page): Promise<() => void> {
  // Routing switches the browser's cache off, so it is played: a piece that was just fetched may be imported a moment later.
  const cached = new Set<string>()
  const cache = (request: Request) => void cached.add(request.url())
  page.on('request', cache)
  await openChannel(page, '점심 번개')
  await expect(messageRows(page).last()).toBeVisible()
  // What shows notices is itself loaded after the first screen.
  await page.evaluate(() => globalThis.__toast?.('준비'))
  await expect(page.getByText('준비', { exact: true })).toBeVisible()
  // What was under way when the list above began is there by now.
  for (const url of await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name))) cached.add(url)
  // The newest Chromium tries a failed import again. Older browsers never do, and that is played here.
  const failedImports = new Set<string>()
  let areGone = true
  page.off('request', cache)
  await page.route('**/assets/*.js', (route, request) => {
    if (cached.has(request.url())) return route.continue()
    if (areGone && request.resourceType() === 'script') failedImports.add(request.url())
    return areGone || failedImports.has(request.url()) ? route.fulfill({ status: 404 }) : route.continue()
  })
  return () => {
    areGone = false
  }
}

async function forward(page: Page): Promise<void> {
  const row = messageRows(page).last()
  await row.hover()
  await row.getByRole('button', { name: '채널로 전달', exact: true }).click()
}

for (const [name, open] of [
  ['설정', (page: Page) => page.keyboard.press('Control+,')],
  ['채널로 전달', forward],
] as const) {
  test(`without its script the dialog ${name} says so in a notice, and the next press opens it`, async ({ signIn }) => {
    const page = await signIn('한지우')
    const bringBack = await loseScripts(page)
    await open(page)
    await expect(page.getByText(failure)).toBeVisible()
    await expect(messageField(page)).toBeVisible()

    bringBack()
    // A test can press again before the failed dialog has closed.
    await expect(async () => {
      await open(page)
      await expect(page.getByRole('dialog', { name })).toBeVisible()
    }).toPass()
  })
}

test('without its script a view says so in its place, and comes at the next try', async ({ signIn }) => {
  const page = await signIn('한지우')
  const bringBack = await loseScripts(page)
  await page.getByRole('button', { name: '채널 추가' }).click()
  await page.getByRole('menuitem', { name: '채널 둘러보기' }).click()
  const main = page.getByRole('main')
  await expect(main.getByRole('alert')).toContainText(failure)

  bringBack()
  await main.getByRole('button', { name: '다시 시도' }).click()
  await expect(main.getByText('점심 번개')).toBeVisible()
})
