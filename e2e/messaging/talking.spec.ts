import type { Page } from '@playwright/test'
import { expect, phone, test } from '../support/people'

const open = (page: Page, channel: string) => page.getByRole('button', { name: channel }).first().click()
const composer = (page: Page) => page.getByRole('textbox', { name: /메시지 보내기/ })
const row = (page: Page, text: string) => page.locator('[data-msg-id]', { hasText: text })

async function say(page: Page, text: string) {
  await composer(page).fill(text)
  await page.getByRole('button', { name: '메시지 전송' }).click()
}

for (const [width, options] of [
  ['in a wide window', undefined],
  ['on a phone', phone],
] as const) {
  test(`two people write to each other ${width}`, async ({ signIn }) => {
    const [jiwoo, harin] = await Promise.all([signIn('한지우', options), signIn('박하린')])
    await open(jiwoo, '성수 플래그십 오픈')
    await open(harin, '성수 플래그십 오픈')

    await say(jiwoo, '입구 조명 교체 끝났나요?')
    await expect(row(harin, '입구 조명 교체 끝났나요?')).toBeVisible()
    await say(harin, '네, 방금 마쳤습니다.')
    await expect(row(jiwoo, '네, 방금 마쳤습니다.')).toBeVisible()
    await expect(row(jiwoo, '입구 조명 교체 끝났나요?')).toHaveCount(1)
  })
}

test('what was said while the connection was cut is there when it returns', async ({ signIn, control }) => {
  const [jiwoo, harin] = await Promise.all([signIn('한지우'), signIn('박하린')])
  await open(jiwoo, '성수 플래그십 오픈')
  await open(harin, '성수 플래그십 오픈')

  await control.barConnections('jiwoo.han')
  await control.closeConnections('jiwoo.han')
  await expect(jiwoo.getByText('서버 연결 안 됨')).toBeVisible()
  await say(harin, '엘리베이터 점검은 세 시로 옮겼어요.')
  await control.releaseConnections()

  await expect(row(jiwoo, '엘리베이터 점검은 세 시로 옮겼어요.')).toBeVisible({ timeout: 20_000 })
  await say(jiwoo, '확인했습니다, 세 시에 뵐게요.')
  await expect(row(harin, '확인했습니다, 세 시에 뵐게요.')).toBeVisible()
})

test('closing the first of two windows leaves the second in touch', async ({ signIn, address }) => {
  const [first, harin] = await Promise.all([signIn('한지우'), signIn('박하린')])
  const second = await first.context().newPage()
  await second.goto(`${address}/web/`)
  await open(second, '성수 플래그십 오픈')
  await open(harin, '성수 플래그십 오픈')
  await first.close()

  await say(harin, '안내판 도면 다시 올렸습니다.')
  await expect(row(second, '안내판 도면 다시 올렸습니다.')).toBeVisible()
})

test('a message whose sending failed is sent again and appears once', async ({ signIn, control }) => {
  const [jiwoo, harin] = await Promise.all([signIn('한지우'), signIn('박하린')])
  await open(jiwoo, '성수 플래그십 오픈')
  await open(harin, '성수 플래그십 오픈')

  await control.refuse('POST /api/v1/messages', 503, undefined, { times: 1 })
  await say(jiwoo, '포스터 최종본 인쇄 넘깁니다.')
  const failed = row(jiwoo, '포스터 최종본 인쇄 넘깁니다.')
  await expect(failed).toContainText('서버 일시 오류입니다. 잠시 후 재시도 해주세요.')
  await expect(composer(jiwoo)).toHaveValue('포스터 최종본 인쇄 넘깁니다.')

  await failed.getByRole('button', { name: '재시도' }).click()
  await expect(row(harin, '포스터 최종본 인쇄 넘깁니다.')).toBeVisible()
  await expect(failed).toHaveCount(1)
  await expect(failed).not.toContainText('전송 실패')
})

test('a command asks a colleague for something and tells the conversation', async ({ signIn }) => {
  const [jiwoo, harin] = await Promise.all([signIn('한지우'), signIn('박하린')])
  await open(jiwoo, '성수 플래그십 오픈')
  await open(harin, '성수 플래그십 오픈')

  await say(jiwoo, '/요청 @harin.park 안전 점검표 보내기 !높음')
  await expect(row(harin, '[요청] @harin.park → 안전 점검표 보내기 · 우선순위 높음')).toBeVisible()
  await expect(composer(jiwoo)).toHaveValue('')
})
