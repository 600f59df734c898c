/*
 * Opens the arcade beside a signed-in messenger window and gives tests the means to play: locators
 * for the lobby, the end of a game and the leaderboard, and a finger for touch input. A score read
 * by `finalScore` can be passed to `expectOnLeaderboard`, which formats it again as the board
 * shows it.
 */
import { expect, type Page } from '@playwright/test'
import { button, type Place } from '../support/locators'
import type { Host } from '../support/sign-in'

/** The arcade is in no menu: it has a window of its own. */
export async function openArcade(messenger: Page, host: Host = 'web'): Promise<Page> {
  // A page of the same context shares the messenger's cookies and storage.
  const page = await messenger.context().newPage()
  await page.goto(new URL(`/${host}/#app-window?kind=plugin&arg=minigame`, messenger.url()).href)
  // The desktop application asks at the first visit of each tool.
  if (host === 'desktop') await button(page, '허용').click()
  await page.getByText('잠깐의 휴식').waitFor()
  return page
}

export const gameCard = (place: Place, name: string) => place.getByRole('button').filter({ hasText: name })

export const openGame = (place: Place, name: string) => gameCard(place, name).click()
export const backToLobby = (place: Place) => button(place, '아케이드').click()

export const gameOver = (place: Place) => place.getByRole('status').filter({ hasText: 'G A M E' })

/** The score that a finished game shows. */
export async function finalScore(place: Place): Promise<number> {
  // The long timeout lets a game that is still running come to its end.
  const text = await gameOver(place).innerText({ timeout: 60_000 })
  // Takes the first run of digits and commas, so "1,250" becomes 1250. A text without digits gives
  // 0, not an error.
  const [score = ''] = /[\d,]+/.exec(text) ?? []
  return Number(score.replaceAll(',', ''))
}

export const leaderboardRow = (place: Place, name: string) =>
  place.getByRole('region', { name: '전사 리더보드' }).getByRole('listitem').filter({ hasText: name })

export const expectOnLeaderboard = (place: Place, name: string, score: number, unit: string) =>
  expect(leaderboardRow(place, name)).toContainText(score.toLocaleString('ko-KR') + unit)

/** One finger on a touch screen. */
export async function fingerOn(page: Page) {
  const devtools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints })
  return {
    down: (x: number, y: number) => touch('touchStart', [{ x, y }]),
    move: (x: number, y: number) => touch('touchMove', [{ x, y }]),
    // A touch end lists the points that remain on the screen, and with one finger that is none.
    up: () => touch('touchEnd', []),
  }
}
