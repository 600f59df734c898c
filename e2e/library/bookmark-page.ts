import type { Page } from '@playwright/test'
import { button, dialog, openTool } from '../support/locators'

export const bookmarkList = (page: Page) => page.getByRole('group', { name: '북마크 목록' })
export const bookmarkCards = (page: Page) => bookmarkList(page).getByRole('article')
export const bookmarkCard = (page: Page, title: string) => bookmarkList(page).getByRole('article', { name: title, exact: true })
export const bookmarkSearch = (page: Page) => page.getByPlaceholder('제목 / URL / 태그 / 설명 검색')
export const exchangeDialog = (page: Page) => dialog(page, '가져오기 / 내보내기')

/** The tool has a window of its own, and asks for its permissions at the first visit. */
export async function openBookmarksWindow(main: Page): Promise<Page> {
  const [page] = await Promise.all([main.waitForEvent('popup'), openTool(main, '북마크')])
  await page.setViewportSize({ width: 1200, height: 800 })
  await button(page, '허용').click()
  return page
}

/** Leaves the dialog open. */
export async function importBookmarkFile(page: Page, html: string): Promise<void> {
  // Asked for ahead of the press, since the browser takes a moment to begin intercepting.
  const chooser = page.waitForEvent('filechooser')
  await button(page, '가져오기 / 내보내기').click()
  await button(page, 'HTML 파일 선택').click()
  await (await chooser).setFiles({ name: 'bookmarks.html', mimeType: 'text/html', buffer: Buffer.from(html) })
}
