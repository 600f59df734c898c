/*
 * Checks how things that lie over the page behave in a real browser: dialogs, drawers, menus,
 * notices and cards must keep the focus or hand it back, stay in the window and leave each other
 * uncovered. Questions of place go through `expectStacked`, which measures with `boxOf` once
 * animations have ended; questions of focus look at `:focus-within` or the focused element. The
 * test of three layers builds the kit and runs a sandbox of its own, while the others sign in
 * through a fixture.
 */
import type { Locator, Page } from '@playwright/test'
import { build } from 'vite'
import { startSandbox } from '../../sandbox/server/start'
import { typeKorean } from '../support/korean-input'
import { button, dialog, messageField, messageRow, openChannel, openTool, settings, toast } from '../support/locators'
import { expect, layouts, phone, test } from '../support/people'

/**
 * The locator matches only if the place itself has the focus or holds what has it. The count is
 * retried, so the focus may arrive a moment later.
 */
const holdsFocus = (place: Locator) => expect(place.and(place.page().locator(':focus-within'))).toHaveCount(1)

async function boxOf(element: Locator) {
  // A box read while the element still slides would be a place it is about to leave. An endless
  // animation inside the element would keep this waiting.
  await element.evaluate((node) => Promise.all(node.getAnimations({ subtree: true }).map(({ finished }) => finished)))
  // `toJSON` makes a plain object of the rectangle, whose numbers then survive the way out of the
  // page.
  return element.evaluate((node): Omit<DOMRect, 'toJSON'> => node.getBoundingClientRect().toJSON())
}

/** Each stands wholly in the window, and above the next. */
async function expectStacked(...elements: Locator[]) {
  for (const element of elements) await expect(element).toBeInViewport({ ratio: 0.99 })
  await expect(async () => {
    // Boxes from 100 to 140 and from 150 to 190 give [100, 140, 150, 190], which is sorted
    // already. If the second began at 130, sorting would swap 140 and 130 and the comparison would
    // fail. Edges that touch pass, and a single element is held only to the window.
    const edges = (await Promise.all(elements.map(boxOf))).flatMap(({ top, bottom }) => [top, bottom])
    expect(edges).toEqual(edges.toSorted((one, other) => one - other))
  }).toPass({ timeout: 15_000 })
}

async function zoomTo120(page: Page) {
  // Each press adds a tenth. Waiting for the style keeps callers from measuring at the old size.
  await page.keyboard.press('Control+=')
  await page.keyboard.press('Control+=')
  await expect(page.locator('html')).toHaveCSS('zoom', '1.2')
}

test('Tab stays in a dialog and reaches all of it, whatever stands at its end', async ({ signIn }) => {
  const page = await signIn('한지우')
  await page.keyboard.press('Control+,')
  await settings(page).getByRole('tab', { name: '일반' }).waitFor()
  await settings(page).getByRole('heading', { name: '설정', exact: true }).click()
  await page.keyboard.press('Shift+Tab')
  await holdsFocus(settings(page))

  const append = (html: string) => settings(page).evaluate((box, html) => box.insertAdjacentHTML('beforeend', html), html)
  // The hidden input comes last in the markup but can't take the focus. The button is therefore
  // the last real stop, and Tab has to go round to the top from there.
  await append('<button>첨부</button><input type="file" hidden>')
  await button(settings(page), '첨부').focus()
  await page.keyboard.press('Tab')
  await expect(button(settings(page), '닫기')).toBeFocused()

  // Editable text takes part in the Tab order without being a form field. It now stands last, so
  // Tab must reach it before going round.
  await append('<div contenteditable="true">본문</div>')
  await button(settings(page), '첨부').focus()
  await page.keyboard.press('Tab')
  await expect(settings(page).getByText('본문', { exact: true })).toBeFocused()
  await page.keyboard.press('Tab')
  await page.keyboard.press('Shift+Tab')
  await expect(settings(page).getByText('본문', { exact: true })).toBeFocused()
})

test('a click beside a dialog closes it, but not over text that was typed there', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openTool(page, '할일/요청')
  await button(dialog(page, '할일/요청 사용법'), '확인').click()
  await button(page, '새 할일').click()
  const form = dialog(page, '새 할일 / 요청')
  const title = form.getByRole('textbox').first()
  await typeKorean(title, '견적')
  await page.mouse.click(5, 5)
  await expect(title).toHaveValue('견적')
  // Emptying the field is all that changes before the same click, so it is the text that decides
  // whether the dialog closes.
  await title.press('Control+A')
  await title.press('Backspace')
  await page.mouse.click(5, 5)
  await expect(form).toBeHidden()
})

test('a question over a drawer over a form: each lies on the last, and Escape takes them off one by one', async ({ page }, testInfo) => {
  const kit = testInfo.outputPath('kit')
  await build({ configFile: 'sandbox/kit/vite.config.ts', logLevel: 'error', build: { outDir: kit } })
  // Port 0 lets the system pick a free one, which is why the address is read from the sandbox
  // afterwards.
  const sandbox = await startSandbox({ port: 0, kit })
  try {
    await page.goto(`${sandbox.address}/kit/`)
    const [form, drawer, question] = [dialog(page, '현장 점검 일정'), dialog(page, '요청 정보'), dialog(page, '승인할까요?')]
    await button(page, '새 일정').click()
    await form.getByRole('textbox', { name: '장소' }).fill('성수')
    await button(form, '요청 정보').click()
    await button(drawer, '승인').click()
    // `innerText` keeps the blank line between the paragraphs, whereas `toContainText` would fold
    // it into a space.
    expect(await question.innerText()).toContain('안내 화면 2대\n\n승인하면')

    // Each press may take off the top layer only. The focus returns to the button that opened it,
    // and what was typed in the form below is still there.
    await page.keyboard.press('Escape')
    await expect(question).toBeHidden()
    await expect(button(drawer, '승인')).toBeFocused()
    await page.keyboard.press('Escape')
    await expect(drawer).toBeHidden()
    await expect(button(form, '요청 정보')).toBeFocused()
    await expect(form.getByRole('textbox', { name: '장소' })).toHaveValue('성수')
    await page.keyboard.press('Escape')
    await expect(button(page, '새 일정')).toBeFocused()
  } finally {
    await sandbox.stop()
  }
})

test('closing a thread with Escape leaves the focus in the conversation', async ({ signIn }) => {
  const page = await signIn('한지우')
  const thread = page.getByRole('complementary', { name: '스레드' })
  const row = messageRow(page, '오픈 전 마지막 점검 일정 공유드려요.').first()
  await openChannel(page, '성수 플래그십 오픈')
  await row.hover()
  await button(row, '답글').click()
  await messageField(thread).click()
  await page.keyboard.press('Escape')
  await expect(thread).toBeHidden()
  // Either the message field or the row will do, but the focus has to be in one of them and not
  // lost to the page.
  await expect(messageField(page).or(row).and(page.locator(':focus-within'))).toHaveCount(1)
})

test('at 120 % menus and dialogs stay in the window, and the focus finds its way back through both', async ({ signIn }) => {
  // At 120 % a height of 600 leaves room for only 500 of the page's own pixels, which makes it
  // tight for the menu and the dialog.
  const page = await signIn('한지우', { viewport: { width: 1280, height: 600 } })
  await zoomTo120(page)
  const account = page.getByRole('button', { name: /한지우/ }).and(page.locator('[aria-haspopup="menu"]'))
  await account.click()
  await expectStacked(page.getByRole('menu', { name: '계정' }), account)
  await page.getByRole('menuitem', { name: '설정' }).click()
  await expectStacked(settings(page))
  await page.keyboard.press('Escape')
  // The menu item that opened the dialog has gone with its menu, so the focus has to go back one
  // step further, to the button of the menu.
  await expect(account).toBeFocused()
})

test('at 120 % what is dragged stays under the pointer', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openChannel(page, '성수 플래그십 오픈')
  await zoomTo120(page)
  await page.getByRole('button', { name: /도움말/ }).click()
  const panelTitle = dialog(page, '입력창 도움말').getByText('입력창 도움말')
  for (const grip of [panelTitle, page.getByRole('separator', { name: /폭 조절/ }).first()]) {
    const before = await boxOf(grip)
    await page.mouse.move(before.x + 4, before.y + 10)
    await page.mouse.down()
    await page.mouse.move(before.x + 124, before.y + 10, { steps: 3 })
    await page.mouse.up()
    // The pointer went from 4 to 124, so the grip must have moved by 120. A precision of -0.5
    // allows about 1.6 pixels either way, while a move scaled once too often would come to 144 or
    // 100.
    await expect.poll(async () => (await boxOf(grip)).x - before.x).toBeCloseTo(120, -0.5)
  }
})

for (const [layout, options] of layouts) {
  test(`a message notice stands above the message field, however that grows, ${layout}`, async ({ signIn, control }) => {
    const [page, subin] = await Promise.all([signIn('한지우', options), control.actAs('subin.oh')])
    await openChannel(page, '성수 플래그십 오픈')
    await messageField(page).waitFor()
    await subin.ask('POST', '/messages', { channel: 'busan-exhibit', body: '안내 화면 글자를 키웠습니다' })
    const notice = page.getByRole('region', { name: '메시지 알림' }).getByRole('button', { name: '안내 화면 글자를' })
    await expectStacked(notice, messageField(page))
    await messageField(page).fill('하나\n둘\n셋\n넷\n다섯')
    await expectStacked(notice, messageField(page))
    await button(page, '메시지 전송').click()
    await expect(messageRow(page, '다섯')).toBeVisible()
  })
}

test('the new-version card hides neither the progress of the download nor the message field', async ({ signInOnDesktop, control }) => {
  const page = await signInOnDesktop('한지우')
  await openChannel(page, '공지사항')
  const card = page.getByRole('alertdialog', { name: '새 버전 알림' })
  // The window listens for updates only once its start is over, which may be between the two.
  await expect(async () => {
    // Both events go out again in every round, because the card and the progress have to be seen
    // together in one of them.
    await control.host.push('update.onEvent', { kind: 'available', version: '1.1.0' })
    await control.host.push('update.onEvent', { kind: 'progress', percent: 40, transferred: 400, total: 1000 })
    await expect(toast(page, '40%')).toBeVisible({ timeout: 1000 })
    await expect(card).toBeVisible({ timeout: 1000 })
  }).toPass()
  await expectStacked(toast(page, '40%'), card, messageField(page))
})

test("an error that stays covers neither a phone's tabs nor the buttons of a dialog in a small window", async ({ signIn }) => {
  const [hand, desk] = await Promise.all([signIn('한지우', phone), signIn('한지우', { viewport: { width: 800, height: 560 } })])
  const error = (page: Page) => toast(page, '저장하지 못했습니다')
  for (const page of [hand, desk]) {
    await openTool(page, '연차·휴가')
    await page.evaluate(() => globalThis.__toast?.('저장하지 못했습니다', 'error'))
  }
  // The order differs by layout: on the phone the error lies below the tabs, in the small window
  // above the button that submits.
  await expectStacked(hand.getByRole('tab', { name: '달력' }), error(hand))
  await button(desk, '휴가 신청').click()
  await expectStacked(error(desk), button(dialog(desk, '휴가 신청'), '제출'))
})
