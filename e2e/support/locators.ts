import { expect, type FrameLocator, type Locator, type Page } from '@playwright/test'
import { pluginCategoryLabels } from '../../src/foundation/plugins/labels'

/** A window, the app inside the phone shell, or a part of either. */
export type Place = Page | FrameLocator | Locator

/** The button of exactly this name. */
export const button = (place: Place, name: string) => place.getByRole('button', { name, exact: true })

export const dialog = (place: Place, name?: string | RegExp) => place.getByRole('dialog', { name })

/** A radio button drawn as a whole card, which is what people press: the round button itself is hidden. */
export const choiceCard = (place: Place, name: string | RegExp) => place.getByRole('radio', { name }).locator('..')

/** A toast by a piece of its text; also finds the same said in place, by an alert or a status line. */
export const toast = (place: Place, text: string | RegExp) =>
  place.getByRole('status').or(place.getByRole('alert')).filter({ hasText: text })

export const sidebar = (place: Place) => place.getByRole('navigation', { name: 'Parlora' })

export const sidebarRow = (place: Place, name: string | RegExp) => sidebar(place).getByRole('button', { name }).first()

/** In the narrow layout the sidebar is a screen of its own: this goes back to it. */
export async function showSidebar(place: Place): Promise<void> {
  const wayBack = place.getByRole('navigation', { name: '주요 화면' }).getByRole('button', { name: '채널' }).or(button(place, '뒤로'))
  await sidebar(place).or(wayBack).first().waitFor()
  if (!(await sidebar(place).isVisible())) await wayBack.first().click()
  await sidebar(place).waitFor()
}

/** Opens a channel, or any other row of the sidebar. */
export async function openChannel(place: Place, name: string | RegExp): Promise<void> {
  await showSidebar(place)
  await sidebarRow(place, name).click()
}

/** Opens a tool by its name in the sidebar, whichever category it is in. */
export async function openTool(place: Place, name: string): Promise<void> {
  await showSidebar(place)
  const section = button(sidebar(place), '플러그인')
  if ((await section.getAttribute('aria-expanded')) !== 'true') await section.click()
  await button(sidebar(place), '플러그인 마켓').waitFor()
  const tool = sidebar(place).locator('[data-scenario-target^="nav-"]').getByText(name, { exact: true })
  // A tool that needs a permission appears once the user's rights have arrived, maybe in a category already passed.
  await expect(async () => {
    for (const label of Object.values(pluginCategoryLabels)) {
      if (await tool.isVisible()) break
      const category = button(sidebar(place), label).last()
      if (await category.isVisible()) await category.click()
    }
    expect(await tool.isVisible(), `The sidebar offers a tool "${name}"`).toBe(true)
  }).toPass({ timeout: 30_000 })
  await tool.click()
}

export const settings = (page: Page) => dialog(page, '설정')

export async function openSettings(page: Page, tab: string): Promise<void> {
  await page.keyboard.press('Control+,')
  await settings(page).getByRole('tab', { name: tab, exact: true }).click()
}

/** The field that messages are written in; with a name, only while that conversation is open. */
export const messageField = (place: Place, conversation?: string) =>
  place.getByRole('textbox', { name: conversation ? `${conversation}에 메시지 보내기` : /메시지 보내기/ })

export async function sendMessage(place: Place, text: string): Promise<void> {
  await messageField(place).fill(text)
  await place.getByRole('button', { name: '메시지 전송' }).click()
}

export const messageRows = (place: Place) => place.locator('[data-msg-id]')

export const messageRow = (place: Place, text: string | RegExp) => messageRows(place).filter({ hasText: text })

/** The open thread, with its replies and a field of its own. */
export const thread = (place: Place) => place.getByRole('complementary', { name: '스레드' })

/** The page's own announcements of new messages. */
export const notices = (place: Place) => place.getByRole('region', { name: '메시지 알림' })

/** The company's messages are numbered in the order in which they were written. */
export const numberOf = async (row: Locator): Promise<number> => Number((await row.getAttribute('data-msg-id'))?.replace(/\D/g, ''))

/** Presses what closes its own window, which may be gone before the click is reported. */
export async function pressToClose(control: Locator): Promise<void> {
  const closing = control.page().waitForEvent('close')
  await Promise.all([closing, control.click().catch(() => closing)])
}
