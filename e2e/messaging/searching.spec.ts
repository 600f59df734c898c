import { messageField, messageRow, openChannel, sendMessage } from '../support/locators'
import { expect, phone, test } from '../support/people'

test('the search leads to each hit, however far up it lies', async ({ signIn }) => {
  const jiwoo = await signIn('한지우', phone)
  await openChannel(jiwoo, '성수 플래그십 오픈')
  await jiwoo.getByRole('button', { name: '메시지 검색' }).click()
  await jiwoo.getByRole('textbox', { name: '메시지 검색' }).fill('포스터')
  const hits = jiwoo.locator('[data-msg-id] mark')
  await expect(hits.first()).toBeInViewport()
  await jiwoo.keyboard.press('Enter')
  await expect(jiwoo.getByRole('search')).toContainText('2/2')
  await expect(hits.last()).toBeInViewport()
})

test('the search finds a card by what it says, also with the blank that a phone adds', async ({ signIn }) => {
  const jiwoo = await signIn('한지우', phone)
  await openChannel(jiwoo, 'academy')
  await jiwoo.getByRole('button', { name: '메시지 검색' }).click()
  await jiwoo.getByRole('textbox', { name: '메시지 검색' }).fill('매뉴얼 ')
  await expect(jiwoo.getByRole('search')).toContainText('1/1')
  await expect(messageRow(jiwoo, '설치 매뉴얼')).toBeInViewport({ ratio: 1 })
})

test('a message that is sent while the list is filtered shows in the list', async ({ signIn }) => {
  const jiwoo = await signIn('한지우')
  await openChannel(jiwoo, '성수 플래그십 오픈')
  await expect(messageRow(jiwoo, '낮에도 이 정도면')).toBeVisible()
  await jiwoo.getByRole('tab', { name: '중요' }).click()
  await expect(messageRow(jiwoo, '낮에도 이 정도면')).toHaveCount(0)
  await sendMessage(jiwoo, '현수막은 제가 챙깁니다')
  await expect(messageRow(jiwoo, '현수막은 제가')).toBeInViewport()
})

test('after a search, a jump to the newest and an edit, typing goes on in the message', async ({ signIn }) => {
  const jiwoo = await signIn('한지우')
  await openChannel(jiwoo, '성수 플래그십 오픈')
  const field = messageField(jiwoo)
  await field.pressSequentially('포스터는 ')
  await jiwoo.keyboard.press('Control+f')
  await jiwoo.keyboard.type('순서 확정본')
  await expect(jiwoo.locator('[data-msg-id] mark')).toBeInViewport()
  await jiwoo.keyboard.press('Escape')
  await jiwoo.keyboard.type('B안으로 ')
  await jiwoo.getByRole('button', { name: '최신으로' }).click()
  await expect(messageRow(jiwoo, '낮에도 이 정도면')).toBeInViewport()
  await jiwoo.keyboard.type('할게요')
  await expect(field).toHaveValue('포스터는 B안으로 할게요')

  const mine = messageRow(jiwoo, '낮에도 이 정도면')
  await mine.hover()
  await mine.getByRole('button', { name: '메시지 수정' }).click()
  await jiwoo.getByRole('textbox', { name: '메시지 수정' }).fill('밝기 좋습니다')
  await jiwoo.keyboard.press('Enter')
  await expect(jiwoo.getByRole('textbox', { name: '메시지 수정' })).toBeHidden()
  await jiwoo.keyboard.type('!')
  await expect(field).toHaveValue('포스터는 B안으로 할게요!')
})
