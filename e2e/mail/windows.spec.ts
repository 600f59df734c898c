/*
 * Opens the mail list and one mail as popups of the main page, then trashes the mail in its own
 * window and undoes that from the toast in the main one.
 */
import { button, dialog, pressToClose, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { allowMail, mailList, mailReader, mailRow, mailShortcut } from './mailbox'

const photo = '뚝섬 선착장 현장 사진'

test('what is done to a mail in its own window shows in the others, which also offer its way back', async ({ signInOnDesktop }) => {
  const main = await signInOnDesktop('한지우')
  const badge = mailShortcut(main)
  await expect(badge).toContainText(/\d/)
  const unread = Number((await badge.innerText()).replace(/\D/g, ''))
  const [list] = await Promise.all([main.waitForEvent('popup'), badge.click()])
  await list.setViewportSize({ width: 900, height: 700 })
  await allowMail(list)

  const row = mailRow(mailList(list), photo).first()
  const [mail] = await Promise.all([list.waitForEvent('popup'), row.getByText(photo).click()])
  // The count must stand alone or follow a non-digit: with 3 unread the pattern looks for a final
  // 2, so a badge ending in 12 does not pass.
  await expect(badge).toHaveText(new RegExp(`\\D${unread - 1}$|^${unread - 1}$`))

  await button(mailReader(mail), '삭제').click()
  await pressToClose(button(dialog(mail, '휴지통으로 옮길까요?'), '휴지통으로'))
  await expect(row).toBeHidden()
  await button(toast(main, '휴지통으로 이동했습니다'), '실행 취소').click()
  await expect(row).toBeVisible()

  await pressToClose(button(list, '닫기'))
})
