/*
 * Follows appointments from a chat message into the calendar. A parser turns the text into a card
 * under the message, where it can be corrected, registered or dismissed, and the outcome is
 * checked in the window and through the calendar's API. The second test switches on the device's
 * model and plans an unusable answer for it, so that the quick parser has to take over.
 */
import type { Page } from '@playwright/test'
import type { SandboxControl } from '../../sandbox/server/control'
import { planAnswer, readPrompts } from '../../sandbox/server/model/switches'
import { expectAccessible } from '../support/accessibility'
import { button, messageRow, openChannel, openSettings, sendMessage, settings, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { openCalendar, showView } from './calendar-page'

const dayMs = 86_400_000

/**
 * Searches inside the message's own row, so that cards of other messages don't interfere. A
 * registered card carries another name, so the default no longer finds it.
 */
const cardUnder = (page: Page, text: string, name = '일정 후보') => messageRow(page, text).getByRole('group', { name })

/**
 * Reaches from a day ago to nine days ahead, which covers tomorrow as well as the next Monday, at
 * most seven days away.
 */
async function comingEvents(control: SandboxControl, tag: string): Promise<unknown[]> {
  const [start, end] = [Date.now() - dayMs, Date.now() + 9 * dayMs].map((time) => new Date(time).toISOString())
  const { ask } = await control.actAs(tag)
  return (await ask('GET', `/calendar/events?start=${start}&end=${end}`)).body.events
}

test('an appointment in a message becomes a card, is corrected and registered', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openChannel(page, /공지사항/)
  await sendMessage(page, '내일 3시 회의')
  const card = cardUnder(page, '내일 3시 회의')
  await expect(card).toContainText('오후 03:00-오후 04:00')
  await expect(card).toContainText('확인 필요')

  await button(card, '수정').click()
  await expectAccessible(page, 'fieldset[aria-label="일정 후보"]')
  await card.getByLabel('일정 제목').fill('견적 조율')
  await card.getByLabel('장소').fill('소회의실')
  const start = card.getByRole('textbox', { name: '시작' })
  // The first ten characters are the date. Taking it from the card spares the test from working
  // out tomorrow itself, and it serves again for the expected start_at.
  const day = (await start.inputValue()).slice(0, 10)
  await start.fill('')
  await start.blur()
  await expect(button(card, '등록')).toBeDisabled()
  await start.fill(`${day} 15:30`)
  await start.blur()
  await button(card, '등록').click()

  await expect(toast(page, '캘린더에 일정을 등록했습니다.')).toBeVisible()
  // Moving the start by half an hour leaves the end alone: 3 to 4 becomes 3:30 to 4.
  await expect(cardUnder(page, '내일 3시 회의', '캘린더에 등록됨')).toContainText('오후 03:30-오후 04:00')
  // 15:30 on the card is stored as 06:30 UTC on the same date, nine hours earlier.
  expect(await comingEvents(control, 'jiwoo.han')).toContainEqual(
    expect.objectContaining({ title: '견적 조율', location: '소회의실', start_at: `${day}T06:30:00.000Z` }),
  )

  await sendMessage(page, '모레 오전 10시 현장 방문')
  await expect(cardUnder(page, '현장 방문')).toBeVisible()
  await messageRow(page, '현장 방문').hover()
  await button(messageRow(page, '현장 방문'), '메시지 수정').click()
  await page.getByRole('textbox', { name: '메시지 수정' }).fill('모레 오전 11시 현장 방문')
  await page.keyboard.press('Enter')
  // Cards are found by the message's text, so from here on the new wording is needed. The card
  // survives the edit with a notice and can still be dismissed.
  await expect(cardUnder(page, '모레 오전 11시')).toContainText('메시지가 수정되었습니다')
  await button(cardUnder(page, '모레 오전 11시'), '무시').click()
  await expect(cardUnder(page, '모레 오전 11시')).toHaveCount(0)

  await openCalendar(page)
  await showView(page, '일정')
  await expect(page.getByRole('button', { name: /견적 조율/ })).toContainText('소회의실')
})

test("on the desktop the device's model reads a repetition, and the quick parser steps in when it talks nonsense", async ({
  signInOnDesktop,
  control,
}) => {
  const page = await signInOnDesktop('한지우')
  await openSettings(page, '일반')
  await settings(page).getByRole('switch', { name: 'AI 파서 사용' }).click()
  await button(settings(page), '확인하고 켜기').click()
  await expect(settings(page).getByRole('switch', { name: 'AI 파서 사용' })).toBeChecked()
  await page.keyboard.press('Escape')
  await openChannel(page, /공지사항/)

  await sendMessage(page, '매주 월요일 오전 10시 운영 회의')
  const card = cardUnder(page, '매주 월요일 오전 10시')
  await expect(card).toContainText('Qwen 0.5B', { timeout: 20_000 })
  // The missing end of the repetition is pointed out but doesn't prevent registration, and the
  // registered card then reads 계속.
  await expect(card).toContainText('반복 종료 조건이 없어')
  await button(card, '등록').click()
  await expect(cardUnder(page, '매주 월요일 오전 10시', '캘린더에 등록됨')).toContainText('매주 월 · 계속')
  expect(await comingEvents(control, 'jiwoo.han')).toContainEqual(expect.objectContaining({ title: '운영 회의', recurring: true }))

  // Planned before the message is sent. It is plain prose with no date or time to read, so the
  // card below must name the quick parser.
  await control.turn(planAnswer, { door: 'webllm', text: '네, 매주 회의가 있군요!' })
  await sendMessage(page, '매주 수요일 오후 2시 품질 회의')
  await expect(cardUnder(page, '매주 수요일 오후 2시')).toContainText('빠른 파서')
  // Two messages, two prompts: the model isn't asked again after the unusable answer.
  expect(await control.turn(readPrompts, undefined)).toHaveLength(2)
})
