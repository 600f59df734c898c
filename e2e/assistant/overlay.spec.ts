/*
 * Plays the assistant as a dialog over the app's own page, in several layouts and on a phone. The
 * tests open it from a channel, a mail or the calendar, check what it takes as its subject, and
 * close it again to see what lies beneath. Conversations are kept per subject, so several checks
 * look for answers that must be absent in one place or present again in another.
 */
import { openCalendar } from '../calendar/calendar-page'
import { mailList, mailRow, openMail } from '../mail/mailbox'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageField, messageRow, openChannel, sidebarRow, toast } from '../support/locators'
import { expect, layouts, test } from '../support/people'
import { test as phoneTest, press } from '../support/phone-in-hand'
import { answers, askAssistant, contextCard } from './assistant-panel'

// `options` is empty for one kind of layout and set for the others, and the mail part below
// branches on that.
for (const [width, options] of layouts) {
  test(`${width} the assistant opens over channel, mail and calendar`, async ({ signIn }) => {
    const page = await signIn('한지우', options)
    const assistant = dialog(page, 'AI 비서')
    await openChannel(page, /성수 플래그십 오픈/)
    await button(page, 'AI 비서').click()
    await expect(contextCard(assistant)).toContainText('#성수 플래그십 오픈')
    await askAssistant(assistant, '포스터 시안은 어때요?')
    await expect(answers(assistant)).toContainText('입구 포스터 시안입니다.')
    await expectAccessible(page)
    await button(assistant, '채널에 게시').click()
    await button(dialog(page, /에 게시/), '게시').click()
    await expect(toast(page, /에 게시했습니다/)).toHaveCount(1)
    // The posting dialog must be gone first, so that Escape reaches the assistant and not the
    // dialog above it.
    await expect(dialog(page, /에 게시/)).toBeHidden()
    await page.keyboard.press('Escape')
    await expect(assistant).toBeHidden()
    await expect(messageRow(page, '채널에 이런 말이 있습니다.')).toBeVisible()

    await openMail(page)
    await mailRow(mailList(page), '실외 화면 견적서').first().click()
    // With layout options set, the button sits in the menu behind this one. The locator below
    // therefore accepts a button or a menu item.
    if (options) await button(page, '더보기').click()
    await button(page, 'AI 비서')
      .or(page.getByRole('menuitem', { name: 'AI 비서' }))
      .click()
    await expect(contextCard(assistant)).toContainText('실외 화면 견적서')
    await expect(answers(assistant)).not.toContainText('포스터')
    await button(assistant, '닫기').click()
  })
}

test('the assistant is about the conversation on screen also beside a list of projects, and not about the one before a direct one', async ({
  signIn,
}) => {
  const page = await signIn('한지우')
  const assistant = dialog(page, 'AI 비서')
  await openChannel(page, /성수 플래그십 오픈/)
  // Makes sure that the first channel was really on screen, so that the card has an earlier
  // subject which it could wrongly keep.
  await expect(messageField(page, '성수 플래그십 오픈')).toBeVisible()
  await openChannel(page, /진행 프로젝트/)
  await page.getByRole('tab', { name: '프로젝트 관리' }).click()
  await page.getByRole('group', { name: '프로젝트 목록' }).getByRole('button', { name: '강릉 바다박물관 상설전' }).click()
  await button(page, 'AI 비서').click()
  // The subject is the project chosen in the list, not the channel that holds the list.
  await expect(contextCard(assistant)).toContainText('#강릉 바다박물관 상설전')
  await button(assistant, '닫기').click()

  await sidebarRow(page, /^DM/).click()
  await page
    .getByRole('button', { name: /최민준/ })
    .first()
    .click()
  await expect(messageField(page, '최민준')).toBeVisible()
  await button(page, 'AI 비서').click()
  // A direct conversation gives the assistant no subject. The hint appears in place of the project
  // that was open before.
  await expect(assistant).toContainText('메일이나 채널을 보면 여기에 표시됩니다')
})

test('the assistant steps aside for a message whose notice is pressed, and comes back with its answers', async ({ signIn, control }) => {
  const [page, subin] = await Promise.all([signIn('한지우'), control.actAs('subin.oh')])
  const assistant = dialog(page, 'AI 비서')
  await openChannel(page, /성수 플래그십 오픈/)
  await button(page, 'AI 비서').click()
  await askAssistant(assistant, '포스터 시안은 어때요?')
  await expect(answers(assistant)).toContainText('입구 포스터 시안입니다.')

  // Sent to a different channel from the open one, so that it arrives as a notice. The button is
  // then found by the beginning of the message.
  await subin.ask('POST', '/messages', { channel: 'busan-exhibit', body: '안내 화면 글자를 키웠습니다' })
  await page.getByRole('region', { name: '메시지 알림' }).getByRole('button', { name: '안내 화면 글자를' }).click()
  await expect(assistant).toBeHidden()
  await expect(messageRow(page, '안내 화면 글자를 키웠습니다')).toBeVisible()

  await openChannel(page, /성수 플래그십 오픈/)
  await expect(messageField(page, '성수 플래그십 오픈')).toBeVisible()
  await button(page, 'AI 비서').click()
  // The question is not asked again, so this answer can only come from the conversation kept for
  // the channel.
  await expect(answers(assistant)).toContainText('입구 포스터 시안입니다.')
})

phoneTest('on the phone the back button closes the assistant and leaves the channel open', async ({ device }) => {
  const { page, app } = device
  await device.signIn('한지우')
  // `page` takes presses on the phone itself, such as this one and the back button, while `app`
  // holds what the app shows.
  await press(page, '허용')
  await openChannel(app, /성수 플래그십 오픈/)
  await button(app, 'AI 비서').click()
  const assistant = dialog(app, 'AI 비서')
  await button(assistant, '대화 요약').click()
  await expect(answers(assistant)).toContainText('최근 대화')
  await press(page, '뒤로')
  await expect(assistant).toBeHidden()
  // The channel's own button is visible again, which shows that the back press closed one layer
  // and did not leave the channel.
  await expect(button(app, 'AI 비서')).toBeVisible()
})

test('the calendar opens the assistant too, which makes an event there', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openCalendar(page)
  await button(page, 'AI로 일정 등록').click()
  const assistant = dialog(page, 'AI 비서')
  await button(assistant, '내일 오후 3시 회의').click()
  await button(assistant, '검토 후 등록').click()
  // The assistant is a dialog too and stays open, so the form is picked out by its title field.
  await button(dialog(page).filter({ has: page.getByPlaceholder('일정 제목') }), '등록').click()
  await expect(toast(page, '일정을 등록했습니다')).toBeVisible()
  await button(assistant, '닫기').click()
  await expect(page.getByRole('button', { name: /주간회의/ }).first()).toBeVisible()
})
