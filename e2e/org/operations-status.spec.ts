/*
 * Takes the server status display through success, a refused request, an unreadable answer and
 * recovery. Each step arranges the next answer first and then presses refresh, and the strip and
 * the dialog are checked against it.
 */
import { setGateway } from '../../sandbox/server/model/switches'
import { expectAccessible } from '../support/accessibility'
import { button, dialog } from '../support/locators'
import { expect, test } from '../support/people'

const statusRequest = 'GET /api/v1/system/status'

test('the status strip and its dialog follow the server through a failure and back', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await page.getByRole('button', { name: '출장 시계 · 서버 상태' }).click()
  const strip = button(page, '서버 상태 상세 보기')
  const stripShows = (name: string) => expect(strip.getByLabel(name)).toBeVisible()
  for (const name of ['서버 정상', 'AI 정상', '백업 정상']) await stripShows(name)

  await strip.click()
  const report = dialog(page, '운영 상태')
  await expect(report).toContainText('신규 · 1분')
  await expect(report.getByRole('region', { name: '리소스' })).toContainText(/\d+ cores.*\d[MG]B rss/)
  await expectAccessible(page, '[role=dialog]')

  await control.refuse(statusRequest, 503, { error: '점검 중입니다.' }, { times: 1 })
  await button(report, '새로고침').click()
  await expect(report.getByRole('alert')).toHaveText('상태를 불러오지 못했습니다. 점검 중입니다.')
  for (const name of ['서버 장애', 'AI 확인중', '백업 확인중', '디스크 확인중']) await stripShows(name)
  // After the same 503 the dialog still shows 서버 정상 where the strip shows 서버 장애; only the AI mark
  // agrees in both.
  for (const name of ['서버 정상', 'AI 확인중']) await expect(report.getByRole('img', { name })).toBeVisible()

  // A 200 is not enough: this body lacks most of the report, and the dialog must say so.
  await control.answerInstead(statusRequest, 200, { server: { status: 'ok' } }, { times: 1 })
  await button(report, '새로고침').click()
  await expect(report.getByRole('alert')).toContainText('서버 응답을 읽을 수 없습니다')

  await control.turn(setGateway, { enabled: false })
  // A report is reused for a minute. Moving the clock 60,000 ms on makes the next refresh a new
  // one, which sees the gateway switched off; the refresh right after it comes from the cache
  // again.
  await control.advanceClock(60_000)
  await button(report, '새로고침').click()
  await expect(report.getByRole('alert')).toBeHidden()
  for (const name of ['서버 정상', 'AI 주의']) await stripShows(name)

  await button(report, '새로고침').click()
  await expect(report).toContainText('캐시 · 1분')
})
