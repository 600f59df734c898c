import { button, messageField, messageRow, openChannel, type Place, sendMessage, thread } from '../support/locators'
import { expect, test } from '../support/people'

test('the number beside a message counts whoever has joined, nobody who has left, and in a new thread its first writer', async ({
  signIn,
  control,
}) => {
  const [harin, minjun] = [await control.actAs('harin.park'), await control.actAs('minjun.choi')]
  await harin.ask('POST', '/channels', { slug: 'booth', name: '부스 준비', member_user_tags: ['minjun.choi'] })
  const page = await signIn('박하린')
  await openChannel(page, '부스 준비')
  const unread = (place: Place) => place.getByRole('button', { name: /명 안 읽음/ })
  async function write(text: string) {
    await sendMessage(page, text)
    await expect(messageRow(page, text)).toBeVisible()
    return unread(messageRow(page, text))
  }

  const before = await write('도면 올렸어요')
  await expect(before).toHaveText('1')
  await harin.ask('POST', '/channels/booth/members', { user_tag: 'jiwoo.han' })
  await expect(await write('오늘 안에 봐 주세요')).toHaveText('2')
  await expect(before).toHaveText('1')
  await harin.ask('DELETE', '/channels/booth/members/minjun.choi')
  await expect(await write('민준 님은 다른 팀으로 갔어요')).toHaveText('1')
  await expect(before).toHaveCount(0)

  await harin.ask('POST', '/channels/booth/members', { user_tag: 'minjun.choi' })
  const { body } = await minjun.ask('POST', '/messages', { channel: 'booth', body: '다시 왔습니다' })
  await messageRow(page, '다시 왔습니다').hover()
  await button(messageRow(page, '다시 왔습니다'), '답글').click()
  await expect(thread(page)).toContainText('아직 답글이 없')
  await messageField(thread(page)).fill('어서 오세요')
  await messageField(thread(page)).press('Enter')
  await expect(unread(thread(page))).toHaveText('1')
  await minjun.ask('POST', '/messages', { channel: 'booth', reply_to_id: body.notification_id, body: '네!' })
  await expect(thread(page)).toContainText('네!')
  await expect(unread(thread(page))).toHaveCount(0)
})
