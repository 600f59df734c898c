/*
 * Checks the notification center: how notices arrive, how older ones are loaded, what the tabs
 * show, and where a click leads. The small helpers find the center, a notice in it and the button
 * that opens it, for whichever page they are given. Messages are sent over HTTP by actors from
 * control, which can also hold or refuse the feed request, so that loading and failure happen at a
 * chosen moment. The list runs from old to new, with the newest notice at the bottom.
 */
import type { Page } from '@playwright/test'
import { messageRow } from '../support/locators'
import { expect, layouts, test } from '../support/people'

const center = (page: Page) => page.getByRole('region', { name: '알림', exact: true })
const item = (page: Page, text: string) => center(page).getByRole('button', { name: text })
/**
 * The name is matched by its beginning only, so a count behind the word does no harm, and the
 * first match is taken if there are several.
 */
const openCenter = (page: Page) => page.getByRole('button', { name: /^알림/ }).first().click()

// One test is registered per layout, with its width in the title to tell them apart.
for (const [width, options] of layouts) {
  test(`what arrives is gathered, and leads to where it was written, ${width}`, async ({ signIn, control }) => {
    const [jiwoo, harin] = await Promise.all([signIn('한지우', options), control.actAs('harin.park')])
    await openCenter(jiwoo)
    await expect(center(jiwoo).getByRole('tab', { name: /^전체$/ })).toBeVisible()

    await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: '@jiwoo.han 사다리 챙기셨어요?' })
    await expect(item(jiwoo, '사다리 챙기셨어요?')).toBeInViewport()
    await center(jiwoo).getByRole('tab', { name: '멘션' }).click()
    await item(jiwoo, '사다리 챙기셨어요?').click()
    await expect(messageRow(jiwoo, '사다리 챙기셨어요?')).toBeInViewport()
  })
}

test('older notices come in at the top of the list, without moving what is read', async ({ signIn, control }) => {
  const jiwoo = await signIn('한지우')
  await openCenter(jiwoo)
  const rows = center(jiwoo)
    .getByRole('button')
    .filter({ has: jiwoo.locator('time') })
  // A handle stays with this very element. The locator rows.first() would point to another notice
  // once older ones are inserted above.
  const first = await rows.first().elementHandle()
  // The record is emptied here, so the check below sees just the requests that the short scroll
  // causes, and there must be none.
  await control.forgetRequests()
  await rows.last().hover()
  await jiwoo.mouse.wheel(0, -200)
  await expect(rows.last()).not.toBeInViewport()
  expect(await control.requests({ method: 'GET', path: '/api/v1/messages/feed' })).toEqual([])

  const late = await control.holdAnswer('GET /api/v1/messages/feed')
  await first?.scrollIntoViewIfNeeded()
  // The position is measured while the answer is held: after scrolling has ended and the request
  // went out, but before new rows can shift anything.
  await late.caught()
  const before = await first?.boundingBox()
  await late.release()
  await expect.poll(() => rows.count()).toBeGreaterThan(50)
  // With a precision of -1 the difference must stay below 10 / 2 = 5 pixels, so a notice at 120
  // may end up at 124 but not at 126.
  await expect.poll(async () => (await first?.boundingBox())?.y).toBeCloseTo(before?.y ?? 0, -1)
})

test('a mention below a hundred other notices is found beside the newest, and a thread comes into the open list with its first answer', async ({
  signIn,
  control,
}) => {
  const [harin, jiwoo] = [await control.actAs('harin.park'), await control.actAs('jiwoo.han')]
  await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: '@jiwoo.han 사다리 챙기셨어요?' })
  // Each message is awaited before the next, which keeps the order and puts exactly 100 others
  // between the two mentions.
  for (let n = 1; n <= 100; n++) await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: `${n}번 화면 확인` })
  await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: '@jiwoo.han 장갑도요' })
  const { body: asked } = await jiwoo.ask('POST', '/messages', { channel: 'seongsu-open', body: '열쇠는 누가 가졌나요?' })
  const page = await signIn('한지우')
  await openCenter(page)
  await center(page).getByRole('tab', { name: '멘션' }).click()
  await expect(item(page, '사다리 챙기셨어요?')).toBeVisible()

  await center(page)
    .getByRole('tab', { name: /^스레드/ })
    .click()
  // Waiting for a thread that is already listed makes sure that the list has loaded, so the next
  // one must enter while it is open.
  await expect(item(page, '답글').first()).toBeVisible()
  // The question had no answer until now; this first reply is what turns it into a thread.
  await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: '저요', reply_to_id: asked.notification_id })
  await expect(item(page, '열쇠는 누가')).toBeVisible()
})

test('the newest notice stays in view in a window that gets lower and narrower', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openCenter(page)
  const newest = center(page)
    .getByRole('button')
    .filter({ has: page.locator('time') })
    .last()
  await expect(newest).toBeInViewport({ ratio: 1 })
  await page.setViewportSize({ width: 800, height: 500 })
  await expect(newest).toBeInViewport({ ratio: 1 })
})

test('notices that could not be loaded stay unread', async ({ signIn, control }) => {
  const jiwoo = await signIn('한지우')
  await control.refuse('GET /api/v1/messages/feed', 503, { error: '점검 중입니다' })
  await openCenter(jiwoo)
  await expect(center(jiwoo).getByRole('alert')).toContainText('알림을 불러오지 못했습니다 — 점검 중입니다')
  // An absence cannot be awaited. The pause leaves time for a request that would mark the notices
  // as read, before the record is checked for it.
  await jiwoo.waitForTimeout(1500)
  expect(await control.requests({ path: '/api/v1/messages/feed/read' })).toEqual([])

  await control.clearTrouble()
  await center(jiwoo).getByRole('button', { name: '다시 시도' }).click()
  await expect(center(jiwoo).locator('time').first()).toBeAttached()
})

test('on the desktop a thread opens beside the notices, in a window of its conversation', async ({ signInOnDesktop, control }) => {
  const [main, jiwoo, harin] = [await signInOnDesktop('한지우'), await control.actAs('jiwoo.han'), await control.actAs('harin.park')]
  const { body: asked } = await jiwoo.ask('POST', '/messages', { channel: 'seongsu-open', body: '사다리는 누가 챙기죠?' })
  await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: '제가 가져갈게요', reply_to_id: asked.notification_id })

  // Waiting for the new window starts together with the click; started afterwards, it could miss
  // the event.
  const [notices] = await Promise.all([main.context().waitForEvent('page'), openCenter(main)])
  await center(notices)
    .getByRole('tab', { name: /^스레드/ })
    .click()
  const [talk] = await Promise.all([main.context().waitForEvent('page'), item(notices, '사다리는 누가').click()])
  await expect(talk.getByRole('complementary', { name: /스레드/ }).getByText('제가 가져갈게요')).toBeVisible()
  await expect(item(notices, '사다리는 누가')).toBeVisible()
})
