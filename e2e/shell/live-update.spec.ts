/*
 * Plays updates on the simulated phone: new screens that are downloaded, offered and started, and
 * an app too old to be used. `page` is the phone with its home button and icons, `app` the
 * application in a frame on it. After each publishing the tests leave the app and come back, and
 * only then look for its effect.
 */
import { messageField, openChannel } from '../support/locators'
import { expect, press, test } from '../support/phone-in-hand'

test('newer screens are offered until they run, and what was typed outlasts the change', async ({ device, control }) => {
  const { page, app, signIn } = device
  await signIn('한지우')
  await press(page, '허용')
  await openChannel(app, '공지사항')
  const field = messageField(app)
  await field.fill('전시장 문은 아홉 시에')

  const offer = app.getByRole('region', { name: '새 버전이 준비됐어요' })
  const returnToApp = async () => {
    await press(page, '홈')
    await press(page, 'Parlora')
  }
  // The list covers the whole test, so the last check also shows that the later returns and the
  // restart downloaded nothing more.
  const downloads = async () => (await control.requests({ method: 'POST', path: '/phone/bundles' })).map(({ status }) => status)

  // The status is 200, so only the content can be the reason for the refusal. It has to be in
  // place before the release is published.
  const changed = await control.answerInstead('GET /releases/screens/*', 200, 'not what was signed')
  await control.publish({ screens: { notes: '빠른 검색 · 큰 사진' } })
  await returnToApp()
  await expect.poll(downloads).toEqual([422])
  await expect(offer).toBeHidden()
  await changed.release()

  await returnToApp()
  // The notes are split at the dot, and the array asks for exactly these two items in this order.
  await expect(offer.getByRole('listitem')).toHaveText([/빠른 검색/, /큰 사진/])
  await offer.getByRole('button', { name: '나중에' }).click()
  await expect(offer).toBeHidden()
  await returnToApp()
  await offer.getByRole('button', { name: '지금 재시작' }).click()
  await expect.poll(() => page.frame('app')?.url()).toContain('/phone/bundles/')
  await openChannel(app, '공지사항')
  await expect(field).toHaveValue('전시장 문은 아홉 시에')
  await expect(offer).toBeHidden()

  await press(page, '앱 종료')
  await press(page, 'Parlora')
  await expect(app.getByRole('button', { name: '공지사항' }).first()).toBeVisible()
  expect(page.frame('app')?.url()).toContain('/phone/bundles/')
  expect(await downloads()).toEqual([422, 200])
})

test('nobody signs in with an app that is no longer supported', async ({ device, control }) => {
  const { page, app } = device
  const company = app.getByRole('button', { name: '주식회사 Brevant' })
  // A trial click checks that the button can be reached without pressing it, so being covered
  // later is a real change.
  await company.click({ trial: true })
  await control.publish({ phoneApp: { version: '2.0.0', min_supported_version: '1.5.0' } })
  await press(page, '홈')
  await press(page, 'Parlora')
  await expect(app.getByRole('alertdialog', { name: '업데이트 필요' })).toContainText('현재 v1.0.0')
  const isCovered = () =>
    company.evaluate((button) => {
      // The button counts as covered when the topmost element at its centre is neither itself nor
      // inside it.
      const { x, y, width, height } = button.getBoundingClientRect()
      return !button.contains(document.elementFromPoint(x + width / 2, y + height / 2))
    })
  await expect.poll(isCovered).toBe(true)
})
