import type { Page } from '@playwright/test'
import { messageField, messageRow, messageRows, openChannel, sendMessage } from '../support/locators'
import { expect, phone, test } from '../support/people'

const inDialog = (page: Page, name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true })

/** One of the tools that a row shows under the pointer. */
async function use(page: Page, text: string, tool: string) {
  await messageRow(page, text).hover()
  await messageRow(page, text).getByRole('button', { name: tool, exact: true }).click()
}

test('what one does with a message, the other sees', async ({ signIn }) => {
  const jiwoo = await signIn('한지우')
  await openChannel(jiwoo, '성수 플래그십 오픈')
  await sendMessage(jiwoo, '입구 조명 교체 끝났나요?')
  const mine = messageRow(jiwoo, '입구 조명')
  const unread = mine.getByRole('button', { name: /안 읽음/ })
  const before = Number(await unread.textContent())
  const harin = await signIn('박하린')
  await openChannel(harin, '성수 플래그십 오픈')
  await expect(unread).toHaveText(String(before - 1))

  await use(harin, '입구 조명', '이모지 반응 추가')
  await inDialog(harin, '🎉').first().click()
  await expect(mine.getByRole('button', { name: '🎉 반응 1개' })).toBeVisible()
  await messageRow(harin, '입구 조명').getByRole('button', { name: '🎉 반응 1개' }).click()
  await inDialog(harin, '반응 취소').click()
  await expect(mine.getByRole('button', { name: /🎉/ })).toHaveCount(0)

  await use(jiwoo, '입구 조명', '메시지 고정')
  await inDialog(jiwoo, '고정').click()
  await expect(messageRow(harin, '입구 조명').getByLabel('고정된 메시지')).toBeVisible()

  await use(jiwoo, '입구 조명', '메시지 수정')
  await jiwoo.keyboard.type(' 세 시까지 부탁드려요.')
  await jiwoo.keyboard.press('Enter')
  await messageRow(harin, '세 시까지 부탁드려요.').getByRole('button', { name: '수정 이력 보기' }).click()
  const history = harin.getByRole('dialog', { name: '수정 이력' })
  await expect(history.getByText('입구 조명 교체 끝났나요?', { exact: true })).toBeVisible()
  await harin.keyboard.press('Escape')
  await expect(history).toBeVisible()
  await harin.mouse.click(5, 5)

  await use(harin, '입구 조명', '채널로 전달')
  await harin.getByRole('dialog').getByRole('textbox', { name: '검색' }).fill('현장 설치')
  await harin.getByRole('dialog').getByRole('button', { name: '현장 설치' }).click()
  await inDialog(harin, '전달').click()
  await harin.getByRole('button', { name: '채널 보기' }).click()
  await expect(messageField(harin, '현장 설치')).toBeVisible()
  await expect(messageRow(harin, '세 시까지 부탁드려요.')).toBeVisible()

  await openChannel(harin, '성수 플래그십 오픈')
  await use(jiwoo, '입구 조명', '메시지 삭제')
  await inDialog(jiwoo, '삭제').click()
  await expect(messageRow(harin, '삭제된 메시지').last()).toBeInViewport()
  await expect(messageRow(harin, '입구 조명')).toHaveCount(0)
})

test('a message that comes back under a resting pointer has its tools', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openChannel(page, '공지사항')
  const row = messageRows(page).last()
  const reply = row.getByRole('button', { name: '답글', exact: true })
  await row.hover()
  await expect(reply).toBeVisible()
  // Not by the pointer, which stays where it is.
  await page.getByRole('tab', { name: '중요' }).dispatchEvent('click')
  await expect(reply).toBeHidden()
  await page.getByRole('tab', { name: '전체' }).dispatchEvent('click')
  await expect(reply).toBeVisible()
})

test('on a phone a long press offers the same, and letting go chooses nothing', async ({ signIn }) => {
  const page = await signIn('한지우', phone)
  const touch = await page.context().newCDPSession(page)
  await openChannel(page, '성수 플래그십 오픈')
  await sendMessage(page, '포스터는 내일 옵니다')
  const row = messageRow(page, '포스터는 내일')
  // The server's answer gives the message another row, and a new one glides to its place.
  await expect(row).toHaveAttribute('data-msg-id', /^(?!tmp_)/)
  const sheet = page.getByRole('dialog', { name: '메시지 작업' })
  const pressLong = async () => {
    await row.tap({ trial: true })
    const { x, y } = (await row.boundingBox()) ?? { x: 0, y: 0 }
    await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 150, y: y + 30 }] })
    await expect(sheet).toBeVisible()
    await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  }

  // On its side it has the wide layout.
  await page.setViewportSize({ width: 844, height: 390 })
  await pressLong()
  await page.keyboard.press('Escape')
  await expect(sheet).toBeHidden()
  await page.setViewportSize({ width: 390, height: 844 })
  await pressLong()
  await sheet.getByText('이모지 반응').tap({ position: { x: 200, y: 20 } })
  await page.getByRole('dialog', { name: '이모지 선택' }).getByRole('button').first().tap()
  await sheet.getByRole('button', { name: '나만 보는 메모' }).tap()
  await page.keyboard.type('인쇄소에 확인')
  await page.getByRole('button', { name: '저장' }).tap()
  await page.reload()
  await openChannel(page, '성수 플래그십 오픈')
  await expect(messageRow(page, '포스터는 내일').getByText('인쇄소에 확인')).toBeVisible()
})
