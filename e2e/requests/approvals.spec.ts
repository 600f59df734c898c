/*
 * Follows approval documents from a chat command or a form to their decision, with browser pages
 * for the people watched and direct server calls for those who only have to decide. Drafts come
 * from a model on the desktop or from a local server whose answers the test sets. Much of the rest
 * concerns text that must not get lost: in a closed form, in a draft being rewritten, or in a
 * comment on a document decided meanwhile. Boxes are opened by name, and a document's dialog is
 * found by its title.
 */
import type { Page } from '@playwright/test'
import { modelLoadMs } from '../../sandbox/desktop/namespaces/webllm/process'
import { localModelName } from '../../sandbox/server/model/local-server'
import { localServerAddress, planAnswer } from '../../sandbox/server/model/switches'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, openChannel, openTool, sendMessage, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'

const box = (page: Page, name: string) => page.getByRole('navigation', { name: '결재함' }).getByRole('button', { name })

/**
 * The button is looked for inside the region of the chosen box, so a document of the same title in
 * another box cannot be opened by mistake.
 */
async function openDocument(page: Page, boxName: string, title: string) {
  await box(page, boxName).click()
  await page.getByRole('region', { name: boxName }).getByRole('button', { name: title }).click()
  return dialog(page, title)
}

test("a sentence is drafted by the desktop's model and goes along a line with a parallel group", async ({
  signIn,
  signInOnDesktop,
  control,
}) => {
  const [jiwoo, harin] = await Promise.all([signInOnDesktop('한지우'), signIn('박하린', phone)])
  await openChannel(jiwoo, '제품 기획')
  await sendMessage(jiwoo, '/결재 다음 주 월·화 연차 쓰겠습니다')
  await button(dialog(jiwoo, '전자결재'), '허용').click()
  const form = dialog(jiwoo, '새 기안')
  await button(form, '모델 다운로드 (~1.5GB)').click()
  // The download has to be under way before the clock is advanced; otherwise the time would pass
  // before there is a load to finish.
  await expect.poll(() => jiwoo.evaluate(() => api.webllm?.status())).not.toMatchObject({ phase: 'idle' })
  await control.advanceClock(modelLoadMs)
  await expect(form.getByLabel('제목')).toHaveValue('휴가 신청')
  // A date without a time is parsed as UTC, so the weekday is read in UTC too; a local reading
  // could be a day off. Monday and Tuesday, as the sentence asked, give 1 and 2.
  const weekdayIn = async (label: string) => new Date(await form.getByLabel(label).inputValue()).getUTCDay()
  expect([await weekdayIn('시작일 *'), await weekdayIn('종료일 *')]).toEqual([1, 2])

  for (const name of ['박하린', '신예린', '권나은']) {
    await form.getByPlaceholder('결재자 검색').fill(name)
    // Enter takes what the list offers, so it waits for the option, and the next name waits until
    // this one is in the line.
    await expect(form.getByRole('option', { name })).toBeVisible()
    await jiwoo.keyboard.press('Enter')
    await expect(form.getByRole('listitem').filter({ hasText: name })).toBeVisible()
  }
  // Joins the third approver to the second: the line becomes one person, then a group of two,
  // which the detail later shows as a parallel second stage.
  await form.getByRole('listitem').filter({ hasText: '권나은' }).getByLabel('동시').check()
  await button(form, '현재 결재선 저장').click()
  await form.getByLabel('결재선 이름').fill('휴가용')
  await jiwoo.keyboard.press('Enter')
  await expect(toast(jiwoo, "결재선 '휴가용' 저장됨")).toBeVisible()
  await expectAccessible(jiwoo, '[role="dialog"]')
  // A name typed but not picked holds the submission back, as it would otherwise be dropped
  // without notice. Clearing the field lets the same form through.
  await form.getByPlaceholder('참조자 검색').fill('최민준')
  await button(form, '상신').click()
  await expect(toast(jiwoo, "'최민준' 은(는) 선택되지 않았습니다")).toBeVisible()
  await form.getByPlaceholder('참조자 검색').clear()
  await button(form, '상신').click()
  await expect(form).toBeHidden()

  await openTool(harin, '전자결재')
  const waiting = await openDocument(harin, '결재대기', '휴가 신청')
  // A rejection needs a reason, so this press only brings up the notice, and the document can
  // still be approved below.
  await button(waiting, '반려').click()
  await expect(toast(harin, '반려 사유를 입력하세요')).toBeVisible()
  await waiting.getByLabel('의견').fill('<b>잘</b> 다녀오세요')
  await button(waiting, '승인').click()
  // The comment's tags must appear as typed characters; if they were taken as markup, the text
  // would no longer match.
  await expect(waiting.getByRole('listitem')).toContainText(['<b>잘</b> 다녀오세요', '2단계 · 병렬'])
  await expect(button(waiting, '승인')).toBeHidden()

  // The group decides in the reverse of the order in which it was entered, so neither member may
  // have to wait for the other. Taking the first pending item relies on the new document leading
  // each list.
  for (const tag of ['naeun.kwon', 'yerin.shin']) {
    const { ask } = await control.actAs(tag)
    await ask('POST', `/approvals/${(await ask('GET', '/approvals?box=pending')).body.items[0]._id}/approve`, {})
  }
  await expect(await openDocument(jiwoo, '완료함', '휴가 신청')).toContainText('승인완료')
})

test('an Ollama server drafts without ever seeing the token, and what it gets wrong is shown', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  const address = await control.turn(localServerAddress)
  await openTool(page, '전자결재')
  await button(page, '설정').last().click()
  await page.getByLabel('AI 초안 사용').check()
  await expect(page.getByText('WebGPU 사용 불가')).toBeVisible()
  // Stored before the backend is chosen, so that the choice already finds the test's address. The
  // trailing slash is deliberate: the request awaited below has a single slash before "api".
  await page.evaluate((ollamaEndpoint) => {
    // The default address may be a real server on this machine.
    localStorage.setItem('plugin.approval.settings.v1', JSON.stringify({ aiDraftEnabled: true, ollamaEndpoint }))
  }, `${address}/`)
  await page.getByLabel('추론 백엔드').selectOption('ollama')
  await expect(page.getByText('서버에 연결됨')).toBeVisible()
  await page.getByLabel('모델').selectOption(localModelName)

  await openChannel(page, '제품 기획')
  // The wait starts before the message is sent, since a request made earlier than the wait would
  // be missed.
  const asked = page.waitForRequest(`${address}/api/chat`)
  await sendMessage(page, '/결재 전시 도록을 추가로 인쇄하고자 합니다')
  const form = dialog(page, '새 기안')
  await expect(form.getByLabel('내용 *')).toHaveValue('전시 도록을 추가로 인쇄하고자 합니다')
  // Playwright gives header names in lower case, so the pattern needs no flag for case.
  expect(Object.keys(await (await asked).allHeaders()).filter((name) => /token|authorization/.test(name))).toEqual([])

  // The model answers with a vague date and a range. The date stays as written for the user to
  // correct, and "3-4일" loses its unit but remains "3-4" instead of becoming one number.
  await control.turn(planAnswer, { text: JSON.stringify({ template_key: 'leave', fields: { start_date: '다음 달 초', days: '3-4일' } }) })
  await button(form, '양식에 채우기').click()
  await expect(form.getByLabel('시작일 *')).toHaveValue('다음 달 초')
  await expect(form.getByLabel('일수 *')).toHaveValue('3-4')

  await form.getByLabel('양식', { exact: true }).selectOption('expense')
  const amount = form.getByLabel('금액 (원) *')
  // An amount written with a Korean number word is refused, not cut down to 150. The field keeps
  // the text and is marked invalid.
  await amount.fill('150만원')
  await button(form, '상신').click()
  await expect(toast(page, '숫자를 읽을 수 없습니다')).toBeVisible()
  await expect(amount).toHaveValue('150만원')
  await expect(amount).toHaveAttribute('aria-invalid')

  await form.getByLabel('양식', { exact: true }).selectOption('general')
  await form.getByLabel('내용 *').fill('도록 200부')
  await button(form, '결재선 불러오기').click()
  await form.getByRole('button', { name: '지출 결재' }).click()
  // With the list open and text in the search, three presses of Escape are needed: one hides the
  // list, one empties the search, and one closes the form.
  await form.getByPlaceholder('참조자 검색').fill('최민준')
  await expect(form.getByRole('option', { name: '최민준' })).toBeInViewport()
  // The Escapes of the list and of its search are not the form's, whose own loses nothing.
  await page.keyboard.press('Escape')
  await expect(form.getByRole('option', { name: '최민준' })).toBeHidden()
  await page.keyboard.press('Escape')
  await expect(form.getByPlaceholder('참조자 검색')).toHaveValue('')
  await page.keyboard.press('Escape')
  await expect(form).toBeHidden()
  await button(page, '새 기안').click()
  await expect(form).toContainText('저장하지 않은 변경이 있습니다')
  await expect(form.getByLabel('결재 받을 내용')).toHaveValue('')
  await expect(form.getByLabel('제목'), 'What is typed at once goes there, and a blank closes nothing').toBeFocused()
  await expect(form.getByLabel('내용 *')).toHaveValue('도록 200부')
  await form.getByPlaceholder('참조자 검색').fill('최민준')
  await form.getByRole('option', { name: '최민준' }).click()
  await expect(form.getByPlaceholder('참조자 검색')).toHaveValue('')
  await button(form, '임시저장').click()

  await button(await openDocument(page, '기안함', '전시 도록을'), '수정').click()
  const rewriting = dialog(page, '임시저장 문서 수정')
  await rewriting.getByLabel('내용 *').fill('도록 300부')
  await page.keyboard.press('Escape')
  // What its form has kept is not in the document yet.
  await button(await openDocument(page, '기안함', '전시 도록을'), '상신').click()
  await expect(rewriting).toContainText('저장하지 않은 변경이 있습니다')
  await expect(rewriting.getByLabel('내용 *')).toHaveValue('도록 300부')
  // Saving here has to replace the draft, so the box is then expected to hold one document of this
  // title, with the new text and the reference person chosen earlier.
  await button(rewriting, '임시저장').click()
  await expect(rewriting).toBeHidden()
  await expect(page.getByRole('region', { name: '기안함' }).getByRole('button', { name: '전시 도록을' })).toHaveCount(1)
  const draft = await openDocument(page, '기안함', '전시 도록을')
  await expect(draft).toContainText('도록 300부')
  await expect(draft).toContainText('수신참조: 최민준')
  // A double click is played as two presses, because the button under the pointer changes in
  // between. Hovering waits for the recall button to appear; the press with a click count of 2
  // must leave the document in progress, while the ordinary click afterwards recalls it.
  await button(draft, '상신').hover()
  await page.mouse.down()
  await page.mouse.up()
  // The second click of a double click does not take it back.
  await button(draft, '회수').hover()
  await page.mouse.down({ clickCount: 2 })
  await page.mouse.up({ clickCount: 2 })
  await expect(draft.getByRole('heading').first()).toContainText('진행중')
  await button(draft, '회수').click()
  await expect(draft.getByRole('heading').first()).toContainText('회수')
})

test('a decision comes too late after a rejection in the same group, and keeps its comment', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openTool(page, '전자결재')
  const detail = await openDocument(page, '결재대기', '55형 실외 디스플레이')
  await detail.getByLabel('의견').fill('견적을 하나 더 받아 주세요')
  // The other member of the group rejects through the server while this page still shows the
  // document as open, so the page's own decision is refused as late.
  const { ask } = await control.actAs('naeun.kwon')
  const { items } = (await ask('GET', '/approvals?box=pending')).body
  await ask('POST', `/approvals/${items.find(({ title }: { title: string }) => title.startsWith('55형'))._id}/reject`, {
    comment: '예산 초과',
  })

  await button(detail, '반려').click()
  await expect(toast(page, '처리 실패: 이미 결재가 끝났거나 회수된 문서입니다.')).toBeVisible()
  await expect(detail.getByLabel('의견')).toHaveValue('견적을 하나 더 받아 주세요')
})

test("a decision is known in the user's other window, also where the document is open", async ({ signIn, address }) => {
  const page = await signIn('한지우')
  // A page of the same context shares the sign-in, so both windows belong to one user.
  const other = await page.context().newPage()
  await other.goto(`${address}/web/#app-window?kind=plugin&arg=approval`)
  await openTool(page, '전자결재')
  const title = '디자인 도구 연간 구독'
  const [detail, otherDetail] = [await openDocument(page, '결재대기', title), await openDocument(other, '결재대기', title)]
  // The typed comment makes this window the harder case: even with text in it, its approve button
  // has to go once the first window has decided.
  await otherDetail.getByLabel('의견').fill('필요합니다')
  await button(detail, '승인').click()
  await expect(button(otherDetail, '승인')).toBeHidden()
  await button(otherDetail, '닫기').click()
  await expect(other.getByRole('region', { name: '결재대기' }).getByRole('button', { name: title })).toBeHidden()
})
