/*
 * Shares a mirrored Android phone from one desktop to a channel, and lets two colleagues operate
 * it from viewer windows of their own. The owner's tool starts the session, allows control and
 * shares the card, in that order; the viewers can join only after that. What the phone does is
 * judged by the picture that arrives in the viewers, and who may operate it by their panels.
 */
import type { Page } from '@playwright/test'
import { phonePlaces } from '../../sandbox/desktop/services/android-mirror/played-phone'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageRows, openChannel } from '../support/locators'
import { expect, test } from '../support/people'
import { openToolWindow } from './call-windows'
import { expectScreen } from './shared-picture'

const channel = '성수 플래그십 오픈'

/** Presses the card of the test, which opens the device's picture in a window with the panel to operate it. */
async function joinTest(page: Page): Promise<Page> {
  await openChannel(page, channel)
  // The channel may hold cards of earlier tests, so the last one is pressed.
  const card = messageRows(page).getByRole('button', { name: 'Android 공동 테스트' }).last()
  const [viewer] = await Promise.all([page.waitForEvent('popup'), card.click()])
  await button(viewer, 'Android 제어 패널').hover()
  return viewer
}

test('colleagues operate a shared phone in turn, and everybody sees what it does', async ({ signInOnDesktop }) => {
  const [jiwoo, harin, minjun] = await Promise.all([signInOnDesktop('한지우'), signInOnDesktop('박하린'), signInOnDesktop('최민준')])
  const tool = await openToolWindow(jiwoo, 'Android 미러링')
  await expect(tool.getByText('3대 감지')).toBeVisible()
  await tool.getByRole('button', { name: '매표소 태블릿' }).click()
  await button(tool, '시작').click()
  await expect(tool.getByRole('region', { name: '세션' })).toContainText('running')
  await expectAccessible(tool)
  await tool.getByRole('switch', { name: '원격 제어' }).click()
  await button(dialog(tool), '허용').click()
  await expect(tool.getByText('제어 허용')).toBeVisible()

  await button(tool, '공유').click()
  const sharing = dialog(tool, 'Android 공동 테스트 공유')
  await sharing.getByRole('option', { name: channel }).click()
  await button(sharing, '보내기').click()
  await expect(sharing).toBeHidden()

  const first = await joinTest(harin)
  await expectScreen(first, phonePlaces.app.name)
  const second = await joinTest(minjun)
  await expectScreen(second, phonePlaces.app.name)
  await expect(tool.getByText('LIVE 2')).toBeVisible()

  await button(first, '제어권').click()
  await expect(second.getByText('현재 제어: 박하린')).toBeVisible()
  await button(first, '홈').click()
  // One viewer pressed the key, but the new screen has to arrive at both.
  for (const viewer of [first, second]) await expectScreen(viewer, phonePlaces.home.name)

  await button(second, '가져오기').click()
  await expect(first.getByText('현재 제어: 최민준')).toBeVisible()
  // Control is held by one person at a time: when the second viewer takes it, the first one's keys
  // must go dead without any action there.
  await expect(button(first, '홈')).toBeDisabled()
  await button(second, '최근').click()
  for (const viewer of [first, second]) await expectScreen(viewer, phonePlaces.recent.name)
  await expectAccessible(second)

  // The owner's switch stands above the viewers' turns, so even the one in control is left with a
  // view.
  await tool.getByRole('switch', { name: '원격 제어' }).click()
  await expect(second.getByText('보기 전용')).toBeVisible()
  await expect(button(second, '최근')).toBeDisabled()

  // The waits begin before the stop, as a window that has already closed would not report it
  // again.
  const closed = [first, second].map((viewer) => viewer.waitForEvent('close'))
  await button(tool, '중지').click()
  await Promise.all(closed)
  await expect(tool.getByText('미러링을 시작하세요')).toBeVisible()
})
