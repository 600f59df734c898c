/*
 * Plays the weekly report from the first settings to the submitted post, on a phone, on two
 * devices of one person and on the desktop. A report can be submitted only after a channel and a
 * team are chosen, so tests begin with `openAndSetUp` or fill in the same dialog step by step.
 * Items are typed into the sections of a week, kept as a draft, and then sent by `submit`, which
 * waits for the page to show it. The team counts rest on the order of submissions within the first
 * test, so its steps cannot be moved freely.
 */
import type { Page } from '@playwright/test'
import { expectAccessible } from '../support/accessibility'
import { typeKorean } from '../support/korean-input'
import { button, dialog, messageRow, openChannel, openTool, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'
import { failFirstRead } from '../support/unread-value'

const section = (page: Page, name: string) => page.getByRole('region', { name })
const done = (page: Page) => section(page, '이번 주 한 일')
/**
 * Matches buttons whose name holds a week, such as 2026-W01. The tests rely on the first being the
 * current week and the second being another one.
 */
const weeks = (page: Page) => page.getByRole('navigation', { name: '주차' }).getByRole('button', { name: /-W\d\d/ })

async function choose(page: Page, field: string, option: string) {
  await button(dialog(page, '주간보고 설정'), field).click()
  await page.getByRole('option', { name: option }).click()
}

/** The settings open by themselves at the first visit. */
async function openAndSetUp(page: Page, { leads = false } = {}) {
  await openTool(page, '주간보고')
  await choose(page, '제출할 메신저 채널을 선택하세요', 'weekly-reports')
  await choose(page, '본인 팀을 선택하거나 검색하세요', '현장운영')
  if (leads) {
    await choose(page, '내가 관리하는 팀을 선택/검색하세요', '현장운영')
    // Escape closes the list of led teams, which would otherwise still be open when saving. The
    // settings dialog itself has to stay, as its '저장' comes next.
    await page.keyboard.press('Escape')
  }
  await button(dialog(page, '주간보고 설정'), '저장').click()
  await expect(dialog(page, '주간보고 설정')).toBeHidden()
}

async function submit(page: Page) {
  await button(page, '제출').click()
  await button(dialog(page, '주간보고 제출'), '제출').click()
  // The button changes its label once the report is in. Without this wait, a reload or a look at
  // the channel could run ahead of the submission.
  await expect(button(page, '재제출')).toBeVisible()
}

test('a member submits from a phone; the lead gathers the team, adds a draft and submits', async ({ signIn, control }) => {
  // Triples the time limit, from the 180 seconds of the configuration to 540.
  test.slow()
  const [minjun, harin] = await Promise.all([signIn('최민준', phone), signIn('박하린')])

  await openAndSetUp(minjun)
  await button(done(minjun), '+ 항목').click()
  const typing = await typeKorean(done(minjun).getByRole('textbox'), '간판 배선')
  await typing.pressEnter()
  // The Enter that ends the composition must not add an item, so there is still one field. The
  // next Enter adds the second, which takes the focus and the typing.
  await expect(done(minjun).getByRole('textbox')).toHaveCount(1)
  await minjun.keyboard.press('Enter')
  await minjun.keyboard.type('LED 모듈 교체')
  await expect(done(minjun).getByRole('textbox').last()).toHaveValue('LED 모듈 교체')
  await submit(minjun)

  // 서동현 and 남궁민서 have submitted already; 오수빈, who came from another team, has not.
  await openAndSetUp(harin, { leads: true })
  await button(harin, '팀원 가져오기').click()
  const gathering = dialog(harin, '팀원 보고 가져오기')
  // The three are 서동현, 남궁민서 and 최민준, whose submission above must therefore come first. The lead is
  // not among the four.
  await expect(gathering).toContainText('3/4명 제출')
  await expect(gathering.getByRole('listitem', { name: '오수빈' })).toContainText('현장운영 · 미제출')
  // All of 남궁민서's items are dropped and one of 최민준's two, so items from two people remain. That
  // gives the single 'from 최민준' below and '팀 2명 취합' in the post.
  await gathering.getByRole('listitem', { name: '남궁민서' }).getByLabel('전체 해제').click()
  await gathering.getByLabel('LED 모듈 교체').uncheck()
  await gathering.getByRole('button', { name: /개 가져오기/ }).click()

  // Going to another week and back shows that the gathered items belong to the current week alone
  // and survive the change of view.
  await weeks(harin).nth(1).click()
  await expect(done(harin).getByText('from 최민준')).toBeHidden()
  await weeks(harin).first().click()
  await expect(done(harin).getByText('from 최민준')).toHaveCount(1)
  await expectAccessible(harin)

  await button(harin, 'AI 초안 생성').click()
  const drafting = dialog(harin, 'AI 주간보고 초안 생성')
  const [github] = await Promise.all([harin.context().waitForEvent('page'), button(drafting, 'GitHub 연결 (비공개 저장소 포함)').click()])
  // The code shown in the dialog is entered in the window that opened, and the approval is awaited
  // there before that window is closed.
  await github.getByLabel('코드').fill(await drafting.getByRole('code').innerText())
  await button(github, '승인').click()
  await expect(github.getByText('승인했습니다')).toBeVisible()
  await github.close()
  await drafting.getByLabel('brevant/field-checklists').check()
  await drafting.getByLabel('내 GitHub username (선택)').fill('harin-park')
  await button(drafting, '초안 생성').click()
  await expect(toast(harin, /AI 초안 \d+개 항목 추가됨 \(메시지 \d+·커밋 1·PR 0\)/)).toBeVisible()

  await submit(harin)
  await openChannel(harin, 'weekly-reports')
  const posted = messageRow(harin, '팀 2명 취합')
  await expect(posted).toContainText('간판 배선')
  await expect(posted).toContainText('야외 화면 방수 점검 항목 추가')
  await expect(posted).not.toContainText('LED 모듈 교체')

  const spoiler = await control.actAs('doyun.lee')
  // Puts a record of the wrong shape among the shared reports: its `user_tag` is a number and it
  // has no items. The team view opened next must still draw and count properly.
  await spoiler.ask('PUT', '/shared-plugin-data/weekly-report/report:x:2026-W01', { value: { period: '2026-W01', user_tag: 7 } })
  await minjun.getByRole('tab', { name: '조직' }).click()
  await minjun.getByRole('navigation', { name: '팀' }).getByRole('button', { name: '현장운영' }).click()
  // Here the lead counts as well: the three from before and 박하린 make 4 of 5, with 오수빈 still
  // missing.
  await expect(minjun.getByText('4 / 5')).toBeVisible()
  await expect(minjun.getByRole('row', { name: '박하린' }).getByRole('button').first()).toHaveAccessibleName(/제출됨/)
  await expect(minjun.getByText('4/5 제출')).toBeVisible()
  await expectAccessible(minjun)

  const admin = await control.actAs('yerin.shin')
  await admin.ask('POST', '/iam/members/subin.oh/offboard')
  // The reload makes the page read the members anew. With 오수빈 gone the same four reports make 4 of
  // 4, without another submission.
  await minjun.reload()
  await openTool(minjun, '주간보고')
  await minjun.getByRole('tab', { name: '조직' }).click()
  await minjun.getByRole('navigation', { name: '팀' }).getByRole('button', { name: '현장운영' }).click()
  await expect(minjun.getByText('모두 제출 완료')).toBeVisible()
  await expect(minjun.getByText('4/4 제출')).toBeVisible()
})

test('a report submitted on another device is not replaced, and the last words typed outlive a reload', async ({ signIn }) => {
  const [office, home] = await Promise.all([signIn('박하린'), signIn('박하린')])
  await openAndSetUp(office)
  // The second device skips the setup because the settings belong to the person, so `office` has
  // to save them first.
  await openTool(home, '주간보고')
  await button(done(home), '+ 항목').click()
  await home.keyboard.type('집에서 쓴 줄')
  // The reload follows the last key at once, so saving only after a pause in typing would lose
  // these words.
  await home.reload()
  await openTool(home, '주간보고')
  await expect(done(home).getByRole('textbox')).toHaveValue('집에서 쓴 줄')

  await button(done(office), '+ 항목').click()
  await office.keyboard.type('사무실 줄')
  await submit(office)

  await button(home, '제출').click()
  await button(dialog(home, '주간보고 제출'), '제출').click()
  await expect(toast(home, '다른 곳에서 제출한 보고서')).toBeVisible()
  // The refused submission has brought the office's line in beside the one typed at home. Only the
  // second, deliberate submission sends both, and `office` finds them after its reload, its own
  // line first.
  await expect(done(home).getByRole('textbox')).toHaveCount(2)
  await button(home, '재제출').click()
  await button(dialog(home, '주간보고 제출'), '제출').click()
  await expect(toast(home, '제출 완료')).toBeVisible()
  await office.reload()
  await openTool(office, '주간보고')
  await expect(done(office).getByRole('textbox')).toHaveCount(2)
  await expect(done(office).getByRole('textbox').first()).toHaveValue('사무실 줄')
})

test('what cannot be read for a moment makes neither a first visit nor an empty week', async ({ signIn, control }) => {
  const page = await signIn('박하린')
  await openAndSetUp(page)
  await button(done(page), '+ 항목').click()
  await page.keyboard.type('현장 점검')
  await submit(page)

  await failFirstRead(page, 'plugin:kv:weekly-report:settings')
  // Both failures are arranged before the reload, which sets off the reads. Each hits one read
  // only, so '다시 시도' can succeed.
  await control.refuse('GET /api/v1/shared-plugin-data/weekly-report/*', 500, undefined, { times: 1 })
  await page.reload()
  await openTool(page, '주간보고')
  await expect(toast(page, '설정을 불러오지 못했습니다')).toBeVisible()
  await button(toast(page, '보고서를 불러오지 못했습니다'), '다시 시도').click()
  await expect(done(page).getByRole('textbox')).toHaveValue('현장 점검')
  await expect(button(page, 'weekly-reports')).toBeVisible()
  // Checked last, because a dialog that had not opened yet would pass as hidden too.
  await expect(dialog(page, '주간보고 설정')).toBeHidden()
})

test('on the desktop a channel and a team are made in the settings, and a draft outlives the view', async ({ signInOnDesktop }) => {
  const main = await signInOnDesktop('한지우')
  const openWindow = async () => (await Promise.all([main.context().waitForEvent('page'), openTool(main, '주간보고')]))[0]
  const page = await openWindow()
  await button(dialog(page, '주간보고'), '허용').click()
  const settings = dialog(page, '주간보고 설정')
  await button(settings, '저장').click()
  await expect(settings.getByRole('alert')).toHaveText('발송 채널을 선택하세요')

  await button(settings, '제출할 메신저 채널을 선택하세요').click()
  await page.keyboard.type('planning-reports')
  await page.keyboard.press('Enter')
  // Entering an unknown channel name opens a second dialog over the settings, and `last` picks
  // that one.
  await dialog(page)
    .last()
    .getByRole('button', { name: /만들기|생성/ })
    .click()
  await expect(toast(page, '채널이 생성되고 자동으로 선택되었습니다.')).toBeVisible()
  await button(settings, '본인 팀을 선택하거나 검색하세요').click()
  await page.keyboard.type('Platform Team')
  await page.keyboard.press('Enter')
  await expect(settings).toContainText('제출 미리보기: #planning-reports · 팀 PlatformTeam')
  await button(settings, '저장').click()

  const plans = section(page, '다음 주 계획')
  await button(plans, '+ 항목').click()
  // The line break is typed as Enter, so this makes two items. The first is then emptied and
  // removed with Backspace, and the focus must land in the one that remains.
  await page.keyboard.type('first\nsecond')
  await plans.getByRole('textbox').first().fill('')
  await page.keyboard.press('Backspace')
  await expect(plans.getByRole('textbox')).toBeFocused()
  await plans.getByRole('tab', { name: '완료' }).click()
  await expect(weeks(page).first()).toHaveAccessibleName(/작성 중/)
  await plans.getByRole('textbox').fill('second thoughts')
  await page.keyboard.press('Control+s')
  await weeks(page).nth(1).click()
  await expect(page.getByRole('heading', { level: 2, name: /이번주/ })).toBeHidden()
  await button(page, '이번 주 보고서').click()
  await expect(plans.getByRole('textbox')).toHaveValue('second thoughts')
  await page.close()

  const again = await openWindow()
  await expect(section(again, '다음 주 계획').getByRole('textbox')).toHaveValue('second thoughts')
  await again.keyboard.press('Control+Enter')
  // The `[x]` comes from the item's '완료' tab chosen before the window was closed, so its state was
  // kept along with its text.
  await expect(dialog(again, '주간보고 제출')).toContainText('- [x] second thoughts')
})
