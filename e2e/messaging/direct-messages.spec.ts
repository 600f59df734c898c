/*
 * Follows a direct conversation between its places: the side panel beside a channel, the whole
 * window, and the list on a phone. Two signed-in people write to each other in the first test, so
 * each message has to cross from one browser session to the other.
 */
import type { Page } from '@playwright/test'
import { button, messageField, messageRow, openChannel, type Place, thread } from '../support/locators'
import { expect, phone, test } from '../support/people'

const list = (page: Page) => page.getByRole('region', { name: '다이렉트 메시지' })

/**
 * Takes a page or a panel as its place, so the panel's own field is used when a channel's field is
 * on the same page.
 */
async function write(place: Place, text: string) {
  await messageField(place).fill(text)
  await messageField(place).press('Enter')
}

test('an answer in the side panel reaches the other one, and the conversation goes on in the whole window', async ({ signIn }) => {
  const [jiwoo, harin] = await Promise.all([signIn('한지우'), signIn('박하린')])
  await openChannel(jiwoo, '성수 플래그십 오픈')
  await jiwoo.getByRole('button', { name: '박하린 정보' }).last().click()
  await jiwoo.getByRole('button', { name: '메시지', exact: true }).click()
  const panel = jiwoo.getByRole('complementary', { name: '다이렉트 메시지' })
  await expect(panel).toContainText('현장 입구 비밀번호가 바뀌었어요')
  await write(panel, '지금 내려갈게요')

  await harin.getByRole('button', { name: 'DM', exact: true }).click()
  // The expression wants the name and the new text in one button, so the list must already show
  // the latest message.
  await list(harin)
    .getByRole('button', { name: /한지우.*지금 내려갈게요/ })
    .click()
  await expect(messageRow(harin, '지금 내려갈게요')).toBeInViewport()
  await write(harin, '네 문 앞에 있어요')
  await expect(panel.getByText('네 문 앞에 있어요')).toBeInViewport()
  // The sender's own message may stand there only once, also after the answer has come in.
  await expect(panel.getByText('지금 내려갈게요')).toHaveCount(1)

  await panel.getByRole('button', { name: '전체 대화로 열기' }).click()
  await expect(panel).toBeHidden()
  await expect(messageRow(jiwoo, '네 문 앞에 있어요')).toBeInViewport()
})

test('Escape closes the side panel it is pressed in, and not the thread that was opened after it', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openChannel(page, '성수 플래그십 오픈')
  await page.getByRole('button', { name: '박하린 정보' }).last().click()
  await button(page, '메시지').click()
  const panel = page.getByRole('complementary', { name: '다이렉트 메시지' })
  await messageRow(page, /./).last().hover()
  await button(messageRow(page, /./).last(), '답글').click()
  await expect(thread(page)).toBeVisible()
  // The thread was opened last, yet the key belongs to the panel whose field has the focus.
  await messageField(panel).press('Escape')
  await expect(panel).toBeHidden()
  await expect(thread(page)).toBeVisible()
})

test('on the phone a conversation begins with a few letters of a name, and back leads to the list', async ({ signIn }) => {
  const jiwoo = await signIn('한지우', phone)
  await jiwoo.getByRole('button', { name: 'DM', exact: true }).click()
  await list(jiwoo).getByRole('button', { name: '새 다이렉트 메시지' }).click()
  // These are the first consonants of the three syllables: 강 gives ㄱ, 현 gives ㅎ, 우 gives ㅇ.
  await jiwoo.getByRole('dialog').getByRole('textbox').fill('ㄱㅎㅇ')
  await jiwoo.getByRole('button', { name: /강현우/ }).click()
  await messageField(jiwoo).fill('처음 인사드립니다')
  await jiwoo.getByRole('button', { name: '메시지 전송' }).click()
  await expect(messageRow(jiwoo, '처음 인사드립니다')).toBeInViewport()
  await jiwoo.getByRole('button', { name: '뒤로' }).click()
  await expect(list(jiwoo).getByRole('button', { name: /강현우.*나: 처음 인사드립니다/ })).toBeVisible()
})
