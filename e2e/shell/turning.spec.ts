/*
 * Changes the size of the window as turning a phone would, and checks that the reader's place
 * survives; a last test does the same for a start without a channel list. Places are compared
 * either by a row being in view or by its distance from the top in pixels. A measurement counts
 * only after scrolling has come to rest and the layout has switched.
 */
import { button, messageRow, messageRows, openChannel, sidebar } from '../support/locators'
import { expect, phone, test } from '../support/people'

const upright = { width: 390, height: 844 }
const across = { width: 844, height: 390 }

test('turning the phone and back leaves the conversation at its newest message', async ({ signIn }) => {
  const page = await signIn('한지우', phone)
  await openChannel(page, '점심 번개')
  const newest = messageRows(page).last()
  await expect(newest).toBeInViewport()
  // Fixes the message by its id. The locator above would follow whichever row happens to be last
  // after a turn.
  const last = page.locator(`[data-msg-id="${await newest.getAttribute('data-msg-id')}"]`)
  for (const size of [across, upright, across, upright]) {
    await page.setViewportSize(size)
    await expect(last).toBeInViewport()
  }

  await expect(sidebar(page)).toHaveCount(0)
})

test('turning the phone and back leaves earlier messages where they were read', async ({ signIn }) => {
  const page = await signIn('한지우', phone)
  await openChannel(page, '성수 플래그십 오픈')
  const row = messageRow(page, /꽃은 60송/)
  await messageRows(page).last().hover()
  // Scrolls up in steps of 300 pixels until the row is in view, because older messages may have to
  // load on the way.
  await expect(async () => {
    await page.mouse.wheel(0, -300)
    await expect(row).toBeInViewport({ timeout: 300 })
  }).toPass()
  const top = async () => Math.round((await row.boundingBox())?.y ?? 0)
  // Until the wheel has come to rest.
  await expect(async () => {
    const now = await top()
    await page.waitForTimeout(300)
    expect(await top()).toBe(now)
  }).toPass()
  const before = await top()
  for (const size of [across, upright, across, upright]) {
    await page.setViewportSize(size)
    // Waits for the layout of this size, recognisable by its back button, so that the turns do not
    // run into one another.
    await expect(button(page, '뒤로')).toHaveCount(size === upright ? 1 : 0)
  }
  await expect.poll(async () => Math.abs((await top()) - before)).toBeLessThan(20)
})

test('turning the phone and back keeps the place of whoever has scrolled up by a line only', async ({ signIn }) => {
  const page = await signIn('한지우', phone)
  await openChannel(page, '성수 플래그십 오픈')
  const newest = messageRows(page).last()
  const top = async () => Math.round((await newest.boundingBox())?.y ?? 0)
  await expect(newest).toBeInViewport()
  const atEnd = await top()
  await newest.hover()
  await page.mouse.wheel(0, -40)
  // Scrolling up by 40 moves the rows down by 40: a row at 600 must come to 640. The exact value
  // also shows that the wheel has come to rest.
  await expect.poll(top).toBe(atEnd + 40)
  for (const size of [across, upright, across, upright]) {
    await page.setViewportSize(size)
    await expect(button(page, '뒤로')).toHaveCount(size === upright ? 1 : 0)
  }
  await expect.poll(async () => Math.abs((await top()) - atEnd - 40)).toBeLessThan(3)
})

test('an app that was started without a network keeps what is on the screen when that returns, and opens the last place', async ({
  signIn,
  control,
}) => {
  const page = await signIn('한지우')
  await openChannel(page, '점심 번개')
  await expect(messageRows(page).last()).toBeInViewport()
  // The list alone is refused, so the app itself still loads and can open its settings.
  const cut = await control.refuse('GET /api/v1/channels', 503)
  await page.reload()
  await expect(page.getByText('채널 목록을 불러오지 못했습니다.')).toBeVisible()
  await page.keyboard.press('Control+,')
  const dialog = page.getByRole('dialog', { name: '설정' })
  await dialog.waitFor()
  // Marks this very element. A dialog that was closed and drawn again would look the same but lack
  // the mark.
  await dialog.evaluate((element) => element.setAttribute('data-kept', ''))
  await cut.release()
  await expect(messageRows(page).last()).toBeVisible()
  await expect(page.locator('[data-kept]')).toBeVisible()
})
