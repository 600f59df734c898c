import type { Page } from '@playwright/test'
import { button, dialog, messageField, messageRows, notices, openChannel, openTool } from '../support/locators'
import { expect, phone, test } from '../support/people'

const failure = '화면을 불러오지 못했습니다'

/** Once the window stands, the server has no more scripts: neither a screen's own nor those it shares. Answers how to end that. */
async function loseScripts(page: Page): Promise<() => void> {
  // Routing switches the browser's cache off, so it is played: a piece that was just fetched may be imported a moment later.
  const cached = new Set<string>()
  // The newest Chromium tries a failed import again. Older browsers never do, and that is played here.
  const failedImports = new Set<string>()
  let areGone = false
  await page.route('**/assets/*.js', (route, request) => {
    const url = request.url()
    if (!areGone && !failedImports.has(url)) cached.add(url)
    if (cached.has(url)) return route.continue()
    if (request.resourceType() === 'script') failedImports.add(url)
    return route.fulfill({ status: 404 })
  })
  await openChannel(page, '점심 번개')
  await expect(messageRows(page).last()).toBeVisible()
  // What shows notices is itself loaded after the first screen.
  await page.evaluate(() => globalThis.__toast?.('준비'))
  await expect(page.getByText('준비', { exact: true })).toBeVisible()
  // What was under way when the route was set is there by now.
  for (const url of await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name))) cached.add(url)
  areGone = true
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

test('after a deploy a window announces messages, also if none had come before, and its user can sign out', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  const deploy = await loseScripts(page)
  const { ask } = await control.actAs('subin.oh')
  await ask('POST', '/messages', { channel: 'busan-exhibit', body: '안내 화면 글자를 키웠습니다' })
  await expect(notices(page)).toContainText('안내 화면 글자를 키웠습니다')

  await page.getByRole('button', { name: /온라인/ }).click()
  await page.getByRole('menuitem', { name: '로그아웃' }).click()
  page.once('domcontentloaded', deploy)
  await button(dialog(page, '정말 로그아웃하시겠어요?'), '로그아웃').click()
  await expect(page.getByRole('button', { name: '주식회사 Brevant' })).toBeVisible()
})

test('on a phone without a network its user can sign out', async ({ signIn }) => {
  const page = await signIn('한지우', phone)
  await Promise.all([page.waitForResponse(/OwnCorner/), openChannel(page, '점심 번개')])
  await page.goBack()
  await page.context().setOffline(true)
  await button(page, '내 정보').click()
  await button(dialog(page, '내 정보'), '로그아웃').click()
  await expect(dialog(page, '정말 로그아웃하시겠어요?')).toBeVisible()
})

test('after a deploy a window that was left open gets the new page, with what was being written', async ({ signIn }) => {
  const page = await signIn('한지우')
  const deploy = await loseScripts(page)
  await messageField(page).fill('국수 어때요')
  await openTool(page, '주소록')
  const main = page.getByRole('main')
  await expect(main.getByRole('alert')).toContainText('새 버전이 나왔을 수 있습니다')

  page.once('domcontentloaded', deploy)
  await main.getByRole('button', { name: '다시 시도' }).click()
  await expect(main.getByRole('button', { name: '새 연락처' })).toBeVisible()
  await openChannel(page, '점심 번개')
  await expect(messageField(page)).toHaveValue('국수 어때요')
})
