/*
 * Drives two signed-in people through one channel in real pages and checks that what one does
 * shows up for the other. The usual path is to sign in, open the channel on both sides, send from
 * one page and wait for the row on the other. Where a test needs trouble, `control` cuts
 * connections or refuses a request on the server's side, and the checks that follow look for
 * messages missing or standing twice. The last test needs one person, since it is about the
 * keyboard.
 */
import { typeKorean } from '../support/korean-input'
import { messageField, messageRow, openChannel, sendMessage } from '../support/locators'
import { expect, layouts, test } from '../support/people'

for (const [width, options] of layouts) {
  test(`two people write to each other ${width}`, async ({ signIn }) => {
    // The layout applies to the first person alone; the partner keeps the default one.
    const [jiwoo, harin] = await Promise.all([signIn('한지우', options), signIn('박하린')])
    await openChannel(jiwoo, '성수 플래그십 오픈')
    await openChannel(harin, '성수 플래그십 오픈')

    await sendMessage(jiwoo, '입구 조명 교체 끝났나요?')
    await expect(messageRow(harin, '입구 조명 교체 끝났나요?')).toBeVisible()
    // This locator is waited on before the reply is sent, because the announcement goes away
    // again, as the last check shows. A wait begun after sending could come too late.
    const spoken = jiwoo.getByRole('status').filter({ hasText: '박하린 님의 새 메시지' })
    await Promise.all([spoken.waitFor({ state: 'attached' }), sendMessage(harin, '네, 방금 마쳤습니다.')])
    await expect(messageRow(jiwoo, '네, 방금 마쳤습니다.')).toBeVisible()
    await expect(messageRow(jiwoo, '입구 조명 교체 끝났나요?')).toHaveCount(1)
    await expect(spoken).toBeHidden()
  })
}

test('what was said and read while the connection was cut is there when it returns', async ({ signIn, control }) => {
  const [jiwoo, harin] = await Promise.all([signIn('한지우'), signIn('박하린')])
  await openChannel(jiwoo, '성수 플래그십 오픈')
  await sendMessage(jiwoo, '엘리베이터 점검은 몇 시예요?')
  // The button's text has to be a bare number. Otherwise `before` is NaN and the comparison at the
  // end fails.
  const unread = messageRow(jiwoo, '몇 시예요?').getByRole('button', { name: /안 읽음/ })
  const before = Number(await unread.textContent())

  // Barring comes before closing, since the page tries to reconnect by itself and could slip back
  // in between the two calls.
  await control.barConnections('jiwoo.han')
  await control.closeConnections('jiwoo.han')
  await expect(jiwoo.getByText('서버 연결 안 됨')).toBeVisible()
  // The wait is registered before the channel opens, so a quick answer isn't missed. Awaiting it
  // puts the reading on the server while the other page is still cut off.
  const reading = harin.waitForResponse((answer) => answer.request().method() === 'PATCH' && answer.url().includes('/subscribe'))
  await openChannel(harin, '성수 플래그십 오픈')
  await reading
  await sendMessage(harin, '세 시로 옮겼어요.')
  await control.releaseConnections()

  // The longer the connection was cut, the longer the page rests between its tries: up to 18 seconds.
  await expect(messageRow(jiwoo, '세 시로 옮겼어요.')).toBeVisible({ timeout: 40_000 })
  // One more person has read the message: a count of 5 before the cut must now be 4, although the
  // page was not connected when it changed.
  await expect(unread).toHaveText(String(before - 1))
  await sendMessage(jiwoo, '확인했습니다, 세 시에 뵐게요.')
  await expect(messageRow(harin, '확인했습니다, 세 시에 뵐게요.')).toBeVisible()
})

test('closing the first of two windows leaves the second in touch', async ({ signIn, address }) => {
  const [first, harin] = await Promise.all([signIn('한지우'), signIn('박하린')])
  // A page in the same context shares the session, so it needs no sign-in of its own.
  const second = await first.context().newPage()
  await second.goto(`${address}/web/`)
  await openChannel(second, '성수 플래그십 오픈')
  await openChannel(harin, '성수 플래그십 오픈')
  await first.close()

  await sendMessage(harin, '안내판 도면 다시 올렸습니다.')
  await expect(messageRow(second, '안내판 도면 다시 올렸습니다.')).toBeVisible()
})

test('a message whose sending failed is sent again and appears once', async ({ signIn, control }) => {
  const [jiwoo, harin] = await Promise.all([signIn('한지우'), signIn('박하린')])
  await openChannel(jiwoo, '성수 플래그십 오픈')
  await openChannel(harin, '성수 플래그십 오픈')

  // With `times: 1` the refusal ends by itself: the first POST gets the 503, the retry goes
  // through.
  await control.refuse('POST /api/v1/messages', 503, undefined, { times: 1 })
  await sendMessage(jiwoo, '포스터 최종본 인쇄 넘깁니다.')
  const failed = messageRow(jiwoo, '포스터 최종본 인쇄 넘깁니다.')
  await expect(failed).toContainText('서버 일시 오류입니다. 잠시 후 재시도 해주세요.')
  await expect(messageField(jiwoo)).toHaveValue('포스터 최종본 인쇄 넘깁니다.')

  await failed.getByRole('button', { name: '재시도' }).click()
  await expect(messageRow(harin, '포스터 최종본 인쇄 넘깁니다.')).toBeVisible()
  // The locator is evaluated anew, so it now finds the delivered row. A retry that added a row
  // would make this 2.
  await expect(failed).toHaveCount(1)
  await expect(failed).not.toContainText('전송 실패')
  await expect(messageField(jiwoo)).toHaveValue('')
})

test('a command asks a colleague for something and tells the conversation', async ({ signIn }) => {
  const [jiwoo, harin] = await Promise.all([signIn('한지우'), signIn('박하린')])
  await openChannel(jiwoo, '성수 플래그십 오픈')
  await openChannel(harin, '성수 플래그십 오픈')

  // The command is taken apart into the person after @, the task, and the priority after the
  // exclamation mark, which the posted line then shows in its own form.
  await sendMessage(jiwoo, '/요청 @harin.park 안전 점검표 보내기 !높음')
  await expect(messageRow(harin, '[요청] @harin.park → 안전 점검표 보내기 · 우선순위 높음')).toBeVisible()
  await expect(messageField(jiwoo)).toHaveValue('')
})

test('the Enter that ends a Korean syllable does not send the message, the next one does', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openChannel(page, '성수 플래그십 오픈')
  // The last syllable is still being composed here, so the first Enter belongs to the input method
  // and the text has to stay in the field.
  const input = await typeKorean(messageField(page), '조명 3개 도착')
  await input.pressEnter()
  await expect(messageField(page)).toHaveValue('조명 3개 도착')
  await page.keyboard.press('Enter')
  await expect(messageRow(page, '조명 3개 도착')).toHaveCount(1)
  await expect(messageField(page)).toHaveValue('')
})
