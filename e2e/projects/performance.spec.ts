/*
 * Drives the performance tool in the browser through two stories: one review handed between a
 * manager, its subject and HR until it is acknowledged, and HR's monthly figures when answers are
 * refused or late. The locators at the top find tabs, groups and the month shown, and move() takes
 * a review one state further. The first story keeps three people's pages open together, and each
 * step needs what another person saved before it.
 */
import type { Page } from '@playwright/test'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, openTool, type Place, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'

const tool = '직원 성과 관리'
const tabs = (page: Page) => page.getByRole('tablist', { name: '성과 화면' }).getByRole('tab')
const openTab = (page: Page, name: string) => tabs(page).getByText(name, { exact: true }).click()
const part = (place: Place, name: string) => place.getByRole('group', { name })
const month = (page: Page) => page.getByRole('status', { name: '기간' })

/**
 * Waits for the toast naming the new state, so that the next step starts only after the page has
 * reported the change.
 */
async function move(page: Page, state: string) {
  await button(page.getByRole('article'), state).click()
  await expect(toast(page, `→ ${state}`)).toBeVisible()
}

test('a review goes from draft to acknowledgement through manager, subject and HR', async ({ signIn }) => {
  test.slow()
  const [manager, subject, hr] = await Promise.all([signIn('박하린'), signIn('최민준', phone), signIn('신예린')])
  await openTool(manager, tool)
  await expect(tabs(manager)).toHaveText(['내 성과', '팀', '평가'])
  await openTab(manager, '팀')
  await manager.getByRole('row', { name: '최민준' }).click()
  // Hidden rows count as well, so zero means the colleague's row is gone and not merely covered.
  await expect(manager.getByRole('row', { name: '이도윤', includeHidden: true })).toHaveCount(0)
  await button(manager, '평가 생성').click()
  const goals = part(manager, '목표 (OKR/KPI)')
  await button(goals, '추가').click()
  await goals.getByLabel('목표 제목').fill('무사고 시공')
  await goals.getByLabel('가중치%').fill('100')
  await expect(goals).toContainText('가중합 100%')
  await button(goals, '저장').click()
  await move(manager, '목표 설정')
  await move(manager, '자기평가')

  await openTool(subject, tool)
  await expect(tabs(subject)).toHaveText(['내 성과'])
  await expect(subject.getByRole('heading', { name: '차원 점수' })).toBeVisible()
  await subject.getByRole('slider', { name: '달성' }).fill('80')
  await button(subject, '기록').click()
  await subject.getByRole('textbox', { name: '자기평가' }).fill('사고 없이 마쳤습니다')
  await button(part(subject, '자기평가'), '저장').click()
  await expect(toast(subject, '자기평가 저장됨')).toBeVisible()

  // The manager's copy of the goal knows nothing of its progress.
  await button(goals, '저장').click()
  await move(manager, '관리자평가')
  await expect(part(manager, '자기평가')).toContainText('사고 없이 마쳤습니다')
  await expect(button(manager, '보정')).toBeHidden()
  await manager.getByRole('textbox', { name: '관리자평가' }).fill('믿고 맡깁니다')
  await manager.keyboard.press('Escape')
  await button(part(manager, '관리자평가'), '저장').click()
  await expect(toast(manager, '관리자평가 저장됨')).toBeVisible()

  await openTool(hr, tool)
  await openTab(hr, '평가')
  await hr.getByRole('region', { name: '관리자평가' }).getByRole('button', { name: '최민준' }).click()
  await expect(dialog(hr).getByRole('heading', { name: '차원 점수' })).toBeVisible()
  const feedback = hr.getByRole('textbox', { name: '동료 피드백' })
  await feedback.fill('현장에서 든든합니다')
  await button(dialog(hr), '제출').click()
  await expect(feedback).toBeEmpty()
  await button(dialog(hr), '생성').click()
  // Progress of 80 out of 100 leaves 20%. The manager saved the goals again after the subject
  // recorded that 80, so this also shows that the second save did not reset it.
  await expect(part(hr, 'AI 종합의견')).toContainText('‘무사고 시공’의 남은 20%')
  await expectAccessible(hr, '[role="dialog"]')
  await move(hr, '보정')
  await move(hr, '확정')
  await expect(hr.getByRole('slider')).toBeDisabled()

  // This page has stood open since the self-assessment. One month back and one forward return to
  // the same month, now with the confirmed score.
  await button(subject, '이전 달').click()
  await button(subject, '다음 달').click()
  await expect(subject.getByText(/^확정 \d+점$/)).toBeVisible()
  await expect(part(subject, '관리자평가')).toContainText('믿고 맡깁니다')
  await move(subject, '확인 완료')
})

test('HR computes a month, and the stepper keeps to the month on screen when the server is slow or refuses', async ({
  signIn,
  control,
}) => {
  const page = await signIn('신예린')
  await openTool(page, tool)
  await control.refuse('GET /api/v1/performance/stats', 503, { error: '점검 중입니다' }, { times: 1 })
  await openTab(page, '분석')
  await button(page, '다시 시도').click()
  await expect(page.getByText('분석 인원19명')).toBeVisible()
  // The next refusal brings the same words. With this toast closed, finding them again proves that
  // the second one was reported too.
  await button(toast(page, '점검 중입니다'), '닫기').click()
  await expectAccessible(page)
  const first = await month(page).innerText()

  await control.refuse('GET /api/v1/performance/stats', 503, { error: '점검 중입니다' }, { times: 1 })
  await button(page, '이전 달').click()
  await expect(toast(page, '점검 중입니다')).toBeVisible()
  await expect(month(page)).toHaveText(first)

  const held = await control.holdAnswer('GET /api/v1/performance/stats', { times: 1 })
  await button(page, '다음 달').click()
  // The hold takes a single answer, so the request for the next month must be caught before the
  // stepper goes back. Forward and back end on the first month, which the late answer must not
  // change.
  await held.caught()
  await button(page, '이전 달').click()
  await expect(page.getByText('분석 인원')).toBeVisible()
  await held.release()

  await button(page, '프로필 시드').click()
  await expect(toast(page, '프로필 1명 생성(총 20)')).toBeVisible()
  await expect(month(page)).toHaveText(first)
  await button(page, '성과 계산').click()
  await expect(page.getByText('분석 인원20명')).toBeVisible()
})
