import { button, dialog, type Place, showSidebar, sidebar } from '../support/locators'

export const mailList = (place: Place) => place.getByRole('group', { name: '메일 목록' })
export const mailHits = (place: Place) => place.getByRole('group', { name: '메일 검색 결과' })

/** A row with its buttons, in `mailList` or `mailHits`. */
export const mailRow = (list: Place, text: string | RegExp) => list.locator('[data-mail-uid]').filter({ hasText: text })

export const mailFolders = (place: Place) => place.getByRole('navigation', { name: '메일 폴더' })
export const mailReader = (place: Place) => place.getByRole('region', { name: '메일 읽기' })
export const mailBody = (place: Place) => place.frameLocator('iframe[title="email-body"]').locator('body')

/** Under the desktop host it opens mail in a window of its own. */
export const mailShortcut = (place: Place) => button(sidebar(place), '메일').first()

/** Allows what the plugin asks for at the first visit, and waits for its view. */
export async function allowMail(place: Place): Promise<void> {
  const consent = button(dialog(place, '메일'), '허용')
  const shown = button(place, '메일 설정 · 계정 추가')
  await consent.or(shown).waitFor()
  if (await consent.isVisible()) await consent.click()
  await shown.waitFor()
}

export async function openMail(place: Place): Promise<void> {
  await showSidebar(place)
  await mailShortcut(place).click()
  await allowMail(place)
}
