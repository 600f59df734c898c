/*
 * Connects channels to outside systems in two ways: webhooks that others post to, and feeds that
 * the server fetches from a base address. One page works in the settings while a second one, of
 * another person or of the same administrator, shows whether the effect arrives there.
 * chooseChannel fills the step that both kinds of form share, and it needs the form to be open
 * already.
 */
import type { Page } from '@playwright/test'
import { messageRow, openChannel, openSettings, settings } from '../support/locators'
import { expect, test } from '../support/people'

async function chooseChannel(page: Page) {
  // The group is sought within the settings, but the option on the whole page, so the list of
  // choices may be drawn outside the settings.
  await settings(page).getByRole('group', { name: '대상 채널' }).first().getByRole('button').click()
  await page.getByRole('option', { name: '성수 플래그십 오픈' }).click()
}

test('another system posts into a channel that somebody has open', async ({ signIn }) => {
  const [jiwoo, harin] = await Promise.all([signIn('한지우'), signIn('박하린')])
  await jiwoo.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await openChannel(harin, '성수 플래그십 오픈')
  await openSettings(jiwoo, '연동 (Webhooks)')
  await chooseChannel(jiwoo)
  await settings(jiwoo).getByRole('textbox', { name: '웹훅 이름' }).fill('빌드 서버')
  await settings(jiwoo).getByRole('button', { name: '웹훅 생성' }).first().click()
  await settings(jiwoo).getByRole('button', { name: '복사됨!' }).waitFor()

  const address = await jiwoo.evaluate(() => navigator.clipboard.readText())
  // This runs in the test process and not in a page, so the request carries no browser session and
  // the address alone has to suffice.
  const post = (message: string) =>
    fetch(address, { method: 'POST', body: JSON.stringify({ message }), headers: { 'content-type': 'application/json' } })
  await post('입구 화면 2.4.1 빌드가 끝났습니다')
  await expect(messageRow(harin, '입구 화면 2.4.1 빌드가 끝났습니다')).toContainText('빌드 서버')

  await settings(jiwoo).getByRole('button', { name: '삭제' }).click()
  await jiwoo.getByRole('dialog', { name: '정말 이 웹훅을 삭제하시겠습니까?' }).getByRole('button', { name: '삭제' }).click()
  await expect(settings(jiwoo).getByText('등록된 웹훅이 없습니다.')).toBeVisible()
  // The empty list is awaited first, so the deletion has taken effect before the same address is
  // tried again and must answer 404.
  expect((await post('아직 있나요?')).status).toBe(404)
})

test('an administrator has a channel follow what an outside service publishes', async ({ signIn }) => {
  const [hyunwoo, harin] = await Promise.all([signIn('강현우'), signIn('박하린')])
  await openChannel(harin, '성수 플래그십 오픈')
  await openSettings(hyunwoo, '채널 피드 연동')
  await settings(hyunwoo).getByRole('button', { name: '새 연동 추가' }).click()
  await chooseChannel(hyunwoo)
  await settings(hyunwoo).getByRole('textbox', { name: '이름' }).fill('방문객 봇')
  await settings(hyunwoo).getByRole('textbox', { name: 'Base URL' }).fill('https://visitors.example')
  await settings(hyunwoo).getByRole('button', { name: '연동 생성' }).click()
  await settings(hyunwoo).getByRole('button', { name: '테스트' }).click()
  await expect(hyunwoo.getByText('연결 성공 — 항목 3건 확인 (HTTP 200)')).toBeVisible()
  await settings(hyunwoo).getByRole('button', { name: '기록' }).click()
  // 실행 is also part of the name 실행 기록, hence the exact match.
  await settings(hyunwoo).getByRole('button', { name: '실행', exact: true }).click()
  // The run must post as many entries as the connection test counted, three in both cases, and
  // they then appear under the name of the feed.
  await expect(settings(hyunwoo).getByRole('region', { name: '실행 기록' })).toContainText('게시 3건')
  await expect(messageRow(harin, '명이 다녀갔습니다').first()).toContainText('방문객 봇')

  await openSettings(harin, '채널 피드 연동')
  await expect(settings(harin).getByText('채널 피드 연동은 관리자만 등록·관리할 수 있습니다.')).toBeVisible()
})

test('two administrators edit a feed at once, and each saves only what they changed', async ({ signIn }) => {
  // The same account signs in twice, which gives two independent pages with equal rights.
  const [one, other] = await Promise.all([signIn('강현우'), signIn('강현우')])
  await openSettings(one, '채널 피드 연동')
  await settings(one).getByRole('button', { name: '새 연동 추가' }).click()
  await chooseChannel(one)
  await settings(one).getByRole('textbox', { name: '이름' }).fill('방문객 봇')
  await settings(one).getByRole('textbox', { name: 'Base URL' }).fill('https://visitors.example')
  await settings(one).getByRole('button', { name: '연동 생성' }).click()
  await expect(settings(one).getByText('방문객 봇')).toBeVisible()
  await openSettings(other, '채널 피드 연동')
  // Both forms are opened before either is saved, so each holds the original name and address.
  for (const page of [one, other]) await settings(page).getByRole('button', { name: '수정' }).click()
  await settings(one).getByRole('textbox', { name: '이름' }).fill('입장객 봇')
  await settings(other).getByRole('textbox', { name: 'Base URL' }).fill('https://guests.example')
  // The saves follow one another. The second form still contains the old name 방문객 봇, and sending
  // all its fields would undo the first save; only the changed address may be written, so that 입장객
  // 봇 survives beside it.
  for (const page of [one, other]) {
    await settings(page).getByRole('button', { name: '저장' }).click()
    await expect(page.getByText('연동을 수정했습니다.')).toBeVisible()
  }
  await expect(settings(other).getByText('입장객 봇')).toBeVisible()
  await expect(settings(other).getByText('https://guests.example/v1/feed')).toBeVisible()
})
