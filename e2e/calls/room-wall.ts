import type { Page } from '@playwright/test'
import { button, dialog, openSettings, settings, sidebar } from '../support/locators'
import { expect } from '../support/people'

/** Makes the machine a meeting room's screen, as its user does in the settings. */
export async function hangOnWall(page: Page, room: string): Promise<void> {
  await sidebar(page).waitFor()
  await openSettings(page, '일반')
  await settings(page).getByRole('switch', { name: '디스플레이 모드' }).click()
  const label = settings(page).getByRole('textbox', { name: '회의실 이름' })
  await label.fill(room)
  await label.press('Tab')
  await page.keyboard.press('Escape')
  await expect(dialog(page, '설정')).toBeHidden()
  await expect(button(page, '디스플레이 모드 종료')).toBeVisible()
}
