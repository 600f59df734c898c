import { messageField, messageRow, openChannel } from '../support/locators'
import { expect, phone, test } from '../support/people'

test('the window reopens where the user was, and so does another device', async ({ signIn, control }) => {
  const desk = await signIn('한지우')
  await openChannel(desk, '점심 번개')
  await expect(messageField(desk, '점심 번개')).toBeVisible()
  // Other preferences go the same way.
  const sent = () => control.requests({ method: 'PUT', path: '/api/v1/prefs' })
  await expect.poll(async () => JSON.stringify((await sent()).filter(({ status }) => status === 200))).toContain('"channel":"lunch"')
  await desk.reload()
  await expect(messageField(desk, '점심 번개')).toBeVisible()

  const laptop = await signIn('한지우')
  await expect(messageField(laptop, '점심 번개')).toBeVisible()
})

test('a phone returns to its tab, and to the list with a conversation within reach', async ({ signIn }) => {
  const page = await signIn('오수빈', phone)
  const currentTab = page.getByRole('button', { name: '캘린더' })
  await currentTab.click()
  await page.reload()
  await expect(currentTab).toHaveAttribute('aria-current', 'page')

  await page.getByRole('button', { name: '채널', exact: false }).first().click()
  await openChannel(page, '공지사항')
  await expect(messageField(page, '공지사항')).toBeVisible()
  await expect(currentTab).toBeHidden()
  await page.reload()
  await expect(currentTab).toBeVisible()
  await openChannel(page, '공지사항')
  await expect(messageField(page, '공지사항')).toBeVisible()
})

test('a conversation in a window of its own stays in step with the main one', async ({ signIn, address }) => {
  const main = await signIn('박하린')
  await openChannel(main, '성수 플래그십 오픈')
  const popOut = await main.context().newPage()
  await popOut.goto(`${address}/web/#app-window?kind=channel&arg=seongsu-open`)
  await expect(popOut).toHaveTitle('#성수 플래그십 오픈 — Parlora')

  for (const [from, to, text] of [
    [main, popOut, '출입증은 데스크에 맡겼어요.'],
    [popOut, main, '네, 찾아갈게요.'],
  ] as const) {
    await messageField(from, '성수 플래그십 오픈').fill(text)
    await from.getByRole('button', { name: '메시지 전송' }).click()
    await expect(messageRow(to, text)).toBeVisible()
    await expect(messageRow(from, text)).toHaveCount(1)
  }
})
