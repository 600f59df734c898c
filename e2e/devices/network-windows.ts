import type { Locator, Page } from '@playwright/test'
import { button, openTool } from '../support/locators'

/** A tool of the network in a window of its own; it asks for its permissions at the first visit. */
export async function openNetworkTool(main: Page, name: '네트워크 스캐너' | 'mDNS 서비스 발견'): Promise<Page> {
  const [page] = await Promise.all([main.waitForEvent('popup'), openTool(main, name)])
  await page.setViewportSize({ width: 1280, height: 900 })
  await button(page, '허용').click()
  return page
}

export const hostRows = (page: Page): Locator => page.getByRole('grid', { name: '호스트' }).getByRole('row')
export const hostRow = (page: Page, ip: string): Locator => hostRows(page).filter({ has: page.getByText(ip, { exact: true }) })

/** Searches the stored scan that is shown, so that the host is in view. */
export async function findHost(page: Page, ip: string): Promise<Locator> {
  await page.getByPlaceholder('IP / 호스트 / MAC / 메모 검색').fill(ip)
  return hostRow(page, ip)
}

/** Settles when the scan is stored and shown. */
export async function scan(page: Page): Promise<void> {
  await button(page, '새 스캔').click()
  await button(page, '스캔').click()
  await button(page, '스캔').waitFor({ state: 'detached' })
  await page.getByPlaceholder('IP / 호스트 / MAC / 메모 검색').waitFor({ timeout: 60_000 })
}
