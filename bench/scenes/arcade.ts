import type { Page } from '@playwright/test'
import { backToLobby, gameCard, leaderboardRow, openArcade, openGame } from '../../e2e/tools/arcade-page'
import type { Scene } from '../scene'

const minuteMs = 60_000

/** A game that ends is followed by the next one. */
async function playForAMinute(page: Page, keys: string[]): Promise<void> {
  const end = Date.now() + minuteMs
  for (let count = 0; Date.now() < end; count++) {
    await page.keyboard.press(keys[count % keys.length] ?? 'Space', { delay: 150 })
    await page.waitForTimeout(250)
  }
}

const games = [
  { name: '공룡 점프', keys: ['Space'] },
  { name: '스페이스 슈터', keys: ['Space', 'ArrowLeft', 'Space', 'ArrowRight'] },
]

export const scene: Scene = {
  async play({ signIn, probe, figure, screenshot }) {
    const main = await signIn('한지우')
    const { page, ...probes } = await probe(await openArcade(main.page))
    for (const { name, keys } of games) {
      await openGame(page, name)
      await leaderboardRow(page, '한지우').waitFor()
      const { droppedPercent } = await probes.smoothness(() => playForAMinute(page, keys))
      figure(`${name}: dropped frames in a minute, %`, droppedPercent, { atMost: 2 })
      await screenshot(page, name)
      await backToLobby(page)
    }

    const left = await probes.leftRunning(async () => {
      for (const { name } of games) {
        await openGame(page, name)
        await page.keyboard.press('Space')
        await backToLobby(page)
      }
      await gameCard(page, '오목').click()
      await gameCard(page, '대국 이어가기').click()
      await page.getByRole('button', { name: '로비' }).click()
      await backToLobby(page)
    })
    figure('frames, timers and listeners left after the games', left.timers + left.listeners, { atMost: 0 })
  },
}
