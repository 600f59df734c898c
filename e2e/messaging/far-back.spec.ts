/*
 * Builds a long history through the API and then reaches old messages in the browser from pins, a
 * filter tab and a notification. The second test sends from an old message, holds the request for
 * the newest ones, and changes the signed-in person before releasing it.
 */
import { button, dialog, messageField, messageRow, openChannel, sendMessage, thread } from '../support/locators'
import { expect, press, test } from '../support/phone-in-hand'

test('what lies far back in a busy channel is found: the threads of pinned messages, an important one, a mention', async ({
  signIn,
  control,
}) => {
  const harin = await control.actAs('harin.park')
  const post = async (body: string, fields: object = {}): Promise<string> =>
    (await harin.ask('POST', '/messages', { channel: 'seongsu-open', body, ...fields })).body.notification_id
  const rules = await post('매장 규칙을 모아요', { priority: 'high' })
  const first = await post('첫째, 문은 늘 닫아요', { reply_to_id: rules })
  // From 2 to 105 makes 104 replies, and with the first one the thread has the 105 that the pin's
  // button and the summary must report.
  for (let n = 2; n <= 105; n++) await post(`${n}번째 규칙`, { reply_to_id: rules })
  // The inner call runs first and posts the question; its id makes the outer message a reply to
  // it. Pinned later, the answer must open the thread with that question.
  const answer = await post('파란색으로 해요', { reply_to_id: await post('문은 무슨 색으로 할까요?') })
  for (const id of [rules, answer, first]) await harin.ask('POST', `/messages/${id}/pin`, {})
  await post('@jiwoo.han 열쇠 좀 부탁해요')
  for (let n = 1; n <= 150; n++) await post(`${n}번 상자 도착`)

  const jiwoo = await signIn('한지우')
  await openChannel(jiwoo, '성수 플래그십 오픈')
  await expect(messageRow(jiwoo, '150번 상자')).toBeInViewport()
  const pins = jiwoo.getByRole('region', { name: '고정된 메시지' })
  const jumpTo = async (text: string) => {
    const pin = pins.getByRole('article').filter({ hasText: text })
    await pin.hover()
    await pin.getByRole('button', { name: '원본으로 이동' }).click()
  }
  await pins.getByRole('button', { name: /^고정된 메시지/ }).click()
  await pins.getByRole('button', { name: '스레드 열기, 답글 105개' }).click()
  await expect(messageField(thread(jiwoo))).toBeVisible()
  await expect(thread(jiwoo)).toContainText('스레드105')
  await button(thread(jiwoo), 'AI 요약').click()
  await expect(thread(jiwoo).getByRole('region', { name: 'AI 요약' })).toContainText('답글 105개')
  await jumpTo('파란색')
  await expect(thread(jiwoo)).toContainText('문은 무슨 색으로 할까요?')
  await expect(messageField(thread(jiwoo))).toBeVisible()
  await button(thread(jiwoo), '닫기').click()

  await jiwoo.getByRole('tab', { name: '중요' }).click()
  const earlier = button(jiwoo, '이전 메시지 불러오기')
  // Each round loads one more page of older messages if the button is there, then looks for the
  // row. The short timeouts end a round quickly, and toPass starts the next until the row is in
  // view.
  await expect(async () => {
    if (await earlier.isVisible()) await earlier.click({ timeout: 500 })
    await expect(messageRow(jiwoo, '매장 규칙')).toBeInViewport({ timeout: 500 })
  }).toPass()
  await jiwoo.getByRole('tab', { name: '전체' }).click()

  await jiwoo.reload()
  await jiwoo.getByRole('button', { name: /^알림/ }).first().click()
  await jiwoo.getByRole('tab', { name: '멘션' }).click()
  await jiwoo.getByRole('main').getByRole('button', { name: '열쇠 좀 부탁해요' }).click()
  await expect(messageRow(jiwoo, '열쇠 좀 부탁해요')).toBeInViewport()

  await pins.getByRole('button', { name: /^고정된 메시지/ }).click()
  await jumpTo('첫째')
  await expect(messageRow(thread(jiwoo), '첫째')).toBeInViewport()
})

test('what somebody sends from far back is not posted by whoever signs in on that phone before it went out', async ({
  device: { page, app, signIn },
  control,
}) => {
  const harin = await control.actAs('harin.park')
  await harin.ask('POST', '/messages/lunch-3/pin', {})
  await signIn('한지우')
  await press(page, '허용')
  await openChannel(app, '점심 번개')
  await app.getByRole('button', { name: /^고정된 메시지/ }).click()
  await button(app, '원본으로 이동').click()
  await expect(app.locator('[data-msg-id="lunch-3"]')).toBeInViewport()
  // Sending from an old message first asks for the newest ones, and the text is expected to wait
  // for that answer. caught() makes sure the request is under way before the sign-out.
  const newest = await control.hold('GET /api/v1/channels/lunch/messages')
  await sendMessage(app, '오늘은 국수 먹어요')
  await newest.caught()

  await press(page, '뒤로')
  await button(app, '내 정보').click()
  await app.getByRole('button', { name: '로그아웃' }).click()
  await button(dialog(app, /로그아웃/), '로그아웃').click()
  await signIn('오수빈')
  await newest.release()
  await openChannel(app, '점심 번개')
  await sendMessage(app, '저는 도시락이요')
  await expect(messageRow(app, '저는 도시락이요')).toBeVisible()
  const posted = await control.requests({ method: 'POST', path: '/api/v1/messages' })
  // Arrays are compared in length too, so the text of the first person may not have been posted
  // under either account.
  expect(posted.map(({ body }) => body)).toMatchObject([{ body: '저는 도시락이요' }])
})
