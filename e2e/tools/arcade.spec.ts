/*
 * Plays the listed arcade games to their end with keys and again by touch, then has a second
 * person look for the same scores on the leaderboards. Two maps give a way to play for each game
 * name, and one shared list of games drives both the playing and the colleague's check. The scores
 * pass from the first loop to the second in a map, so the colleague's part can run only after all
 * games are over. Two more tests cover a refused score and the arcade inside the phone's app.
 */
import type { Page } from '@playwright/test'
import { expectAccessible } from '../support/accessibility'
import { button, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'
import { test as phoneTest, press } from '../support/phone-in-hand'
import { backToLobby, expectOnLeaderboard, finalScore, fingerOn, gameOver, leaderboardRow, openArcade, openGame } from './arcade-page'

const games = [
  { name: '공룡 점프', unit: 'm' },
  { name: '2048', unit: '점' },
  { name: '스페이스 슈터', unit: '점' },
] as const

/**
 * The keys come from the list above through its `as const`, so a game added there fails the type
 * check until both maps can play it.
 */
type Play = Record<(typeof games)[number]['name'], (page: Page) => Promise<void>>

/**
 * Looks for the end before every turn and lets a turn that has begun finish. There is no limit of
 * its own: a game that doesn't end runs into the test's timeout.
 */
async function untilOver(page: Page, turn: (count: number) => Promise<unknown>): Promise<void> {
  for (let count = 0; !(await gameOver(page).isVisible()); count++) await turn(count)
}

/**
 * The jumping game gets a single press and no loop; its end is left to the `finalScore` call that
 * follows.
 */
const byKeys: Play = {
  '공룡 점프': (page) => page.keyboard.press('Space'),
  '2048': (page) =>
    untilOver(page, async () => {
      for (const key of ['ArrowLeft', 'ArrowDown', 'KeyD', 'KeyW']) await page.keyboard.press(key)
    }),
  async '스페이스 슈터'(page) {
    await page.keyboard.down('Space')
    // Even counts press D and odd ones the left arrow, 200 ms each, so the ship goes to and fro
    // while Space stays down from before the first turn.
    await untilOver(page, (count) => page.keyboard.press(count % 2 ? 'ArrowLeft' : 'KeyD', { delay: 200 }))
    await page.keyboard.up('Space')
  },
}

const field = async (page: Page) => {
  // The first two alternatives are names of games. 2048 is found by the middle dot in its
  // picture's name.
  const box = await page.getByRole('img', { name: /공룡 점프|스페이스 슈터|·/ }).boundingBox()
  if (!box) throw new Error('The game has no field.')
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 }
}

const byTouch: Play = {
  async '공룡 점프'(page) {
    const { x, y } = await field(page)
    await page.touchscreen.tap(x, y)
  },
  async '2048'(page) {
    const finger = await fingerOn(page)
    const { x, y } = await field(page)
    // Left, down, right, up, as y grows downwards. Each stroke is 80 px along one axis and 5 px
    // off it, like a real finger's, which is never quite straight.
    const ways = [
      [-80, 5],
      [5, 80],
      [80, -5],
      [-5, -80],
    ] as const
    await untilOver(page, async () => {
      for (const [dx, dy] of ways) {
        await finger.down(x, y)
        await finger.move(x + dx, y + dy)
        await finger.up()
      }
    })
  },
  async '스페이스 슈터'(page) {
    const finger = await fingerOn(page)
    const { x, y } = await field(page)
    await finger.down(x, y)
    // The finger stays down and swings up to 120 px to either side of the middle; a full swing
    // takes about 126 turns (2π × 20).
    await untilOver(page, (count) => finger.move(x + 120 * Math.sin(count / 20), y))
    await finger.up()
  },
}

for (const [how, play, options] of [
  ['by keys', byKeys, undefined],
  ['by touch on a phone', byTouch, phone],
] as const) {
  test(`each game is played to its end ${how}, and a colleague finds the scores`, async ({ signIn, signInOnDesktop }) => {
    test.slow()
    const page = await openArcade(await signIn('권나은', options))
    await expectAccessible(page)
    const scores = new Map<string, number>()
    for (const { name, unit } of games) {
      await openGame(page, name)
      // Another person's row shows that the leaderboard has loaded before play begins.
      await leaderboardRow(page, '한지우').waitFor()
      await play[name](page)
      const score = await finalScore(page)
      await expect(toast(page, /개인 최고 경신! 현재 \d+위/)).toBeVisible()
      await expectOnLeaderboard(page, '권나은', score, unit)
      scores.set(name, score)
      await backToLobby(page)
    }

    const colleague = await openArcade(await signInOnDesktop('정유진'), 'desktop')
    for (const { name, unit } of games) {
      await openGame(colleague, name)
      // The first loop went through the same games, so the fallback is there for the type.
      await expectOnLeaderboard(colleague, '권나은', scores.get(name) ?? Number.NaN, unit)
      await backToLobby(colleague)
    }
  })
}

test('a game goes on after a score that could not be handed in, and the device keeps the best', async ({ signIn, control }) => {
  const page = await openArcade(await signIn('권나은'))
  await button(page, '효과음 끄기').click()
  // One refusal only, so the score of the second run gets through.
  await control.refuse('POST /api/v1/minigame/scores', 429, {}, { times: 1 })
  await openGame(page, '공룡 점프')
  await page.keyboard.press('Space')
  const score = await finalScore(page)
  await expect(toast(page, '제출이 너무 잦습니다. 잠시 후 다시 시도하세요. · 점수는 이 기기에 저장되었습니다.')).toBeVisible()
  await expect(leaderboardRow(page, '권나은')).toBeHidden()

  // The key begins the next game at once, also after another button was clicked.
  await page.getByRole('tab', { name: '오늘' }).click()
  await page.keyboard.press('Space')
  // The toast can't come before the second run has ended, hence the long wait.
  await expect(toast(page, /개인 최고 경신/)).toBeVisible({ timeout: 60_000 })
  // Either run may be the better one, and the refused score counts on this device too.
  const best = Math.max(score, await finalScore(page))

  await page.reload()
  await button(page, '효과음 켜기').waitFor()
  await openGame(page, '공룡 점프')
  // The best is shown with at least five digits: 87 would read `HI 00087`.
  await expect(page.getByText(`HI ${String(best).padStart(5, '0')}`)).toBeVisible()
})

phoneTest('the arcade opens in the phone’s app', async ({ device }) => {
  await device.signIn('권나은')
  await press(device.page, '허용')
  await device.app.locator('body').evaluate(() => {
    // A new hash alone loads nothing, so the app is reloaded to start with it.
    location.hash = '#app-window?kind=plugin&arg=minigame'
    location.reload()
  })
  await openGame(device.app, '스페이스 슈터')
  await device.app.getByRole('img', { name: '스페이스 슈터' }).tap()
  await expect(leaderboardRow(device.app, '한지우')).toBeVisible()
  await finalScore(device.app)
  await expect(leaderboardRow(device.app, '권나은')).toBeVisible()
})
