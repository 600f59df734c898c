/*
 * Follows proposals from an ordinary channel to a confirmed project, and checks that lists, panels
 * and separate windows agree when colleagues, slow answers or a lost network come between. card()
 * and panel() find a proposal in the list and its details, and openProposals() leads to the list.
 * Several tests act through the API as a second person while a page stays open, then expect that
 * page to catch up without a reload and to keep what is half-written in it.
 */
import type { Page } from '@playwright/test'
import { growCompany } from '../../sandbox/server/growth'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageField, openChannel, sidebarRow, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'

/**
 * Accepts the list of proposals as well as the pending one, so the same helper serves before and
 * after a proposal is advanced. It does not tell which of the two it found.
 */
const card = (page: Page, name: string) => page.getByRole('list', { name: /^(제안|대기) 프로젝트$/ }).getByRole('button', { name })
const panel = (page: Page) => page.getByRole('complementary', { name: '제안 정보' })
const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true })

async function openProposals(page: Page) {
  await openChannel(page, '제안 프로젝트')
  await tab(page, '제안 관리').click()
}

test('a channel becomes a proposal, is advanced, sent back, advanced again and confirmed in a window of its own', async ({
  signIn,
  signInOnDesktop,
  control,
}) => {
  const name = '속초 전망대'
  // Made through the API before anyone signs in, so that both people find the channel from the
  // start. Its slug is also how the proposal is addressed at the end.
  await (await control.actAs('seongho.bae')).ask('POST', '/channels', { slug: 'sokcho', name, visibility: 'public' })
  const [chief, admin] = await Promise.all([signIn('배성호'), signInOnDesktop('신예린')])
  // Only what comes after the administrator's first look at the menus is new there.
  const kept = () => control.requests({ method: 'PUT', path: '/api/v1/prefs', person: 'yerin.shin' })
  // The bodies are searched as text, since only the presence of the key matters. The poll allows
  // for a request that is sent some time after the page has opened.
  await expect.poll(async () => JSON.stringify(await kept())).toContain('projectMenuSeen.pending')
  await openChannel(chief, name)
  await button(chief, '채널 정보').click()
  await button(chief, '제안 프로젝트로 승격').click()
  await button(dialog(chief, '제안 프로젝트로 승격'), '승격').click()
  await expect(sidebarRow(chief, name)).toBeHidden()

  await openProposals(chief)
  await card(chief, name).click()
  await expect(messageField(chief, name)).toBeVisible()
  await button(chief, '정보 펼치기').click()
  await button(panel(chief), '협상').click()
  await expect(card(chief, name)).toContainText('협상')
  await panel(chief).getByLabel('활동 종류').selectOption('방문')
  await panel(chief).getByPlaceholder('미팅·연락·제출').fill('<b>현장</b> 실측')
  await chief.keyboard.press('Control+Enter')
  // The tags must show up as plain characters: had they been taken for markup, the text would read
  // 현장 실측 without them. The array with one pattern also demands exactly one entry.
  await expect(panel(chief).getByRole('listitem')).toHaveText([/^방문배성호.*<b>현장<\/b> 실측$/])
  await expectAccessible(chief)

  async function advance(note: string) {
    await button(panel(chief), '진행 전환 요청').click()
    // insertText types into whatever has the focus, so the note would go astray if the field were
    // not focused yet.
    await expect(dialog(chief).getByLabel('전환 사유 (선택)')).toBeFocused()
    await chief.keyboard.insertText(note)
    await button(dialog(chief), '진행 전환 요청').click()
    await expect(card(chief, name)).toBeHidden()
    await expect(panel(chief)).toBeHidden()
  }
  await advance('발주 예정')
  await expect(sidebarRow(admin, '대기 프로젝트')).toContainText('NEW')

  await openChannel(admin, '대기 프로젝트')
  await card(admin, name).click()
  await button(admin, '정보 펼치기').click()
  await expect(panel(admin).getByText('“발주 예정”')).toBeVisible()
  await expect(panel(admin).getByRole('listitem')).toHaveCount(1)
  // The entry was written by somebody else, so it offers this person no buttons. Hidden ones are
  // counted too, or a button that merely waits out of sight would go unnoticed.
  await expect(panel(admin).getByRole('listitem').getByRole('button', { includeHidden: true })).toHaveCount(0)
  await button(panel(admin), '제안으로').click()
  await expect(card(admin, name)).toBeHidden()

  await chief.getByPlaceholder('제안 검색').fill('속초')
  await card(chief, name).click()
  // A reason of nothing but spaces does not stop the request: the dialog still goes through and
  // the proposal leaves the list.
  await advance('  ')

  await admin.setViewportSize({ width: 1100, height: 800 })
  await admin.getByPlaceholder('제안 검색').fill('속초')
  const [popOut] = await Promise.all([admin.context().waitForEvent('page'), card(admin, name).click()])
  await expect(messageField(popOut, name)).toBeVisible()
  // Nothing leads back to an activity that is half-written here, so it goes along, and only once.
  await panel(popOut).getByPlaceholder('미팅·연락·제출').fill('계약서 날인')
  await button(panel(popOut), '진행 확정').click()
  // Typed with a space on either side, the code must be stored without them, as the check of the
  // proposal below shows.
  await dialog(popOut).getByLabel('ERP 프로젝트코드 (선택)').fill(' 260410-01 ')
  // The first press fails at saving the activity and goes no further. The second saves it and
  // fails at the promotion. The third press, after the loop, has only the promotion left to do, so
  // the activity must not be sent again.
  for (const request of ['activities', 'promote']) {
    await control.refuse(`POST /api/v1/proposals/*/${request}`, 503, { error: `${request} 점검` }, { times: 1 })
    await button(dialog(popOut), '승격').click()
    await expect(toast(popOut, `${request} 점검`)).toBeVisible()
  }
  // The window closes itself on success, so the wait for that has to be in place before the press.
  // dispatchEvent hands the click straight to the button, without the pointer steps that the
  // closing could interrupt.
  await Promise.all([popOut.waitForEvent('close'), button(dialog(popOut), '승격').dispatchEvent('click')])
  await expect(toast(admin, '진행 프로젝트로 확정되었습니다')).toBeVisible()
  await expect(card(admin, name)).toBeHidden()
  const { ask } = await control.actAs('yerin.shin')
  const { proposal } = (await ask('GET', '/proposals/sokcho')).body
  expect(proposal).toMatchObject({ lifecycle: 'active', stage: 'won', promoted_project_code: '260410-01', advance_note: '' })
  const { activities } = (await ask('GET', '/proposals/sokcho/activities')).body
  // An array has to match in length as well, so a half-written activity saved twice would make
  // three entries and fail. The newest comes first.
  expect(activities).toMatchObject([{ body: '계약서 날인' }, { body: '<b>현장</b> 실측' }])
})

test('from the dashboard each proposal opens where it belongs by now, and its own window once', async ({ signInOnDesktop }) => {
  const page = await signInOnDesktop('임채원')
  const windows = page.context().pages()
  await page.setViewportSize({ width: 1050, height: 800 })
  async function openMine(name: string) {
    await openChannel(page, '제안 프로젝트')
    // isVisible answers at once and does not wait. The dashboard tab is pressed only where it is
    // on screen at that moment.
    if (await tab(page, '대시보드').isVisible()) await tab(page, '대시보드').click()
    await tab(page, '내 업무').click()
    await page.getByRole('button', { name }).click()
  }
  const [own] = await Promise.all([page.context().waitForEvent('page'), openMine('제주 공항 라운지 제안')])
  await expect(messageField(own)).toBeVisible()
  await tab(page, '대시보드').click()
  await tab(page, '제안 관리').click()
  await expect(card(page, '제주 공항 라운지 제안')).toBeVisible()

  await openMine('온담호텔 여수 로비 미디어월')
  await expect(messageField(page, '온담호텔 여수 로비 미디어월')).toBeVisible()
  await page.setViewportSize({ width: 1500, height: 800 })
  await openMine('별마루과학관 천체관 돔 영상')
  await expect(messageField(page, '별마루과학관 천체관 돔 영상')).toBeVisible()
  await expect(card(page, '별마루과학관 천체관 돔 영상')).toHaveAttribute('aria-current', 'true')
  // The card could have been found in either list; this settles that it is the pending one.
  await expect(page.getByRole('list', { name: '대기 프로젝트' })).toBeVisible()
  // Three proposals were opened, but only the first got a window of its own. The other two
  // appeared in the page itself.
  expect(page.context().pages()).toHaveLength(windows.length + 1)
})

test('what a colleague changes while the computer sleeps is there afterwards, in the list and in a window of its own', async ({
  signInOnDesktop,
  control,
}) => {
  const name = '제주 공항 라운지 제안'
  const page = await signInOnDesktop('임채원')
  await openProposals(page)
  await page.setViewportSize({ width: 1050, height: 800 })
  const [own] = await Promise.all([page.context().waitForEvent('page'), card(page, name).click()])
  await panel(own).getByPlaceholder('미팅·연락·제출').fill('반쯤 쓴 활동')

  const { ask } = await control.actAs('seongho.bae')
  const [{ proposal_code }] = (await ask('GET', `/proposals?search=${encodeURIComponent(name)}`)).body.proposals
  // The change has to fall between taking the network and giving it back, so that neither window
  // can hear of it as it happens. The colleague's request still goes through, because only this
  // person is cut off.
  const network = await control.takeNetwork('chaewon.lim')
  await ask('PATCH', `/proposals/${proposal_code}`, { stage: 'won' })
  await network.giveBack()
  await expect(card(page, name)).toContainText('수주')
  await expect(button(panel(own), '수주')).toHaveAttribute('aria-pressed', 'true')
  await expect(panel(own).getByPlaceholder('미팅·연락·제출')).toHaveValue('반쯤 쓴 활동')
})

test('a late answer changes the list, and leaves alone what was chosen meanwhile', async ({ signIn, control }) => {
  const page = await signIn('임채원')
  await openProposals(page)
  await card(page, '모노하우스 판교점').click()
  await button(page, '정보 펼치기').click()
  await expect(button(panel(page), '수주')).toBeVisible()
  // The stage button is awaited first. Otherwise this check could pass simply because the panel
  // had not loaded.
  await expect(button(panel(page), '진행 전환 요청')).toBeHidden()
  const held = await control.holdAnswer('PATCH /api/v1/proposals/*')
  await button(panel(page), '수주').click()
  // The change must be on its way before another proposal is chosen, or there would be no late
  // answer to test.
  await held.caught()

  await card(page, '지역 축제').click()
  await held.release()
  // The answer still belongs to the proposal it was sent for: its card takes the new stage, while
  // the panel stays with the one chosen since.
  await expect(card(page, '모노하우스 판교점')).toContainText('수주')
  await expect(panel(page).getByRole('heading', { name: '지역 축제' })).toBeVisible()
  await expect(page.getByText('연결된 채널이 없습니다')).toBeVisible()
  await expect(messageField(page)).toBeHidden()
})

test('on a phone, my work leads into a proposal, whose activity I change and delete', async ({ signIn, control }) => {
  const page = await signIn('한지우', phone)
  await openChannel(page, '제안 프로젝트')
  await expect(page.getByText('등록자별 랭킹')).toBeVisible()
  await expect(tab(page, '경영진')).toBeHidden()
  await expectAccessible(page)
  await tab(page, '내 업무').click()
  await page.getByRole('button', { name: '제주 공항 라운지 제안' }).click()

  const entries = panel(page).getByRole('listitem')
  const mine = entries.filter({ hasText: '한지우' })
  await mine.getByRole('button', { name: '수정' }).click()
  await mine.getByRole('textbox').fill('라운지를 다시 실측했습니다')
  await control.refuse('PATCH /api/v1/proposals/*/activities/*', 503, { error: '점검 중입니다' }, { times: 1 })
  await button(mine, '저장').click()
  await button(toast(page, '점검 중입니다'), '닫기').click()
  // The refused save has to leave the field open with its text. It is not filled again here, so
  // the expected words can only come from the first attempt.
  await mine.getByRole('textbox').press('Control+Enter')
  await expect(mine).toContainText(/\(수정됨\).*라운지를 다시 실측했습니다/)
  await mine.getByRole('button', { name: '삭제' }).click()
  await button(dialog(page, '이 활동을 삭제할까요?'), '삭제').click()
  await expect(entries).toHaveCount(2)

  await tab(page, '채널').first().click()
  await expect(messageField(page, '제주 공항 라운지 제안')).toBeVisible()
  await button(page, '프로젝트 목록').click()
  await button(page, '단계 전체').click()
  await page.getByRole('menuitemcheckbox', { name: '실패' }).click()
  await expect(card(page, '')).toHaveCount(2)
})

test('a proposal that somebody else moves on leaves the list, and stays open as what it is by now', async ({ signIn, control }) => {
  const name = '제주 공항 라운지 제안'
  const page = await signIn('한지우')
  await openProposals(page)
  await card(page, name).click()
  await button(page, '정보 펼치기').click()
  await panel(page).getByPlaceholder('미팅·연락·제출').fill('현장에서')
  const chief = await control.actAs('seongho.bae')
  await chief.ask('POST', '/proposals/P1016/advance', { note: '발주 예정' })
  await expect(panel(page).getByText('“발주 예정”')).toBeVisible()
  // The card goes just as when one advances a proposal oneself, but the panel stays: it closes
  // after one's own request, not after a colleague's, and so the draft survives.
  await expect(card(page, name)).toBeHidden()
  await expect(panel(page).getByPlaceholder('미팅·연락·제출')).toHaveValue('현장에서')
  // A change of its stage is no move of the user's, and leaves it open as well.
  await button(panel(page), '협상').click()
  await expect(button(panel(page), '협상')).toHaveAttribute('aria-pressed', 'true')
  await expect(panel(page).getByPlaceholder('미팅·연락·제출')).toHaveValue('현장에서')
})

test('proposals from years ago are among my work, and open from the dashboard', async ({ signIn, control }) => {
  await control.turn(growCompany)
  // The space after the number keeps the pattern from matching a longer code such as P5510.
  const oldest = /P551 /
  const [page, chief] = await Promise.all([signIn('한지우'), signIn('배성호')])
  await openChannel(page, '제안 프로젝트')
  await tab(page, '내 업무').click()
  await expect(page.getByRole('button', { name: oldest })).toBeVisible()
  await openChannel(chief, '제안 프로젝트')
  await chief.getByRole('button', { name: oldest }).click()
  // The list says it holds the latest 400, yet this older proposal has to open from the dashboard
  // with its details.
  await expect(chief.getByText('최근 400건')).toBeVisible()
  await button(chief, '정보 펼치기').click()
  await expect(panel(chief)).toContainText('₩2,000,000,000')
})
