import type { Page } from '@playwright/test'
import { messageField, messageRow, messageRows, numberOf, openChannel } from '../support/locators'
import { expect, phone, test } from '../support/people'

async function open(page: Page, channel: string) {
  await openChannel(page, channel)
  await messageField(page, channel).waitFor()
  // The read counts come after the messages, and may take a line.
  await page
    .getByRole('button', { name: /명 안 읽음/ })
    .first()
    .waitFor()
}

/** Picks a row in the upper part of the view, and answers what tells where its lower edge stands. */
async function watchRowInView(page: Page) {
  const id = await messageRows(page).evaluateAll((all) => all.find((one) => one.getBoundingClientRect().top > 200)?.dataset.msgId)
  return () => page.locator(`[data-msg-id="${id}"]`).evaluate((one) => Math.round(one.getBoundingClientRect().bottom))
}

/** As on phones whose browser does not hold on to what is in view. */
async function withoutScrollAnchoring(page: Page) {
  await page.addInitScript(() => {
    const supports = CSS.supports.bind(CSS)
    CSS.supports = (property: string, value: string = '') => property !== 'overflow-anchor' && supports(property, value)
  })
  await page.reload()
  await page.addStyleTag({ content: '* { overflow-anchor: none }' })
}

for (const [browser, prepare] of [
  ['holds on to rows itself', async () => {}],
  ['leaves that to the list', withoutScrollAnchoring],
] as const) {
  test(`what is read moves by the wheel alone while rows and pages come in, where the browser ${browser}`, async ({ signIn }) => {
    // So narrow that texts wrap, and rows are higher than the list guesses.
    const page = await signIn('한지우', { viewport: phone.viewport })
    await prepare(page)
    await open(page, '점심 번개')
    await messageRows(page).last().hover()
    const newest = await numberOf(messageRows(page).last())
    const turnPx = 300

    while ((await numberOf(messageRows(page).last())) > newest - 200) {
      const bottom = await watchRowInView(page)
      const before = await bottom()
      await page.mouse.wheel(0, -turnPx)
      await expect.poll(bottom, { intervals: [30] }).toBe(before + turnPx)
    }
  })
}

test('an older page does not move what is read after a leap into rows that were not rendered', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await open(page, '점심 번개')
  const list = page.locator('.overflow-y-auto', { has: messageRows(page) })
  const height = () => list.evaluate((box) => box.scrollHeight)
  await messageRows(page).last().hover()
  await expect(async () => {
    await page.mouse.wheel(0, -100)
    expect(await height()).toBeGreaterThan(4500)
  }).toPass({ intervals: [300] })

  const late = await control.holdAnswer('GET /api/v1/channels/lunch/messages')
  await list.evaluate((box) => box.scrollTo(0, 1200))
  await late.caught()
  const bottom = await watchRowInView(page)
  const before = { bottom: await bottom(), height: await height() }
  await late.release()
  await expect.poll(height).toBeGreaterThan(before.height + 1500)
  expect(await bottom()).toBe(before.bottom)
})

test('the list goes along with a message that comes while the one before still glides in', async ({ signIn, control }) => {
  const [jiwoo, harin] = [await signIn('한지우'), await control.actAs('harin.park')]
  await open(jiwoo, '성수 플래그십 오픈')
  // In slow motion, for the second one to come in time on any machine.
  const devtools = await jiwoo.context().newCDPSession(jiwoo)
  await devtools.send('Animation.setPlaybackRate', { playbackRate: 0.02 })
  const say = (body: string) => harin.ask('POST', '/messages', { channel: 'seongsu-open', body })

  await say('준비물\n사다리\n장갑\n줄자\n전동 드릴\n연장선\n양면 테이프\n수평계')
  await messageRow(jiwoo, '준비물').waitFor()
  await jiwoo.evaluate(() => new Promise((painted) => requestAnimationFrame(() => requestAnimationFrame(painted))))
  await say('그리고\n간식도\n챙겨\n주세요\n넉넉하게\n부탁해요')
  await messageRow(jiwoo, '간식도').waitFor()
  await devtools.send('Animation.setPlaybackRate', { playbackRate: 1 })
  await expect(messageRow(jiwoo, '간식도')).toBeInViewport({ ratio: 1 })
  await expect(jiwoo.getByRole('button', { name: '최신으로' })).toHaveCount(0)
})

test('a flood of messages ends at the newest, and does not take an edit away that it pushes out of sight', async ({ signIn, control }) => {
  const [jiwoo, harin] = [await signIn('한지우'), await control.actAs('harin.park')]
  await open(jiwoo, '성수 플래그십 오픈')
  await messageField(jiwoo).fill('조명은 세 시')
  await jiwoo.getByRole('button', { name: '메시지 전송' }).click()
  await messageRow(jiwoo, '조명은 세 시').hover()
  await messageRow(jiwoo, '조명은 세 시').getByRole('button', { name: '메시지 수정', exact: true }).click()
  await jiwoo.keyboard.type('까지')

  for (let n = 1; n <= 200; n++) await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: `입고 ${n}번 확인` })
  await expect(messageRow(jiwoo, '입고 200번')).toBeInViewport()
  expect(await messageRows(jiwoo).count()).toBeLessThan(100)

  await jiwoo.keyboard.type(' 끝냅니다')
  await jiwoo.keyboard.press('Enter')
  await expect(messageRow(jiwoo, '조명은 세 시까지 끝냅니다').getByRole('button', { name: '수정 이력 보기' })).toBeVisible()
})

test('a selection made with Shift holds every message between its ends', async ({ signIn }) => {
  const page = await signIn('한지우')
  await open(page, '점심 번개')
  const position = { x: 400, y: 20 }
  await messageRows(page).last().click({ position })
  await expect(async () => {
    await page.mouse.wheel(0, -1000)
    expect(await numberOf(messageRows(page).nth(-2))).toBeLessThan((await numberOf(messageRows(page).last())) - 60)
  }).toPass({ intervals: [200], timeout: 30_000 })
  const beforeGap = await numberOf(messageRows(page).nth(-2))
  await page.keyboard.down('Shift')
  await page.mouse.click(700, 400)
  await expect.poll(() => numberOf(messageRows(page).nth(-2))).toBeGreaterThan(beforeGap + 30)
})

test('a pinned message of many screens is shown, folded, wherever it lies', async ({ signIn, control }) => {
  const harin = await control.actAs('harin.park')
  const say = async (body: string) => (await harin.ask('POST', '/messages', { channel: 'lunch', body })).body.notification_id
  await harin.ask('POST', `/messages/${await say(`식당 목록${'\n국밥'.repeat(400)}`)}/pin`, {})
  for (let n = 0; n < 25; n++) await say(`${n}번\n좋아요\n갑시다\n지금\n바로`)
  const jiwoo = await signIn('한지우')
  await open(jiwoo, '점심 번개')
  const pins = jiwoo.getByRole('region', { name: '고정된 메시지' })
  await pins.getByRole('button', { name: /^고정된 메시지/ }).click()
  await pins.getByRole('article').first().hover()
  await pins.getByRole('button', { name: '원본으로 이동' }).first().click()
  await expect(messageRow(jiwoo, '식당 목록').getByRole('button', { name: '더보기' })).toBeInViewport()
})
