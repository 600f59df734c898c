/*
 * Drives the organisation and rights console through a browser: invitations, groups, roles, teams,
 * offboarding, grades, the audit log and the member search. People are signed in on pages of their
 * own and act through the page helpers, while the control fixture works on the sandbox server from
 * the side by refusing or holding requests, turning switches and listing what was sent. Within a
 * test the steps build on each other, so a slug, role or team made early is what later steps look
 * for. Refusals, holds and event listeners have to be set up before the action that triggers them.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { parse } from 'csv-parse/sync'
import { dropGradeDefinitions, setIamModule } from '../../sandbox/server/routes/org/iam/switches'
import { typeKorean } from '../support/korean-input'
import { button, dialog, openChannel, sidebar, toast } from '../support/locators'
import { expect, press, test } from '../support/phone-in-hand'
import { card, confirm, memberRow, openConsole, openMember, pickPerson, showTab } from './console'

const admin = '신예린'

/** Fills in what new teams, groups and roles share, and leaves the dialog open. */
async function startCreating(page: Page, title: string, slug: string, name: string) {
  // The button and the dialog that it opens carry the same title, so one string finds both.
  await button(page, title).click()
  const form = dialog(page, title)
  await form.getByLabel('slug *').fill(slug)
  await form.getByLabel('이름 *').fill(name)
  return form
}

test('somebody invited gets exactly the controls of the role that their team brings them', async ({ signIn, control }) => {
  // The tag holds a space and a slash, which would break a URL path if they were put there
  // unescaped.
  const tag = 'na ri/new@brevant.example'
  const yerin = await signIn(admin)
  await openConsole(yerin)
  await yerin.getByRole('button', { name: '전체 회원' }).click()
  await button(yerin, '회원 초대').click()
  // The form gets the tag with a space at either end, while the steps below address her by the
  // bare tag.
  await yerin.getByLabel('사용자 태그 *').fill(` ${tag} `)
  await yerin.getByLabel('표시 이름').fill('구나리')
  await button(yerin, '초대').click()
  await expect(memberRow(yerin, '구나리')).toContainText(tag)

  // While the app cannot learn her rights it offers every tool, and the console's own check decides.
  await control.refuse('GET /api/v1/iam/whoami', 502, undefined, { person: tag, times: 1 })
  // The refusal must stand before her app first asks for her rights. It is spent after one
  // request, so the reload further down gets the real answer.
  const nari = await signIn('구나리')
  await openConsole(nari)
  await expect(nari.getByRole('heading', { name: '접근 권한이 없습니다' })).toBeVisible()

  await showTab(yerin, '그룹')
  const group = await startCreating(yerin, '그룹 생성', 'Sellers', '영업 담당')
  await group.getByRole('tab', { name: '동적(규칙)' }).click()
  // A rule group without a condition is turned down and the dialog stays open, which lets the same
  // form be completed below.
  await button(group, '생성').click()
  await expect(toast(yerin, '동적 그룹은 조건이 필요합니다')).toBeVisible()
  await group.getByLabel('조건 값').fill('sales')
  await button(group, '미리보기').click()
  // The first digit must be 1 to 9, so 매칭 0명 fails and 매칭 10명 passes: the rule has to match
  // somebody already.
  await expect(group).toContainText(/매칭 [1-9]\d*명/)
  await button(group, '생성').click()
  // The slug was typed as Sellers, and card() searches with a case-sensitive pattern, so this also
  // shows that the slug ends up in lower case.
  await expect(card(yerin, 'sellers')).toContainText('동적')

  await showTab(yerin, '역할·권한')
  const role = await startCreating(yerin, '역할 생성', 'founder', '팀 개설자')
  await role.getByRole('checkbox', { name: 'menu.org-admin.view' }).check()
  await button(role, '생성').click()
  const detail = yerin.getByRole('region', { name: '역할 상세' })
  await expect(detail.getByRole('heading', { name: '팀 개설자' })).toBeVisible()
  await detail.getByRole('checkbox', { name: 'teams.create' }).check()
  await button(detail, '저장').click()
  // The 2 is the right ticked in the creation dialog plus teams.create, added afterwards in the
  // detail.
  await expect(yerin.getByRole('button', { name: '팀 개설자' })).toContainText('커스텀 · 2')
  await button(detail, '역할 부여').click()
  await detail.getByRole('tab', { name: '그룹' }).click()
  await detail.getByLabel('그룹 선택').selectOption('영업 담당')
  await button(detail, '부여').click()
  await expect(detail.getByRole('group', { name: '보유자 목록' })).toContainText('sellers')

  // Joining the team sales makes the group's rule, whose value is sales, match her; the group
  // holds the role, and the role holds teams.create. Nothing is granted to her directly, so a
  // break anywhere in this chain shows in her member detail.
  await showTab(yerin, '팀')
  await card(yerin, 'sales').click()
  await pickPerson(yerin, '이름 또는 이메일로 검색…', '구나리')
  await button(yerin, '추가').click()
  await expect(card(yerin, 'sales')).toContainText('구나리')
  await yerin.keyboard.press('Escape')
  const member = await openMember(yerin, '구나리')
  await expect(member.getByRole('listitem').filter({ hasText: 'teams.create' })).toContainText(/팀 개설자|founder/)

  // Her page still works with the failed answer about her rights; the reload makes it ask again.
  await nari.reload()
  await openConsole(nari)
  await showTab(nari, '팀')
  await expect(button(nari, '팀 생성')).toBeVisible()
  await card(nari, 'sales').click()
  await expect(dialog(nari, '영업').getByRole('group', { name: '팀 멤버' })).toContainText('구나리')
  // An absence check passes at once on a dialog that is still empty, so the member list is awaited
  // first. The pattern is anchored at both ends to match whole button names only.
  await expect(dialog(nari, '영업').getByRole('button', { name: /^(변경|해제|추가|팀에서 제거|통폐합|보관)$/ })).toHaveCount(0)
  await nari.keyboard.press('Escape')
  await showTab(nari, '회원')
  await expect(memberRow(nari, '구나리')).toBeVisible()
  await expect(button(nari, '회원 초대')).toBeHidden()
  // Hidden buttons say nothing about the server, so the deletion is also sent directly in her name
  // and has to be refused there.
  const forced = await (await control.actAs(tag)).ask('DELETE', '/iam/teams/unit-sales')
  expect(forced.status).toBe(403)
})

test('a lead who is offboarded loses her window and her team, and can come back', async ({ signIn, control }) => {
  // She is signed in before the offboarding because the test watches what happens to a window that
  // is already open.
  const [yerin, harin] = await Promise.all([signIn(admin), signIn('박하린')])
  await openConsole(yerin)
  const detail = await openMember(yerin, '박하린')
  await button(detail, '퇴사 처리').click()
  await yerin.keyboard.press('Escape')
  await expect(dialog(yerin, '퇴사 처리합니다')).toBeHidden()
  // Escape must cancel without a trace: once the question is gone, the server's record may hold no
  // offboarding request.
  expect(await control.requests({ path: '/api/v1/iam/members/*/offboard' })).toEqual([])

  await button(detail, '퇴사 처리').click()
  await confirm(yerin, '‘박하린’ 님을 퇴사 처리합니다.')
  await expect(toast(yerin, '퇴사 처리 완료 — 직책 1건 해제, 기기 1대 연결 해제')).toBeVisible()
  // Her connection is cut at once; the window learns why from its next request.
  await harin.evaluate(() => api.fetchChannels().catch(() => undefined))
  await expect(sidebar(harin)).toBeHidden()
  await expect(detail).toContainText(/퇴사 · \d{4}\. \d+\. \d+\./)
  await button(detail, '닫기').click()
  await showTab(yerin, '팀')
  // The team she led stays, but its card now says that no lead is assigned.
  await expect(card(yerin, 'field')).toContainText('팀장 미지정')

  const jiwoo = await signIn('한지우')
  await openChannel(jiwoo, '성수 플래그십 오픈')
  // Messages she wrote earlier keep her name with the mark 퇴사. toBeAttached only asks that the
  // name is in the page, not that it can be seen.
  await expect(jiwoo.locator('[data-msg-id] [title="박하린 (퇴사)"]').first()).toBeAttached()

  await button(await openMember(yerin, '박하린'), '재입사').click()
  await confirm(yerin, '재입사 처리합니다')
  await expect(memberRow(yerin, '박하린')).toContainText(/활성.*팀원/)
  await expect(sidebar(await signIn('박하린'))).toBeVisible()
})

test('a team is created, filled, led and merged, a grade is mapped, and the audit log tells it', async ({ signInOnDesktop }) => {
  // The comma and the quotes would split a CSV field if they were not escaped; the export at the
  // end has to give back exactly this text.
  const name = '전시, "특별" 준비'
  const main = await signInOnDesktop(admin)
  // On the desktop the console opens in a window of its own. The listener starts before the click,
  // or the popup event could pass unheard.
  const [page] = await Promise.all([main.waitForEvent('popup'), openConsole(main)])
  await page.getByRole('button', { name: /허용/ }).click()
  await showTab(page, '팀')
  // The first try uses the slug of the team that the merge below goes into, so it is refused and
  // the open form gets a second slug.
  const form = await startCreating(page, '팀 생성', 'sales', name)
  await button(form, '생성').click()
  await expect(toast(page, 'slug')).toBeVisible()
  await form.getByLabel('slug *').fill('EXPO')
  await button(form, '생성').click()

  await card(page, 'expo').click()
  const drawer = dialog(page, 'expo')
  await drawer.getByLabel('팀 역할').selectOption('관리자')
  for (const person of ['한지우', '이도윤']) {
    await pickPerson(page, '이름 또는 이메일로 검색…', person)
    await button(drawer, '추가').click()
  }
  // The role was chosen once, before the loop, and must hold for both people added.
  await expect(drawer.getByRole('group', { name: '팀 멤버' }).getByText('관리자')).toHaveCount(2)
  // The first click opens the choice of a lead, and the second, after the picker, confirms it.
  await button(drawer, '지정').click()
  await pickPerson(page, '팀장으로 지정할 회원…', '한지우')
  await button(drawer, '지정').click()
  await expect(card(page, 'expo')).toContainText('팀장 한지우')
  await drawer.getByLabel('통폐합 대상').selectOption('영업')
  await button(drawer, '통폐합').click()
  await confirm(page, '‘영업’ 에 통폐합합니다.')
  await expect(card(page, 'sales')).toContainText('이도윤')
  await expect(card(page, 'expo')).toBeHidden()
  await expect(drawer).toBeHidden()

  await showTab(page, '직책')
  const grades = page.getByRole('region', { name: '직급 체계' })
  await expect(grades).toContainText('매니저 ×1')
  // This editor is opened only to be left open: saving the grades reloads the tab, and the check
  // for 취소 below expects it to be closed by then.
  await button(page.getByRole('region', { name: '대표 (CEO)' }), '변경').click()
  await button(grades, '편집').click()
  // 매니저 is in use but belongs to no grade yet. As an alias of the second grade it gets mapped, and
  // the 미매핑 notice disappears.
  await grades.getByLabel('별칭(쉼표로 구분)').nth(1).fill('대리, 매니저')
  await button(grades, '저장').click()
  await expect(toast(page, /직급 체계를 저장했습니다 \(매핑 \d+명\)/)).toBeVisible()
  await expect(grades).not.toContainText('미매핑')
  await expect(button(page, '취소'), 'The reload closes every editor').toHaveCount(0)

  await showTab(page, '감사로그')
  const log = page.getByRole('group', { name: '감사 로그' })
  await expect(page.getByText('300건')).toBeVisible()
  // The pattern fixes the order, newest first: the archiving that came with the merge leads, and
  // the creation, the first step, comes last.
  await expect(log).toContainText(/팀 보관.*expo.*팀 수정.*expo.*팀 멤버 설정.*이도윤.*팀 생성.*expo/)
  await page.getByLabel('동작 필터').selectOption('팀 생성')
  await expect(log).not.toContainText('팀 멤버 설정')
  const [download] = await Promise.all([page.waitForEvent('download'), button(page, 'CSV').click()])
  expect(download.suggestedFilename()).toMatch(/^iam-audit-\d{4}-\d\d-\d\d\.csv$/)
  // The bom option strips a byte order mark, which would otherwise stick to the first column's
  // name; columns turns the header row into keys.
  const rows = parse<Record<string, string>>(await readFile(await download.path()), { columns: true, bom: true })
  expect(rows[0]).toMatchObject({ actor: 'yerin.shin', target_id: 'expo', note: name })
  // The export follows the filter chosen on the page, so no other action may appear in it.
  expect(new Set(rows.map(({ action }) => action))).toEqual(new Set(['team.create']))
})

test('the console on the phone, with a server that keeps plain grades, fails, or has no such module', async ({ device, control }) => {
  const { app } = device
  // Turned before signing in, so the console meets a server without grade definitions from the
  // start and shows 직급 목록 instead of 직급 체계.
  await control.turn(dropGradeDefinitions)
  await device.signIn(admin)
  await press(device.page, '허용')
  await openConsole(app)

  await showTab(app, '직책')
  const grades = app.getByRole('region', { name: '직급 목록' })
  await button(grades, '편집').click()
  await grades.getByLabel('직급 추가').fill('수석')
  await button(grades, '추가').click()
  await button(grades, '저장').click()
  await expect(grades.getByRole('listitem').last()).toHaveText('6. 수석')

  const member = await openMember(app, '한지우')
  // Only the first change is refused. The select must fall back to 선임, and the same choice made
  // again goes through.
  await control.refuse('PATCH /api/v1/iam/members/*', 403, { error: '지금은 바꿀 수 없습니다' }, { times: 1 })
  await member.getByLabel('직급').selectOption('수석')
  await toast(app, '지금은 바꿀 수 없습니다').getByRole('button', { name: '닫기' }).click()
  await expect(member.getByLabel('직급')).toHaveValue('선임')
  await member.getByLabel('직급').selectOption('수석')
  await expect(memberRow(app, '한지우')).toContainText('수석')
  await button(member, '닫기').click()

  await showTab(app, '그룹')
  await card(app, 'safety-committee').click()
  await button(app, '그룹에서 제거').first().click()
  await expect(app.getByRole('heading', { name: '멤버 3' })).toBeVisible()
  await button(app, '보관').click()
  await confirm(app, '이 그룹을 보관할까요?')
  await expect(card(app, 'safety-committee')).toBeHidden()

  // The module goes away in the middle of a session. Leaving for a channel and coming back makes
  // the console open anew and notice it.
  await control.turn(setIamModule, { enabled: false })
  await openChannel(app, '공지사항')
  await openConsole(app)
  await expect(app.getByText('IAM 모듈이 비활성화되어 있습니다.')).toBeVisible()
})

test('the member search ends on the answer to what was typed last', async ({ signIn, control }) => {
  const page = await signIn(admin)
  await openConsole(page)
  await showTab(page, '회원')
  // The first, unfiltered list has to arrive before the hold is set, or the hold would catch that
  // request instead of the search.
  await expect(memberRow(page, '한지우')).toBeVisible()
  const late = await control.holdAnswer('GET /api/v1/iam/members', { times: 1 })
  const search = page.getByLabel('이름·태그·이메일 검색')
  await search.fill('jiwoo')
  // Waits until the search for jiwoo has really been sent; clearing the field sooner might mean
  // that it never is.
  await late.caught()
  await search.clear()
  await typeKorean(search, '박하린')
  await expect(memberRow(page, '한지우')).toBeHidden()
  // Listening starts before the release, and finished() waits for the whole body. Without both,
  // the checks below could pass before the outdated answer had arrived.
  const lateAnswer = page.waitForResponse(/q=jiwoo/)
  await late.release()
  await (await lateAnswer).finished()
  await expect(page.getByText('1명 (필터됨)')).toBeVisible()
  await expect(memberRow(page, '박하린')).toBeVisible()
})
