/*
 * Lists the stored data of a contact as labelled rows, mail addresses first and the memo last.
 * Each row decides for itself whether it appears, so the list names every field without checking
 * it, and a contact with no data leaves an empty list that the styling hides. Addresses become
 * mail links with their special characters escaped in a single pass: 'a?b' turns into 'a%3Fb', and
 * the new percent sign is not escaped again.
 */
import type { ReactNode } from 'react'
import { ExternalLink } from '~/foundation/text/ExternalLink'
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import { contactFieldIcons as icons } from '../../contact-text/field-icons'
import { phoneTypeLabel } from '../display'

/** A "?" or "," in a stored address must not add recipients or a text to the new mail. */
const mailtoOf = (address: string) => `mailto:${address.replace(/[%?&#,\s]/g, encodeURIComponent)}`

/**
 * Phone rows are keyed by position, since two entries may hold the same number. The homepage link
 * is built only if there is a url: an element counts as a value, so an unconditional link would
 * keep an empty row visible.
 */
export function ContactDetailRows({ contact: { email, emails, phone, phones, url, address, memo } }: { contact: ContactRecord }) {
  // The primary address goes first, and a Set drops exact repeats: 'a' with ['a', 'b'] gives 'a'
  // and 'b'. The label depends on the place, so without a primary address the first further one is
  // shown as the main one.
  const mailAddresses = [...new Set(email ? [email, ...emails] : emails)]
  return (
    <ul className="mt-4 flex flex-col gap-3 border-line border-t pt-4 empty:hidden">
      {mailAddresses.map((mailAddress, place) => (
        <ContactDetailRow key={mailAddress} icon={icons.email} label={place === 0 ? '이메일' : '보조 이메일'}>
          <ExternalLink href={mailtoOf(mailAddress)}>{mailAddress}</ExternalLink>
        </ContactDetailRow>
      ))}
      <ContactDetailRow icon={icons.phone} label="전화">
        {phone}
      </ContactDetailRow>
      {phones.map(({ label, value }, place) => (
        <ContactDetailRow key={place} icon={label === 'mobile' ? icons.mobile : icons.phone} label={phoneTypeLabel(label)}>
          {value}
        </ContactDetailRow>
      ))}
      <ContactDetailRow icon={icons.url} label="홈페이지">
        {url && <ExternalLink href={url} />}
      </ContactDetailRow>
      <ContactDetailRow icon={icons.address} label="주소">
        {address}
      </ContactDetailRow>
      <ContactDetailRow icon={icons.notes} label="메모">
        {memo}
      </ContactDetailRow>
    </ul>
  )
}

/** Left out when it has no value. */
function ContactDetailRow({ icon, label, children }: { icon: ReactNode; label: string; children: ReactNode }) {
  // Catches null, undefined and the empty string alike, which is what lets callers pass fields
  // straight in.
  if (!children) return null
  return (
    <li className="flex gap-2">
      <span className="mt-0.5 text-faint">{icon}</span>
      <div className="min-w-0 max-w-170">
        <p className="text-muted text-small">{label}</p>
        <p className="select-text whitespace-pre-wrap text-body">{children}</p>
      </div>
    </li>
  )
}
