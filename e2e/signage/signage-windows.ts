import { expect, type Page } from '@playwright/test'
import type { SandboxControl } from '../../sandbox/server/control'
import { openSettings, settings, sidebar } from '../support/locators'

/** The console has no entry in the menu. */
export async function openConsole(page: Page, tab?: string): Promise<void> {
  const { origin, pathname } = new URL(page.url())
  await page.goto('about:blank')
  await page.goto(`${origin}${pathname}#app-window?kind=plugin&arg=digital-signage`)
  if (tab) await openTab(page, tab)
}

export const openTab = (page: Page, name: string) =>
  page.getByRole('tablist', { name: '디지털 사이니지' }).getByRole('tab', { name, exact: true }).click()

/** Turns the device into a screen, as its owner does. From then on the test has a say in its time. */
export async function switchToSignage(page: Page, orientation?: '세로'): Promise<void> {
  await page.clock.install()
  await page.reload()
  await sidebar(page).waitFor()
  await openSettings(page, '일반')
  await settings(page).getByRole('switch', { name: '사이니지 모드' }).click()
  if (orientation) await settings(page).getByRole('combobox', { name: '화면 방향' }).selectOption(orientation)
  await page.keyboard.press('Escape')
}

/** The picture or video on screen; the one that is loaded ahead is hidden. */
export const onScreen = (screen: Page) => screen.locator('main :is(img, video):visible')

/** Long enough for the player to ask the server again. */
export const passPoll = (screen: Page) => screen.clock.fastForward(30_000)

/** Acts for the console where a test is about the screen. */
export async function signageOffice(control: SandboxControl) {
  const manager = await control.actAs('harin.park')
  const ask = async (method: string, path: string, body?: unknown) => (await manager.ask(method, `/signage${path}`, body)).body
  return {
    ask,
    /** A playlist that stays on one picture. */
    async playlistOf(asset_id: string): Promise<string> {
      const items = [{ asset_id, dwell_sec: 3600, transition: 'fade', enabled: true }]
      return (await ask('POST', '/playlists', { name: asset_id, items }))._id
    },
    /** The display that a device has become by itself, once it has. */
    async registeredDisplay(): Promise<{ _id: string; device_id: string }> {
      const newest = async () => (await ask('GET', '/displays')).items.at(-1)
      // It alone has no name yet.
      await expect.poll(async () => (await newest()).name).toBe('')
      return newest()
    },
  }
}
