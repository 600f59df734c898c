import { messageField, messageRows, numberOf, openChannel } from '../support/locators'
import { expect, test } from '../support/people'

test('a conversation opens again where its reader left off, and a message sent from there shows below the newest', async ({ signIn }) => {
  const page = await signIn('한지우')
  const open = (channel: string) => openChannel(page, channel)
  const rows = messageRows(page)
  await open('점심 번개')
  await rows.last().hover({ force: true })
  // So far up that a page around the place left does not reach the newest message.
  const newest = await numberOf(rows.last())
  await expect(async () => {
    await page.mouse.wheel(0, -1500)
    expect(await numberOf(rows.last())).toBeLessThan(newest - 60)
  }).toPass({ intervals: [100] })
  // The place is saved once the list has stood still for a moment.
  const saved = await page.waitForFunction(() =>
    Object.values(localStorage)
      .filter((value) => value.includes('"atBottom":false'))
      .map((value) => JSON.parse(value).id)
      .find((id) => {
        const { top, bottom } = document.querySelector(`[data-msg-id="${id}"]`)?.getBoundingClientRect() ?? { top: 0, bottom: 0 }
        return bottom > 100 && top < innerHeight
      }),
  )
  const middle = await saved.jsonValue()

  await open('공지사항')
  await expect(page.locator(`[data-msg-id="${middle}"]`)).toHaveCount(0)
  await open('점심 번개')
  await expect(page.locator(`[data-msg-id="${middle}"]`)).toBeInViewport()

  await messageField(page, '점심 번개').fill('저도 갈게요')
  await page.getByRole('button', { name: '메시지 전송' }).click()
  await expect(rows.last()).toContainText('저도 갈게요')
  await expect(rows.last()).toBeInViewport()
})
