import { type AddressObject, simpleParser } from 'mailparser'
import type { Address } from '../post/letter'
import { cleanHtml } from './clean-html'

function addressesOf(header: AddressObject | AddressObject[] | undefined): Address[] {
  const entries = [header ?? []].flat().flatMap(({ value }) => value)
  return entries.flatMap((entry) => entry.group ?? entry).flatMap(({ name, address }) => (address ? { name, addr: address } : []))
}

/** What a mail's bytes hold; of a damaged mail, what can be read. The HTML is safe to hand out. */
export async function parse(bytes: Buffer) {
  const mail = await simpleParser(bytes, { keepCidLinks: true })
  // The parser takes the present time for a date that it can't read.
  const dateLine = mail.headerLines.find(({ key }) => key === 'date')?.line ?? ''
  return {
    messageId: mail.messageId,
    subject: mail.subject ?? '',
    from: addressesOf(mail.from).at(0),
    to: addressesOf(mail.to),
    cc: addressesOf(mail.cc),
    replyTo: addressesOf(mail.replyTo).at(0),
    date: Date.parse(dateLine.slice('date:'.length)) || undefined,
    references: [mail.references ?? []].flat(),
    text: mail.text ?? '',
    ...cleanHtml(mail.html || mail.textAsHtml || ''),
    parts: mail.attachments.map(({ filename = '', contentType, content, cid, related }) => ({
      filename,
      mime: contentType,
      bytes: content,
      cid,
      isInline: Boolean(related && cid),
    })),
  }
}
