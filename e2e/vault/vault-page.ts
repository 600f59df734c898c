import type { Page } from '@playwright/test'
import { masterPassword } from '../../sandbox/server/routes/vault/passwords/seed'
import { button, dialog, openTool, type Place } from '../support/locators'

export { masterPassword }

/** The first visit: the desktop host opens the tool in a window of its own, which asks for its permissions. */
export async function openVaultWindow(main: Page): Promise<Page> {
  const [page] = await Promise.all([main.waitForEvent('popup'), openTool(main, '비밀번호 관리')])
  await button(page, '허용').click()
  return page
}

export async function unlock(place: Place, password = masterPassword): Promise<void> {
  await place.getByPlaceholder('마스터 비밀번호').fill(password)
  await button(place, '잠금 해제').click()
}

/** A vault window of somebody who has a vault, opened. */
export async function openVault(main: Page, password?: string): Promise<Page> {
  const page = await openVaultWindow(main)
  await unlock(page, password)
  await page.getByRole('navigation', { name: 'vault 분류' }).waitFor()
  return page
}

export const entryRow = (page: Page, title: string) =>
  page.getByRole('group', { name: '비밀번호 목록' }).getByRole('button', { name: title })

/** Opens an entry and reads its password; its dialog stays open. */
export async function readPassword(page: Page, title: string): Promise<string | null> {
  await entryRow(page, title).click()
  await button(dialog(page, title), '보기').click()
  await button(dialog(page, title), '가리기').waitFor()
  return dialog(page, title).getByRole('region', { name: '비밀번호' }).locator('.font-mono').textContent()
}

export async function createEntry(page: Page, title: string, password: string, isPersonal = false): Promise<void> {
  await button(page, '새 항목').click()
  const form = dialog(page, '새 비밀번호')
  await form.getByLabel('제목 *').fill(title)
  await form.getByPlaceholder('비밀번호 입력 또는 아래에서 생성').fill(password)
  if (isPersonal) await form.getByRole('checkbox', { name: /개인 전용 모드/ }).check()
  await button(form, '만들기').click()
  await entryRow(page, title).waitFor()
}
