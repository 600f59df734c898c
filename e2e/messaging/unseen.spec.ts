/*
 * Checks when a message counts as read: once its user can see it, and not merely because it
 * reached the page. One person has a page, while others mostly act through the API, and the
 * requests that `control` has recorded show what the page reported as read. Tests that expect no
 * report first wait for a sign that the message has arrived, such as a notice, because the check
 * would otherwise pass too early. Later tests turn to long channels, long threads and marking a
 * whole channel.
 */
import type { Page } from '@playwright/test'
import type { SandboxControl } from '../../sandbox/server/control'
import { composeWindow, subjectField } from '../mail/compose-window'
import { button, messageRow, messageRows, notices, openChannel, sendMessage, sidebarRow, thread, toast } from '../support/locators'
import { phone } from '../support/people'
import { expect, press, test } from '../support/phone-in-hand'

const parentText = '오픈 전 마지막 점검 일정 공유드려요.'

/**
 * Needs a parent with replies, as it goes through the button that counts them. It returns once the
 * panel covers what it is meant to cover, which the callers rely on before they send anything.
 */
async function openThread(page: Page): Promise<void> {
  const replies = messageRow(page, parentText)
    .last()
    .getByRole('button', { name: /개 답글/ })
  // A click on what still moves scrolls the list up at its second try, and what arrives then lies below the view.
  await replies.scrollIntoViewIfNeeded()
  await replies.click()
  // Until the panel stands at its full width, the conversation beneath it can be read.
  await expect(thread(page).getByRole('button', { name: '닫기' })).toBeInViewport({ ratio: 1 })
}
const marks = (control: SandboxControl) => control.requests({ path: '/api/v1/messages/mark-read' })
/**
 * Both levels are partial matches, so other fields of the request or its body don't matter. The id
 * alone decides.
 */
const markOf = (id: string) => expect.objectContaining({ body: expect.objectContaining({ notification_id: id }) })

test('what arrives beneath a thread on the phone is announced, and read once the thread is closed', async ({ signIn, control }) => {
  const [jiwoo, harin] = [await signIn('한지우', phone), await control.actAs('harin.park')]
  await openChannel(jiwoo, '성수 플래그십 오픈')
  await openThread(jiwoo)
  await expect(thread(jiwoo).getByText(parentText)).toBeVisible()

  const { body } = await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: '입구가 잠겼어요' })
  await expect(notices(jiwoo)).toContainText('입구가 잠겼어요')
  // This reply belongs to the message just sent, not to the thread that is open, so it has to be
  // announced as well.
  await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: '저는 열쇠가 없어요', reply_to_id: body.notification_id })
  await expect(notices(jiwoo)).toContainText('저는 열쇠가 없어요')
  // The notices above prove that the page has dealt with the message, so a wrong report would have
  // had its chance by now.
  expect(await marks(control)).not.toContainEqual(markOf(body.notification_id))
  await thread(jiwoo).getByRole('button', { name: '닫기' }).click()
  await expect.poll(() => marks(control)).toContainEqual(markOf(body.notification_id))
})

test('what arrives in the open conversation while the phone is away stays unread until its user sees it', async ({ device, control }) => {
  // `page` is the phone with its home button and notifications, `app` is the messenger running on
  // it.
  const { page, app, signIn } = device
  const [harin, subin] = [await control.actAs('harin.park'), await control.actAs('subin.oh')]
  await signIn('한지우')
  await press(page, '허용')
  await openChannel(app, '성수 플래그십 오픈')
  // The end of the list is in view before the phone is put away. That is the position in which a
  // new message would be taken for seen most easily.
  await expect(messageRows(app).last()).toBeInViewport()
  await press(page, '홈')
  const { body } = await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: '입구가 잠겼어요' })
  // The row is counted and not checked for visibility: it exists in the app while nobody looks at
  // it.
  await expect(messageRow(app, '입구가 잠겼어요')).toHaveCount(1)
  // A message from another channel brings the user back into the app without passing through the
  // first conversation, which must therefore stay unread.
  await subin.ask('POST', '/messages', { channel: 'busan-exhibit', body: '색도 바꿨습니다' })
  await page.getByRole('button', { name: '색도 바꿨습니다' }).click()
  await expect(messageRow(app, '색도 바꿨습니다')).toBeInViewport()
  expect(await marks(control)).not.toContainEqual(markOf(body.notification_id))
  await openChannel(app, '성수 플래그십 오픈')
  await expect.poll(() => marks(control)).toContainEqual(markOf(body.notification_id))
})

// Two ways to have no room beside the conversation: a phone, and a plain window 850 pixels wide.
// In both the thread lies on top.
for (const [where, options] of [
  ['on the phone', phone],
  ['in a window without room for both', { viewport: { width: 850, height: 700 } }],
] as const)
  test(`a notice ${where} brings its message out from under a thread, and a reply’s opens its own`, async ({ signIn, control }) => {
    const [jiwoo, harin] = [await signIn('한지우', options), await control.actAs('harin.park')]
    await openChannel(jiwoo, '성수 플래그십 오픈')
    await openThread(jiwoo)
    await expect(thread(jiwoo).getByText(parentText)).toBeVisible()
    const { body } = await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: '입구가 잠겼어요' })
    await notices(jiwoo).getByRole('button', { name: '입구가 잠겼어요' }).click()
    // The message is in the channel beneath, so following its notice has to close the thread that
    // covers it.
    await expect(thread(jiwoo)).toHaveCount(0)
    await expect(messageRow(jiwoo, '입구가 잠겼어요')).toBeInViewport()

    await openThread(jiwoo)
    await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: '저는 열쇠가 없어요', reply_to_id: body.notification_id })
    // Here the notice is for a reply, so the open thread has to give way to another one. The text
    // sent next must go into that new thread.
    await notices(jiwoo).getByRole('button', { name: '저는 열쇠가 없어요' }).click()
    await expect(messageRow(thread(jiwoo), '저는 열쇠가 없어요')).toBeInViewport()
    await sendMessage(thread(jiwoo), '제가 갈게요')
    await expect(messageRow(thread(jiwoo), '제가 갈게요')).toBeInViewport()
  })

test('a mail being written over a conversation keeps what arrives there unread', async ({ signIn, control }) => {
  const [jiwoo, harin] = [await signIn('한지우'), await control.actAs('harin.park')]
  await openChannel(jiwoo, /^메일/)
  await button(jiwoo, '새 메일').click()
  await subjectField(jiwoo).fill('열쇠')
  const { body: asked } = await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: '누가 열쇠 있나요?' })
  // Following the notice leaves the mail for the conversation. The mail is still unfinished and
  // can be resumed below.
  await notices(jiwoo).getByRole('button', { name: '누가 열쇠' }).click()
  // What stands there uncovered is read first.
  await expect.poll(() => marks(control)).toContainEqual(markOf(asked.notification_id))
  await button(jiwoo, '이어서 쓰기').click()
  await composeWindow(jiwoo).waitFor()
  // Same conversation, but now with the mail window over it. The report seen for the earlier
  // message shows that the silence here comes from the cover and not from reports failing in
  // general.
  const { body } = await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: '입구가 잠겼어요' })
  await expect(notices(jiwoo)).toContainText('입구가 잠겼어요')
  expect(await marks(control)).not.toContainEqual(markOf(body.notification_id))
})

test('a channel with many new messages opens at the first, and those below stay unread until they are seen', async ({
  signIn,
  control,
}) => {
  const [jiwoo, harin] = [await signIn('한지우'), await control.actAs('harin.park')]
  await openChannel(jiwoo, '성수 플래그십 오픈')
  // What was there before is seen to the end, so that the first unread message is the first of the
  // forty.
  await expect(messageRows(jiwoo).last()).toBeInViewport()
  await openChannel(jiwoo, '공지사항')
  // Three lines a message, 120 in all, are more than fits on the screen. Each post is awaited to
  // keep the numbers in order.
  for (let n = 1; n <= 40; n++) await harin.ask('POST', '/messages', { channel: 'seongsu-open', body: `${n}번 상자\n도착\n확인` })
  await expect(notices(jiwoo)).toContainText('40번 상자')
  // Drops what the earlier visit reported, so the count below starts from zero for the second one.
  await control.forgetRequests()
  await openChannel(jiwoo, '성수 플래그십 오픈')
  // The pattern ties the number to the time before it. A plain search would also match 11, 21 and
  // 31, whose texts end the same way.
  await expect(messageRow(jiwoo, /^\D*\d\d:\d\d\s*1번 상자/)).toBeInViewport()
  // Leaving before the page has reported how far it read would prove little. After that report,
  // the channel must still be listed as unread.
  await expect.poll(async () => (await control.requests({ path: '/api/v1/channels/seongsu-open/subscribe' })).length).toBeGreaterThan(0)
  await openChannel(jiwoo, '공지사항')
  await expect(sidebarRow(jiwoo, /^성수 플래그십 오픈 미읽음/)).toBeVisible()
})

test('a reply in the open thread counts as read at once, and all of a long thread can be read', async ({ signIn, control }) => {
  const [jiwoo, harin] = [await signIn('한지우'), await control.actAs('harin.park')]
  const me = await control.actAs('jiwoo.han')
  const parent = await me.ask('POST', '/messages', { channel: 'seongsu-open', body: '아이디어 모아 봐요' })
  // The parent was written by the page's own user, and the replies come from somebody else.
  const reply = (body: string) =>
    harin.ask('POST', '/messages', { channel: 'seongsu-open', body, reply_to_id: parent.body.notification_id })
  // The time stands before a text, and how many have not read it may follow.
  const idea = (n: number) => messageRow(thread(jiwoo), new RegExp(`:\\d\\d\\s*${n}번째 아이디어`))
  for (let n = 1; n <= 210; n++) await reply(`${n}번째 아이디어`)
  await openChannel(jiwoo, '성수 플래그십 오픈')
  await messageRow(jiwoo, '아이디어 모아')
    .getByRole('button', { name: /개 답글/ })
    .click()
  await expect(idea(210)).toBeInViewport()

  await reply('하나 더')
  await expect(messageRow(thread(jiwoo), '하나 더')).toBeInViewport()
  await expect(notices(jiwoo)).toHaveCount(0)
  // If the thread isn't listed, this gives undefined, which is not 0, so the poll goes on instead
  // of passing.
  const unread = async () => {
    const { threads } = (await me.ask('GET', '/threads/me')).body
    return threads.find((one: { parent_id: string }) => one.parent_id === parent.body.notification_id)?.unread_count
  }
  await expect.poll(unread).toBe(0)

  // Wheel events go to whatever lies under the pointer, so it has to rest on the thread first.
  await messageRows(thread(jiwoo)).last().hover()
  // One turn of the wheel need not reach the top, so it is repeated. The short inner timeout keeps
  // a failed look from slowing the next turn.
  await expect(async () => {
    await jiwoo.mouse.wheel(0, -2000)
    await expect(idea(1)).toBeInViewport({ timeout: 100 })
  }).toPass({ intervals: [100] })
  // The 210 ideas and the one reply after them make 211: scrolling back neither lost nor doubled a
  // row.
  await expect(messageRows(thread(jiwoo))).toHaveCount(211)
})

for (const place of ['in a browser', 'on the desktop']) {
  test(`a channel is marked read ${place} once the server has it, and until then the question stays and says why`, async ({
    signIn,
    signInOnDesktop,
    control,
    expectPageError,
  }) => {
    expectPageError(/점검 중/)
    const seoyeon = await control.actAs('seoyeon.kim')
    // Two messages of about sixty lines each don't fit on the screen together, so opening the
    // channel leaves something unread to mark.
    const longText = Array(60).fill('확인해 주세요').join('\n')
    for (const floor of ['1층', '2층'])
      await seoyeon.ask('POST', '/messages', { channel: 'product-planning', body: `${floor}\n${longText}` })
    const jiwoo = await (place === 'on the desktop' ? signInOnDesktop : signIn)('한지우')
    await openChannel(jiwoo, '제품 기획')
    await button(jiwoo, '모두 읽음').click()
    // The refusal is set up after the question has opened and before it is confirmed, and stays
    // until it is released. Its text is what the toast has to repeat.
    const trouble = await control.refuse('PATCH /api/v1/channels/*/subscribe', 503, { error: '점검 중입니다' })
    await button(jiwoo, '모두 읽음 처리').click()
    await expect(toast(jiwoo, '점검 중입니다')).toBeVisible()
    await trouble.release()
    await expect(sidebarRow(jiwoo, /^제품 기획 미읽음/)).toBeVisible()
    // The same button is pressed again without reopening anything, which works because the
    // question stayed after the failure.
    await button(jiwoo, '모두 읽음 처리').click()
    await expect(button(jiwoo, '모두 읽음 처리')).toBeHidden()
    await expect(button(jiwoo, '모두 읽음')).toBeDisabled()
    await expect(sidebarRow(jiwoo, /^제품 기획 미읽음/)).toBeHidden()
  })
}
