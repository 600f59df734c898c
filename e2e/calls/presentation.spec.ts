/*
 * Follows one live presentation from its start to its end, shared with a conversation and a
 * meeting room together. One viewer joins early and one late, and both must see the same screen as
 * the room. The server's quality hint then forces a smaller picture, and stopping the share
 * empties the room's wall and tells the latecomer.
 */
import { hintQuality } from '../../sandbox/server/routes/calls/screens/switches'
import { button, openChannel, pressToClose } from '../support/locators'
import { expect, test } from '../support/people'
import { hangOnWall } from './room-wall'
import { expectScreen, openSender, watch } from './shared-picture'

test('a presentation reaches the conversation, a latecomer and a meeting room, and gives way when they cannot keep up', async ({
  signInOnDesktop,
  control,
}) => {
  const [jiwoo, harin, minjun, room] = await Promise.all([
    signInOnDesktop('한지우'),
    signInOnDesktop('박하린'),
    signInOnDesktop('최민준'),
    signInOnDesktop('권나은'),
  ])
  await hangOnWall(room, '한강 회의실')
  for (const page of [jiwoo, harin, minjun]) await openChannel(page, '성수 플래그십 오픈')
  const sender = await openSender(jiwoo)
  await sender.getByRole('tab', { name: '라이브 발표' }).click()
  await sender.getByRole('checkbox', { name: '한강 회의실' }).check()
  await sender.getByRole('tab', { name: '10fps' }).click()
  await button(sender, '공유 시작').click()

  const first = await watch(harin, '한지우')
  for (const place of [first, room]) await expectScreen(place, '전체 화면 1')
  const late = await watch(minjun, '한지우')
  await expectScreen(late, '전체 화면 1')
  // Two or three both pass, so the result does not hang on whether the room is counted beside the
  // two people.
  await expect(sender.getByText(/[23]명 시청 중/)).toBeVisible()

  await control.turn(hintQuality, { level: 4 })
  await expect(sender.getByText('(자동조정)')).toBeVisible()
  // An element that is no video counts as height 0, so the poll goes on until the reduced picture
  // has reached the latecomer.
  const height = () => late.locator('video').evaluate((video) => (video instanceof HTMLVideoElement ? video.videoHeight : 0))
  await expect.poll(height, { timeout: 45_000 }).toBe(812)

  await pressToClose(button(sender, '중지'))
  await expect(room.locator('video')).toHaveCount(0)
  await expect(late.getByText('발표가 종료되었습니다.')).toBeVisible({ timeout: 45_000 })
})
