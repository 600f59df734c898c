/*
 * Plays the task tool in real pages, often with two people signed in, to check what one of them
 * sees of the other's change in lists, badges, the open detail and toasts. On the web `openTasks`
 * comes first on a page, because it also closes the help that opens over the tool; the desktop
 * test does the same by hand after granting a permission. Steps within a test build on one
 * another, so a task closed early is looked for later under another tab. Where `control` is used,
 * the server's answers are refused, held or cut off to reach states that clicking alone would not.
 */
import type { Page } from '@playwright/test'
import { expectAccessible } from '../support/accessibility'
import { typeKorean } from '../support/korean-input'
import { button, dialog, openChannel, openTool, sendMessage, sidebarRow, toast } from '../support/locators'
import { expect, layouts, test } from '../support/people'

/**
 * Playwright takes a string name as a part of the whole name, so a title finds its row whatever
 * else the row says, and an empty title matches every row in the list.
 */
const row = (page: Page, title: string) => page.getByRole('group', { name: '할일 목록' }).getByRole('button', { name: title })
const detail = (page: Page) => page.getByRole('region', { name: '할일 상세' })
const tab = (page: Page, name: string) => page.getByRole('tab', { name })

/** The help opens by itself on the first visit. */
async function openTasks(page: Page) {
  await openTool(page, '할일/요청')
  await button(dialog(page, '할일/요청 사용법'), '확인').click()
}

test('a request from the message field reaches a colleague, and both carry it to its end', async ({ signIn }) => {
  const [jiwoo, haneul] = await Promise.all([signIn('한지우'), signIn('류하늘')])
  await openTasks(haneul)
  // Seeing the list empty first gives the counts below their meaning: the 1 in the sidebar and on
  // the tab comes from the request just sent.
  await expect(haneul.getByText('할일이 없습니다')).toBeVisible()

  await button(jiwoo, 'DM').click()
  await button(jiwoo, '새 다이렉트 메시지').click()
  await dialog(jiwoo).getByRole('textbox').fill('류하늘')
  await dialog(jiwoo).getByRole('button', { name: '류하늘' }).click()
  await sendMessage(jiwoo, '/요청 @haneul.ryu 인터뷰 질문지 검토 !높음')
  await expect(sidebarRow(haneul, '할일/요청')).toHaveText(/1$/)
  await expect(tab(haneul, '받은 요청')).toHaveText(/1$/)
  await row(haneul, '인터뷰 질문지 검토').click()
  await expect(sidebarRow(haneul, '할일/요청')).not.toHaveText(/\d/)
  await expect(button(detail(haneul), '상태: 대기')).toBeVisible()
  // `toBeHidden` also passes when no such button exists. The status button is awaited first, so
  // that the detail is known to be drawn before something is found missing from it.
  await expect(button(detail(haneul), '삭제')).toBeHidden()
  // To its receiver, "dm:haneul.ryu" would name a conversation with themselves.
  await expect(detail(haneul)).not.toContainText('dm:')

  await openTasks(jiwoo)
  await tab(jiwoo, '내가 요청').click()
  await row(jiwoo, '인터뷰 질문지 검토').click()
  await expect(button(detail(jiwoo), 'dm:haneul.ryu')).toBeVisible()
  await button(detail(jiwoo), '인터뷰 질문지 검토').click()
  await jiwoo.keyboard.press('End')
  const typing = await typeKorean(detail(jiwoo).getByRole('textbox', { name: '제목' }), ' 부탁')
  // This Enter only ends the composition of the last syllable, so the title must still be in its
  // field afterwards. The plain Enter that follows saves it, and haneul's open detail shows the
  // new title.
  await typing.pressEnter()
  await expect(detail(jiwoo).getByRole('textbox', { name: '제목' })).toBeFocused()
  await jiwoo.keyboard.press('Enter')
  await expect(detail(haneul).getByRole('heading', { name: '인터뷰 질문지 검토 부탁' })).toBeVisible()

  // It stays open until a comment that was begun is sent, whoever finishes it, and so do the words.
  await detail(jiwoo).getByRole('textbox', { name: '댓글' }).fill('고마워요')
  // The click takes the focus out of the comment field. From here on the unsent words alone, not
  // the caret, have to keep the detail open.
  await detail(jiwoo).getByText('댓글 (0)').click()
  await detail(haneul).getByRole('textbox', { name: '댓글' }).fill('오늘 안에 볼게요')
  await haneul.keyboard.press('Control+Enter')
  // Given an array, Playwright compares the whole list: exactly one comment is expected, since
  // jiwoo's own is still a draft.
  await expect(detail(jiwoo).getByRole('listitem')).toContainText(['오늘 안에 볼게요'])

  await button(detail(haneul), '상태: 대기').click()
  await haneul.getByRole('menuitemcheckbox', { name: '완료' }).click()
  await expect(row(jiwoo, '인터뷰 질문지 검토 부탁')).toBeHidden()
  await expect(button(detail(jiwoo), '상태: 완료')).toBeVisible()
  // Sending the draft removes the last reason to keep a finished task open under '내가 요청', so the
  // detail closes by itself.
  await button(detail(jiwoo), '등록').click()
  await expect(detail(jiwoo)).toBeHidden()
  await tab(jiwoo, '완료').click()
  await row(jiwoo, '인터뷰 질문지 검토 부탁').click()

  // So it does while somebody is in a field, though nothing stands there yet.
  await button(detail(jiwoo), '설명 추가하기…').click()
  await tab(haneul, '완료').click()
  await row(haneul, '인터뷰 질문지 검토 부탁').click()
  await button(detail(haneul), '상태: 완료').click()
  await haneul.getByRole('menuitemcheckbox', { name: '대기' }).click()
  await expect(row(jiwoo, '인터뷰 질문지 검토 부탁')).toBeHidden()
  // No field is named here, so the words go to whatever has the focus. They arrive only if the
  // empty description kept it while haneul's change took the task out of this list.
  await jiwoo.keyboard.type('질문은 다섯 개')
  await jiwoo.keyboard.press('Control+Enter')
  await expect(detail(jiwoo)).toBeHidden()
  await tab(haneul, '내 할일').click()
  await row(haneul, '인터뷰 질문지 검토 부탁').click()
  await expect(detail(haneul)).toContainText('질문은 다섯 개')

  // A private channel is named only to those who are in it.
  await openChannel(jiwoo, '코드 리뷰')
  await sendMessage(jiwoo, '/요청 @haneul.ryu 문구 확인')
  await row(haneul, '문구 확인').click()
  await expect(detail(haneul)).toContainText('jiwoo.han')
  await expect(detail(haneul)).not.toContainText('code-review')
})

for (const [where, options] of layouts) {
  test(`a task is made in the dialog, found and deleted ${where}`, async ({ signIn }) => {
    const page = await signIn('한지우', options)
    await openTasks(page)
    await button(page, '새 할일').click()
    const form = dialog(page, '새 할일 / 요청')
    await form.getByLabel('제목').fill('간판 도면 받기')
    // Escape closes the dialog but keeps the title for the next opening. '변경 버리기' is what empties
    // the form, and it leaves the dialog open.
    await page.keyboard.press('Escape')
    await button(page, '새 할일').click()
    await expect(form.getByLabel('제목')).toHaveValue('간판 도면 받기')
    await button(form, '변경 버리기').click()
    await expect(form.getByLabel('제목')).toHaveValue('')
    await form.getByLabel('제목').fill('간판 도면 받기')
    await form.getByLabel('설명 (선택)').fill('측면도 포함')
    await button(form, 'jiwoo.han (나)').click()
    // A name that is typed but not picked from the options assigns nobody. The first '생성' has to
    // say so and keep the form, or the task would go out without the person meant.
    await page.getByRole('combobox', { name: '사용자 검색 (이름 / 태그)' }).fill('민준')
    await button(form, '생성').click()
    await expect(toast(page, "'민준' 은(는) 선택되지 않았습니다")).toBeVisible()
    await button(form, 'jiwoo.han (나)').click()
    await page.getByRole('option', { name: '최민준' }).click()
    await form.getByRole('textbox', { name: '마감 (선택)' }).fill('2031-03-12 15:00')
    await button(form, '생성').click()

    await tab(page, '내가 요청').click()
    // The word searched for stands only in the description, '측면도 포함', so a match on titles alone
    // would find nothing. The array with one pattern then demands a single row.
    await page.getByPlaceholder('제목/내용 검색').fill('측면도')
    await expect(row(page, '')).toHaveText([/간판 도면 받기.*minjun\.choi.*3\. 12\./])
    await row(page, '간판 도면 받기').click()
    await expect(button(detail(page), '마감: 3. 12. 오후 03:00')).toBeVisible()
    await button(detail(page), '상태: 대기').click()
    await page.getByRole('menuitemcheckbox', { name: '취소' }).click()
    await expect(row(page, '간판 도면 받기')).toBeHidden()
    // A cancelled task is kept under '완료' too. The search stays set across the tabs, which is why
    // the emptied list ends with '검색 결과 없음'.
    await tab(page, '완료').click()
    await row(page, '간판 도면 받기').click()
    await button(detail(page), '삭제').click()
    await button(dialog(page, '할일 삭제'), '삭제').click()
    await expect(page.getByText('검색 결과 없음')).toBeVisible()
  })
}

test('what the server refuses is said, and nothing typed is lost', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openTasks(page)
  await row(page, '법인카드 영수증 정리').click()
  const comment = detail(page).getByRole('textbox', { name: '댓글' })
  await comment.fill('확인했습니다')
  await button(detail(page), '등록').click()
  // Waiting for the empty field separates the two posts. Without it, the end of the first could
  // wipe the same words when they are filled in again.
  await expect(comment).toHaveValue('')
  // The same words again are another comment, also when their first try fails.
  await control.refuse('POST /api/v1/tasks/*/comments', 503, { error: '점검 중입니다' }, { times: 1 })
  await comment.fill('확인했습니다')
  await button(detail(page), '등록').click()
  await expect(toast(page, '댓글 등록 실패: 점검 중입니다')).toBeVisible()
  await comment.press('Escape')
  await expect(comment).toHaveValue('확인했습니다')
  await comment.press('Control+Enter')
  await expect(comment).toHaveValue('')
  // Two, neither one nor three: the retry was not mistaken for a repeat of the first comment, and
  // the refused try left nothing behind.
  await expect(detail(page).getByRole('listitem')).toHaveCount(2)

  // A computer that has just woken has heard nothing of what its user wrote on the phone.
  await control.holdConnections()
  const onPhone = await control.actAs('jiwoo.han')
  const { body } = await onPhone.ask('GET', `/tasks?q=${encodeURIComponent('법인카드 영수증 정리')}`)
  await onPhone.ask('PATCH', `/tasks/${body.tasks[0].id}`, { description: '택시 영수증 추가' })
  await button(detail(page), '설명 추가하기…').click()
  await page.keyboard.type('식대 영수증 추가')
  // Leaving the field is what saves it. As the description has changed in the meantime, the typed
  // words do not replace it: the toast hands them back, and the detail shows what the phone wrote.
  await detail(page).getByText('댓글 (2)').click()
  await expect(toast(page, '그사이 다른 기기에서 바뀌었습니다')).toContainText('식대 영수증 추가')
  await expect(button(detail(page), '택시 영수증 추가')).toBeVisible()
  await control.releaseConnections()

  const refusal = await control.refuse('GET /api/v1/tasks', 403, { error: 'Authentication required' })
  await button(page, '새로고침').click()
  await expect(page.getByText('인증 갱신 중입니다')).toBeVisible()
  await refusal.release()
  // Refresh is not pressed a second time. Once the connections are cut, the page has to come back
  // and show its list by itself.
  await control.closeConnections()
  await expect(row(page, '법인카드 영수증 정리')).toBeVisible()
})

test('a due that is picked or typed arrives whole, however slow the server', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openTasks(page)
  await row(page, '법인카드 영수증 정리').click()
  await button(detail(page), '마감: 마감 없음').click()
  const field = page.getByRole('textbox', { name: '마감 일시' })
  const held = await control.holdAnswer('PATCH /api/v1/tasks/*')
  await field.fill('2031-03-12 15:00')
  // Waits until the change to 15:00 has reached the server, where its answer is held. Only then is
  // 16:00 picked, so the late answer for 15:00 gets its chance to overwrite the newer choice, and
  // must not: 16:00 shows as 오후 04:00.
  await held.caught()
  await button(page, '달력 열기').click()
  await page.getByRole('option', { name: '16:00' }).click()
  await expect(field).toHaveValue('2031-03-12 16:00')
  await held.release()
  await expect(button(detail(page), '마감: 3. 12. 오후 04:00')).toBeVisible()

  await field.fill('내일 오후 5시')
  await detail(page).getByText('댓글 (0)').click()
  // Only the hour is fixed in the pattern, because the date of '내일' depends on the day the test
  // runs.
  await expect(detail(page).getByRole('button', { name: /^마감: .*오후 05:00/ })).toBeVisible()
  await row(page, '성수 오픈 리허설').click()
  await expectAccessible(page)
})

test('on the desktop, a task read in its own window lowers the badge in the main one', async ({ signInOnDesktop }) => {
  const main = await signInOnDesktop('한지우')
  // The wait for the new window starts together with the click that opens it; started afterwards,
  // it could miss the event.
  const [page] = await Promise.all([main.context().waitForEvent('page'), openTool(main, '할일/요청')])
  await button(page, '허용').click()
  await button(dialog(page, '할일/요청 사용법'), '확인').click()
  await expect(sidebarRow(main, '할일/요청')).toHaveText(/5$/)
  await row(page, '법인카드 영수증 정리').click()
  await expect(sidebarRow(main, '할일/요청')).toHaveText(/4$/)

  await button(detail(page), '상태: 대기').click()
  await page.getByRole('menuitemcheckbox', { name: '완료' }).click()
  await expect(tab(page, '완료')).toHaveText(/3$/)
})
