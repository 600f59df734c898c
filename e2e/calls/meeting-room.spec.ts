/*
 * Sets a meeting room's wall screen against the people around it, with several signed-in windows
 * open at once. Two desktops cast to the same named room in turn, a browser wall shows what is
 * posted in its channel, and private messages must leave the notices while a browser or a desktop
 * hangs on the wall. Display mode is entered through hangOnWall or the display query before the
 * wall is examined. Leaving it takes a confirmation, after which the sidebar is back.
 */
import type { Page } from '@playwright/test'
import { expectAccessible } from '../support/accessibility'
import { button, choiceCard, dialog, openChannel, sendMessage, sidebar } from '../support/locators'
import { expect, test } from '../support/people'
import { hangOnWall } from './room-wall'
import { chooseLightPicture, expectScreen, openSender } from './shared-picture'

/**
 * Nothing here clicks a room: 한강 회의실 has to be checked already once the tab opens, so a caller
 * hangs that room on a wall first. The returned window stays open, so the caller can watch its
 * state or stop the cast.
 */
async function cast(page: Page, source: string): Promise<Page> {
  const sender = await openSender(page)
  await choiceCard(sender, source).click()
  await sender.getByRole('tab', { name: '회의실 화면' }).click()
  await expect(sender.getByRole('radio', { name: '한강 회의실' })).toBeChecked()
  await chooseLightPicture(sender)
  await button(sender, '공유 시작').click()
  return sender
}

test('two people cast to a room in turn, and the wall comes back', async ({ signInOnDesktop }) => {
  const [jiwoo, harin, room] = await Promise.all([signInOnDesktop('한지우'), signInOnDesktop('박하린'), signInOnDesktop('권나은')])
  await hangOnWall(room, '한강 회의실')
  for (const page of [jiwoo, harin]) await openChannel(page, '점심 번개')

  const first = await cast(jiwoo, '회의록 초안')
  await expectScreen(room, '회의록 초안')
  await expect(first.getByText('회의실 표시 중')).toBeVisible()
  // The first cast is still running here. Its window must report the end although nobody presses
  // stop in it.
  const second = await cast(harin, '3월 판매 현황')
  await expect(room.getByText('이제 박하린 님의 화면을 표시합니다')).toBeVisible()
  await expectScreen(room, '3월 판매 현황')
  await expect(first.getByText('캐스트 종료됨')).toBeVisible()

  await button(second, '중지').click()
  await expect(room.locator('video')).toHaveCount(0)
  await expect(room.getByText('“한강 회의실” 으로 화면 캐스트 가능')).toBeVisible()
})

test('the wall hangs in a browser too, shows what is posted and is taken down again', async ({ signIn, address }) => {
  const [room, jiwoo] = await Promise.all([signIn('박하린'), signIn('한지우')])
  // This address names no channel, so the wall's own heading tells which one the other person has
  // to write in.
  await room.goto(`${address}/web/?display=1`)
  const channel = await room.getByRole('heading', { level: 1 }).innerText()
  await openChannel(jiwoo, channel)
  await sendMessage(jiwoo, '두 시에 여기서 봐요')
  await expect(room.getByRole('article').last()).toContainText('두 시에 여기서 봐요')
  // Holding the text is not enough for a wall that nobody scrolls, so the newest message must also
  // be in sight.
  await expect(room.getByRole('article').last()).toBeInViewport()
  await expectAccessible(room)

  await room.goto(`${address}/web/`)
  await hangOnWall(room, '로비')
  await expect(room.getByText('로비', { exact: true })).toBeVisible()
  await room.keyboard.press('Control+Shift+D')
  await button(dialog(room), '종료').click()
  await expect(sidebar(room)).toBeVisible()
})

test('private messages stay off the wall, in a browser and on the desktop', async ({ signIn, signInOnDesktop, control }) => {
  const [inBrowser, onDesktop, jiwoo] = await Promise.all([signIn('박하린'), signInOnDesktop('권나은'), control.actAs('jiwoo.han')])
  const write = (body: string) => jiwoo.ask('POST', '/messages', { to: ['harin.park', 'naeun.kwon'], body })
  const walls = [inBrowser, onDesktop]
  const notices = [inBrowser.getByRole('region', { name: '메시지 알림' }), onDesktop.frameLocator('#notice-popup').locator('#root')]

  await write('연봉 얘기는 내일 해요')
  // The notices must have arrived before the walls go up, or the later count of zero would pass
  // without proving anything.
  for (const notice of notices) await expect(notice).toContainText('연봉 얘기는')
  for (const wall of walls) await hangOnWall(wall, '로비')
  for (const notice of notices) await expect(notice.getByText('연봉 얘기는')).toHaveCount(0)

  // This one is written while both walls hang. Had it been kept for later, it would turn up beside
  // the next message, and the check for the 펼치기 button at the end would find it.
  await write('아무도 보지 마세요')
  for (const wall of walls) {
    await button(wall, '디스플레이 모드 종료').click()
    await button(dialog(wall), '종료').click()
    await expect(sidebar(wall)).toBeVisible()
  }
  await write('다시 자리예요')
  for (const notice of notices) {
    await expect(notice).toContainText('다시 자리예요')
    // A second notice would lie below the first.
    await expect(notice.getByTitle('펼치기')).toHaveCount(0)
  }
})
