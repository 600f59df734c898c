/*
 * Plays the assistant in a desktop window of its own, beside the main, mail and calendar windows.
 * The first test moves through these and checks that the context card and the conversation change
 * with what is on screen, then has a colleague look at the results. The second takes one
 * conversation through two engines, with answers planned through `control`.
 */
import { modelLoadMs } from '../../sandbox/desktop/namespaces/webllm/process'
import { planAnswer, readPrompts } from '../../sandbox/server/model/switches'
import { openCalendar } from '../calendar/calendar-page'
import { bodyField, composeWindow } from '../mail/compose-window'
import { allowMail, mailList, mailRow, mailShortcut } from '../mail/mailbox'
import { button, dialog, messageRow, openChannel, sidebar, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { answers, askAssistant, contextCard } from './assistant-panel'

test("the assistant's window follows from mail to channel to calendar, and its answers arrive there", async ({
  signInOnDesktop,
  signIn,
  control,
}) => {
  const [main, colleague] = await Promise.all([signInOnDesktop('한지우'), signIn('이도윤')])
  // Called ahead of the click inside `Promise.all`, so the wait for the new window is already in
  // place when the click opens it.
  const opened = () => main.context().waitForEvent('page')

  const [mail] = await Promise.all([opened(), mailShortcut(main).click()])
  await allowMail(mail)
  await mailRow(mailList(mail), '실외 화면 견적서').first().click()
  const [assistant] = await Promise.all([opened(), button(mail, 'AI 비서 창 열기').first().click()])
  await expect(assistant).toHaveTitle('AI 비서')
  await expect(contextCard(assistant)).toContainText('실외 화면 견적서')
  await button(assistant, '답장 초안').click()
  await button(assistant, '답장에 사용').click()
  await expect(bodyField(assistant)).toContainText('백소희 님, 안녕하세요.')
  await button(composeWindow(assistant), '취소').click()

  await openChannel(main, /제품 기획/)
  await expect(contextCard(assistant)).toContainText('#제품 기획')
  // Each subject has its own conversation: the mail's draft is gone here and returns at the end of
  // the test.
  await expect(answers(assistant)).not.toContainText('백소희')
  await button(assistant, '대화 요약').click()
  await button(assistant, '채널에 게시').click()
  const post = dialog(assistant, /에 게시/)
  // The text starts with two spaces, while the colleague's row is looked for without them.
  await post.getByRole('textbox').fill('  오픈 준비는 순조롭습니다.')
  await button(post, '게시').click()
  await expect(toast(assistant, /에 게시했습니다/)).toBeVisible()
  await openChannel(colleague, /제품 기획/)
  await expect(messageRow(colleague, '오픈 준비는 순조롭습니다.')).toBeVisible()

  // The button bears the current state. Pressing it pins the assistant to the channel, and
  // pressing it under its other name lets it follow again.
  await button(assistant, '따라가는 중').click()
  const [calendar] = await Promise.all([opened(), sidebar(main).getByRole('button', { name: /^일정/ }).click()])
  await button(calendar, '캘린더 관리').waitFor()
  // Waits until the host knows of the calendar. Without this, the next check could pass merely
  // because the change had not yet arrived.
  await expect.poll(() => calendar.evaluate(() => api.ai?.context.get())).toMatchObject({ kind: 'calendar' })
  await expect(contextCard(assistant)).toContainText('#제품 기획')
  // Holds back the list of calendars, so that the event is registered while that list is still
  // outstanding.
  const calendars = await control.hold('GET /api/v1/calendar/calendars')
  await button(assistant, '고정됨').click()
  await expect(contextCard(assistant)).toContainText('월 보기')

  await askAssistant(assistant, '내일 오후 3시 회의실A에서 이도윤과 개장 리허설 1시간')
  await button(assistant, '바로 등록').click()
  // The answer was there first.
  await calendars.release()
  await expect(toast(assistant, 'AI가 일정을 등록했습니다.')).toBeVisible()
  await openCalendar(colleague)
  await expect(colleague.getByRole('button', { name: /개장 리허설/ }).first()).toBeVisible()

  // Back at the mail, what was said about it is there again.
  await mailRow(mailList(mail), '실외 화면 견적서').first().click()
  await expect(answers(assistant)).toContainText('백소희 님, 안녕하세요.')

  // The wait for `close` begins before the logout, which would otherwise be able to close the
  // window unnoticed.
  await Promise.all([assistant.waitForEvent('close'), main.evaluate(() => api.logout())])
})

test('both engines answer; nothing that they say is carried out by itself', async ({ signInOnDesktop, control }) => {
  const main = await signInOnDesktop('한지우')
  const [calendar] = await Promise.all([main.context().waitForEvent('page'), sidebar(main).getByRole('button', { name: /^일정/ }).click()])
  const [assistant] = await Promise.all([main.context().waitForEvent('page'), button(calendar, 'AI로 일정 등록').click()])
  // The check below looks for the tag as text, so it fails if the answer is rendered as markup.
  // The answer also holds no event, which is why registering it ends in a notice and not in a
  // form.
  await control.turn(planAnswer, { door: 'gateway', text: '<img src="x" onerror="alert(1)"> 일정이 없습니다.' })
  await button(assistant, '이번 금요일 점심').click()
  await expect(answers(assistant)).toContainText('<img src="x" onerror="alert(1)"> 일정이 없습니다.')
  await button(assistant, '검토 후 등록').click()
  await button(toast(assistant, '일정 정보를 찾지 못했습니다.'), '닫기').click()

  await button(assistant, '온디바이스 AI').click()
  await button(dialog(assistant, '온디바이스 AI'), '이 AI로 전환').click()
  await askAssistant(assistant, '다음주 월요일 오전 10시 디자인 리뷰')
  await expect(assistant.getByRole('alert').filter({ hasText: '온디바이스 AI 모델을 불러옵니다' })).toContainText('최초 1회')
  // Still just the first question's prompt: the second is not passed to a model until the notice
  // about loading is accepted.
  expect(await control.turn(readPrompts)).toHaveLength(1)
  await button(assistant, '이해했습니다. 계속 진행').click()
  await expect(assistant.getByRole('status').filter({ hasText: /모델 준비 중… \d+%/ })).toBeVisible()
  // The progress has to be seen before this, since moving the clock by the whole loading time
  // completes the load.
  await control.advanceClock(modelLoadMs)
  // The first such button belongs to the gateway's answer further up in the same conversation. The
  // second opens a form with the title filled in, and nothing has been registered yet.
  await button(assistant, '검토 후 등록').nth(1).click()
  await expect(assistant.getByPlaceholder('일정 제목')).toHaveValue('디자인 리뷰')
})
