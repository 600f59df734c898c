import type { Page } from '@playwright/test'
import { button, messageRow, openChannel, sidebar, sidebarRow } from '../support/locators'
import { expect, test } from '../support/people'

const conversations = (page: Page) => page.getByRole('region', { name: '다이렉트 메시지' })
/** Without "9분 전", which an open window renews only once a minute. */
const numbers = async (page: Page) =>
  [await sidebar(page).ariaSnapshot(), await conversations(page).ariaSnapshot()].join('\n').replace(/\d+분 전/g, '')

test('whatever colleagues and the phone do, the numbers beside the conversations are those of a window opened now', async ({
  signIn,
  control,
}) => {
  const [harin, phone] = [await control.actAs('harin.park'), await control.actAs('jiwoo.han')]
  const write = async (body: string, more: object = { channel: 'hangang-pier' }): Promise<string> =>
    (await harin.ask('POST', '/messages', { body, ...more })).body.notification_id
  const edit = (id: string, body: string) => harin.ask('PATCH', `/messages/${id}`, { body })
  const remove = (id: string) => harin.ask('DELETE', `/messages/${id}`)
  const readOnPhone = (notification_id: string) => phone.ask('POST', '/messages/mark-read', { notification_id })
  const [older, olderToo] = [await write('입구가 잠겼어요'), await write('누가 열쇠 있나요?')]

  const page = await signIn('한지우')
  await button(page, 'DM').click()
  await conversations(page).getByRole('listitem').first().waitFor()
  async function expectRightNumbers() {
    const another = await page.context().newPage()
    await another.goto(page.url())
    await expect(async () => expect(await numbers(page)).toBe(await numbers(another))).toPass({ timeout: 15_000 })
    await another.close()
  }

  const counting = await control.hold('GET /api/v1/channels')
  await phone.ask('PATCH', '/channels/frontend/subscribe', { muted: true })
  await counting.caught()
  await control.holdConnections('jiwoo.han')
  const counted = await write('경비실에 물어볼게요')
  await counting.release()
  await expect(sidebarRow(page, /^프론트엔드 알림 꺼짐/)).toBeVisible()
  await control.releaseConnections()
  await expectRightNumbers()

  const uncounted = await write('@jiwoo.han 열렸습니다')
  await expect(sidebarRow(page, '한강 선착장 화면 1')).toBeVisible()
  const answering = await control.holdAnswer('GET /api/v1/channels')
  await phone.ask('POST', '/channels/reorder', {})
  await answering.caught()
  await readOnPhone(uncounted)
  await expect(sidebarRow(page, '한강 선착장 화면 미읽음')).toBeVisible()
  await write('들어오세요')
  await answering.release()
  await expectRightNumbers()

  for (const change of [() => readOnPhone(older), () => edit(olderToo, '@jiwoo.han 열쇠 있나요?'), () => remove(counted)]) {
    await change()
    await expectRightNumbers()
  }

  await edit(await write('사다리 필요하신 분'), '@jiwoo.han 사다리 필요하세요?')
  const place = { channel: 'seongsu-open' }
  const thread = { ...place, reply_to_id: await write('점심 드실 분', place) }
  await write('저요', thread)
  await remove(await write('저도요', thread))
  await phone.ask('POST', '/messages', { channel: 'office-life', body: '확인했습니다' })
  await phone.ask('POST', '/messages', { to: ['minjun.choi'], body: '지금 갈게요' })
  await readOnPhone(await write('문 앞이에요', { to: ['jiwoo.han'] }))
  await edit(await write('어디세요?', { to: ['jiwoo.han'] }), '어디쯤이세요?')
  await expectRightNumbers()

  // More than a page of messages holds, so that the line above them takes the number beside the channel.
  for (let n = 1; n <= 70; n++) await write(`${n}번 상자 도착`, { channel: 'office-life' })
  await openChannel(page, /^총무·복지 미읽음 70건/)
  await expect(page.getByRole('separator', { name: '70개의 새 메시지 시작' })).toBeVisible()
})

test('the number of direct messages goes down as one reads them, before the server announces it', async ({ signIn, control }) => {
  const harin = await control.actAs('harin.park')
  await harin.ask('POST', '/messages', { to: ['jiwoo.han'], body: '문 앞이에요' })
  const page = await signIn('한지우')
  const direct = button(page, 'DM')
  await direct.click()
  const conversation = conversations(page).getByRole('button', { name: /박하린.*문 앞이에요/ })
  await conversation.waitFor()
  const unread = Number(await direct.innerText())
  await control.holdConnections('jiwoo.han')
  await conversation.click()
  await expect.poll(async () => Number(await direct.innerText())).toBeLessThan(unread)
})

test('a mention no longer counts once it was read, however soon its reader goes on to another channel', async ({ signIn, control }) => {
  const harin = await control.actAs('harin.park')
  const page = await signIn('한지우')
  // No list tells the number from here on.
  await control.hold('GET /api/v1/channels')
  await harin.ask('POST', '/messages', { channel: 'office-life', body: '@jiwoo.han 택배 왔어요' })
  await harin.ask('POST', '/messages', { channel: 'lunch', body: '국수 드실 분?' })
  const mention = button(sidebar(page), '총무·복지 1')
  await expect(mention).toBeVisible()
  const reading = await control.holdAnswer('POST /api/v1/messages/mark-read')
  await mention.click()
  await reading.caught()
  await openChannel(page, '점심 번개')
  await expect(messageRow(page, '국수 드실 분?')).toBeVisible()
  await reading.release()
  await expect(mention).toBeHidden()
})
