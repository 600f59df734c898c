/*
 * Plays one match of gomoku between two signed-in people, the second with the phone's options.
 * Black opens a room and white joins it, after which the moves must alternate, since each side can
 * place a stone only in its turn. On the way, one move is held back and another refused at the
 * server, to see what the board shows meanwhile.
 */
import type { Page } from '@playwright/test'
import { expectAccessible } from '../support/accessibility'
import { button } from '../support/locators'
import { expect, phone, test } from '../support/people'
import { gameCard, openArcade } from './arcade-page'

const cell = (page: Page, x: number, y: number) => page.locator(`[data-cell="${x},${y}"]`)

async function openGomoku(messenger: Page): Promise<Page> {
  const page = await openArcade(messenger)
  await gameCard(page, '오목').click()
  return page
}

test('two colleagues play gomoku until one has five in a row', async ({ signIn, control }) => {
  const black = await openGomoku(await signIn('권나은'))
  const white = await openGomoku(await signIn('정유진', phone))
  await expectAccessible(white)
  await button(black, '새 대국 만들기').click()
  await expect(black.getByText('상대를 기다리는 중…')).toBeVisible()
  await expect(black.getByText('입장 대기')).toBeVisible()

  // The pattern covers the whole text, so outer elements that hold more than this one room don't
  // match.
  const room = white.locator('div').filter({ hasText: /^권나은입장$/ })
  await button(room, '입장').click()
  await expect(white.getByText('상대 차례…')).toBeVisible()
  await expect(black.getByText('내 차례 (검은 돌)')).toBeVisible()

  // The stone stays while the server takes its time and still tells the old state.
  const slow = await control.hold('POST /api/v1/minigame/matches/*/move', { times: 1 })
  // Forgotten before the click, so that polls from before the move don't count. Two are awaited,
  // as the first may have left before the stone was placed.
  await control.forgetRequests()
  await cell(black, 3, 7).click()
  await slow.caught()
  const polls = () => control.requests({ method: 'GET', path: '/api/v1/minigame/matches/*', person: 'naeun.kwon' })
  await expect.poll(async () => (await polls()).length).toBeGreaterThan(1)
  await expect(cell(black, 3, 7)).toHaveAccessibleName(/검은 돌/)
  await slow.release()
  await expect(cell(white, 3, 7)).toHaveAccessibleName(/검은 돌/)

  // One that the server refuses is taken back.
  await control.refuse('POST /api/v1/minigame/matches/*/move', 409, { error: '이미 돌이 놓인 자리입니다.' }, { times: 1 })
  await cell(white, 3, 8).tap()
  await expect(white.getByRole('alert')).toHaveText('이미 돌이 놓인 자리입니다.')
  await expect(cell(white, 3, 8)).toHaveAccessibleName(/빈 칸/)

  // The refusal was for one request, so the same cell can be taken now.
  await cell(white, 3, 8).tap()
  // Black already has x = 3 in row 7 and white x = 3 in row 8. After the loop both have four, 3 to
  // 6, and black's stone at 7 makes five first.
  for (const x of [4, 5, 6]) {
    await cell(black, x, 7).click()
    await cell(white, x, 8).tap()
  }
  await cell(black, 7, 7).click()
  await expect(black.getByText('승리! 🎉')).toBeVisible()
  await expect(white.getByText('패배')).toBeVisible()
  await expectAccessible(black)
  await button(white, '로비로 (새 대국)').tap()
  await expect(button(white, '새 대국 만들기')).toBeVisible()
})
