import type { Page } from '@playwright/test'
import { button, dialog, sidebar } from '../support/locators'

/** From the sidebar, or on the phone by its tab. */
export async function openCalendar(page: Page): Promise<void> {
  const tab = page.getByRole('navigation', { name: '주요 화면' }).getByRole('button', { name: '캘린더' })
  const shortcut = sidebar(page).getByRole('button', { name: /^일정/ })
  await tab.or(shortcut).first().click()
  await button(page, '캘린더 관리').waitFor()
}

export const showView = (page: Page, name: '월' | '주' | '일' | '직원' | '일정') =>
  page.getByRole('tablist', { name: '보기' }).getByRole('tab', { name, exact: true }).click()

/** A cell of the month, or a column of the week. */
export const dayOf = (page: Page, day: string) => page.locator(`[data-day="${day}"]`)

export const staffRow = (page: Page, name: string) =>
  page.getByRole('region', { name: '직원 일정' }).getByRole('listitem').filter({ hasText: name })

export const editor = (page: Page) => dialog(page).filter({ has: page.getByPlaceholder('일정 제목') })
