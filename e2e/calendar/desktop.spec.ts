/*
 * Takes one event through its life in the desktop app, where the calendar has a window of its own
 * beside the main one. A colleague makes the event over the API, and the calendar's page then
 * shares it, reminds of it and loses it. The shared message is looked for in the main window. The
 * event's editor stays open through the deletion, which the later steps need.
 */
import { button, dialog, messageRow, openChannel, sidebar, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { editor, showView, staffRow } from './calendar-page'

const hourMs = 3_600_000

test('in a window of its own the calendar follows the server, reminds, shares, and outlives a deletion', async ({
  signInOnDesktop,
  control,
}) => {
  const main = await signInOnDesktop('한지우')
  // The wait is set up before the click, or a window that opens quickly could be missed.
  const [page] = await Promise.all([main.context().waitForEvent('page'), sidebar(main).getByRole('button', { name: /^일정/ }).click()])
  await showView(page, '일정')
  await expect(page.getByRole('group', { name: '일정 목록' })).toBeVisible()

  const { ask } = await control.actAs('doyun.lee')
  const start = Date.now() + hourMs
  const { body } = await ask('POST', '/calendar/events', {
    title: '도면 확인',
    start_at: new Date(start).toISOString(),
    end_at: new Date(start + hourMs).toISOString(),
    attendees: [{ user_tag: 'jiwoo.han', kind: 'internal' }],
    reminders: [{ minutes_before: 10 }],
  })
  await page.getByRole('button', { name: /도면 확인/ }).click()
  await button(editor(page), '채널 공유').click()
  const sharing = dialog(page, '채널에 일정 공유')
  await sharing.getByRole('option', { name: '제품 기획' }).click()
  await button(sharing, '보내기').click()
  await openChannel(main, '제품 기획')
  await expect(messageRow(main, '도면 확인')).toBeVisible()

  // The event starts in 60 minutes and reminds 10 minutes before, so its reminder falls due after
  // 50.
  await control.advanceClock(50 * 60_000)
  await expect(toast(page, '도면 확인 — 10분 후 시작')).toBeVisible()

  await ask('DELETE', `/calendar/events/${body.event.series_id}?scope=all`)
  await expect(page.getByRole('button', { name: /도면 확인/ })).toBeHidden()
  // The editor still holds the deleted event, so this answer reaches a series that the server no
  // longer finds, and the refusal must be told.
  await button(editor(page).getByRole('group', { name: '참석 여부' }), '참석').click()
  await expect(toast(page, /저장 실패: .*일정을 찾을 수 없습니다/)).toBeVisible()
  await button(editor(page), '닫기').first().click()

  await showView(page, '직원')
  await button(staffRow(page, '이도윤'), '이도윤 정보').click()
  await expect(dialog(page)).toContainText('이도윤')
})
