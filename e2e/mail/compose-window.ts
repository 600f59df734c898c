import type { Page } from '@playwright/test'
import PostalMime from 'postal-mime'
import type { SandboxControl } from '../../sandbox/server/control'
import { readDepartedMail } from '../../sandbox/server/routes/mail/email/switches'
import { button, dialog, type Place } from '../support/locators'

export const composeWindow = (page: Page) => dialog(page, /^(새 메일|답장|전달|임시보관 메일)$/)
export const recipientField = (place: Place, label: string) => place.getByRole('combobox', { name: label, exact: true })
export const subjectField = (page: Page) => composeWindow(page).getByRole('textbox', { name: '제목' })
export const bodyField = (page: Page) => composeWindow(page).getByRole('textbox', { name: '본문' })

export async function beginMail(page: Page, to: string, subject: string): Promise<void> {
  await button(page, '새 메일').click()
  await recipientField(page, '받는사람').fill(to)
  await page.keyboard.press('Enter')
  await subjectField(page).fill(subject)
}

export async function exemptFromChannels(page: Page): Promise<void> {
  await composeWindow(page).getByRole('checkbox', { name: '채널 없음' }).check()
  await composeWindow(page).getByRole('combobox', { name: '사유' }).selectOption('테스트 발송')
}

/** The mail that left the company, as a reader that is not ours sees it. */
export async function departedMail(control: SandboxControl) {
  const departed = await control.turn(readDepartedMail)
  return Promise.all(
    departed.map(async ({ base64, recipients }) => ({ ...(await PostalMime.parse(Buffer.from(base64, 'base64'))), recipients })),
  )
}
