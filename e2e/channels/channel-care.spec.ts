/*
 * Exercises the information panel of a channel through signed-in pages, with channels prepared or
 * changed over HTTP by an actor from control. openInfo opens the channel first and then its panel,
 * and info looks that panel up again for whatever follows. Results are checked where others would
 * notice them: in a colleague's sidebar, among tags set by someone else, or as a message sent to a
 * webhook. Within each test the steps build on one another, so their order matters.
 */
import type { Page } from '@playwright/test'
import { messageRow, openChannel } from '../support/locators'
import { expect, test } from '../support/people'

const info = (page: Page) => page.getByRole('complementary', { name: '채널 정보' })

async function openInfo(page: Page, channel: string) {
  await openChannel(page, channel)
  // A name given as a string matches any button that contains it, so exact keeps longer names out.
  await page.getByRole('button', { name: '채널 정보', exact: true }).click()
}

test('a channel is renamed, gets a member, is archived and restored, and its log tells so', async ({ signIn, control }) => {
  const owner = await control.actAs('jiwoo.han')
  await owner.ask('POST', '/channels', { slug: 'outing', name: '봄 소풍', visibility: 'private' })
  const [jiwoo, doyun] = await Promise.all([signIn('한지우'), signIn('이도윤')])
  await openInfo(jiwoo, '봄 소풍')
  const panel = info(jiwoo)
  const log = (text: string) => expect(panel.getByText(text)).toBeVisible()
  const row = (page: Page, name: string) => page.getByRole('navigation').getByRole('button', { name })
  // The log is opened before anything changes, so each later entry has to turn up in a list that
  // is already on screen.
  await panel.getByRole('button', { name: '멤버 변경 내역' }).click()

  await panel.getByRole('heading', { name: '봄 소풍' }).hover()
  await panel.getByRole('button', { name: '채널명 변경' }).click()
  await panel.getByRole('textbox', { name: '채널명' }).fill('가을 소풍')
  // fill leaves the focus in the field, so a key pressed on the page reaches it and confirms the
  // new name.
  await jiwoo.keyboard.press('Enter')
  await log('채널명 변경: 봄 소풍 → 가을 소풍')

  await panel.getByRole('button', { name: '멤버 추가' }).click()
  // These are the first consonants of the three syllables 이, 도 and 윤, so the search has to find
  // 이도윤 by initials alone.
  await panel.getByRole('textbox', { name: /이름·초성/ }).fill('ㅇㄷㅇ')
  await panel.getByRole('button', { name: '이도윤' }).click()
  await log('이도윤 님을 추가')
  await expect(row(doyun, '가을 소풍')).toBeVisible()

  await panel.getByRole('button', { name: '채널 보관' }).click()
  // The button in the panel has the same name as the one that confirms, so the second click is
  // sought inside the dialog.
  await jiwoo.getByRole('dialog').getByRole('button', { name: '채널 보관' }).click()
  await log('님이 채널을 보관')
  await expect(row(doyun, '가을 소풍')).toHaveCount(0)

  await panel.getByRole('button', { name: '보관 해제' }).click()
  await jiwoo.getByRole('dialog').getByRole('button', { name: '보관 해제' }).click()
  await log('님이 채널을 복원')
  await expect(row(doyun, '가을 소풍')).toBeVisible()
})

test('leaving a private channel asks first, and tags keep those of colleagues', async ({ signIn, control }) => {
  const owner = await control.actAs('jiwoo.han')
  await owner.ask('POST', '/channels', { slug: 'outing', name: '봄 소풍', visibility: 'private', member_user_tags: ['doyun.lee'] })
  const doyun = await signIn('이도윤')
  await openInfo(doyun, '봄 소풍')
  const tags = info(doyun).getByRole('textbox', { name: '태그' })
  // What is on screen is older than what the server holds.
  await control.holdConnections('doyun.lee')
  await owner.ask('PUT', '/channels/outing/tags', { tags: ['야외'] })
  await tags.fill('행사')
  await tags.press('Enter')
  // The page added 행사 to a list that did not yet show 야외. Saving that stale list as a whole would
  // drop the colleague's tag, so both must be there, and before the held connections are released.
  await expect(info(doyun).getByRole('button', { name: '야외 제거' })).toBeVisible()
  await expect(info(doyun).getByRole('button', { name: '행사 제거' })).toBeVisible()
  await control.releaseConnections()

  const leave = info(doyun).getByRole('button', { name: '채널에서 나가기' })
  const question = doyun.getByRole('dialog', { name: '비공개 채널에서 나갈까요?' })
  await leave.click()
  await question.getByRole('button', { name: '취소' }).click()
  await expect(info(doyun).getByRole('heading', { name: '봄 소풍' })).toBeVisible()
  await leave.click()
  await question.getByRole('button', { name: '채널에서 나가기' }).click()
  await expect(doyun.getByRole('navigation').getByRole('button', { name: '봄 소풍' })).toHaveCount(0)
})

test('what another system posts to the address of a webhook appears in the channel', async ({ signIn, request }) => {
  const page = await signIn('한지우')
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await openInfo(page, '성수 플래그십 오픈')
  const webhooks = info(page).getByRole('region', { name: /Webhooks/ })
  await webhooks.getByRole('textbox').fill('출입 기록')
  await webhooks.getByRole('button', { name: '추가' }).click()
  await webhooks.getByRole('button', { name: '복사' }).click()
  // The label changes once the address was copied; reading the clipboard earlier could return
  // something else.
  await webhooks.getByRole('button', { name: '복사됨' }).waitFor()

  const address = await page.evaluate(() => navigator.clipboard.readText())
  await request.post(address, { data: { message: '현장 출입문이 열렸습니다.' } })
  await expect(messageRow(page, '현장 출입문이 열렸습니다.')).toContainText('출입 기록')
})
