/*
 * Checks what leaves the app when pictures and text are copied, cut or dragged, and what comes
 * back when they are pasted. On screen an uploaded picture is addressed with a token, and the
 * tests look for that token in the clipboard, in the dragged data and in the message field, where
 * it must not turn up. The clipboard is the browser's real one, so permission is granted before it
 * is read or written. The tests on mail and signatures add the way back: what was cut must be
 * whole again after pasting.
 */
import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { beginMail, bodyField, composeWindow, pastePicture } from '../mail/compose-window'
import { openMail } from '../mail/mailbox'
import { button, dialog, messageField, messageRow, messageRows, openChannel } from '../support/locators'
import { expect, test } from '../support/people'

/**
 * Returns the given type from the first clipboard item, or an empty string if there is no item.
 */
const readClipboard = (page: Page, type: string) =>
  page.evaluate(async (type) => {
    const [item] = await navigator.clipboard.read()
    return item ? (await item.getType(type)).text() : ''
  }, type)

test('pictures are copied and dragged without the token that opens them', async ({ signIn }) => {
  const page = await signIn('한지우')
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await openChannel(page, '성수 플래그십 오픈')
  const buffer = readFileSync('sandbox/people/files/floor-plan.webp')
  await page.locator('input[type=file]').first().setInputFiles({ name: 'plan.webp', mimeType: 'image/webp', buffer })
  await messageField(page).fill('1층\n새 도면')
  await button(page, '메시지 전송').click()
  const row = messageRow(page, '새 도면')
  // Makes sure the picture on screen does carry a token; without one, the checks for its absence
  // below would mean nothing.
  await expect(row.locator('img[src*="token="]')).toBeVisible()

  // From the middle of the message before to the end of this one.
  await messageRows(page).evaluateAll((rows) => {
    const [before, last] = rows.slice(-2)
    if (before && last) getSelection()?.setBaseAndExtent(before, 0, last, last.childNodes.length)
  })
  await page.keyboard.press('Control+c')
  const html = await readClipboard(page, 'text/html')
  // The line break survives in HTML only with `pre-wrap`. The quote straight after `.webp` shows
  // that no query follows the address, and the `s` flag lets the dots run across lines.
  expect(html).toMatch(/white-space: pre-wrap[^>]*>1층\n새 도면.*<img[^>]*src="http[^"]*\/uploads\/\w+\.webp"/s)
  expect(html).not.toContain('token=')
  expect(await readClipboard(page, 'text/plain')).toMatch(/성수 사전 예약 리포트\n.*1층\n새 도면/s)

  // Registered before the mouse moves. At the window the event arrives last, after handlers
  // further down have had their turn at the data.
  const dragged = page.evaluate(
    () =>
      new Promise<string | undefined>((resolve) => {
        window.addEventListener('dragstart', ({ dataTransfer }) => resolve(dataTransfer?.getData('text/html')))
      }),
  )
  await row.getByText('새 도면').hover()
  await page.mouse.down()
  // Dragging starts only once the pressed pointer has moved, so the way is split into several
  // moves.
  await page.mouse.move(700, 300, { steps: 5 })
  await page.mouse.up()
  expect(await dragged).toMatch(/\/uploads\/\w+\.webp"/)
  expect(await dragged).not.toContain('token=')
})

test("the browser's menu over a picture finds no token to copy, and an address copied there is pasted without it", async ({ signIn }) => {
  const page = await signIn('한지우')
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await openChannel(page, '성수 플래그십 오픈')
  const buffer = readFileSync('sandbox/people/files/floor-plan.webp')
  await page.locator('input[type=file]').first().setInputFiles({ name: 'plan.webp', mimeType: 'image/webp', buffer })
  await messageField(page).fill('새 도면')
  await button(page, '메시지 전송').click()
  // Matches `srcset` too, because the right click takes `src` away and the locator is looked up
  // anew for each check.
  const picture = messageRow(page, '새 도면').locator('img[src*="token="], img[srcset*="token="]')
  // Noted before the right click, while `src` is still there.
  const address = await picture.evaluate((image: HTMLImageElement) => image.src)

  // The menu's "copy image" takes the `src`; what shows the picture is for "save image" and the like.
  await picture.click({ button: 'right' })
  await expect(picture).not.toHaveAttribute('src')
  await expect(picture).toHaveJSProperty('currentSrc', address)
  // Stands in for the menu's own command to copy the address, which a test can't press.
  await page.evaluate((address) => navigator.clipboard.writeText(address), address)

  await messageField(page).click()
  // Once the menu is done with, the picture must have its `src` back.
  await expect(picture).toHaveAttribute('src', address)
  await page.keyboard.type('도면: ')
  await page.keyboard.press('Control+v')
  // Everything from the question mark on is dropped, so `plan.webp?token=abc` would be pasted as
  // `plan.webp`.
  await expect(messageField(page)).toHaveValue(`도면: ${address.replace(/\?.*/, '')}`)
  await page.keyboard.press('Control+z')
  // One undo takes back the paste alone and leaves the words typed before it.
  await expect(messageField(page)).toHaveValue('도면: ')

  await picture.click()
  const large = dialog(page, 'plan.webp').getByRole('img')
  await large.click({ button: 'right' })
  await expect(large).not.toHaveAttribute('src')
})

// Styled paragraphs, a box and a table are covered separately, as each has its own structure to
// lose when everything in the field is cut.
for (const [kind, html] of [
  ['of lines', '<p style="color: teal;">한지우</p><p>서울</p>'],
  ['in a box', '<div style="border-left: 2px solid teal;">한지우<br>서울</div>'],
  ['in a table', '<table><tbody><tr><td>한지우</td><td>서울</td></tr></tbody></table>'],
] as const) {
  test(`a signature ${kind} that is cut out with its picture is the same again where it is pasted`, async ({ signIn }) => {
    const page = await signIn('한지우')
    await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
    await openMail(page)
    await button(page, '메일 설정 · 계정 추가').click()
    const field = page.getByRole('textbox', { name: '발신 서명' })
    // Puts the signature on the clipboard as HTML, so that it enters the field by a real paste.
    await page.evaluate((html) => navigator.clipboard.write([new ClipboardItem({ 'text/html': html })]), html)
    await field.focus()
    await page.keyboard.press('Control+a')
    await page.keyboard.press('Control+v')
    await pastePicture(field, 'logo.webp')
    await expect(field.locator('img[src*="/uploads/"]')).toBeVisible()

    // Read only once the picture has its uploaded address, so the markup compared later is the
    // final one.
    const written = await field.innerHTML()
    await page.keyboard.press('Control+a')
    await page.keyboard.press('Control+x')
    await expect(field).toHaveText('')
    await page.keyboard.press('Control+v')
    // The markup must match to the letter, and it is polled because a paste may take a moment to
    // settle.
    await expect.poll(() => field.innerHTML()).toBe(written)
  })
}

test('a picture that is cut out of a mail or signature is there again where it is pasted', async ({ signIn }) => {
  const page = await signIn('한지우')
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await openMail(page)
  await button(page, '메일 설정 · 계정 추가').click()
  const signature = page.getByRole('region', { name: '발신 서명' })
  const choosing = page.waitForEvent('filechooser')
  await button(signature, '이미지 넣기').click()
  await (await choosing).setFiles('sandbox/people/files/portrait-jian.small.webp')

  // The signature comes first because its settings are already open; they are closed before the
  // mail is begun.
  for (const place of ['signature', 'mail']) {
    const field = place === 'mail' ? bodyField(page) : signature.getByRole('textbox')
    if (place === 'mail') {
      await page.getByRole('dialog', { name: '메일 설정' }).getByRole('button', { name: '닫기' }).click()
      await beginMail(page, 'seoyeon.kim@brevant.example', '도면')
      await pastePicture(field, 'plan.webp')
    }
    // Looked up afresh at each use, so it finds the pasted picture after the cut one is gone.
    const picture = field.locator('img[src*="/uploads/"]')
    await expect(picture).toHaveJSProperty('complete', true)
    await field.focus()
    await page.keyboard.press('Control+a')
    await page.keyboard.press('Control+x')
    await expect(picture).toHaveCount(0)
    expect(await readClipboard(page, 'text/html')).toMatch(/\/uploads\/\w+\.webp"/)
    expect(await readClipboard(page, 'text/html')).not.toContain('token=')
    await page.keyboard.press('Control+v')
    // A width above zero proves that the pasted picture has loaded. `complete` would be true for a
    // broken one as well.
    await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
  }
  await expect(composeWindow(page)).toBeVisible()
})
