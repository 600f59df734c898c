/*
 * Follows a department from its creation in the settings to the direct messages that its lead
 * receives. One person sets it up in the browser, a colleague posts through the API, and the
 * routing mode is switched between the posts, so the log and the inbox can be compared for both
 * modes. A second test shows the settings to an employee.
 */
import { setRouting } from '../../sandbox/server/routes/org/departments/switches'
import { expectAccessible } from '../support/accessibility'
import { typeKorean } from '../support/korean-input'
import { button, dialog, messageRow, openSettings, settings, sidebar, toast } from '../support/locators'
import { expect, test } from '../support/people'

test('a new department gets the messages that concern it, and in shadow mode only a line in the log', async ({ signIn, control }) => {
  const admin = await signIn('신예린')
  await openSettings(admin, '부서 라우팅')
  await button(admin, '부서 추가').click()
  const editor = dialog(admin, '부서 추가')
  await editor.getByLabel('부서 이름').fill('화분 담당')
  await editor.getByLabel('slug').fill('Plants')
  // A capital letter in the slug is refused, not converted, and the editor keeps its other fields
  // for the next try.
  await button(editor, '저장').click()
  const refusal = toast(admin, 'slug 은 소문자/숫자/하이픈만 가능합니다.')
  await expect(refusal).toBeVisible()
  await editor.getByLabel('slug').fill('plants')
  await editor.getByLabel('업무 설명').fill('사무실 식물과 비료')
  await (await typeKorean(editor.getByLabel('키워드 (쉼표 구분)'), '화분,분갈이')).commit()
  await editor.getByLabel('담당자(리드) 검색').fill('예린')
  await editor.getByRole('button', { name: '@yerin.shin' }).click()
  // Typed as 화분,분갈이 without a blank; by now the field has been rewritten with one after the comma.
  await expect(editor.getByLabel('키워드 (쉼표 구분)')).toHaveValue('화분, 분갈이')
  await expectAccessible(admin, '[role=dialog]')
  await button(editor, '저장').click()
  await expect(toast(admin, '부서를 추가했습니다.')).toBeVisible()
  await expect(refusal).toBeHidden()
  await expect(settings(admin).getByText('담당자 알림 · AI+키워드 · 멤버 0/리드 1')).toBeVisible()

  // The text holds neither keyword, only 식물 and 비료 from the description, so a keyword match alone
  // could not find the department.
  await admin.getByLabel('분류할 메시지').fill('식물에 줄 비료가 없어요')
  await button(admin, '분류 미리보기').click()
  await expect(toast(admin, '방식')).toContainText(/\(sandbox-stand-in\).*85% 화분 담당/)

  const colleague = await control.actAs('jiwoo.han')
  const write = (body: string) => colleague.ask('POST', '/messages', { channel: 'lunch', body })
  // Each switch is awaited before the next post, so the first message is handled in shadow mode
  // and the second for real.
  await control.turn(setRouting, { mode: 'shadow' })
  await write('분갈이 언제 하나요?')
  await control.turn(setRouting, { mode: 'on' })
  await write('창가 화분이 시들었어요')

  await button(admin, '최근 처리 내역 보기').click()
  const logged = (text: string) => settings(admin).getByRole('listitem').filter({ hasText: text })
  await expect(logged('분갈이 언제')).toContainText('대상 1명 (관찰)')
  await expect(logged('창가 화분')).toContainText(/알림 1명.*plants\(100%\)/)

  await button(admin, '화분 담당 비활성').click()
  await button(dialog(admin, /'화분 담당' 부서를 비활성화/), '확인').click()
  await expect(settings(admin).getByText('화분 담당plants비활성')).toBeVisible()

  await button(admin, '화분 담당 수정').click()
  await expect(dialog(admin, '부서 수정 — 화분 담당')).toBeVisible()
  // The first Escape may close only the dialog; the settings behind it need a second one.
  await admin.keyboard.press('Escape')
  await expect(dialog(admin, '부서 수정 — 화분 담당')).toBeHidden()
  await expect(settings(admin)).toBeVisible()
  await admin.keyboard.press('Escape')

  await button(sidebar(admin), 'DM').click()
  await admin.getByRole('main').getByRole('button', { name: '부서 라우팅' }).first().click()
  await expect(messageRow(admin, '한지우: 창가 화분이 시들었어요')).toBeVisible()
  // Checked after the real message is visible, since an inbox still loading would also show no
  // shadow message.
  await expect(messageRow(admin, '분갈이 언제')).toHaveCount(0)
})

test('an employee is told that routing is for administrators', async ({ signIn }) => {
  const employee = await signIn('한지우')
  await openSettings(employee, '부서 라우팅')
  await expect(employee.getByText('부서 라우팅은 관리자만 설정·관리할 수 있습니다.')).toBeVisible()
  await expect(button(employee, '부서 추가')).toBeHidden()
})
