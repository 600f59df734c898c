/*
 * Works through the mail settings: adding an account and mending its login, editing signatures,
 * revoking a download link, and deciding which attachments may be fetched. Each test enters by
 * `openMailSettings` and then acts within a region that `section` finds by its name. What the
 * dialog does not show is asked of the server directly, in the name of a person, with
 * `control.actAs`. State on the server that a test needs, such as a changed password, is set
 * before the sign-in.
 */
import type { Page } from '@playwright/test'
import { mailPassword } from '../../sandbox/server/routes/mail/email/post/logins'
import { changeMailPassword } from '../../sandbox/server/routes/mail/email/switches'
import { button, dialog, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'
import { mailList, mailRow, openMail } from './mailbox'

/**
 * A name given as a string matches any part of the real one. '보낸 다운로드 링크' therefore also finds the
 * region when a count such as (1) follows its title.
 */
const section = (page: Page, name: string) => page.getByRole('region', { name })

async function openMailSettings(page: Page) {
  await openMail(page)
  await button(page, '메일 설정 · 계정 추가').click()
}

test('an account is added after a wrong password, and gets a signature with a picture', async ({ signIn, control }) => {
  const page = await signIn('서동현')
  await openMailSettings(page)
  const form = dialog(page, '메일 계정 추가')
  await form.getByLabel('이메일 주소').fill('donghyun.seo@brevant.example')
  await form.getByLabel('비밀번호').fill('틀린 비밀번호')
  await button(form, '추가').click()
  await expect(toast(page, '추가 실패: 사용자명 또는 비밀번호가 올바르지 않습니다')).toBeVisible()
  await expect(form.getByRole('listitem').last()).toContainText('확인 안 됨')

  // The help lies over the form; Escape closes it and never the form.
  await button(form, 'IMAP과 POP3 차이').click()
  await button(dialog(page, '메일 도움말'), '메일 보관함이란?').click()
  await expect(page.getByRole('heading', { name: '메일 보관함이란' })).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(dialog(page, '메일 도움말')).toBeHidden()
  // The help is already closed here, so this Escape meets the form alone. That the form stays open
  // is shown by the password filled in next.
  await page.keyboard.press('Escape')

  await form.getByLabel('비밀번호').fill(mailPassword)
  await button(form, '연결 테스트').click()
  await button(form, '계정 추가').click()
  await expect(section(page, '연결된 계정')).toContainText('연결됨')
  // The region for attachment rules, which the administrator uses in the last test, is not there
  // for this person.
  await expect(section(page, '첨부 보안')).toBeHidden()

  const signature = section(page, '발신 서명')
  const choosing = page.waitForEvent('filechooser')
  await button(signature, '이미지 넣기').click()
  await (await choosing).setFiles('sandbox/people/files/portrait-jian.small.webp')
  // The width is that of the picture's own pixels, so it also shows that the image has loaded.
  await expect(signature.getByRole('textbox').locator('img')).toHaveJSProperty('naturalWidth', 400)
  await button(signature, '저장').click()
  await expect(toast(page, '발신 서명을 저장했습니다')).toBeVisible()
  const { body } = await (await control.actAs('donghyun.seo')).ask('GET', '/mail/accounts')
  // The signature has to be stored with a plain path to the upload. The pattern allows just
  // letters, digits, underscores and dots up to the closing quote, so an address with `?token=`
  // would not match.
  expect(body.accounts[0].signature.html).toMatch(/src="\/uploads\/[\w.]+"/)

  await button(dialog(page, '메일 설정'), '닫기').click()
  await expect(mailRow(mailList(page), '실외 화면 견적서')).toBeVisible()
})

test('a link goes where a signature was selected, also after a question that was cancelled', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openMailSettings(page)
  const signature = section(page, '발신 서명')
  const text = signature.getByRole('textbox')
  await text.press('Control+Home')
  // Each press widens the selection by one letter, three in all for this name.
  for (const _letter of '한지우') await text.press('Shift+ArrowRight')
  await button(signature, '링크').click()
  await page.keyboard.press('Escape')
  await expect(dialog(page, '링크 URL')).toBeHidden()
  // Nothing is selected again after the cancelled question, so the link can only land on the name
  // if the selection was kept.
  await button(signature, '링크').click()
  await dialog(page, '링크 URL').getByRole('textbox').fill('https://brevant.example')
  await page.keyboard.press('Enter')
  await expect(text.getByRole('link')).toHaveText('한지우')
})

test('on a phone a refused login is mended, a link is revoked, and the help shows one page at a time', async ({ signIn, control }) => {
  // Only the mail server learns the new password. The one stored for the account is then refused,
  // which leads to the error shown below.
  await control.turn(changeMailPassword, { address: 'jiwoo.han@brevant.example', password: '새 비밀번호' })
  const page = await signIn('한지우', phone)
  await openMailSettings(page)
  const accounts = section(page, '연결된 계정')
  await expect(accounts).toContainText('인증 오류')
  await button(accounts, '설정').click()
  await dialog(page, '계정 설정').getByLabel('비밀번호').fill('새 비밀번호')
  await button(dialog(page, '계정 설정'), '저장').click()
  await expect(accounts).toContainText('연결됨')

  await button(accounts, '도움말').click()
  const help = dialog(page, '메일 도움말')
  await expect(help.getByRole('heading', { level: 2 })).toHaveText('등록된 계정의 수신 방식 바꾸기')
  await button(help, '목차로').click()
  // On the phone the contents take the place of the article, so the article has to be gone.
  await expect(help.getByRole('article')).toBeHidden()
  await page.keyboard.press('Escape')

  const link = section(page, '보낸 다운로드 링크').getByRole('listitem').filter({ hasText: '입구 영상' })
  await button(link, '1회용').click()
  // The limit of one use is put on a link that is already past it. The limit after the slash
  // becomes 1 and the 2 before it stays.
  await expect(link).toContainText('2/1')
  await button(link, '링크 회수').click()
  await button(dialog(page, '이 다운로드 링크를 회수할까요?'), '회수').click()
  await expect(section(page, '보낸 다운로드 링크 (1)')).toBeVisible()
})

test('an administrator allows an extension, and the audit shows a colleague barred and then served', async ({ signIn, control }) => {
  const jiwoo = await control.actAs('jiwoo.han')
  const inbox = 'account=mail-jiwoo.han-1&folder=INBOX'
  const [{ uid }] = (await jiwoo.ask('GET', `/mail/search?${inbox}&q=정산 양식`)).body.messages
  const stage = { account_id: 'mail-jiwoo.han-1', folder: 'INBOX', uid, partId: '1' }
  const fetchForm = async () => (await jiwoo.ask('POST', '/mail/attachment/stage', stage)).status
  // Refused while the extension is not on the list. This attempt also leaves the older of the two
  // lines that the audit shows at the end.
  expect(await fetchForm()).toBe(403)

  const page = await signIn('강현우')
  await openMailSettings(page)
  const policy = section(page, '첨부 보안')
  // Blanks and capitals are dropped on entry, and the extension appears below as `.xlsm`.
  await policy.getByRole('textbox').fill(' XLSM ')
  await page.keyboard.press('Enter')
  // What still stands in the field counts, too.
  await policy.getByRole('textbox').fill('tar.gz')
  await button(policy, '저장').click()
  await expect(toast(page, '확장자 형식이 올바르지 않습니다')).toBeVisible()
  await policy.getByRole('textbox').fill('')
  await button(policy, '저장').click()
  await expect(toast(page, '첨부 화이트리스트를 저장했습니다')).toBeVisible()
  // From here on the rules cannot be read again. After the next save both extensions still have to
  // be shown and the field has to be empty, without help from a fresh read.
  await control.refuse('GET /api/v1/mail/admin/attachment-config', 503)
  await policy.getByRole('textbox').fill('docm')
  await button(policy, '저장').click()
  await expect(button(policy, '.docm 제거')).toBeVisible()
  await expect(button(policy, '.xlsm 제거')).toBeVisible()
  await expect(policy.getByRole('textbox')).toHaveValue('')
  expect(await fetchForm()).toBe(200)

  await policy.getByRole('button', { name: '최근 첨부 접근 기록 보기' }).click()
  const lines = policy.getByRole('listitem')
  await expect(lines).toHaveText([/jiwoo\.han정산 양식\.xlsm/, /jiwoo\.han정산 양식\.xlsm/])
  // The newest line comes first: the fetch that was served carries the note of caution, and the
  // earlier one that was barred stands last.
  await expect(lines.first().getByRole('img')).toHaveAccessibleName('주의')
  await expect(lines.last().getByRole('img')).toHaveAccessibleName('차단')
})
