/*
 * Confronts the page with malformed records, late or failing answers, narrow windows and a long
 * flood of messages, and checks that the conversation stays usable. `control` plays the server's
 * part: it acts as another person through the API, pushes raw events, and refuses or holds
 * requests. Setting up the trouble comes before the action it is meant to hit, and releasing it
 * comes before the recovery is checked. The tests share the name, slug and picture record below.
 */
import { expectAccessible } from '../support/accessibility'
import { button, messageField, messageRow, openChannel, sendMessage, sidebar, thread, toast } from '../support/locators'
import { expect, test } from '../support/people'

/**
 * The name is what the page shows and is used for clicking; the slug addresses the same channel in
 * API calls and events.
 */
const channel = '성수 플래그십 오픈'
const slug = 'seongsu-open'
/**
 * A well-formed base record. One test spreads broken fields over it, another sends it four times
 * in one message.
 */
const picture = { url: '/uploads/missing.png', name: 'a.png', mime: 'image/png', size: 3, width: 600, height: 600 }

/** Some desktop hosts put their bridge there in such a way that the page can't replace it. */
function makeApiReadOnly() {
  // The first assignment to `api` lands in this setter, which turns the property into a plain
  // value. `writable` is left out and so becomes false, hence later assignments fail. The accessor
  // itself must be configurable, or this redefinition would throw.
  const set = (value: unknown) => Object.defineProperty(globalThis, 'api', { value, configurable: false })
  Object.defineProperty(globalThis, 'api', { set, configurable: true })
}

for (const host of ['browser', 'desktop host']) {
  test(`malformed records leave the conversation readable in the ${host}`, async ({ signIn, signInOnDesktop, control }) => {
    const jiwoo = await (host === 'browser' ? signIn('한지우') : signInOnDesktop('한지우'))
    if (host === 'desktop host') {
      // An init script runs before the page's own scripts, but from the next navigation on, hence
      // the reload.
      await jiwoo.addInitScript(makeApiReadOnly)
      await jiwoo.reload()
    }
    await openChannel(jiwoo, channel)
    const harin = await control.actAs('harin.park')
    // Three ways to be wrong: null where a list may be expected, numbers where texts belong, and a
    // pen stroke that has no points.
    const attachments = [{ annotations: null }, { thumbUrl: 7, blurDataUri: 7 }, { annotations: [{ type: 'pen' }] }]
    const posted = await harin.ask('POST', '/messages', {
      channel: slug,
      body: '깨진 첨부',
      attachments: attachments.map((fields) => ({ ...picture, ...fields })),
    })
    await expect(messageRow(jiwoo, '깨진 첨부')).toBeAttached()

    const { notification_id } = posted.body
    // Turning this value into text throws a TypeError, because its `toString` is a number and not
    // a function.
    const report = { title: '깨진 보고서', kpis: [{ label: '매출', value: { toString: 1 } }] }
    // The channel is a default: the spread comes after it, so a notification could bring its own.
    const push = (notification: object) => control.push({ type: 'notification', notification: { channel_slug: slug, ...notification } })
    await control.push({ type: 'message.reacted', notification_id, reactions: [{ emoji: '👍', count: 1 }] })
    await control.push({ type: 'message.update', notification_id, reply_count_delta: 1, last_reply_at: 'soon' })
    await control.push({ type: 'message.edited', notification_id })
    await push({ notification_id: 'odd1', msg_type: 'report', data: { report } })
    // `constructor` is a name that plain objects inherit, so looking this sender up by id in a
    // plain object would find a function instead of nothing. The row must fall back to showing the
    // id.
    await push({ notification_id: 'odd2', message: '이상한 보낸 사람', sender: { type: 'user', id: 'constructor' } })

    await expect(messageRow(jiwoo, '이상한 보낸 사람')).toContainText('constructor')
    await expect(messageRow(jiwoo, '깨진 보고서')).toBeAttached()
    await expect(messageRow(jiwoo, '깨진 첨부')).toContainText('👍')
    await expect(jiwoo.getByText('표시할 수 없습니다')).toHaveCount(0)
    // After the reload the page has to build the conversation from the server's answer instead of
    // from events, and the broken attachments must get through that way too.
    await jiwoo.reload()
    await expect(messageRow(jiwoo, '깨진 첨부')).toBeAttached()
  })
}

test('nothing typed is lost or doubled when answers are late or lost', async ({ signIn, control }) => {
  const jiwoo = await signIn('한지우')
  await openChannel(jiwoo, '공지사항')
  // Another channel was opened first, so the refusal is in place before this channel's messages
  // are requested.
  const refusal = await control.refuse(`GET /api/v1/channels/${slug}/messages`, 503)
  await openChannel(jiwoo, channel)
  await expect(jiwoo.getByText('대화를 불러오지 못했습니다')).toBeVisible()
  await refusal.release()
  await button(jiwoo, '다시 시도').click()
  await expect(messageRow(jiwoo, /./).first()).toBeAttached()

  const slow = await control.holdAnswer('POST /api/v1/messages')
  await messageField(jiwoo).fill('first words')
  await jiwoo.keyboard.press('Enter')
  // These words are typed while the first message still waits for its answer. When that answer
  // comes, it must not empty the field.
  await jiwoo.keyboard.type('see you at three')
  await slow.caught()
  await slow.release()
  // The next message waits for the one before it.
  await expect(button(jiwoo, '메시지 전송')).not.toHaveAttribute('aria-busy')
  await expect(messageField(jiwoo)).toHaveValue('see you at three')

  // With the connection held and the answer replaced by a 504, the page can't tell that its
  // message got through. Nobody presses retry below: once connections are released, the row loses
  // its retry button and the field is emptied, with one row left.
  await control.holdConnections('jiwoo.han')
  await control.answerInstead('POST /api/v1/messages', 504, undefined, { times: 1 })
  await button(jiwoo, '메시지 전송').click()
  const row = messageRow(jiwoo, 'see you at three')
  await expect(row).toContainText('재시도')
  // The failure already stands in the row, so a toast would report it twice.
  await expect(toast(jiwoo, '메시지를 보내지 못했습니다')).toHaveCount(0)
  await control.releaseConnections()
  await expect(messageField(jiwoo)).toHaveValue('')
  await expect(row).toHaveCount(1)
  await expect(row).not.toContainText('재시도')

  await row.hover()
  await button(row, '답글').click()
  let fail = () => {}
  // The promise's executor runs at once, so `fail` is the real resolver before the route can use
  // it. Until it is called, posts from this page hang; afterwards they get a 503.
  const isClosed = new Promise<void>((resolve) => (fail = resolve))
  await jiwoo.route('**/api/v1/messages', (route) => isClosed.then(() => route.fulfill({ status: 503 })))
  await sendMessage(thread(jiwoo), '사다리 챙길게요')
  await button(thread(jiwoo), '닫기').click()
  await expect(thread(jiwoo)).toHaveCount(0)
  await sendMessage(jiwoo, '의자는 제가 옮길게요')
  // The thread is closed and the channel left before the failure, so neither text has its field on
  // screen any more. The toasts have to carry the words instead.
  await openChannel(jiwoo, '공지사항')
  fail()
  await expect(toast(jiwoo, '답글을 보내지 못했습니다')).toContainText('사다리 챙길게요')
  await expect(toast(jiwoo, '메시지를 보내지 못했습니다')).toContainText('의자는 제가 옮길게요')
})

test('at 800 pixels direct messages and the archive show their list or a whole conversation', async ({ signIn }) => {
  const jiwoo = await signIn('한지우', { viewport: { width: 800, height: 700 } })
  await openChannel(jiwoo, /^DM/)
  const list = jiwoo.getByRole('region', { name: '다이렉트 메시지' })
  await list.getByRole('listitem').first().click()
  // A ratio of 1 demands the whole button, so one that is partly cut off at this width fails.
  await expect(button(jiwoo, '메시지 전송')).toBeInViewport({ ratio: 1 })
  await button(jiwoo, '뒤로').click()
  await expect(list).toBeInViewport({ ratio: 0.99 })

  await sidebar(jiwoo).getByRole('heading', { name: '채널', exact: true }).hover()
  await button(sidebar(jiwoo), '채널 더보기').click()
  await jiwoo.getByRole('menuitem', { name: /보관된 채널/ }).click()
  await expect(jiwoo.getByText('보관된 채널입니다. 읽기 전용')).toBeInViewport({ ratio: 1 })
  await button(jiwoo, '뒤로').click()
  await expect(jiwoo.getByRole('heading', { name: '보관된 채널' })).toBeVisible()
})

test('choosing pictures for a PDF keeps its controls in view, and the conversation is accessible', async ({ signIn, control }) => {
  const jiwoo = await signIn('한지우', { viewport: { width: 900, height: 800 } })
  await openChannel(jiwoo, channel)
  await expect(messageRow(jiwoo, /./).first()).toBeAttached()
  const harin = await control.actAs('harin.park')
  await harin.ask('POST', '/messages', { channel: slug, body: '현장 사진', attachments: Array(4).fill(picture) })
  // Eighty times five characters make a line of 400 inside a code block, far wider than the
  // window, which must not break the layout.
  await harin.ask('POST', '/messages', { channel: slug, body: `\`\`\`\n${'wide '.repeat(80)}\n\`\`\`` })
  await expect(messageRow(jiwoo, 'wide')).toBeAttached()
  // Either the button that jumps to the newest message is there or it isn't; the field is the
  // fallback. `first` is needed because both may match, and a click accepts one element.
  await button(jiwoo, '최신으로').or(messageField(jiwoo)).first().click()
  await expect(messageRow(jiwoo, 'wide')).toBeInViewport()
  await expectAccessible(jiwoo)

  await button(messageRow(jiwoo, '현장 사진'), 'PDF로 변환').click()
  await expectAccessible(jiwoo)
  await expect(button(jiwoo, 'PDF 만들기')).toBeInViewport({ ratio: 1 })
})

test('a guest gets the sidebar of a guest, and finds only those who share a channel', async ({ signIn, control }) => {
  const guest = await control.actAs('seoyul.jang')
  const found = async (name: string) => (await guest.ask('GET', `/devices/users?q=${name}`)).body.users.length
  // The first is found and the second is not, so the pair shows that the search answers at all and
  // also that it holds back.
  expect([await found('jiwoo.han'), await found('emma.clarke')]).toEqual([1, 0])

  const seoyul = await signIn('장서율')
  // Waiting for an entry that guests do have shows that the sidebar is drawn. Without it, the
  // absence checked next would also pass on an empty one.
  await expect(sidebar(seoyul).getByRole('button', { name: /^일정/ })).toBeVisible()
  await expect(sidebar(seoyul).getByRole('button', { name: /^메일|^플러그인/ })).toHaveCount(0)
})

test('messages that the store has dropped are let go, also in the open channel', async ({ signIn, control }) => {
  const jiwoo = await signIn('한지우')
  await openChannel(jiwoo, channel)
  await expect(messageRow(jiwoo, /./).first()).toBeAttached()
  // Weak references let the test watch messages without keeping them alive itself. The array stays
  // in the page, and the handle gives access to it.
  const arrived = await jiwoo.evaluateHandle(() => {
    const references: WeakRef<object>[] = []
    api.onMessage((message) => references.push(new WeakRef(message)))
    return references
  })
  const harin = await control.actAs('harin.park')
  // The loop has no step of its own: `++sent` runs ten times while the array is built, so 300
  // rounds of ten parallel posts reach 3000.
  for (let sent = 0; sent < 3000; ) {
    await Promise.all(Array.from({ length: 10 }, () => harin.ask('POST', '/messages', { channel: slug, body: `글 ${++sent}.` })))
  }
  await expect.poll(() => arrived.evaluate((references) => references.length)).toBe(3000)
  // The window counts by them until the channels are listed anew.
  await (await control.actAs('jiwoo.han')).ask('POST', '/channels/reorder', {})
  await expect
    .poll(async () => {
      // Collection is asked for at each try, since objects may become free some time after the
      // last one.
      await jiwoo.requestGC()
      // Of 500 early messages, from the 401st to the 900th, fewer than 50 may still be alive.
      return arrived.evaluate((references) => references.slice(400, 900).filter((reference) => reference.deref()).length)
    })
    .toBeLessThan(50)
})
