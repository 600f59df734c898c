/*
 * Plays the desktop client end to end and checks what its user sees when the network goes, a
 * second window opens, a notice arrives, an update is published or the page reloads. A fixture
 * signs people in. The tests then work the page through the shared locators and the sandbox
 * through `control`, which can also act for a person who has no page open.
 */
import {
  button,
  dialog,
  messageField,
  messageRow,
  messageRows,
  openChannel,
  openSettings,
  sendMessage,
  settings,
  sidebarRow,
} from '../support/locators'
import { expect, test } from '../support/people'

test('a message written without a network goes out once when it is back', async ({ signIn, signInOnDesktop, control }) => {
  const [jiwoo, harin] = await Promise.all([signInOnDesktop('한지우'), signIn('박하린')])
  await openChannel(jiwoo, '점심 번개')
  await openChannel(harin, '점심 번개')
  await expect(messageRows(jiwoo).first()).toBeVisible()

  // The network is taken from one person only. The other can go on writing, so the zero count
  // below speaks of the held message and not of a dead channel.
  const network = await control.takeNetwork('jiwoo.han')
  await sendMessage(jiwoo, '지하철 안에서')
  await expect(jiwoo.getByText('메시지를 큐에 보관했습니다 (대기 1건)')).toBeVisible()
  await sendMessage(harin, '그사이에')
  await expect(messageRow(harin, '지하철 안에서')).toHaveCount(0)

  await network.giveBack()
  await expect(jiwoo.getByText('대기 중이던 메시지 1건이 전송되었습니다')).toBeVisible()
  await expect(messageRow(harin, '지하철 안에서')).toBeVisible()
  await expect(messageRow(jiwoo, '그사이에')).toBeVisible()
  // This is the "once" of the title: a queue sent twice would leave two rows. The sender's page is
  // counted too, where the held message and the delivered one must end up as one row.
  for (const page of [jiwoo, harin]) await expect(messageRow(page, '지하철 안에서')).toHaveCount(1)
})

test('a conversation in a window of its own stays in step with the main one', async ({ signInOnDesktop }) => {
  const main = await signInOnDesktop('박하린')
  await openChannel(main, '성수 플래그십 오픈')
  // The wait for the popup starts before the click, since a window that opened earlier than the
  // wait would be missed.
  const [popOut] = await Promise.all([main.waitForEvent('popup'), main.getByRole('button', { name: '새 창으로 열기' }).click()])
  await expect(popOut).toHaveTitle('#성수 플래그십 오픈 — Parlora')
  for (const [from, to, text] of [
    [main, popOut, '출입증은 데스크에 맡겼어요.'],
    [popOut, main, '네, 찾아갈게요.'],
  ] as const) {
    await sendMessage(from, text)
    await expect(messageRow(to, text)).toBeVisible()
    await expect(messageRow(from, text)).toHaveCount(1)
  }
  // Both messages have the same author, and the second follows the first, so its row shows no
  // name. The setting is changed in the main window, and the name has to appear in the other.
  await expect(messageRow(popOut, '네, 찾아갈게요.')).not.toContainText('박하린')
  await openSettings(main, '일반')
  await settings(main).getByRole('tab', { name: '메시지마다' }).click()
  await expect(messageRow(popOut, '네, 찾아갈게요.')).toContainText('박하린')
  await popOut.keyboard.press('Control+=')
  await expect(popOut.locator('html')).toHaveCSS('zoom', '1.1')
})

test('a notice pops up for a conversation out of sight and opens it', async ({ signInOnDesktop, control }) => {
  const page = await signInOnDesktop('한지우')
  await openChannel(page, '점심 번개')
  const harin = await control.actAs('harin.park')
  // The notice does without the channel's name.
  await control.cut('GET /api/v1/channels', { person: 'jiwoo.han' })
  // Sent first, into the channel that is open, so a notice for it would be due before the one that
  // is clicked below.
  await harin.ask('POST', '/messages', { channel: 'lunch', body: '보이는 곳' })
  await harin.ask('POST', '/messages', { channel: 'notice', body: '내일 정전 점검이 있습니다.' })
  const popup = page.frameLocator('iframe[title="알림 팝업"]')
  await popup.getByText('내일 정전 점검이 있습니다.').click()
  await expect(messageRow(page, '내일 정전 점검이 있습니다.')).toBeVisible()
  await expect(popup.getByText('보이는 곳')).toHaveCount(0)
})

test('newer screens and a newer application are installed from where the user is', async ({ signInOnDesktop, control }) => {
  const page = await signInOnDesktop('한지우')
  await openChannel(page, '공지사항')
  await messageField(page).fill('전시장 문은 아홉 시에')
  // The window listens for updates only once its start is over.
  await expect(async () => {
    await control.publish({ screens: { notes: '빠른 검색' } })
    await expect(page.getByText('빠른 검색')).toBeVisible({ timeout: 5000 })
  }).toPass()
  // The field holds the same text before the reload. Without waiting for the load, the next check
  // could pass on the old page.
  await Promise.all([page.waitForEvent('load'), page.getByRole('button', { name: '지금 적용' }).click()])
  await expect(messageField(page)).toHaveValue('전시장 문은 아홉 시에')

  await control.publish({ desktopApp: { version: '1.1.0', needsPassword: true } })
  await page.getByRole('button', { name: '지금 설치' }).click()
  const password = page.getByPlaceholder('관리자 암호')
  await password.fill('guess')
  await password.press('Enter')
  await expect(page.getByText('암호가 올바르지 않습니다.')).toBeVisible()
  await password.fill('sandbox')
  await password.press('Enter')
  // The application starts anew, and the page with it.
  await expect(async () => expect(await page.evaluate(async () => (await api.update?.getStatus())?.currentVersion)).toBe('1.1.0')).toPass()
  await expect(password).toBeHidden()
})

test('a tool that a card opened in a conversation’s own window gives the conversation back', async ({
  signInOnDesktop,
  control,
  address,
}) => {
  const main = await signInOnDesktop('류하늘')
  const jiwoo = await control.actAs('jiwoo.han')
  const [{ id, title }] = (await jiwoo.ask('GET', '/inventory/items?scope=mine')).body.items
  await jiwoo.ask('POST', `/inventory/items/${id}/share`, { channel: 'academy' })
  const page = await main.context().newPage()
  await page.goto(`${address}/desktop/#app-window?kind=channel&arg=academy`)
  await messageRow(page, title).getByText('열기').click()
  await button(page, '허용').click()
  await button(dialog(page), '닫기').click()
  // The button pressed next has the same name as the one in the dialog, so the dialog must be gone
  // before the whole page is searched for it.
  await expect(dialog(page)).toBeHidden()
  await button(page, '닫기').click()
  await expect(messageRow(page, title)).toBeVisible()
})

test('the sidebar has its numbers right after a sign-in, and for a channel that this machine knows from before', async ({
  signInOnDesktop,
  control,
}) => {
  const page = await signInOnDesktop('한지우')
  await expect(sidebarRow(page, /^DM/)).toContainText('2')
  await openChannel(page, '공지사항')
  await expect(messageRows(page).last()).toBeInViewport()
  await openChannel(page, '점심 번개')
  await page.reload()
  // The channel was already opened once above. With the record emptied, only a call made from here
  // on can satisfy the poll.
  await control.host.forgetCalls()
  await openChannel(page, '공지사항')
  const opened = async () => (await control.host.calls('messages.hydrateChannelHistory')).flatMap(({ args }) => args)
  await expect.poll(opened).toContain('notice')
  await expect(sidebarRow(page, '공지사항')).toContainText('14')
})
