/*
 * Gives the mail tests their hold on the compose window: locators for its fields, steps that fill
 * it, a simulated paste, and the mail that was sent, parsed. Apart from `departedMail`, the
 * helpers work on a window in the page, and the steps in `beginMail` and `exemptFromChannels`
 * depend on their order.
 */
import { readFileSync } from 'node:fs'
import type { Locator, Page } from '@playwright/test'
import PostalMime from 'postal-mime'
import type { SandboxControl } from '../../sandbox/server/control'
import { readDepartedMail } from '../../sandbox/server/routes/mail/email/switches'
import { button, dialog, type Place } from '../support/locators'

export const composeWindow = (place: Place) => dialog(place, /^(새 메일|답장|전달|임시보관 메일)$/)
export const recipientField = (place: Place, label: string) => place.getByRole('combobox', { name: label, exact: true })
export const subjectField = (page: Page) => composeWindow(page).getByRole('textbox', { name: '제목' })
export const bodyField = (place: Place) => composeWindow(place).getByRole('textbox', { name: '본문' })

export async function beginMail(page: Page, to: string, subject: string): Promise<void> {
  await button(page, '새 메일').click()
  await recipientField(page, '받는사람').fill(to)
  // Enter confirms the address before the subject is filled in.
  await page.keyboard.press('Enter')
  await subjectField(page).fill(subject)
}

export async function exemptFromChannels(place: Place): Promise<void> {
  await composeWindow(place).getByRole('checkbox', { name: '채널 없음' }).check()
  await composeWindow(place).getByRole('combobox', { name: '사유' }).selectOption('테스트 발송')
}

/**
 * Read once on import, with a path relative to the working directory.
 */
export const picture = readFileSync('sandbox/people/files/floor-plan.small.webp')

export function pastePicture(field: Locator, name: string) {
  // Buffers do not cross into the page as they are, so the bytes travel as an array of numbers and
  // become a file there. The event is made by hand, which leaves the system clipboard out of it.
  return field.evaluate(
    (element, { name, bytes }) => {
      const clipboardData = new DataTransfer()
      clipboardData.items.add(new File([new Uint8Array(bytes)], name, { type: 'image/webp' }))
      element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
    },
    { name, bytes: [...picture] },
  )
}

/** The mail that left the company, as a reader that is not ours sees it. */
export async function departedMail(control: SandboxControl) {
  const departed = await control.turn(readDepartedMail)
  return Promise.all(
    departed.map(async ({ base64, recipients }) => ({ ...(await PostalMime.parse(Buffer.from(base64, 'base64'))), recipients })),
  )
}
