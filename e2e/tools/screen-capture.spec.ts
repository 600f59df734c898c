/*
 * Captures regions and windows with the screenshot tool and follows the pictures through
 * annotating, sharing and deleting. Pictures are compared by a digest of their decoded pixels, so
 * the same image matches however its file was encoded. The first test carries two digests along:
 * that of the dragged region, which the capture must equal, and that of the annotated picture,
 * which must reach the colleague unchanged. The second test covers giving up, capturing a window,
 * and a permission that is denied.
 */
import type { Page } from '@playwright/test'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageRow, openChannel, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { pixelsOf } from './picture-pixels'
import { openToolWindow } from './ssh-windows'

/** The window that lies over the frozen display. */
async function chooseRegion(page: Page): Promise<Page> {
  // The wait for the popup begins before the click, or a window that opens fast would be missed.
  const [overlay] = await Promise.all([page.waitForEvent('popup'), button(page, '영역').click()])
  await overlay.getByText('마우스로 영역을 드래그하세요').waitFor()
  return overlay
}

async function drag(page: Page, from: [x: number, y: number], to: [x: number, y: number]): Promise<void> {
  await page.mouse.move(...from)
  await page.mouse.down()
  // Several moves in between, so that the page sees a drag and not one jump.
  await page.mouse.move(...to, { steps: 3 })
  await page.mouse.up()
}

const gallery = (page: Page) => page.getByRole('list', { name: '갤러리' }).getByRole('button')

test('a region is dragged, annotated and shared, and a colleague sees exactly those pixels', async ({ signInOnDesktop, signIn }) => {
  const page = await openToolWindow(await signInOnDesktop('한지우'), '스크린 캡쳐')
  const colleague = await signIn('이도윤')
  await openChannel(colleague, '성수 플래그십 오픈')

  const overlay = await chooseRegion(page)
  // The display has two pixels for each of the window's.
  const dragged = await pixelsOf(overlay.locator('img'), { x: 20, y: 10, width: 800, height: 600 })
  // Dragged backwards, from the lower right to the upper left. The 400×300 of the window from (10,
  // 5) are 800×600 of the display from (20, 10), the region read above. It had to be read first,
  // since the overlay closes with the drag.
  await Promise.all([overlay.waitForEvent('close'), drag(overlay, [410, 305], [10, 5])])
  const captured = page.getByRole('img', { name: '800×600', exact: true })
  expect(await pixelsOf(captured)).toBe(dragged)
  await expect(toast(page, '캡쳐 저장됨 — 800×600 · 클립보드 복사')).toBeVisible()

  await button(page, '어노테이트').click()
  await page.getByRole('tab', { name: '사각형' }).click()
  const surface = await page.getByLabel('그림', { exact: true }).boundingBox()
  if (!surface) throw new Error('The editor shows no picture.')
  await drag(page, [surface.x + 40, surface.y + 60], [surface.x + 200, surface.y + 160])
  await button(page, '전체 화면').click()
  // Declining the question keeps the rectangle that was drawn but not yet saved.
  await button(dialog(page, '저장하지 않은 표시가 있습니다. 새로 캡쳐할까요?'), '취소').click()
  await page.reload()
  await gallery(page).click()
  await button(page, '어노테이트').click()
  // Nothing is drawn after the reload, so a picture that differs from the capture proves that the
  // unsaved rectangle outlived it.
  await button(page, '완료').click()
  const annotated = page.getByRole('img', { name: '800×600 · 어노테이트' })
  const marked = await pixelsOf(annotated)
  expect(marked).not.toBe(dragged)

  await button(page, '공유').click()
  const sharing = dialog(page, '스크린샷 공유')
  await sharing.getByRole('option', { name: /성수 플래그십 오픈/ }).click()
  await sharing.getByLabel('메모').fill('입구 화면 위치입니다')
  await button(sharing, '보내기').click()
  await expect(toast(page, '채널에 공유됨 (이미지 첨부)')).toBeVisible()
  const arrived = messageRow(colleague, '입구 화면 위치입니다')
    .getByRole('button', { name: /스크린샷/ })
    .locator('img')
  expect(await pixelsOf(arrived)).toBe(marked)

  await button(page, '닫기').nth(1).click()
  // The annotated picture was saved beside the capture and didn't replace it.
  await expect(gallery(page)).toHaveCount(2)
  await expectAccessible(page)
})

test('a window is captured, found again and deleted; without permission nothing is', async ({ signInOnDesktop, control }) => {
  const page = await openToolWindow(await signInOnDesktop('한지우'), '스크린 캡쳐')
  const overlay = await chooseRegion(page)
  // The window may be gone before the key is up again.
  await Promise.all([overlay.waitForEvent('close'), overlay.keyboard.press('Escape').catch(() => undefined)])
  // An overlay left by Escape saves no picture.
  await expect(page.getByText('저장된 캡쳐가 없습니다.')).toBeVisible()

  await button(page, '설정').click()
  await page.getByRole('checkbox', { name: /클립보드 자동 복사/ }).uncheck()
  await button(page, '뒤로').click()
  await button(page, '윈도우').click()
  await button(page, '3월 판매 현황').click()
  // The pattern ends with the size: with automatic copying off, the toast no longer adds that it
  // copied, as it did in the test above.
  await expect(toast(page, /1100×760$/)).toBeVisible()
  await page.keyboard.press('Escape')
  await gallery(page).click()
  await button(page, '삭제').click()
  await button(dialog(page, /이 캡쳐를 삭제할까요/), '삭제').click()
  await expect(page.getByText('저장된 캡쳐가 없습니다.')).toBeVisible()

  await control.host.answer('capture.permission', { status: 'denied' })
  // The answer was changed while the page was open; the reload makes it start with the permission
  // denied.
  await page.reload()
  await expect(page.getByRole('alert').filter({ hasText: 'Screen Recording 권한 필요' })).toBeVisible()
  await button(page, '전체 화면').click()
  await expect(page.getByText('macOS Screen Recording 권한이 필요합니다.')).toBeVisible()
})
