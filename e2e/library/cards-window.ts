import type { Page } from '@playwright/test'
import { button, openTool } from '../support/locators'

/** The first visit: the desktop host opens the tool in a window of its own, which asks for its permissions. */
export async function openCardsWindow(main: Page): Promise<Page> {
  const [page] = await Promise.all([main.waitForEvent('popup'), openTool(main, '명함 스캔')])
  await page.setViewportSize({ width: 1200, height: 800 })
  await button(page, '허용').click()
  return page
}
