/*
 * Plays through what a phone adds to the app: pushes, the system's back button, sign-in in a
 * browser page and sharing from other apps. Two surfaces work together throughout: the page is the
 * phone with its home screen and notifications, and the app is what runs inside it. Most flows
 * sign in, allow notices and wait until the push token is stored, then leave the app, let a
 * colleague write and return by a notification. The order matters, because a message sent before
 * the token is registered has no phone to reach.
 */
import type { Page } from '@playwright/test'
import type { SandboxControl } from '../../sandbox/server/control'
import { button, dialog, messageField, messageRow } from '../support/locators'
import { expect, type PhoneInHand, press, test } from '../support/phone-in-hand'
import { askProvider, pickCompany } from '../support/sign-in'

/** The server knows where to push once the phone has told it; it does so after every sign-in. */
const registered = (control: SandboxControl, times: number) =>
  expect
    .poll(async () => (await control.requests({ path: '/api/v1/devices/push-token' })).map(({ status }) => status))
    .toEqual(Array(times).fill(200))

/**
 * Answers the permission question and returns after exactly one successful registration, the count
 * from which later calls of registered go on.
 */
async function startWithNotices({ page, signIn }: PhoneInHand, control: SandboxControl): Promise<void> {
  await signIn('한지우')
  await press(page, '허용')
  await registered(control, 1)
}

test('a push brings the app back to its conversation, also when the app was closed', async ({ device, control }) => {
  const { page, app } = device
  const subin = await control.actAs('subin.oh')
  await startWithNotices(device, control)

  // The first round leaves the app running in the background, the second ends it, so the same push
  // has to work for a resumed and for a fresh start.
  for (const [leave, text] of [
    ['홈', '안내 화면 글자를 키웠습니다'],
    ['앱 종료', '현장 사진 올렸습니다'],
  ] as const) {
    await press(page, leave)
    await subin.ask('POST', '/messages', { channel: 'busan-exhibit', body: text })
    await page.getByRole('button', { name: text }).click()
    await expect(messageRow(app, text)).toBeInViewport()
    // Going back to the list also gives the second round the same starting point as the first.
    await press(page, '뒤로')
    await expect(app.getByRole('button', { name: '공지사항' })).toBeVisible()
  }
})

test('a push about a reply opens its thread, and the app announces it no more', async ({ device, control }) => {
  const { page, app } = device
  const subin = await control.actAs('subin.oh')
  await startWithNotices(device, control)
  const { body } = await subin.ask('POST', '/messages', { channel: 'busan-exhibit', body: '누가 열쇠 있나요?' })
  await app.getByRole('region', { name: '메시지 알림' }).getByRole('button', { name: '누가 열쇠' }).click()
  // This draft belongs to the channel's own field. It is written before the thread opens and
  // looked for again after the thread is closed.
  await messageField(app).fill('제가 곧')
  await press(page, '홈')
  await subin.ask('POST', '/messages', { channel: 'busan-exhibit', body: '찾았어요', reply_to_id: body.notification_id })
  await page.getByRole('button', { name: '찾았어요' }).click()
  const thread = app.getByRole('complementary', { name: '스레드' })
  await expect(messageRow(thread, '찾았어요')).toBeInViewport()
  await expect(app.getByRole('region', { name: '메시지 알림' })).toHaveCount(0)
  await press(page, '뒤로')
  // One step back closes the thread and not the channel, so the field and its draft are there
  // again.
  await expect(messageField(app, '부산 전시관 안내')).toHaveValue('제가 곧')
})

test('the phone forgets what was read at the desk, and follows whoever signs in next', async ({ device, control }) => {
  const { page, app, signIn } = device
  const [jiwoo, harin] = [await control.actAs('jiwoo.han'), await control.actAs('harin.park')]
  await startWithNotices(device, control)
  await press(page, '홈')
  // Two conversations are needed: reading one of them must take away its own notification and
  // leave the other standing.
  await harin.ask('POST', '/messages', { to: ['jiwoo.han'], body: '지우 님께만' })
  await harin.ask('POST', '/messages', { channel: 'lunch', body: '국수 드실 분?' })
  const notice = page.getByRole('button', { name: '국수 드실 분?' })
  await expect(notice).toBeVisible()
  // Marks the channel as read through the server, as another device of the same user would,
  // without touching the phone.
  await jiwoo.ask('PATCH', '/channels/lunch/subscribe', { last_read_at: new Date().toISOString() })
  await expect(notice).toBeHidden()
  await expect(page.getByRole('button', { name: '지우 님께만' })).toBeVisible()

  await press(page, 'Parlora')
  await app.getByRole('region', { name: '메시지 알림' }).getByRole('button', { name: '닫기' }).click()
  await app.getByRole('button', { name: '내 정보' }).click()
  await app.getByRole('button', { name: '로그아웃' }).click()
  // The confirming button has the same name as the one that asked, so it is sought inside the
  // dialog.
  await button(dialog(app, /로그아웃/), '로그아웃').click()
  await signIn('오수빈')
  // The requests are counted from the start of the test: one from the first sign-in and one from
  // this one make two.
  await registered(control, 2)
  await press(page, '홈')
  // The message for the former user goes out first. Once the later one is visible, the earlier one
  // has had its chance to appear, and its absence means something.
  await harin.ask('POST', '/messages', { to: ['jiwoo.han'], body: '지우 님께만' })
  await harin.ask('POST', '/messages', { to: ['subin.oh'], body: '수빈 님께만' })
  await expect(page.getByRole('button', { name: '수빈 님께만' })).toBeVisible()
  await expect(page.getByRole('button', { name: '지우 님께만' })).toHaveCount(0)
})

test('nobody reads private messages on a phone that was signed out, or whose notices are off', async ({ device, control }) => {
  const { page, app } = device
  const harin = await control.actAs('harin.park')
  await startWithNotices(device, control)
  // Goes to the home screen before sending, so that a push would show there and not meet an app in
  // the foreground.
  const write = async (body: string) => {
    await press(page, '홈')
    await harin.ask('POST', '/messages', { to: ['jiwoo.han'], body })
  }
  // Polls the phone's own storage, because giving up the token takes a moment after the click. A
  // message written before that could still be pushed.
  const tokenless = () => expect.poll(() => page.evaluate(() => localStorage.getItem('sandbox-phone:push-token'))).toBe('""')

  // Leaves the settings dialog open. That is why switching notices on again below needs the switch
  // alone, and why the dialog has to be closed before signing out.
  const setNotices = async () => {
    await app.getByRole('button', { name: '내 정보' }).click()
    await app.getByRole('button', { name: '설정', exact: true }).click()
    await app.getByRole('tab', { name: '알림', exact: true }).click()
    await app.getByRole('switch', { name: '알림 받기' }).click()
  }
  await setNotices()
  await tokenless()
  await write('꺼진 알림')
  await press(page, 'Parlora')
  await app.getByRole('switch', { name: '알림 받기' }).click()
  // Switching notices on registers the phone anew, which brings the count from one to two.
  await registered(control, 2)
  await write('켜진 알림')
  await expect(page.getByRole('button', { name: '켜진 알림' })).toBeVisible()
  // The message sent with notices off is older than the one just seen, so it is not merely late.
  await expect(page.getByRole('button', { name: '꺼진 알림' })).toHaveCount(0)

  await press(page, 'Parlora')
  await app.getByRole('dialog', { name: '설정' }).getByRole('button', { name: '닫기' }).click()
  await app.getByRole('button', { name: '내 정보' }).click()
  await app.getByRole('button', { name: '로그아웃' }).click()
  await button(dialog(app, /로그아웃/), '로그아웃').click()
  await tokenless()
  await write('로그아웃 뒤')
  await expect(page.getByRole('button', { name: '로그아웃 뒤' })).toHaveCount(0)
})

test('whoever closes the sign-in page signs in by pressing the button again', async ({ device }) => {
  const { page, app } = device
  await pickCompany(app)
  await askProvider(app)
  // The provider's page must have loaded before it is closed; otherwise the test would close a
  // page that had not yet offered a sign-in.
  await page.frameLocator('#browser-page').getByRole('button', { name: '한지우' }).waitFor()
  await page.locator('#browser-close').click()
  // Waits until the app shows its sign-in page again. The company is still chosen there, so the
  // second attempt begins with the provider.
  await app.getByRole('button', { name: '다른 서버 선택' }).waitFor()
  await askProvider(app)
  await page.frameLocator('#browser-page').getByRole('button', { name: '한지우' }).click()
  await expect(app.getByRole('button', { name: '공지사항' }).first()).toBeVisible()
})

/** Shares the text with a file that holds it. */
async function shareFromOtherApp(page: Page, text: string): Promise<void> {
  await press(page, '다른 앱에서 공유하기')
  await page.getByLabel('텍스트').fill(text)
  // The file is made in memory and named after the text: 입구 사진입니다 gives 입구 사진입니다.txt. The row of
  // the sent message can then be checked for both at once.
  await page.getByLabel('파일').setInputFiles({ name: `${text}.txt`, mimeType: 'text/plain', buffer: Buffer.from(text) })
  await press(page, 'Parlora로 공유')
}

test('what another app shares is sent into a channel, also when it starts the app', async ({ device }) => {
  const { page, app, signIn } = device
  await signIn('한지우')
  // The permission question has to be answered here too, but no push is expected, so the token is
  // not awaited.
  await press(page, '허용')

  for (const [leave, text] of [
    ['홈', '입구 사진입니다'],
    ['앱 종료', '점검표도 보냅니다'],
  ] as const) {
    // In the second round the app is closed, so the share itself has to start it and still arrive.
    await press(page, leave)
    await shareFromOtherApp(page, text)
    await app.getByRole('radio', { name: '디자인 이야기' }).check()
    await app.getByRole('button', { name: '보내기', exact: true }).click()
    await expect(messageRow(app, text)).toContainText(`${text}.txt`)
  }
})

test('what another app shares waits while its user signs in again, and goes when somebody else does', async ({ device, control }) => {
  const { page, app } = device
  await startWithNotices(device, control)
  await press(page, '홈')
  await shareFromOtherApp(page, '입구 사진입니다')
  const text = app.getByRole('textbox', { name: '함께 보낼 메시지' })
  // The wording is changed after sharing, so finding it later shows that the user's edit was kept
  // and not just the text handed over.
  await text.fill('입구 사진입니다, 어제 것')
  const signInAnew = async (name: string) => {
    await control.expireSession('jiwoo.han')
    // Some request has to meet the expired session before the app notices. Passing String for
    // success and for failure turns either outcome into a plain text, so the refusal does not fail
    // the test.
    await app.locator('body').evaluate(() => api.fetchChannels().then(String, String))
    await pickCompany(app)
    await askProvider(app)
    await page.frameLocator('#browser-page').getByRole('button', { name }).click()
  }
  await signInAnew('한지우')
  await expect(text).toHaveValue('입구 사진입니다, 어제 것')
  await signInAnew('박하린')
  // Waits for the channels of the new user, since before they are drawn the missing text box would
  // say nothing about the share.
  await expect(app.getByRole('button', { name: '현장 설치' }).first()).toBeVisible()
  await expect(text).toHaveCount(0)
})

test('a push tapped while something is being shared shows its message, and the share waits', async ({ device, control }) => {
  const { page, app } = device
  const subin = await control.actAs('subin.oh')
  await startWithNotices(device, control)
  await press(page, '홈')
  await shareFromOtherApp(page, '입구 사진입니다')
  const sheet = app.getByRole('dialog', { name: '공유 받기' })
  await sheet.getByRole('radio', { name: '디자인 이야기' }).check()
  await sheet.getByRole('textbox', { name: '함께 보낼 메시지' }).fill('입구 사진입니다, 어제 것')

  await press(page, '홈')
  await subin.ask('POST', '/messages', { channel: 'busan-exhibit', body: '문이 잠겼어요' })
  await page.getByRole('button', { name: '문이 잠겼어요' }).click()
  // The message takes precedence over the sheet, which is put aside with its channel and text.
  await expect(sheet).toBeHidden()
  await expect(messageRow(app, '문이 잠겼어요')).toBeInViewport()

  await app.getByRole('button', { name: '이어서 보내기' }).click()
  // Neither channel nor text is entered again here. The message can be sent only if both choices
  // waited along with the share.
  await sheet.getByRole('button', { name: '보내기', exact: true }).click()
  await expect(messageRow(app, '입구 사진입니다, 어제 것')).toBeInViewport()
  await expect(app.getByRole('button', { name: '이어서 보내기' })).toHaveCount(0)
})

/**
 * These two objects are compared by identity further down, so the lists of sizes must hold these
 * very constants and not equal copies.
 */
const upright = { width: 390, height: 844 }
const across = { width: 844, height: 390 }

for (const [how, sizes] of [
  ['lying on its side', [across]],
  ['turned there and back', [across, upright]],
] as const)
  test(`on a phone ${how}, the back button closes the open thread`, async ({ device, control }) => {
    const { page, app } = device
    const subin = await control.actAs('subin.oh')
    await startWithNotices(device, control)
    const { body } = await subin.ask('POST', '/messages', { channel: 'busan-exhibit', body: '누가 열쇠 있나요?' })
    await press(page, '홈')
    // The reply's notification opens the thread directly from the home screen, without a tap on a
    // thread inside the app.
    await subin.ask('POST', '/messages', { channel: 'busan-exhibit', body: '찾았어요', reply_to_id: body.notification_id })
    await page.getByRole('button', { name: '찾았어요' }).click()
    const thread = app.getByRole('complementary', { name: '스레드' })
    await expect(thread).toBeVisible()
    // Stretches the drawn phone to the whole window, so that a new viewport size becomes the app's
    // own size.
    await page.addStyleTag({ content: '#phone { width: 100%; height: 100%; }' })
    for (const size of sizes) {
      await page.setViewportSize(size)
      // The app's own back button tells which layout is drawn: one at 390 pixels wide, none at
      // 844. Waiting for it keeps the phone's back button from being pressed in the middle of a
      // turn.
      await expect(app.getByRole('button', { name: '뒤로' })).toHaveCount(size === upright ? 1 : 0)
    }
    await press(page, '뒤로')
    await expect(thread).toHaveCount(0)
    await expect(messageField(app, '부산 전시관 안내')).toBeVisible()
  })
