import { openChannel } from '../support/locators'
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
