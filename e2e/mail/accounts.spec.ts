/*
 * Checks two things about mail accounts: where a notice of new mail leads, and what becomes of an
 * unsaved signature. The first test delivers a raw mail through the sandbox and deletes it again.
 * The second moves between the settings, a reload and an open mail, and ends with a reply that
 * must carry the saved text.
 */
import { deliverMail } from '../../sandbox/server/routes/mail/email/switches'
import { button, dialog, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { composeWindow } from './compose-window'
import { mailFolders, mailList, mailReader, mailRow, openMail } from './mailbox'

test('a notice opens the account that the mail came to, where deleting asks once and promises no trash', async ({ signIn, control }) => {
  const page = await signIn('정유진')
  await openMail(page)
  await mailRow(mailList(page), /./).first().waitFor()
  // Mail lines end in CRLF, and the empty line parts the headers from the body.
  const raw = 'From: visitor@outside.example\r\nSubject: Opening hours\r\n\r\nWhen do you open?'
  await control.turn(deliverMail, { to: 'sales@brevant.example', raw })
  await button(toast(page, '새 메일이 도착했습니다'), '메일 보기').click()
  await expect(mailFolders(page).locator('..')).toContainText('영업 문의')

  const row = mailRow(mailList(page), 'Opening hours')
  await row.click()
  await button(mailReader(page), '삭제').click()
  // The dialog is found by its warning that a POP3 account has no trash, so a general question
  // would not do. One confirmation must be enough.
  await button(dialog(page, /POP3 계정은 휴지통이 없어/), '삭제').click()
  await expect(toast(page, '영구 삭제했습니다')).toBeVisible()
  await expect(row).toBeHidden()
})

test('a half-written signature outlives a reload, not its closed dialog, and goes with the reply to a mail that was open already', async ({
  signIn,
}) => {
  const page = await signIn('한지우')
  const signature = page.getByRole('region', { name: '발신 서명' })
  const openSettings = () => button(page, '메일 설정 · 계정 추가').click()
  const closeSettings = () => button(dialog(page, '메일 설정'), '닫기').click()
  async function write(text: string) {
    // Typing at the end adds to the signature that is there, where `fill` would replace it.
    await signature.getByRole('textbox').click()
    await page.keyboard.press('Control+End')
    await page.keyboard.type(text)
  }
  await openMail(page)
  await openSettings()
  await write(' 버린 번호')
  await closeSettings()
  await openSettings()
  // Waits for the stored signature first. On a region still empty, the check that follows would
  // pass without proving anything.
  await expect(signature).toContainText('한지우')
  await expect(signature).not.toContainText('버린 번호')
  await write(' 새 직통번호')
  await page.reload()

  await openMail(page)
  // The mail is opened before the signature is saved, so the reply must pick up the new text
  // rather than what was known when the mail was opened.
  await mailRow(mailList(page), '뚝섬 선착장 현장 사진').first().click()
  await expect(mailReader(page)).toContainText('노태민')
  await openSettings()
  await expect(signature).toContainText('저장하지 않은 변경이 있습니다')
  await expect(signature.getByRole('textbox')).toContainText('새 직통번호')
  await button(signature, '저장').click()
  await expect(toast(page, '발신 서명을 저장했습니다')).toBeVisible()
  await expect(signature).not.toContainText('저장하지 않은 변경이 있습니다')
  await closeSettings()
  await button(mailReader(page), '답장').click()
  await button(composeWindow(page), '미리보기').click()
  await expect(composeWindow(page)).toContainText('새 직통번호')
})
