/*
 * Tests the gantt window against the sandbox server: portal feeds, moving and editing bars,
 * linking, analysis, and the phone layout. Bars are located by title, their dates are read from
 * the accessible name as day numbers, and mouse or touch moves are computed from pixels per day,
 * so expectations read as the old day plus an offset. Several tests hold or refuse a request, or
 * let a colleague change the same item, to fix the order in which answers arrive. Drags count in
 * days only after showDays has set the zoom.
 */
import type { Locator, Page } from '@playwright/test'
import { feedPath, feedTokens } from '../../sandbox/server/routes/projects/report-portal/feeds'
import { portalAddress, setPortalFeed, setPortalState } from '../../sandbox/server/routes/projects/report-portal/switches'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageRow, openChannel, openTool, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'
import { bar, chart, openGantt } from './gantt-page'

/**
 * Pixels per day at the day zoom. The drags rely on it: two days are 52 pixels.
 */
const dayWidth = 26
const item = '입구 화면 설치'
const tall = { width: 390, height: 844 }

/**
 * Turns a count of days since 1970-01-01 into a date in UTC: 20000 gives 2024-10-04. It is the
 * inverse of what daysOf computes.
 */
const dayText = (day: number) => new Date(day * 86_400_000).toISOString().slice(0, 10)

/** The first and last day of a bar, as its tooltip tells them. */
async function daysOf(target: Locator): Promise<number[]> {
  const dates = (await target.getAttribute('aria-label'))?.match(/\d{4}-\d\d-\d\d/g) ?? []
  // A date without a time is parsed as UTC midnight, so the division gives whole days and adding
  // offsets is exact.
  return dates.map((date) => Date.parse(date) / 86_400_000)
}

async function middleOf(target: Locator) {
  // Centring the element leaves room for a drag to either side. The position is measured after the
  // scroll, in the window coordinates that mouse and touch use, and is outdated once the chart
  // scrolls or the bar moves.
  await target.evaluate((element) => element.scrollIntoView({ inline: 'center', block: 'nearest' }))
  return target.evaluate((element) => {
    const { x, y, width, height } = element.getBoundingClientRect()
    return { x: x + width / 2, y: y + height / 2 }
  })
}

/** Narrows the timeline to the items of 최민준, at 26 pixels a day. */
async function showDays(page: Page) {
  await page.getByPlaceholder('항목 검색').fill('최민준')
  await button(page, '소스').click()
  // Only a source that is still switched on is matched, so the click can only turn it off. The
  // pattern is open at the end because the button's name may go on after the source.
  for (const source of ['업무', '프로젝트', '제안'])
    await page.getByRole('button', { name: new RegExp(`^${source}`), pressed: true }).click()
  // Waits until both filters have taken effect, so that bars no longer shift when positions are
  // measured.
  await expect(page.getByRole('status').filter({ hasText: /^2건$/ })).toBeVisible()
  await page.getByRole('combobox', { name: '시간축 단위' }).selectOption('day')
}

async function dragByMouse(page: Page, target: Locator, days: number) {
  const { x, y } = await middleOf(target)
  await page.mouse.move(x, y)
  await page.mouse.down()
  // Intermediate steps send several move events, as a real drag does, rather than one jump to the
  // end.
  await page.mouse.move(x + days * dayWidth, y, { steps: 3 })
  await page.mouse.up()
}

test('an administrator connects a portal, and its items are on the timeline', async ({ signIn, control }) => {
  const yerin = await signIn('신예린')
  await openTool(yerin, '리포트포털 연동')
  await button(yerin, '포털 추가').click()
  const form = dialog(yerin, '리포트포털 추가')
  // This switch is used for what it returns: the portal's address, which the test learns at run
  // time.
  const feed = (await control.turn(portalAddress, undefined)) + feedPath
  await form.getByLabel('이름').fill('부산 포털')
  // A wrong token reaches the portal and is answered with 403, which the connection test must pass
  // on before anything is added.
  await form.getByLabel('피드 URL').fill(`${feed}/guessed`)
  await button(form, '연결 테스트').click()
  await expect(form).toContainText('연결 실패: 포털이 요청을 거절했습니다 (HTTP 403)')
  await form.getByLabel('피드 URL').fill(`${feed}/${feedTokens.busan}/docs`)
  await button(form, '추가').click()

  const card = yerin.getByRole('region', { name: '부산 포털' })
  await button(card, '전체').click()
  // All three items of the feed are new, hence +3, none removed, and 3 in total.
  await expect(toast(yerin, '동기화 완료 — +3 / -0 (총 3)')).toBeVisible()
  await expectAccessible(yerin)

  const page = await openGantt(yerin)
  await page.getByPlaceholder('항목 검색').fill('유도 사인 제작')
  await bar(page, '유도 사인 제작').click()
  await expect(page.getByRole('region', { name: '항목 상세' })).toContainText('(포털 연동 — 읽기 전용)')

  await control.turn(setPortalState, { state: 'down' })
  await button(card, '동기화').click()
  await expect(card).toContainText('⚠ 포털에 연결할 수 없습니다.')
  await button(card, '비활성').click()
  await expect(button(card, '활성')).toBeVisible()
  // The gantt is another page and learns of the change on refresh. Its search still asks for the
  // one portal item, so the empty message means that this item has gone.
  await button(page, '새로고침').click()
  await expect(page.getByText('타임라인에 표시할 항목이 없습니다')).toBeVisible()
  await button(card, '삭제').click()
  await button(yerin.getByRole('alertdialog').or(dialog(yerin)), '삭제').click()
  await expect(card).toBeHidden()
})

test('a feed with mistyped years is drawn at every zoom, and again after a search that found nothing', async ({ signIn, control }) => {
  // Every entry is awkward in its own way: a year 26, an end on 30 February, a predecessor that
  // does not exist, an item that is its own parent, and a hundred items that end before they
  // start. From 0026 to 9999 is about 3.6 million days, which at 26 pixels a day would be a chart
  // some 95 million pixels wide.
  const tasks = [
    { id: 'first', title: '옛날', start: '0026-01-01', end: '0026-02-01' },
    { id: 'last', title: '먼 훗날', start: '9999-12-31', end: '2026-02-30', after: ['first', 'gone'] },
    { id: 'all', title: '내내', start: '0026-01-01', end: '9999-12-31', parent: 'all' },
    ...Array.from({ length: 100 }, (_, id) => ({ id, title: `공정 ${id}`, start: '2026-03-09', end: '2026-03-01', after: ['last'] })),
  ]
  await control.turn(setPortalFeed, { token: feedTokens.seongsu, tasks })
  const page = await openGantt(await signIn('한지우'))
  for (const zoom of ['year', 'quarter', 'month', 'week', 'day']) {
    await page.getByRole('combobox', { name: '시간축 단위' }).selectOption(zoom)
    // Hovering waits until the bar is visible, still and reachable, so it fails at a zoom where
    // the bar is not drawn.
    await bar(page, '먼 훗날').hover()
  }

  await chart(page).evaluate((element) => element.scrollTo(0, element.scrollHeight))
  // A bar that is merely scrolled out of sight would still count as visible here. Hidden therefore
  // means that rows far from the view are not drawn.
  await expect(bar(page, item)).toBeHidden()
  await page.getByPlaceholder('항목 검색').fill('어디에도 없는 것')
  await expect(chart(page)).toBeHidden()
  await button(page, '검색어 지우기').click()
  // The chart was taken away while scrolled to its end. When it returns it has to draw the rows
  // for its new position, or the item would be missing.
  await expect(bar(page, item)).toBeVisible()
})

test('bars are moved, saved and linked, days pinned, and the analysis reaches a colleague', async ({ signIn, control }) => {
  const [jiwoo, minjun] = await Promise.all([signIn('한지우'), signIn('최민준')])
  const page = await openGantt(jiwoo)
  await showDays(page)
  // Without dates in the label both fall back to 0, and the comparisons below then fail against an
  // empty list.
  const [start = 0, end = 0] = await daysOf(bar(page, item))
  await bar(page, item).click()
  const editor = page.getByRole('region', { name: '항목 상세' })
  // The progress is changed but not yet saved when the drag begins. The drag stores the dates by
  // itself, and saving the editor afterwards must add the 30% without bringing the old dates back.
  await editor.getByRole('slider', { name: '진행' }).fill('30')

  await dragByMouse(page, bar(page, item), 2)
  await expect(toast(page, '일정 변경: ')).toBeVisible()
  await button(editor, '저장').click()
  await expect(bar(page, item)).toHaveAccessibleName(/active 30%/)
  expect(await daysOf(bar(page, item))).toEqual([start + 2, end + 2])

  await editor.getByLabel('대상 항목').selectOption({ label: '[간트 항목] 현장 리허설' })
  await editor.getByLabel('연결 종류').selectOption('blocks')
  await button(editor, '연결').click()
  await expect(editor).toContainText('→ 현장 리허설')
  await expect(chart(page).locator('[marker-end="url(#ug-arrow-blocks)"]')).toHaveCount(1)

  const { x, y } = await middleOf(bar(page, item))
  // Straight below the middle of the bar, so on one of its days but clear of the bar itself; the
  // pin for that day must list the item.
  await page.mouse.click(x, y + 300)
  await expect(page.getByRole('region', { name: /^핀 / })).toContainText(item)
  await expectAccessible(page)
  await page.getByRole('button', { name: '모두 지우기' }).click()

  await button(page, '영향 분석').click()
  const impact = page.getByRole('region', { name: '영향 분석' })
  await impact.getByRole('button', { name: `선행 지연: ${item}` }).click()
  await expect(bar(page, item)).toHaveCSS('border-top-color', 'rgb(245, 158, 11)')
  await button(impact, 'AI 조율안 생성').click()
  await button(impact, '분석 시작').click()
  await button(impact, '기록 저장').click()
  await expect(toast(page, '조율안을 기록에 저장했습니다')).toBeVisible()
  await impact.getByRole('combobox').selectOption('general')
  await button(impact, '보내기').click()
  await openChannel(minjun, 'general')
  await expect(messageRow(minjun, '통합 간트 영향 분석 리포트')).toContainText('일정 조율안')

  await bar(page, item).click()
  // The plan saved from the analysis is also found in the record of the item it concerns.
  await expect(editor.getByText('AI 조율', { exact: true })).toBeVisible()

  // Refused without a limit on the number of times, so no retry can slip through. The bar has to
  // return to the last saved dates, two days on from the start.
  await control.refuse('PATCH /api/v1/gantt/nodes/*', 409, { error: '잠긴 항목' })
  await dragByMouse(page, bar(page, item).locator('[data-handle=end]'), 3)
  await expect(toast(page, '409: 잠긴 항목')).toBeVisible()
  await expect.poll(() => daysOf(bar(page, item))).toEqual([start + 2, end + 2])
})

test('an end that is saved while a drag is on its way stays, and so does what a colleague changed since', async ({ signIn, control }) => {
  const page = await openGantt(await signIn('한지우'))
  await showDays(page)
  const [start = 0, end = 0] = await daysOf(bar(page, item))
  await bar(page, item).click()
  const editor = page.getByRole('region', { name: '항목 상세' })
  // Holds the request that saves the drag, so that the editor can save a different end while it is
  // still unanswered.
  const drag = await control.hold('PATCH /api/v1/gantt/nodes/*', { times: 1 })
  await dragByMouse(page, bar(page, item), 2)
  // Makes sure that the drag's request is out before the end is edited, which fixes the order that
  // the test is about.
  await drag.caught()
  await editor
    .getByLabel('종료')
    .first()
    .fill(dayText(end + 9))
  await button(editor, '저장').click()
  await drag.release()
  await expect(toast(page, '항목을 저장했습니다')).toBeVisible()
  await button(page, '새로고침').click()
  // The start comes from the drag and the end from the editor: with an old span of day 100 to 105
  // the result is 102 to 114, not 102 to 107.
  await expect.poll(() => daysOf(bar(page, item))).toEqual([start + 2, end + 9])

  const minjun = await control.actAs('minjun.choi')
  // The change needs the item's id, which is looked up by title in the timeline's data.
  const { nodes } = (await minjun.ask('GET', '/gantt/timeline?sources=gantt')).body
  const { refId } = nodes.find(({ title }: { title: string }) => title === item)
  await minjun.ask('PATCH', `/gantt/nodes/${refId}`, { start: dayText(start + 4), end: dayText(end + 9) })
  // The page still shows the start from before the colleague's change. Saving the progress alone
  // must not send that start along, so start + 4 survives.
  await editor.getByRole('slider', { name: '진행' }).fill('70')
  await button(editor, '저장').click()
  await expect(bar(page, item)).toHaveAccessibleName(/70%/)
  await expect.poll(() => daysOf(bar(page, item))).toEqual([start + 4, end + 9])
})

test('a bar that is dragged from an old picture takes the dates that a colleague has set since, and goes on from there', async ({
  signIn,
}) => {
  // Both windows are loaded before anything moves, so the first one keeps an outdated picture once
  // the other drags.
  const [jiwoo, minjun] = await Promise.all([signIn('한지우').then(openGantt), signIn('최민준').then(openGantt)])
  await showDays(jiwoo)
  await showDays(minjun)
  const [start = 0, end = 0] = await daysOf(bar(jiwoo, item))
  await dragByMouse(minjun, bar(minjun, item), 10)
  await expect(toast(minjun, '일정 변경: ')).toBeVisible()

  await dragByMouse(jiwoo, bar(jiwoo, item), 1)
  // The drag of one day starts from dates that are no longer current, so it is not applied; the
  // bar jumps to the colleague's dates instead, ten days on.
  await expect(toast(jiwoo, '그사이 일정이 바뀌어 옮기지 않았습니다')).toBeVisible()
  await expect.poll(() => daysOf(bar(jiwoo, item))).toEqual([start + 10, end + 10])
  await dragByMouse(jiwoo, bar(jiwoo, item), 1)
  await expect(toast(jiwoo, '일정 변경: ')).toBeVisible()
  await button(minjun, '새로고침').click()
  // The second drag starts from the refreshed dates: 10 + 1 = 11 days. A 1 here would mean that
  // the colleague's move was overwritten.
  await expect.poll(() => daysOf(bar(minjun, item))).toEqual([start + 11, end + 11])
})

test('a turned phone keeps the report and a half-written record, a search and a late analysis the open item', async ({
  signIn,
  control,
}) => {
  const page = await openGantt(await signIn('한지우', phone))
  await button(page, '영향 분석').click()
  await button(page, 'AI 조율안 생성').click()
  const model = await control.hold('POST /api/v1/gantt/coordinate', { times: 1 })
  await button(page, '분석 시작').click()
  // The phone is turned only once the request is out, so the answer arrives in a layout other than
  // the one that asked for it.
  await model.caught()
  // Matched by the end of the label, because its beginning changes once there is a plan to send;
  // the same field is found by its full label further down.
  await page.getByLabel(/채널로 보내기$/).selectOption('general')
  await page.setViewportSize({ width: 844, height: 390 })
  await model.release()
  await expect(page.getByRole('region', { name: 'AI 조율안' })).toContainText('일정 조율안')
  await page.setViewportSize(tall)
  await expect(page.getByRole('region', { name: 'AI 조율안' })).toContainText('일정 조율안')
  await expect(page.getByLabel('분석 리포트 + AI 조율안을 채널로 보내기')).toHaveValue('general')
  await button(dialog(page, '영향 분석'), '닫기').click()

  await page.setViewportSize({ width: 1200, height: 800 })
  const analysis = await control.hold('GET /api/v1/gantt/analysis', { times: 1 })
  await button(page, '영향 분석').click()
  await analysis.caught()
  // The item is opened while the analysis is still under way, so the late answer must not take its
  // place.
  await chart(page).getByRole('button', { name: item }).first().click()
  const editor = page.getByRole('region', { name: '항목 상세' })
  await editor.getByLabel('기록 내용').fill('자재가 늦어')
  await page.getByPlaceholder('항목 검색').fill('현장 리허설')
  // The search removes the item's bar from the chart, yet the editor with the unsaved text must
  // stay.
  await expect(bar(page, item)).toBeHidden()
  await analysis.release()
  // The button can be pressed again once the analysis has arrived, so the check that follows comes
  // after the late answer.
  await expect(page.getByRole('button', { name: '영향 분석', disabled: false })).toBeVisible()
  await expect(editor.getByLabel('기록 내용')).toHaveValue('자재가 늦어')
  await page.setViewportSize(tall)
  await expect(dialog(page, '간트 항목').getByLabel('기록 내용')).toHaveValue('자재가 늦어')
  await button(dialog(page, '간트 항목'), '닫기').click()
  // On a phone the item lies over the analysis, which is still there once the item is closed.
  await expect(dialog(page, '영향 분석')).toBeVisible()
})

test('an item is added once its dates are in order, and deleted; what is closed opens afresh', async ({ signIn }) => {
  const page = await openGantt(await signIn('한지우'))
  await button(page, '새 항목').click()
  const form = dialog(page, '새 간트 항목')
  await form.getByLabel('마일스톤').check()
  await page.keyboard.press('Escape')
  await expect(form).toBeHidden()
  await button(page, '새 항목').click()
  // The tick set before Escape must be gone: a closed form keeps nothing.
  await expect(form.getByLabel('마일스톤')).not.toBeChecked()
  await form.getByLabel('제목').fill('간판 교체')
  await form.getByLabel('시작').first().fill('2027-01-10')
  await form.getByLabel('종료').first().fill('2027-01-05')
  await button(form, '추가').click()
  // The server turns down an end before the start, and the form stays open so that only the end
  // needs correcting.
  await expect(toast(page, '400: 종료일이 시작일보다 빠릅니다.')).toBeVisible()
  await form.getByLabel('종료').first().fill('2027-01-25')
  await button(form, '추가').click()

  await bar(page, '간판 교체').click()
  const editor = page.getByRole('region', { name: '항목 상세' })
  await editor.getByRole('slider', { name: '진행' }).fill('40')
  await page.keyboard.press('Escape')
  await expect(editor).toBeHidden()
  await bar(page, '간판 교체').click()
  // The 40 was never saved, so reopening the item shows the stored 0 again.
  await expect(editor.getByRole('slider', { name: '진행' })).toHaveValue('0')
  await button(editor, '삭제').click()
  await button(page.getByRole('alertdialog').or(dialog(page)), '삭제').click()
  await expect(editor).toBeHidden()
  await expect(bar(page, '간판 교체')).toBeHidden()
})

test('on a phone a finger resizes a bar, and the next tap opens its item', async ({ signIn }) => {
  const page = await openGantt(await signIn('한지우', phone))
  await showDays(page)
  const [start = 0, end = 0] = await daysOf(bar(page, item))
  const { x, y } = await middleOf(bar(page, item).locator('[data-handle=end]'))
  const touch = await page.context().newCDPSession(page)
  // A slow finger: after a fling the browser would swallow the next tap.
  const began = Date.now() / 1000 - 4
  // The stamps are in seconds and one apart. They start four seconds in the past, so the last
  // move, at + 3, still lies a second before now, and the finger travels only 26 pixels a second.
  for (const days of [0, 1, 2, 3]) {
    const touchPoints = [{ x: x + days * dayWidth, y }]
    await touch.send('Input.dispatchTouchEvent', { type: days === 0 ? 'touchStart' : 'touchMove', touchPoints, timestamp: began + days })
  }
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await expect(toast(page, '일정 변경: ')).toBeVisible()
  // Pulling the end handle moves the end alone.
  expect(await daysOf(bar(page, item))).toEqual([start, end + 3])

  // The old position of the handle plus one day. The bar now reaches three days further, so the
  // tap lands on the bar and not on its handle.
  await page.touchscreen.tap(x + dayWidth, y)
  await button(dialog(page, '간트 항목'), '채널로 공유').click()
  await expect(toast(page, '채널에 공유했습니다')).toBeVisible()

  await button(dialog(page, '간트 항목'), '닫기').click()
  await button(page, '영향 분석').click()
  await expect(dialog(page, '영향 분석')).toContainText('담당 중복: 최민준')
})

test('on a phone the timeline scrolls also under a finger that began on a bar, and the item keeps its dates', async ({
  signIn,
  control,
}) => {
  const page = await openGantt(await signIn('한지우', phone))
  const { x, y } = await middleOf(bar(page, item))
  const touch = await page.context().newCDPSession(page)
  const began = Date.now() / 1000 - 4
  for (const step of [0, 1, 2, 3, 4]) {
    // In four steps the finger goes 120 pixels up but only 12 to the side, so the gesture has to
    // count as scrolling although it began on a bar.
    const touchPoints = [{ x: x + 3 * step, y: y - 30 * step }]
    await touch.send('Input.dispatchTouchEvent', { type: step === 0 ? 'touchStart' : 'touchMove', touchPoints, timestamp: began + step })
  }
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  // Polled because the browser scrolls on its own after the touch events have been sent.
  await expect.poll(() => chart(page).evaluate((element) => element.scrollTop)).toBeGreaterThan(50)
  // A gesture taken for a drag would have saved new dates with a PATCH, so an empty list shows
  // that the item was left alone.
  expect(await control.requests({ method: 'PATCH' })).toEqual([])
})
