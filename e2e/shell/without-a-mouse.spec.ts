/*
 * Goes through mail, calendar, approvals and tasks with the keyboard alone. What matters after
 * every step is the focus: when the control just used disappears, the focus must land on something
 * from which the next key makes sense. Several steps send keys to the page and not to a control,
 * so they work only if the focus is where the step before has left it.
 */
import type { Locator } from '@playwright/test'
import { editor, openCalendar } from '../calendar/calendar-page'
import { beginMail, bodyField, composeWindow } from '../mail/compose-window'
import { mailList, mailRow, openMail } from '../mail/mailbox'
import { button, dialog, openTool, toast } from '../support/locators'
import { expect, test } from '../support/people'

/**
 * Playwright focuses the control before it sends the key, so this does not depend on where the
 * focus was.
 */
const pressEnter = (control: Locator) => control.press('Enter')

test('a mail goes to the trash, and another is sent without a channel', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openMail(page)
  const doomed = mailRow(mailList(page), '뚝섬 선착장 현장 사진')
  await doomed.getByRole('button').first().focus()
  await page.keyboard.press('Tab')
  await expect(button(doomed, '스팸 신고')).toBeFocused()
  // One Tab further lies the button whose Enter takes the mail out of the list.
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await expect(doomed).toBeHidden()
  // The row that held the focus is gone, so a neighbouring mail has to take it over.
  await expect(mailRow(mailList(page), '공간을 바꾸는 화면').getByRole('button').first()).toBeFocused()

  await beginMail(page, 'curator@museum.example', '개막식')
  // The mail is not sent yet: the refused attempt moves the focus to what is still to be settled.
  await bodyField(page).press('Control+Enter')
  const sheet = composeWindow(page)
  await expect(button(sheet, '추가')).toBeFocused()
  // The error still stands there, and takes nobody out of the text.
  await bodyField(page).pressSequentially('축하드립니다.')
  await expect(bodyField(page)).toBeFocused()
  // Each further attempt leads to the next open point. Tab and Space settle the first, then come
  // the reason and its details, and the last attempt sends the mail.
  await page.keyboard.press('Control+Enter')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Space')
  await page.keyboard.press('Control+Enter')
  await expect(sheet.getByRole('combobox', { name: '사유' })).toBeFocused()
  // End chooses the last reason in the list, which is the one that asks for details.
  await page.keyboard.press('End')
  await page.keyboard.press('Control+Enter')
  await expect(sheet.getByRole('textbox', { name: '상세 사유' })).toBeFocused()
  await page.keyboard.type('개인 축하 인사')
  await page.keyboard.press('Control+Enter')
  await expect(sheet).toBeHidden()
})

test('whoever adds an appointment, approves a document or finishes a task goes on from there', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openCalendar(page)
  const create = button(page, '새 일정').first()
  await pressEnter(create)
  await editor(page).getByPlaceholder('일정 제목').fill('도면 검토')
  await pressEnter(button(editor(page), '등록'))
  await expect(editor(page)).toBeHidden()
  await expect(create).toBeFocused()

  await openTool(page, '전자결재')
  const documents = page.getByRole('region', { name: '결재대기' })
  await pressEnter(documents.getByRole('button', { name: '디자인 도구 연간 구독' }))
  const document = dialog(page, '디자인 도구 연간 구독')
  await pressEnter(button(document, '승인'))
  await expect(toast(page, '승인했습니다')).toBeVisible()
  // The dialog stays open after the approval and holds the focus itself, so that Escape reaches
  // it.
  await expect(document).toBeFocused()
  await page.keyboard.press('Escape')
  // The approved document no longer waits in this list, so the focus goes to another one.
  await expect(documents.getByRole('button', { name: '실외 디스플레이' })).toBeFocused()

  await openTool(page, '할일/요청')
  // The tool opens with a guide on top, which has to be confirmed before the tasks can be used.
  await pressEnter(button(dialog(page, '할일/요청 사용법'), '확인'))
  const tasks = page.getByRole('group', { name: '할일 목록' })
  await pressEnter(tasks.getByRole('button', { name: '큐시트 확정' }))
  await pressEnter(page.getByRole('button', { name: /^상태: / }))
  await pressEnter(page.getByRole('menuitemcheckbox', { name: '완료' }))
  await expect(tasks.getByRole('button', { name: '제안서 일정표 검토' })).toBeFocused()
})
