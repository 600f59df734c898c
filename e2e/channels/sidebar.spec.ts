/*
 * Tests the sidebar: arranging channels, moving between them by keyboard, pinned tags, and the
 * room left at small sizes. Where an arrangement is saved, two pages of the same person are open,
 * and both must end up with the same result. Delays are made on purpose, by holding requests,
 * going offline or slowing the processor, because these tests are about what happens in between.
 * said waits for the spoken status of a drag and zone reads the order below a heading; together
 * they mark when to go on and what came of it.
 */
import type { Page } from '@playwright/test'
import { button, messageField, sidebar, sidebarRow } from '../support/locators'
import { expect, test } from '../support/people'

/**
 * Being attached is enough, since a status meant for screen readers need not be visible.
 */
const said = (page: Page, text: string) => expect(page.getByRole('status').filter({ hasText: text })).toBeAttached()
/** The names below a heading, in order. */
const zone = (page: Page, name: string) =>
  sidebar(page)
    .locator('section')
    .filter({ has: page.getByRole('heading', { name, exact: true }) })
    .locator('[title]')

test('channels are arranged with pointer and keyboard, and another browser follows', async ({ signIn }) => {
  const [desk, laptop] = await Promise.all([signIn('한지우'), signIn('한지우')])
  await sidebarRow(desk, '디자인 이야기').hover()
  await desk.mouse.down()
  // The drag must have been announced as begun before the pointer moves on.
  await said(desk, '디자인 이야기')
  // force skips the check that the target can receive the pointer, which something dragged along
  // with it may prevent.
  await sidebarRow(desk, '한강 선착장 화면').hover({ force: true })
  await said(desk, '한강 선착장 화면 위치입니다.')
  await desk.mouse.up()
  for (const page of [desk, laptop]) {
    // With a list, toContainText asks for these texts in this order but allows other rows in
    // between. 디자인 이야기 was dropped on 한강 선착장 화면 and so has to stand before it.
    await expect(zone(page, '고객 프로젝트')).toContainText(['부산 전시관 안내', '디자인 이야기', '한강 선착장 화면'])
  }

  await sidebarRow(desk, '점심 번개').press('Space')
  // Only then does an arrow key know where it leads.
  await said(desk, '점심 번개 위치입니다.')
  await desk.keyboard.press('ArrowUp')
  await said(desk, '코드 리뷰 위치입니다.')
  await desk.keyboard.press('Space')
  for (const page of [desk, laptop]) await expect(zone(page, '개발')).toContainText(['배포 알림', '점심 번개', '코드 리뷰'])
  await expect(sidebarRow(desk, '점심 번개')).toBeFocused()
})

test('a slow click opens a channel instead of dragging it, on a slow machine too', async ({ signIn }) => {
  const page = await signIn('한지우')
  // Throttling goes through the DevTools protocol, which ties this test to Chromium. A rate of 6
  // makes the processor six times slower.
  const processor = await page.context().newCDPSession(page)
  await processor.send('Emulation.setCPUThrottlingRate', { rate: 6 })
  // A press becomes a drag about here, and is let go while that is still under way.
  for (const [channel, delay] of [
    ['디자인 이야기', 500],
    ['영업 주간', 230],
    ['총무·복지', 240],
    ['인쇄 협력', 250],
    ['채용', 260],
  ] as const) {
    // delay is the time in milliseconds between pressing and letting go.
    await sidebarRow(page, channel).click({ delay })
    await expect(messageField(page, channel)).toBeVisible()
  }
})

test('Alt and the arrow keys lead from one channel with news to the next', async ({ signIn }) => {
  const page = await signIn('한지우')
  // The window opens with this one, which has news until its messages were seen.
  await expect(sidebarRow(page, /^성수 플래그십 오픈 \d/)).toBeVisible()
  await sidebarRow(page, '공지사항').click()
  // The message field bears the name of its channel, so finding it proves which channel is open.
  const composer = (channel: string) => messageField(page, channel)
  // Counts come after the rows, and that of an open channel may go again.
  await expect(sidebarRow(page, /^제품 기획 미읽음/)).toBeVisible()
  await composer('공지사항').press('Alt+ArrowDown')
  await expect(composer('제품 기획')).toBeVisible()
  // With a draft in the field, the same keys are expected to leave this channel open.
  await composer('제품 기획').fill('아직 쓰는 중')
  await composer('제품 기획').press('Alt+ArrowDown')
  await expect(composer('제품 기획')).toBeVisible()
})

test('a tag pinned before the others were read joins them, on every device', async ({ signIn, control }) => {
  // The pattern fixes only the beginning of the heading, so something may follow the tag.
  const tagged = (page: Page, tag: string) =>
    sidebar(page)
      .locator('section')
      .filter({ has: page.getByRole('heading', { name: new RegExp(`^${tag}`) }) })
  const pin = async (page: Page, tag: string) => {
    await page.getByRole('tab', { name: '태그별 보기' }).click()
    await tagged(page, tag).getByRole('heading').hover()
    await tagged(page, tag).getByRole('button', { name: '섹션별 보기에 스마트 섹션으로 고정' }).click()
    // Returning to the view by section matters, as the pinned tags are looked for there at the
    // end.
    await page.getByRole('tab', { name: '섹션별 보기' }).click()
  }
  const desk = await signIn('한지우')
  await pin(desk, '성수')
  // The second page signs in while its preferences are held back, so it pins 부산 without having
  // heard of 성수. Saving only what it knows would lose the first tag.
  const late = await control.hold('GET /api/v1/prefs')
  const laptop = await signIn('한지우')
  await pin(laptop, '부산')
  await late.release()
  for (const page of [desk, laptop]) {
    for (const tag of ['성수', '부산']) await expect(tagged(page, tag)).toBeVisible()
  }
})

test('the search has room for a word at every width of the sidebar', async ({ signIn }) => {
  const page = await signIn('한지우')
  const field = page.getByRole('textbox', { name: '채널 검색' })
  await field.fill('플래그십')
  await expect(page.getByRole('tab', { name: '태그별 보기' })).toBeVisible()
  const room = () => field.evaluate(({ clientWidth }) => clientWidth)
  const edge = sidebar(page).getByRole('separator')
  // The width is read back from the separator after each key press, so the loop follows the real
  // steps, whatever their size. It ends at 200 or less.
  for (let width = 252; width > 200; width = Number(await edge.getAttribute('aria-valuenow'))) {
    expect(await room(), `${width} px`).toBeGreaterThan(60)
    await edge.press('ArrowLeft')
  }
  // The width that ended the loop was not measured inside it, so the narrowest one is checked
  // here.
  expect(await room()).toBeGreaterThan(60)
})

test('open tools leave a low window some channels, and the entries above them a scroll away', async ({ signIn }) => {
  const page = await signIn('한지우')
  const tools = button(sidebar(page), '플러그인')
  /** Channels that stand wholly between the search and the tools. */
  const channelsInSight = async () => {
    const top = (await page.getByRole('textbox', { name: '채널 검색' }).boundingBox())?.y ?? 0
    const bottom = (await tools.boundingBox())?.y ?? 0
    const rows = await sidebar(page).locator('section button[data-drag-item]').all()
    const boxes = await Promise.all(rows.map((row) => row.boundingBox()))
    // A row without a box is not rendered and does not count. A row at the very height of the
    // search or cut off by the tools is left out too: with top 100 and bottom 400, one at 380 that
    // is 32 high ends at 412 and is not in sight.
    return boxes.filter((box) => box && box.y > top && box.y + box.height <= bottom).length
  }
  await tools.click()
  for (const height of [620, 480]) {
    await page.setViewportSize({ width: 1200, height })
    await expect.poll(channelsInSight, `${height} px`).toBeGreaterThanOrEqual(3)
  }
  // The tools stay open across the reload, and the channels must still have their room.
  await page.reload()
  await expect.poll(channelsInSight).toBeGreaterThanOrEqual(3)

  // The list is scrolled down before the search begins, so its single hit has to be brought into
  // sight from there.
  await sidebarRow(page, '영업 주간').scrollIntoViewIfNeeded()
  const search = page.getByRole('textbox', { name: '채널 검색' })
  await search.fill('성수')
  await expect.poll(channelsInSight, 'hits of a search that was begun further down').toBe(1)
  await search.fill('')
  await expect.poll(channelsInSight).toBeGreaterThanOrEqual(3)

  const firstEntry = sidebarRow(page, '오늘의 업무')
  await expect(firstEntry).not.toBeInViewport()
  // The second press closes the tools, which must bring the first entries back without any
  // scrolling by the test.
  await tools.click()
  await expect(firstEntry).toBeInViewport()
})

test('a channel moved just after waking leaves what another device has arranged meanwhile', async ({ signIn, control }) => {
  const [desk, laptop] = await Promise.all([signIn('한지우'), signIn('한지우')])
  const moveTo = async (page: Page, channel: string, section: string) => {
    await sidebarRow(page, channel).click({ button: 'right' })
    await page.getByRole('menuitem', { name: section }).click()
  }
  // The list has to be loaded before the connection is cut, or there would be nothing to move
  // later.
  await expect(zone(desk, '고객 프로젝트').first()).toBeVisible()
  await desk.context().setOffline(true)
  await moveTo(laptop, '디자인 이야기', '개발')
  await expect(zone(laptop, '개발').filter({ hasText: '디자인 이야기' })).toBeVisible()
  // The connection is back, and the list that it brings still on its way.
  const late = await control.holdAnswer('GET /api/v1/channels', { times: 1 })
  await desk.context().setOffline(false)
  // This move starts from a list that does not yet know the laptop's change. It must neither undo
  // that change when saved nor be undone itself when the held answer arrives.
  await moveTo(desk, '점심 번개', '고객 프로젝트')
  await late.release()
  for (const page of [desk, laptop]) {
    await expect(zone(page, '개발').filter({ hasText: '디자인 이야기' })).toBeVisible()
    await expect(zone(page, '고객 프로젝트').filter({ hasText: '점심 번개' })).toBeVisible()
  }
})
