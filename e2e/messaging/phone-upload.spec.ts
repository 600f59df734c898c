import { openChannel } from '../support/locators'
import { expect, phone, test } from '../support/people'

test('a photo comes over from the phone that scanned the code', async ({ signIn, browser }) => {
  const jiwoo = await signIn('한지우')
  await openChannel(jiwoo, '성수 플래그십 오픈')
  await jiwoo.getByRole('button', { name: '모바일에서 업로드' }).click()
  const dialog = jiwoo.getByRole('dialog', { name: '모바일에서 첨부 추가' })
  await expect(dialog.getByAltText('QR')).toBeVisible()
  const scanned = await dialog.getByRole('link').getAttribute('href')

  const phonePage = await browser.newPage(phone)
  await phonePage.goto(scanned ?? '')
  await phonePage.getByLabel('파일 선택').setInputFiles('sandbox/people/files/entrance-photo.webp')
  await expect(phonePage.getByText('보냄')).toBeVisible()
  await phonePage.close()

  await expect(dialog.getByText('1개 도착')).toBeVisible()
  await dialog.getByRole('button', { name: '완료' }).click()
  await expect(jiwoo.getByText('entrance-photo.webp')).toBeVisible()
})
