/*
 * Plans, requests and decides leave in a week of July two years ahead, where the dates can be
 * computed and no seeded leave interferes. Days are picked by mouse, by finger or by typing, and
 * results are read from the calendar, the lists and an exported workbook. Other people, and the
 * same person elsewhere, change requests through the server to make an open page out of date. In
 * those cases the page has to show the change and keep what was typed. Later tests also measure
 * where buttons lie, so that a repeated tap cannot decide on somebody else.
 */
import type { Locator, Page } from '@playwright/test'
import { readSheet } from 'read-excel-file/node'
import { seoulDay } from '../../sandbox/server/company/seoul-time'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, openTool, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'

/** Nothing is seeded two years ahead, and the first full week of July has no holiday. */
const year = Number(seoulDay(Date.now()).slice(0, 4)) + 2
/**
 * The first Monday of July, between the 1st and the 7th. If the 1st is a Tuesday, (8 - 2) % 7 is 6
 * and Monday is the 7th; if it is a Monday, 7 % 7 is 0 and it is the 1st.
 */
const monday = 1 + ((8 - new Date(year, 6, 1).getDay()) % 7)
/**
 * Place 0 is Monday and 4 is Friday. Since Monday is the 7th at the latest, Friday is at most the
 * 11th and stays within July.
 */
const weekday = (place: number) => `${year}-07-${String(monday + place).padStart(2, '0')}`

const tab = (page: Page, name: string) => page.getByRole('tab', { name })
const day = (page: Page, place: number) => page.locator(`[data-day="${weekday(place)}"]`)

async function openLeave(page: Page) {
  await openTool(page, '연차·휴가')
  // Two clicks in one call go two years on, to match the year computed above.
  await button(page, '다음 연도').click({ clickCount: 2 })
  await expect(page.getByText(`${year}년 전체`)).toBeVisible()
}

async function boxOf(part: Locator) {
  const box = await part.boundingBox()
  // An element that is not rendered has no box; failing here is clearer than computing with null
  // later.
  if (!box) throw new Error('It is not on the page.')
  return box
}

async function middleOf(part: Locator) {
  const { x, y, width, height } = await boxOf(part)
  return { x: x + width / 2, y: y + height / 2 }
}

test('leave is dragged, planned, submitted, recalled and approved, and the workbook has the new figures', async ({ signIn, control }) => {
  const [jiwoo, yerin] = await Promise.all([signIn('한지우'), signIn('신예린')])
  await openLeave(jiwoo)
  await expect(tab(jiwoo, '승인·관리')).toBeHidden()
  // The drag runs backwards from Thursday to Monday, and the range must still read from the
  // earlier day to the later one.
  await day(jiwoo, 3).hover()
  await jiwoo.mouse.down()
  await day(jiwoo, 0).hover()
  await expect(jiwoo.getByText(`7.${monday} – 7.${monday + 3} · 근무일 4일 · 놓으면 신청`)).toBeVisible()
  await jiwoo.mouse.up()
  const form = dialog(jiwoo, '휴가 신청')
  await button(form, '유급휴가').click()
  // Of the four working days, three are covered by the company's paid leave and the remaining one
  // comes out of the annual leave.
  await expect(form).toContainText('배분: 회사 유급 3일 + 연차 1일')
  await expectAccessible(jiwoo)
  await button(form, '계획으로 저장').click()

  await tab(jiwoo, '내 휴가').click()
  await button(jiwoo, '제출').click()
  await button(jiwoo, '회수').click()
  await button(jiwoo, '수정').click()
  const plan = dialog(jiwoo, '휴가 계획 수정')
  await plan.getByLabel('시작일').fill(`${year + 1}-01-05`)
  await expect(plan).toContainText(`${year + 1}년 ·`)
  await jiwoo.keyboard.press('Escape')
  await button(jiwoo, '수정').click()
  await expect(plan.getByLabel('시작일'), 'What was closed is closed').toHaveValue(weekday(0))
  await plan.getByLabel('시작일').fill(weekday(1))
  // Only reading the list fails; the save itself goes through. The list therefore still shows the
  // old plan while the form has to open with the new start.
  const unreadable = await control.refuse('GET /api/v1/leave/me', 503)
  await button(plan, '계획으로 저장').click()
  await button(jiwoo, '수정').click()
  await expect(plan.getByLabel('시작일'), 'The form knows what the list does not show yet').toHaveValue(weekday(1))
  await unreadable.release()
  await plan.getByLabel('사유 (선택)').fill('가족 여행')
  await jiwoo.reload()
  await openLeave(jiwoo)
  await tab(jiwoo, '내 휴가').click()
  // What its form has kept is not in the plan yet.
  await button(jiwoo, '제출').click()
  await expect(plan).toContainText('저장하지 않은 변경이 있습니다')
  await plan.getByLabel('종료일').fill(weekday(4))
  const elsewhere = await control.actAs('jiwoo.han')
  // The plan is changed elsewhere to end on Wednesday, while this form holds Friday as its end and
  // a reason not yet saved. Submitting is refused: the end takes the newer value with the typed
  // one shown beside it, and the reason stays.
  const [{ id }] = (await elsewhere.ask('GET', `/leave/me?year=${year}`)).body.requests
  const moved = { type: 'vacation', start_date: weekday(1), end_date: weekday(2), submit: false }
  await elsewhere.ask('PUT', `/leave/requests/${id}`, moved)
  await button(plan, '제출').click()
  await expect(toast(jiwoo, '그사이 바뀐 계획입니다. 바뀐 내용을 확인하고 다시 눌러 주세요.')).toBeVisible()
  await expect(plan.getByLabel('종료일')).toHaveValue(weekday(2))
  await expect(plan).toContainText(`입력하던 내용: ${weekday(4)}`)
  await expect(plan.getByLabel('사유 (선택)')).toHaveValue('가족 여행')
  await plan.getByLabel('시작일').fill(weekday(0))
  await control.answerInstead('PUT /api/v1/leave/requests/*', 502, undefined, { times: 1 })
  await button(plan, '계획으로 저장').click()
  await expect(toast(jiwoo, /502/)).toBeVisible()
  // What was saved without an answer is no change to ask about.
  await plan.getByLabel('종료일').fill(weekday(4))
  // The plan now runs from Monday to Friday: five days, three of them paid by the company, so two
  // annual days are pending.
  await button(plan, '제출').click()
  await expect(jiwoo.getByRole('region', { name: '연차', exact: true })).toContainText('대기 2일')

  await openLeave(yerin)
  await expect(tab(yerin, '승인·관리')).toHaveText(/1$/)
  await tab(yerin, '승인·관리').click()
  await expect(yerin.getByText('5일 · 회사 3 + 연차 2')).toBeVisible()
  // The approval succeeds while the list cannot be read again, so the success notice must not
  // depend on that reading.
  const unread = await control.refuse('GET /api/v1/leave/requests', 503)
  await button(yerin, '승인').click()
  await expect(toast(yerin, '한지우님의 휴가를 승인했습니다.')).toBeVisible()
  await unread.release()
  await button(yerin, '새로고침').click()
  await expect(yerin.getByText('대기 중인 신청이 없습니다.')).toBeVisible()
  const row = yerin.getByRole('row', { name: '한지우' })
  await button(row, '편집').click()
  // The unit is typed along with the number, and the ledger has to take it as 17.5.
  await dialog(yerin, '원장 편집 · 한지우').getByLabel('연차 부여').fill('17.5일')
  await button(yerin, '저장').click()
  await expect(row).toContainText('17.5')

  await tab(yerin, '명단·통계').click()
  // The locator is resolved anew, so it now finds the person's row in this tab. The two annual
  // days just approved leave 17.5 - 2 = 15.5.
  await expect(row).toContainText('15.5 / 17.5')
  // Waiting and clicking start together, so that a quick download is not missed.
  const [download] = await Promise.all([yerin.waitForEvent('download'), button(yerin, '엑셀 내보내기').click()])
  const rows = await readSheet(await download.createReadStream())
  expect(rows.find(([name]) => name === '한지우')).toEqual(['한지우', 17.5, 2, 15.5, 6, 0, 6, 3, 3, 0])
})

test('a finger drags and taps days, and a rejection that comes too late keeps its note', async ({ signIn, control }) => {
  const page = await signIn('박하린', phone)
  await openLeave(page)
  // Touch points are given in viewport coordinates, so the week has to be on screen before it is
  // measured.
  await day(page, 0).evaluate((cell) => cell.scrollIntoView({ block: 'center' }))
  // Playwright's touchscreen offers taps but no drags, so the finger is moved through Chromium's
  // own protocol. A touch end has to carry an empty list of points.
  const touch = await page.context().newCDPSession(page)
  await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [await middleOf(day(page, 0))] })
  await touch.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [await middleOf(day(page, 2))] })
  await expect(page.getByText('근무일 3일 · 놓으면 신청')).toBeVisible()
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  const form = dialog(page, '휴가 신청')
  await expect(form.getByLabel('종료일')).toHaveValue(weekday(2))
  await button(form, '제출').click()
  await expect(day(page, 1)).toHaveAccessibleName(/휴가 1명/)

  await day(page, 1).tap()
  // Tuesday already lies in the leave just requested from Monday to Wednesday, so even half a day
  // of it is refused as overlapping.
  await form.getByLabel('반차 (0.5일)').check()
  await button(form, '제출').click()
  await button(toast(page, '기간이 겹칩니다'), '닫기').tap()
  await button(form, '취소').click()

  const { ask } = await control.actAs('minjun.choi')
  const leave = { type: 'monthly', start_date: weekday(4), end_date: weekday(4), submit: true }
  const { body } = await ask('POST', '/leave/requests', leave)
  await tab(page, '승인·관리').click()
  await expect(button(page, '승인')).toBeVisible()
  // Recalling and submitting again with a reason leaves the same request pending with other
  // contents. The approval is held back until the reason is on view.
  await ask('POST', `/leave/requests/${body.id}/recall`)
  await ask('PUT', `/leave/requests/${body.id}`, { ...leave, reason: '이사' })
  await button(page, '승인').click()
  await button(toast(page, '그사이 신청 내용이 바뀌었습니다'), '닫기').tap()
  await expect(page.getByText('이사')).toBeVisible()
  await button(page, '반려').click()
  const question = dialog(page, '이 신청을 반려할까요?')
  await question.getByRole('textbox').fill('설치 일정이 있습니다')
  // The request is cancelled while the question is open, so the rejection fails and the note must
  // still be there.
  await ask('POST', `/leave/requests/${body.id}/cancel`)
  await button(question, '반려').click()
  await expect(toast(page, "이미 '취소' 상태인 휴가입니다.")).toBeVisible()
  await expect(question.getByRole('textbox')).toHaveValue('설치 일정이 있습니다')
})

test('a second tap decides on nobody else, and the other window lists what is left', async ({ signIn, control, address }) => {
  const page = await signIn('신예린')
  for (const person of ['minjun.choi', 'naeun.kwon']) {
    const { ask } = await control.actAs(person)
    await ask('POST', '/leave/requests', { type: 'monthly', start_date: weekday(4), end_date: weekday(4), submit: true })
  }
  const other = await page.context().newPage()
  await other.goto(`${address}/web/#app-window?kind=plugin&arg=leave-management`)
  await openLeave(page)
  await button(other, '다음 연도').click({ clickCount: 2 })
  for (const window of [page, other]) {
    await tab(window, '승인·관리').click()
    await expect(button(window, '승인')).toHaveCount(2)
  }

  // The place is measured once and clicked by coordinates. A click through the locator would look
  // up the remaining approve button and miss the case of a finger tapping twice on one spot.
  const place = await middleOf(button(page, '승인').first())
  await page.mouse.click(place.x, place.y)
  for (const window of [page, other]) {
    await expect(button(window, '승인')).toHaveCount(1)
    await expect(tab(window, '승인·관리')).toHaveText(/1$/)
  }
  await page.mouse.click(place.x, place.y)
  await button(page, '반려').click()
  // The dialog's buttons must end to the left of the approve column, so that a second tap on
  // either of them cannot land on another row's approval.
  const approve = await boxOf(button(page, '승인'))
  for (const answer of ['취소', '반려']) {
    const { x, width } = await boxOf(button(dialog(page, '이 신청을 반려할까요?'), answer))
    expect(x + width, `Beneath "${answer}" lies no other row's "승인"`).toBeLessThan(approve.x)
  }
  // Two clicks on the same spot amount to one approval at the server.
  expect(await control.requests({ method: 'POST', path: '/api/v1/leave/requests/*/approve' })).toHaveLength(1)

  await button(other, '승인').click()
  await expect(page.getByText('대기 종료'), 'What was decided elsewhere keeps its place, too').toBeVisible()
  await expect(button(page, '승인')).toBeHidden()
})

test('leave of another year is lost neither to who asks for it nor to who decides', async ({ signIn, control }) => {
  const page = await signIn('박하린')
  const minjun = await control.actAs('minjun.choi')
  await minjun.ask('POST', '/leave/requests', { type: 'monthly', start_date: weekday(4), end_date: weekday(4), submit: true })
  await openTool(page, '연차·휴가')
  await tab(page, '승인·관리').click()
  // The page stays in the current year while the request lies two years ahead, so this hint is
  // what tells the approver about it.
  await expect(page.getByText(new RegExp(`${year}년에도 대기 중인 신청이 있습니다`))).toBeVisible()

  await button(page, '휴가 신청').click()
  const form = dialog(page, '휴가 신청')
  await form.getByLabel('시작일').fill(`${year}. 7. ${monday}`)
  // The press finishes the start, which fills the end; what is typed next replaces that.
  await form.getByLabel('종료일').click()
  // The selection shows both that the start was understood and copied as the end, and that typing
  // will replace it instead of adding to it.
  await expect.poll(() => page.evaluate(() => String(getSelection()))).toBe(weekday(0))
  // The year is left out here and has to be taken from the start, or the range shown below would
  // not come out.
  await page.keyboard.type(`7/${monday + 1}`)
  // The press on "제출" finishes the end, and the button must not move away from it.
  await button(form, '제출').click()
  await tab(page, '내 휴가').click()
  await expect(page.getByText(`7.${monday} – 7.${monday + 1}`, { exact: true })).toBeVisible()
})

test('a date that was selected before it was left is not selected again by the next press, which would drag it', async ({ signIn }) => {
  const page = await signIn('박하린')
  await openTool(page, '연차·휴가')
  await button(page, '휴가 신청').click()
  const form = dialog(page, '휴가 신청')
  await form.getByLabel('종료일').fill(weekday(0))
  await form.getByLabel('종료일').selectText()
  await form.getByLabel('사유 (선택)').click()
  // The mouse is pressed but not released, because a press on selected text would begin dragging
  // it. The field has to take the focus with nothing selected.
  await form.getByLabel('종료일').hover()
  await page.mouse.down()
  await expect(form.getByLabel('종료일')).toBeFocused()
  expect(await page.evaluate(() => String(getSelection()))).toBe('')
})
