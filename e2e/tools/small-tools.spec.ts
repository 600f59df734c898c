/*
 * Tests two small desktop tools, a memo pad and a colour picker, each in a window of its own
 * beside the messenger. The memo tests close, reload and change users to see whose text comes
 * back. The colour test replaces the browser's eyedropper with a list of two colours and follows
 * the first of them into the clipboard, a palette, the contrast check and a colleague's channel.
 * That replacement must be in place before the tool's window opens.
 */
import type { Page } from '@playwright/test'
import { expectAccessible } from '../support/accessibility'
import { typeKorean } from '../support/korean-input'
import { button, dialog, messageRow, openChannel, openSettings, openTool, settings, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { signInOnPage } from '../support/sign-in'
import { openToolWindow } from './ssh-windows'

async function openMemo(main: Page): Promise<Page> {
  // Waiting starts together with the opening, so the popup can't slip by in between.
  const [memo] = await Promise.all([main.waitForEvent('popup'), openTool(main, '메모장')])
  await memo.getByRole('textbox', { name: '메모' }).waitFor()
  return memo
}

test('the memo survives closing at once, and is cleared only after a question', async ({ signInOnDesktop }) => {
  const main = await signInOnDesktop('한지우')
  const memo = await openMemo(main)
  const note = memo.getByRole('textbox', { name: '메모' })
  await expect(note).toBeFocused()
  await (await typeKorean(note, '내일')).commit()
  await memo.keyboard.type(' 10:30')
  // Tab writes a tab character into the memo and doesn't move the focus, so the exclamation mark
  // still lands in the text.
  await memo.keyboard.press('Tab')
  await memo.keyboard.type('!')
  // As people close a window, which tells it so.
  await Promise.all([memo.waitForEvent('close'), memo.close({ runBeforeUnload: true })])

  const again = await openMemo(main)
  await expect(again.getByRole('textbox', { name: '메모' })).toHaveValue('내일 10:30\t!')
  // Two syllables, a space, five characters of time, the tab and the exclamation mark make 10.
  await expect(again.getByText('글자 10')).toBeVisible()
  await expectAccessible(again)
  const question = dialog(again, '메모를 모두 지울까요? 되돌릴 수 없습니다.')
  await button(again, '비우기').click()
  await button(question, '취소').click()
  await expect(question).toHaveCount(0)
  await expect(again.getByRole('textbox', { name: '메모' })).toHaveValue('내일 10:30\t!')
  await button(again, '비우기').click()
  await button(question, '비우기').click()
  await expect(again.getByRole('textbox', { name: '메모' })).toBeFocused()
  // The emptied memo has to be stored before the reload, or the old text could come back.
  await expect(again.getByRole('status')).toHaveText('저장됨')
  await again.reload()
  await expect(again.getByRole('textbox', { name: '메모' })).toHaveValue('')
})

test('the memo goes with its user, and waits for them at this device', async ({ signInOnDesktop, address }) => {
  const main = await signInOnDesktop('한지우')
  // Each row holds who signs in next, what the present user leaves behind, and what the next one
  // finds. The second user finds nothing of the first's; the first, back again, finds their own
  // text and not the second's.
  for (const [next, left, found] of [
    ['이도윤', '지우의 메모', ''],
    ['한지우', '도윤의 메모', '지우의 메모'],
  ] as const) {
    const memo = await openMemo(main)
    await memo.getByRole('textbox', { name: '메모' }).fill(left)
    await openSettings(main, '계정')
    // The first click asks for confirmation under the same label, and the second one signs out,
    // which closes the memo window as well.
    await button(settings(main), '로그아웃').click()
    await Promise.all([memo.waitForEvent('close'), button(settings(main), '로그아웃').click()])
    await signInOnPage(main, address, next, 'desktop')
    const own = await openMemo(main)
    await expect(own.getByRole('textbox', { name: '메모' })).toHaveValue(found)
    // Closed so that the next round's opening brings a new popup to wait for.
    await own.close()
  }
})

test('a colour is picked from the screen, kept in a palette and shared', async ({ signInOnDesktop, signIn }) => {
  const main = await signInOnDesktop('한지우')
  // The test itself reads the clipboard below, which the browser would otherwise not let it do.
  await main.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  // No test can point at the screen.
  await main.context().addInitScript(() => {
    const colors = ['#0F7A5C', '#1d4fa8']
    // Every pick takes the next colour from the list; a third one in the same page would get
    // undefined. The first is in capitals, to see that the tool turns it into small letters.
    Object.assign(globalThis, {
      EyeDropper: class {
        open = async () => ({ sRGBHex: colors.shift() })
      },
    })
  })
  const colleague = await signIn('이도윤')
  await openChannel(colleague, '성수 플래그십 오픈')
  const page = await openToolWindow(main, '컬러 픽커')

  const hex = page.getByRole('textbox', { name: 'HEX 색상' })
  await button(page, '픽업 (Space)').click()
  await expect(hex).toHaveValue('#0f7a5c')
  // The colour is copied before the next one can be picked.
  await expect(button(page, '픽업 (Space)')).toBeVisible()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('#0f7a5c')
  await page.keyboard.press('Space')
  await expect(hex).toHaveValue('#1d4fa8')
  const recent = page.getByRole('list', { name: '최근 색상' }).getByRole('button')
  await expect(recent).toHaveCount(2)

  await button(page, '새 팔레트').click()
  await page.getByPlaceholder('이름').fill('성수 매장')
  await page.keyboard.press('Enter')
  // The newest colour comes first, so the last one is the first pick, `#0f7a5c`.
  await recent.last().click()
  await button(page, '팔레트에 추가').click()
  await page.getByRole('menuitem', { name: '성수 매장' }).click()
  await expect(toast(page, '성수 매장 에 추가됨')).toBeVisible()
  await page.getByRole('tab', { name: '대비비' }).click()
  const contrast = page.getByRole('region', { name: 'WCAG 대비비' })
  // On white, the colour's luminance of about 0.148 gives 1.05 / 0.198, or 5.30. Ivory is slightly
  // darker, with about 0.991, which gives 5.26.
  await expect(contrast).toContainText('5.30 : 1')
  await contrast.getByLabel('BG').fill('ivory')
  await expect(contrast).toContainText('5.26 : 1')
  // A focused button takes the key itself; a pick would find no more colours and change the field.
  await button(page, 'HSL 값 복사').focus()
  await page.keyboard.press('Space')
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toMatch(/^hsl/)
  await expectAccessible(page)

  await button(page, '메신저로 공유').click()
  const sharing = dialog(page, '컬러 공유')
  await sharing.getByRole('option', { name: /성수 플래그십 오픈/ }).click()
  // A space typed into the note must not start a pick either; that the field still holds the
  // colour after sharing shows it.
  await sharing.getByLabel('메모').press('Space')
  await button(sharing, '보내기').click()
  await expect(toast(page, '채널에 공유됨 (#0f7a5c)')).toBeVisible()
  // The button brings up the channel in the main window, while the tool's window stays open.
  await button(page, '채널 보기').click()
  await expect(messageRow(main, 'rgb(15, 122, 92)')).toBeVisible()
  await expect(hex).toHaveValue('#0f7a5c')
  const arrived = messageRow(colleague, 'rgb(15, 122, 92)')
  await expect(arrived.getByRole('button', { name: 'color-0f7a5c.png' })).toBeVisible()

  await page.reload()
  await page.getByRole('button', { name: /성수 매장/ }).click()
  await expect(page.getByRole('list', { name: '성수 매장' }).getByRole('button', { name: '#0f7a5c' })).toBeVisible()
  // The palette and the recent colours both outlive the reload.
  await expect(recent).toHaveCount(2)
})
