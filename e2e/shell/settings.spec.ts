/*
 * Changes settings and accounts and looks at what the rest of the app makes of it. Changes are
 * made in the settings dialog and then checked after a reload, in a colleague's page or after
 * somebody else has signed in. Locators are evaluated anew at each use, so the same one serves
 * before and after a reload. Failures are arranged before the action that meets them and end
 * before or with the retry.
 */
import { button, dialog, messageField, messageRows, openChannel, openSettings, settings } from '../support/locators'
import { expect, layouts, test } from '../support/people'
import { failFirstRead } from '../support/unread-value'

for (const [width, options] of layouts) {
  test(`the language changes while the settings are open, ${width}`, async ({ signIn }) => {
    const page = await signIn('한지우', options)
    await openSettings(page, '일반')
    // Both tabs carry the name of their language in that language, so they are found whichever one
    // is active.
    await settings(page).getByRole('tab', { name: 'English' }).click()
    await expect(settings(page).getByRole('heading', { name: 'General' })).toBeVisible()
    await settings(page).getByRole('tab', { name: '한국어' }).click()
    await expect(settings(page).getByRole('heading', { name: '일반' })).toBeVisible()
  })
}

test('screens in English load, ask and close in English; a tool stays Korean', async ({ signIn, control }) => {
  const page = await signIn('한지우', { locale: 'en-GB' })
  // The refusal has to be in place before the channel is opened, and released before the retry, or
  // the retry would fail in the same way.
  const refusal = await control.refuse('GET /api/v1/channels/notice/messages', 503)
  await openChannel(page, '공지사항')
  await expect(page.getByText('Could not load the conversation')).toBeVisible()
  await refusal.release()
  await button(page, 'Try again').click()
  await expect(messageRows(page).first()).toBeAttached()

  await button(page, 'Add channel').click()
  await page.getByRole('menuitem', { name: 'Create channel' }).click()
  await button(dialog(page), 'Close').click()
  await expect(dialog(page)).toHaveCount(0)

  // The tool's labels are Korean even though this browser asks for English, so they are looked up
  // in Korean.
  await button(page, '일정').click()
  await button(page, '새 일정').click()
  await expect(button(dialog(page), '닫기').first()).toBeVisible()
})

test('a new name reaches colleagues, and outlives other settings and a reload', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openSettings(page, '계정')
  await settings(page).getByRole('textbox', { name: '표시 이름' }).fill('지우 (성수)')
  await settings(page).getByRole('button', { name: '저장' }).click()
  await expect(page.getByText('표시 이름을 변경했습니다.')).toBeVisible()

  await settings(page).getByRole('tab', { name: '알림' }).click()
  await settings(page).getByRole('switch', { name: '알림 소리' }).click()
  // Waits for the confirmation, since a reload before it could overtake the change that is being
  // stored.
  await expect(settings(page).getByText('저장됨')).toBeVisible()
  await page.reload()
  await page.getByText('성수 플래그십 오픈').first().waitFor()
  await openSettings(page, '계정')
  await expect(settings(page).getByRole('textbox', { name: '표시 이름' })).toHaveValue('지우 (성수)')

  // A second person reads the name in a page of her own, so it must have come by way of the
  // server.
  const harin = await signIn('박하린')
  await openChannel(harin, '성수 플래그십 오픈')
  await expect(harin.getByText('지우 (성수)').first()).toBeVisible()
})

test('settings that cannot be read for a moment are asked for again, and stay as they were', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openSettings(page, '알림')
  const sound = settings(page).getByRole('switch', { name: '알림 소리' })
  await sound.click()
  // The switch turns once the change is stored.
  await expect(sound).not.toBeChecked()

  // Set up before the reload, so the failure hits the read at the start. The button then asks a
  // second time, which may succeed.
  await failFirstRead(page, 'app:settings')
  await page.reload()
  await page.getByRole('button', { name: '다시 시도' }).click()
  await page.getByText('성수 플래그십 오픈').first().waitFor()
  await openSettings(page, '알림')
  await expect(sound).not.toBeChecked()
})

test('a room is named before its screen takes over the window', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openSettings(page, '일반')
  await settings(page).getByRole('switch', { name: '디스플레이 모드' }).click()
  await settings(page).getByRole('textbox', { name: '회의실 이름' }).fill('3층 회의실 A')
  await page.keyboard.press('Escape')
  // The channel's button belongs to the ordinary layout; that it is gone shows that the other
  // screen has taken its place.
  await expect(page.getByRole('button', { name: '성수 플래그십 오픈' })).toHaveCount(0)
})

test('who signs in after somebody else finds nothing of theirs', async ({ signIn }) => {
  const page = await signIn('한지우')
  // Names no channel, so it finds the field of whichever conversation is open, for the first user
  // and for the next.
  const composer = messageField(page)
  await openChannel(page, '점심 번개')
  await composer.fill('아직 보내지 않은 글')
  // A page of the same context shares cookies and local storage with the first one. It is signed
  // in without a form, and has to follow when the other signs out.
  const otherWindow = await page.context().newPage()
  await otherWindow.goto(page.url())
  await otherWindow.getByText('성수 플래그십 오픈').first().waitFor()

  await openSettings(page, '계정')
  await settings(page).getByRole('button', { name: '로그아웃' }).click()
  // The same locator twice: the first click asks for confirmation, and the second gives it.
  await settings(page).getByRole('button', { name: '로그아웃' }).click()
  await expect(otherWindow.getByRole('button', { name: '주식회사 Brevant' })).toBeVisible()

  await page.getByRole('button', { name: '주식회사 Brevant' }).click()
  await page.getByRole('button', { name: 'BVT 통합 로그인' }).click()
  await page.getByRole('button', { name: '박하린' }).click()
  await openChannel(page, '점심 번개')
  await expect(composer).toHaveValue('')
  // An empty field alone could hide a draft that is still stored. The spread copies this tab's
  // entries into an object, so keys and values are both searched.
  expect(await page.evaluate(() => JSON.stringify({ ...sessionStorage }))).not.toContain('아직 보내지 않은 글')
})
