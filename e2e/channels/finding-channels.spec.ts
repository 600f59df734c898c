/*
 * Follows channels from creation to departure as people meet them: in the dialog that creates one,
 * in the list to browse, in the quick search, in the archive on a phone and in forms that were
 * left half filled. Locators are defined once and reused, which works because Playwright resolves
 * them anew at each use, even after a dialog or list was closed and opened again. The first test
 * hands its new channel from one person to another, so the second person signs in only after it
 * exists.
 */
import { openSettings, settings } from '../support/locators'
import { expect, phone, test } from '../support/people'

test('a channel is created, found by a colleague, joined, reached in a few letters and left', async ({ signIn, control }) => {
  const jiwoo = await signIn('한지우')
  await jiwoo.getByRole('button', { name: '채널 추가' }).click()
  await jiwoo.getByRole('menuitem', { name: '새 채널 만들기' }).click()
  const dialog = jiwoo.getByRole('dialog', { name: '새 채널 만들기' })
  const slug = dialog.getByLabel('식별자 (slug)')
  const create = dialog.getByRole('button', { name: '채널 만들기' })
  await dialog.getByLabel('채널 이름').fill('조명 회의')
  // The form proposes an identifier from the name, which the test then overwrites by hand.
  await expect(slug).toHaveValue('jomyeng-meeting')
  // This identifier is taken already. The refusal must appear inside the dialog and leave it open,
  // since the next attempt merely replaces the identifier and presses the same button.
  await slug.fill('lunch')
  await create.click()
  await expect(dialog.getByRole('alert')).toHaveText('이미 사용 중인 채널 식별자입니다.')
  await slug.fill('lights')
  await create.click()
  await expect(dialog).toBeHidden()
  await expect(jiwoo.getByPlaceholder('조명 회의에 메시지 보내기')).toBeVisible()

  const seoyeon = await signIn('김서연')
  await seoyeon.getByRole('button', { name: '채널 추가' }).click()
  await seoyeon.getByRole('menuitem', { name: '채널 둘러보기' }).click()
  const row = seoyeon.getByRole('listitem').filter({ hasText: 'lights' })
  await seoyeon.getByRole('tab', { name: /미구독/ }).click()
  // Until it is released, the refusal answers this one request with 403 and the given text. The
  // first click must therefore show that text and leave the row usable for the second click, which
  // gets through.
  const refusal = await control.refuse('POST /api/v1/channels/lights/subscribe', 403, { error: '가입할 수 없는 채널입니다.' })
  await row.getByRole('button', { name: '구독' }).click()
  await expect(seoyeon.getByText('가입할 수 없는 채널입니다.')).toBeVisible()
  await refusal.release()
  await row.getByRole('button', { name: '구독' }).click()
  // The open tab lists channels without a subscription, so the row leaves it as soon as joining
  // has worked.
  await expect(row).toBeHidden()

  await seoyeon.keyboard.press('Control+k')
  await seoyeon.keyboard.type('조명')
  await seoyeon.keyboard.press('Enter')
  await expect(seoyeon.getByPlaceholder('조명 회의에 메시지 보내기')).toBeVisible()

  await seoyeon.getByRole('button', { name: '채널 추가' }).click()
  await seoyeon.getByRole('menuitem', { name: '채널 둘러보기' }).click()
  await row.getByRole('button', { name: '구독 해제' }).click()
  // Without exact, 구독 would also match the button 구독 해제, and this would pass before the channel
  // was left.
  await expect(row.getByRole('button', { name: '구독', exact: true })).toBeVisible()
  await expect(seoyeon.getByRole('navigation').getByText('조명 회의')).toBeHidden()
})

test('on a phone the archive leads back to itself, and the own picture to the way out', async ({ signIn }) => {
  const jiwoo = await signIn('한지우', phone)
  await jiwoo.getByRole('button', { name: '채널 더보기' }).click()
  await jiwoo.getByRole('menuitem', { name: /보관된 채널/ }).click()
  await jiwoo.getByRole('button', { name: /서울숲 팝업/ }).click()
  await expect(jiwoo.getByText('보관된 채널입니다. 읽기 전용이며 새 메시지를 보낼 수 없습니다.')).toBeVisible()
  await jiwoo.getByRole('button', { name: '뒤로' }).click()
  // Going back from an archived channel must lead to the list it was opened from.
  await expect(jiwoo.getByRole('heading', { name: '보관된 채널' })).toBeVisible()

  await jiwoo.getByRole('button', { name: /채널$/ }).click()
  await jiwoo.getByRole('button', { name: '내 정보' }).click()
  await jiwoo.getByRole('button', { name: '로그아웃' }).click()
  await expect(jiwoo.getByRole('button', { name: '주식회사 Brevant' })).toBeVisible()
})

test('what was closed begins afresh, and what a reload has interrupted is there again', async ({ signIn }) => {
  const page = await signIn('한지우')
  const dialog = page.getByRole('dialog', { name: '새 채널 만들기' })
  const name = dialog.getByLabel('채널 이름')
  const isPrivate = dialog.getByRole('radio', { name: /비공개/ })
  const open = async () => {
    await page.getByRole('button', { name: '채널 추가' }).click()
    await page.getByRole('menuitem', { name: '새 채널 만들기' }).click()
    await dialog.waitFor()
  }
  // The same draft is interrupted in two ways: a reload must bring back name and privacy, while
  // Escape must discard both. Each round ends with Escape, so the second one starts from an empty
  // form.
  for (const key of ['reload', 'Escape'] as const) {
    await open()
    await name.fill('봄 소풍')
    // force skips Playwright's checks for whether the radio can be clicked, such as another
    // element lying over it.
    await isPrivate.check({ force: true })
    if (key === 'reload') await page.reload()
    else await page.keyboard.press(key)
    await open()
    await expect(name).toHaveValue(key === 'reload' ? '봄 소풍' : '')
    await expect(isPrivate).toBeChecked({ checked: key === 'reload' })
    await page.keyboard.press('Escape')
  }

  const webhook = settings(page).getByRole('textbox', { name: '웹훅 이름' })
  await openSettings(page, '연동 (Webhooks)')
  await webhook.fill('빌드 서버')
  await settings(page).getByRole('button', { name: '닫기' }).click()
  await openSettings(page, '연동 (Webhooks)')
  await expect(webhook).toHaveValue('')
})
