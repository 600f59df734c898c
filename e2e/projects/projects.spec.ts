/*
 * Walks through the projects channel as a chief executive, a planner and others, on wide, narrow
 * and phone screens and under the desktop host. Each test signs in, opens the channel and works
 * through the locators at the top, while control prepares or disturbs the server: it refuses or
 * holds requests, grows the data, or asks the API for the figures the page should show. A refusal
 * or hold has to be set before the press that sends the request.
 */
import type { Locator, Page } from '@playwright/test'
import { growProjects } from '../../sandbox/server/routes/projects/projects/switches'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageField, messageRow, openChannel, sendMessage, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'

const seaMuseum = '강릉 바다박물관 상설전'

const tab = (page: Page, name: string | RegExp) => page.getByRole('tab', { name })
const list = (page: Page) => page.getByRole('group', { name: '프로젝트 목록' })
const row = (page: Page, name: string) => list(page).getByRole('button', { name })
const info = (page: Page) => page.getByRole('complementary', { name: '프로젝트 정보' })
const metricCard = (page: Page, label: RegExp) => page.getByRole('region', { name: '경영 지표' }).getByRole('button', { name: label })

/**
 * Reads the amount at the very end of a text: "₩-4,295,000" gives -4295000. A text that does not
 * end in such an amount gives NaN, which spoils the sum it is added to and fails the comparison
 * instead of passing as zero.
 */
const wonIn = (text: string) => Number(/₩(-?[\d,]+)$/.exec(text)?.[1]?.replaceAll(',', ''))

/**
 * Asks the browser which element lies at one point of the window, halfway across and 90 pixels
 * below its top edge. With left 200, width 400 and top 50 that is (400, 140). The answer is true
 * for the window or something inside it, and false when another window covers the point or the
 * point is off the screen.
 */
const isOnTop = (window: Locator) =>
  window.evaluate((element) => {
    const { left, top, width } = element.getBoundingClientRect()
    return element.contains(document.elementFromPoint(left + width / 2, top + 90))
  })

test('the chief executive looks behind a metric of one year, has it analysed, and goes on into a project', async ({ signIn, control }) => {
  test.slow()
  const page = await signIn('배성호')
  const chief = await control.actAs('seongho.bae')
  const year = (await chief.ask('GET', '/projects/years')).body.years[2]
  // The expected figures come from the server itself, for the same year that is chosen in the menu
  // below, so the test holds no amounts of its own.
  const stats = (await chief.ask('GET', `/projects/stats?year=${year}`)).body

  await openChannel(page, /진행 프로젝트/)
  await expect(metricCard(page, /^매출총이익률/)).toBeVisible()
  await expectAccessible(page)
  await button(page, '연도 전체 연도').click()
  await page.getByRole('menuitemcheckbox', { name: String(year) }).click()
  // The fixed locale gives commas between thousands whatever the machine's settings: 1234567
  // becomes ₩1,234,567.
  const salesText = `₩${stats.totalSales.toLocaleString('en-US')}`
  await expect(page.getByText(salesText)).toBeVisible()

  await metricCard(page, /^매출총이익률/).click()
  const drawer = dialog(page, /매출총이익률/)
  await button(drawer, '현재 이익').click()
  await button(drawer, '현재 매출').click()
  const [profit, sales] = [dialog(page, '현재 이익'), dialog(page, '현재 매출')]
  await expect(sales.getByRole('strong')).toHaveText(salesText)
  const rows = await sales.getByRole('listitem').allTextContents()
  // The rows behind the figure must add up to the total, so a missing or doubled project shows
  // here.
  expect(rows.reduce((sum, text) => sum + wonIn(text), 0)).toBe(stats.totalSales)

  await button(drawer, 'AI 분석').click()
  await button(drawer, '재분석').click()
  // Two analyses have been made by now. The newer one is on screen, which leaves one earlier.
  await button(drawer, '이전 분석 1건 보기').click()
  await expect(drawer).toContainText(/배성호 · .* · sandbox-stand-in/)
  await expectAccessible(page)

  // The window pressed last is on top, also when the clock passes a round number in between.
  const round = Math.ceil(Date.now() / 100_000) * 100_000
  // A clock at 1,234,567 rounds up to 1,300,000, so the two presses fall at 1,299,999 and
  // 1,300,001. An order taken from the last five digits would see 99,999 and then 1, and would
  // leave the earlier window on top.
  await page.clock.setFixedTime(round - 1)
  await sales.getByRole('strong').click()
  await page.clock.setFixedTime(round + 1)
  // Playwright clicks only where the element itself receives the press, so this spot near the left
  // edge has to be one that the other window leaves free.
  await profit.click({ position: { x: 10, y: 60 } })
  await expect.poll(() => isOnTop(sales)).toBe(false)

  // The windows outlive the drawer and stay above the next one.
  await page.keyboard.press('Escape')
  await expect(drawer).toBeHidden()
  await metricCard(page, /^원가율/).click()
  await button(dialog(page, /원가율/), '현재 매출').click()
  // A covered button can not be clicked, so these closes would time out if the second drawer lay
  // over the windows.
  await button(profit, '닫기').click()
  await button(sales, '닫기').click()
  await button(dialog(page, /원가율/), '닫기').click()

  const { name, project_code } = stats.topProjects[0]
  await page.getByRole('button', { name: project_code }).click()
  await expect(messageField(page, name)).toBeVisible()
  await expect(tab(page, '프로젝트 관리')).toHaveAttribute('aria-selected', 'true')
})

test('an analysis pressed before the figures of the chosen year are there is one of the year that is shown', async ({
  signIn,
  control,
}) => {
  const page = await signIn('배성호')
  await openChannel(page, /진행 프로젝트/)
  await expect(metricCard(page, /^매출총이익률/)).toBeVisible()
  // Set only after the first figures are on screen, so that the hold catches the request for the
  // chosen year and not the first load.
  const figures = await control.hold('GET /api/v1/projects/metrics', { times: 1 })
  await button(page, '연도 전체 연도').click()
  await page.getByRole('menuitemcheckbox').last().click()
  await figures.caught()
  await metricCard(page, /^매출총이익률/).click()
  const drawer = dialog(page, /매출총이익률/)
  await button(drawer, 'AI 분석').click()
  await expect(button(drawer, '재분석')).toBeVisible()
  await figures.release()
  // The finished analysis belonged to the figures for all years. Once those of the chosen year
  // arrive it no longer fits, and the button offers a first analysis again.
  await expect(button(drawer, 'AI 분석')).toBeVisible()
  const [analysis] = await control.requests({ method: 'POST', path: '/api/v1/projects/metrics/*/analyze' })
  // A year was already ticked in the menu when the button was pressed, yet the request must carry
  // null, the choice whose figures were still on screen.
  expect(analysis?.body).toMatchObject({ year: null })
})

test('a planner stars a project, talks and keeps notes in it, and syncs with the ERP', async ({ signIn, control }) => {
  test.slow()
  const page = await signIn('한지우')
  await openChannel(page, /진행 프로젝트/)
  await expect(tab(page, '팀장')).toHaveAttribute('aria-selected', 'true')
  await expect(tab(page, '경영진')).toBeHidden()
  await tab(page, '프로젝트 관리').click()
  await page.getByRole('button', { name: /^안읽음/ }).click()
  // The match is exact because "61개 프로젝트" also contains "1개 프로젝트" and would pass for a single
  // project.
  await expect(page.getByText('1개 프로젝트', { exact: true })).toBeVisible()
  await expect(row(page, seaMuseum).getByRole('img', { name: /미읽음 4건|나를 멘션/ })).toBeVisible()
  await page.getByRole('button', { name: /^안읽음/ }).click()
  await expect(page.getByText('1개 프로젝트', { exact: true })).toBeHidden()

  await button(page, 'ERP 새로고침').click()
  await expect(toast(page, '동기화 완료 — 2건 반영 (전체 61건)')).toBeVisible()
  await tab(page, /^전체/).click()
  await page.getByPlaceholder('코드·프로젝트명').fill('b2421')
  await expect(page.getByText('1개 프로젝트', { exact: true })).toBeVisible()

  const star = list(page).getByRole('button', { name: /^내 프로젝트에/ })
  // The state is read and not assumed. If the project was starred, the refused press must leave it
  // "true" and the next one make it "false", with the toast for removal; otherwise it goes the
  // other way round.
  const wasMine = (await star.getAttribute('aria-pressed')) === 'true'
  await control.refuse('PUT /api/v1/projects/*/membership', 503, undefined, { times: 1 })
  await star.click()
  await expect(toast(page, '변경에 실패했습니다: ')).toBeVisible()
  await expect(star).toHaveAttribute('aria-pressed', String(wasMine))
  await star.click()
  await expect(toast(page, wasMine ? '내 프로젝트에서 제외했습니다' : '내 프로젝트에 추가했습니다')).toBeVisible()
  await expect(star).toHaveAttribute('aria-pressed', String(!wasMine))
  await expect(toast(page, '변경에 실패했습니다: ')).toBeHidden()

  await row(page, '온담호텔 부산').click()
  await sendMessage(page, '착수 회의는 다음 주입니다')
  await expect(messageRow(page, '착수 회의는 다음 주입니다')).toBeVisible()
  await button(page, '정보 펼치기').click()
  await expect(info(page)).toContainText('등록된 원장 내역이 없습니다')
  await info(page).getByRole('textbox', { name: '메모' }).fill('도면 요청')
  // Filling the field has focused it, so the shortcut goes to the note.
  await page.keyboard.press('Control+Enter')
  const note = info(page).getByRole('listitem')
  await note.hover()
  await button(note, '수정').click()
  await note.getByRole('textbox').fill('도면 받음')
  await button(note, '저장').click()
  await expect(note).toContainText(/\(수정됨\).*도면 받음/)
  await expectAccessible(page)

  // Where something takes the room from beside the conversation, what is being written stays in sight.
  await info(page).getByRole('textbox', { name: '메모' }).fill('다음 회의')
  await page.setViewportSize({ width: 900, height: 800 })
  await expect(tab(page, '프로젝트 정보')).toHaveAttribute('aria-selected', 'true')
  await expect(info(page).getByRole('textbox', { name: '메모' })).toHaveValue('다음 회의')
  await info(page).getByRole('textbox', { name: '메모' }).fill('')

  // In less room the project covers the list, and Escape leads back to it, though not from a field.
  await page.setViewportSize({ width: 1100, height: 800 })
  await expect(list(page)).toBeHidden()
  // Pressed inside the field, Escape must leave the project open, as the note is still needed
  // below. The later Escape comes after the note is deleted, with the focus out of the field, and
  // leads back to the list.
  await info(page).getByRole('textbox', { name: '메모' }).press('Escape')
  await note.hover()
  await button(note, '삭제').click()
  await button(note.getByRole('alert'), '삭제').click()
  await expect(info(page)).toContainText('아직 메모가 없습니다')
  await page.keyboard.press('Escape')
  await expect(row(page, '온담호텔 부산')).toBeVisible()
})

test('the open project follows a sync with the ERP, and keeps its figures when they can not be read', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openChannel(page, /진행 프로젝트/)
  await tab(page, '프로젝트 관리').click()
  await tab(page, /^전체/).click()
  await page.getByPlaceholder('코드·프로젝트명').fill('b2409')
  await list(page).getByRole('button', { name: /B2409/ }).first().click()
  await button(page, '정보 펼치기').click()
  const finances = info(page).getByRole('region', { name: '재무 요약' })
  await expect(finances).toContainText('₩-4,295,000')
  await expect(info(page).getByRole('region', { name: '원장' })).toBeVisible()

  await button(page, 'ERP 새로고침').click()
  // The sync adds 18,600,000 to -4,295,000. The project was not opened again in between, so the
  // panel has to fetch the new figure by itself.
  await expect(finances).toContainText('₩14,305,000')
  await control.refuse('GET /api/v1/projects/B2409', 503)
  await button(page, 'ERP 새로고침').click()
  const readings = () => control.requests({ method: 'GET', path: '/api/v1/projects/B2409' })
  // The three readings are the opening, the one after the first sync and the refused one. Without
  // this wait the checks below could pass before the refusal has happened at all.
  await expect.poll(async () => (await readings()).length).toBe(3)
  await expect(finances).toContainText('₩14,305,000')
  await expect(info(page).getByRole('region', { name: '원장' })).toBeVisible()
})

test('of more than a thousand projects none is missing among the unread, and the list goes on page by page', async ({
  signIn,
  control,
}) => {
  // The data grows before anyone signs in, so the page loads the long list from the start.
  await control.turn(growProjects, { count: 1200 })
  const page = await signIn('한지우')
  await openChannel(page, /진행 프로젝트/)
  await tab(page, '프로젝트 관리').click()
  await tab(page, /^전체/).click()
  // Until then the list still shows one's own.
  await expect(page.getByText('1200개 프로젝트', { exact: true })).toBeVisible()
  const goToEnd = () => list(page).evaluate((element) => element.scrollTo(0, element.scrollHeight))
  // The list can get longer while it is being scrolled, so each try goes to the end anew. The
  // short timeout lets a failed try give way to the next scroll quickly.
  await expect(async () => {
    await goToEnd()
    await expect(button(page, '더 보기')).toBeInViewport({ timeout: 500 })
  }).toPass()
  await button(page, '더 보기').click()
  await expect(row(page, 'C0699')).toBeVisible()
  // Refused once only, so that the retry goes through and still applies the unread filter that was
  // chosen.
  await control.refuse('GET /api/v1/projects', 503, { error: '점검 중입니다' }, { times: 1 })
  await page.getByRole('button', { name: /^안읽음/ }).click()
  await button(page, '다시 시도').click()
  await expect(page.getByText('1개 프로젝트', { exact: true })).toBeVisible()
  await expect(row(page, seaMuseum)).toBeVisible()
})

test('on a phone an input opens as a sheet, and a project as two tabs', async ({ signIn }) => {
  const page = await signIn('강현우', phone)
  await openChannel(page, /진행 프로젝트/)
  await metricCard(page, /^취소율/).click()
  await button(dialog(page, /취소율/), '취소 프로젝트').click()
  await expect(dialog(page, '취소 프로젝트').getByRole('strong')).toHaveText('4건')
  await button(dialog(page, '취소 프로젝트'), '닫기').click()
  await button(dialog(page, /취소율/), '닫기').click()

  await tab(page, '프로젝트 관리').click()
  await tab(page, /^전체/).click()
  await row(page, seaMuseum).click()
  await expect(messageField(page, seaMuseum)).toBeVisible()
  await expect(button(page, '뒤로')).toBeHidden()
  await tab(page, '프로젝트 정보').click()
  await expect(info(page).getByRole('region', { name: '재무 요약' })).toContainText('₩384,000,000')
  await button(page, '프로젝트 목록').click()
  await expect(row(page, seaMuseum)).toBeVisible()
})

test('under the desktop host a project opens in its own window where the list leaves it no room', async ({ signInOnDesktop }) => {
  const main = await signInOnDesktop('한지우')
  await main.setViewportSize({ width: 1050, height: 800 })
  await openChannel(main, /진행 프로젝트/)
  await tab(main, '프로젝트 관리').click()
  // The wait for the new window starts together with the click. Begun after it, the wait could
  // miss a window that opened at once.
  const [own] = await Promise.all([main.context().waitForEvent('page'), row(main, seaMuseum).click()])
  await expect(messageField(own, seaMuseum)).toBeVisible()
  await expect(info(own).getByRole('region', { name: '원장' })).toContainText('₩')
  await expect(row(main, seaMuseum)).toBeVisible()
})
