/*
 * Turns the form of a mail into the request that sends it, without touching the store.
 * `sendRequestOf` joins recipients, assembled body, thread, attachments, link options and
 * registration, and passes the subject and both bodies through the cleaner.
 */
import type { RegistrationPayload } from '~/foundation/pickers/target-picker/channel-registration'
import type { MailSendRequest } from '~/platform/bridge/tool-records/mail-writing'
import type { OutgoingCleaner } from '../../outgoing/cleaner'
import { assembleOutgoingBody } from '../../outgoing/outgoing-body'
import { addressesOf } from '../../recipients/addresses'
import { isLargeAttachment } from '../attachments/attachment-size'
import { type ComposeForm, shownRecipients, threadOf } from './form'
import type { Composition } from './state'

/** A page that is not served securely has no UUIDs. */
export function newClientSendId(): string {
  // One base 36 digit: a random 0.99 gives 35, which is "z".
  const randomDigit = () => Math.floor(Math.random() * 36).toString(36)
  return crypto.randomUUID?.() ?? `s${Date.now().toString(36)}${Array.from({ length: 10 }, randomDigit).join('')}`
}

const unlessEmpty = <Item>(list: Item[]) => (list.length > 0 ? list : undefined)

function shareOptions({ attachments, sharePassword, shareOnce, shareTtlDays }: ComposeForm): Partial<MailSendRequest> {
  // Options set for a large file that was removed again are still in the form and must not go
  // along.
  if (!attachments.some(isLargeAttachment)) return {}
  // A password of nothing but spaces counts as none.
  return { share_password: sharePassword.trim() || undefined, share_once: shareOnce || undefined, share_ttl_days: shareTtlDays }
}

/** The mail itself; the ids of its draft and of the attempt are added when it goes out. */
export function sendRequestOf(
  { target, account }: Composition,
  form: ComposeForm,
  registration: RegistrationPayload,
  clean: OutgoingCleaner,
): Omit<MailSendRequest, 'draft_id' | 'client_send_id'> {
  // Includes an address that was typed but not yet taken as an entry, just as `check` counted it.
  const { to, cc, bcc } = shownRecipients(form)
  const signature = form.includeSignature ? account.signature.html : ''
  const header = form.includeHeader ? account.header.html : ''
  const { text, html } = assembleOutgoingBody(form.body, signature, { header, quoted: form.quoted })
  // `to` alone is passed on without `unlessEmpty`, since `check` has already turned away a mail
  // without recipients.
  return {
    account_id: account.id,
    to: addressesOf(to),
    cc: unlessEmpty(addressesOf(cc)),
    bcc: unlessEmpty(addressesOf(bcc)),
    subject: clean.text(form.subject),
    text: clean.text(text),
    html: clean.html(html),
    ...threadOf(target),
    attachments: unlessEmpty(form.attachments),
    ...shareOptions(form),
    ...registration,
  }
}
