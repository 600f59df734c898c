/*
 * Turns a Writing into the MIME bytes of a mail. Most go through nodemailer's MailComposer; one
 * marked inOldCharset is put together by hand, with plain text only and without copies, enclosures
 * or thread headers.
 */
import iconv from 'iconv-lite'
import MailComposer from 'nodemailer/lib/mail-composer'
import type { Address, Writing } from '../post/letter'

const mailboxOf = ({ name, addr }: Address) => ({ name, address: addr })

export async function compose(writing: Writing, messageId: string): Promise<Buffer> {
  if (writing.inOldCharset) return composeInOldCharset(writing, messageId)
  const { from, to, cc = [], subject, date, text, html, inReplyTo, references, enclosures = [] } = writing
  const composer = new MailComposer({
    from: mailboxOf(from),
    to: to.map(mailboxOf),
    cc: cc.map(mailboxOf),
    subject,
    date: new Date(date),
    messageId,
    inReplyTo,
    references,
    text,
    html,
    attachments: enclosures.map(({ filename, mime, bytes, cid }) => ({
      filename,
      contentType: mime,
      content: bytes,
      contentTransferEncoding: 'base64',
      cid,
    })),
    disableFileAccess: true,
    disableUrlAccess: true,
  })
  return composer.compile().build()
}

/** The composer writes UTF-8 only. */
function composeInOldCharset({ from, to, subject, date, text }: Writing, messageId: string): Buffer {
  // The code page cp949 contains all of ks_c_5601-1987, the charset that the headers name.
  const encoded = (words: string) => iconv.encode(words, 'cp949').toString('base64')
  const headerWord = (words: string) => `=?ks_c_5601-1987?B?${encoded(words)}?=`
  // The empty entry ends the headers. The body is cut into lines of at most 76 characters, the
  // MIME limit for base64: 200 characters become 76, 76 and 48.
  const lines = [
    `From: ${headerWord(from.name)} <${from.addr}>`,
    `To: ${to.map(({ addr }) => addr).join(', ')}`,
    `Subject: ${headerWord(subject)}`,
    `Date: ${new Date(date).toUTCString()}`,
    `Message-ID: ${messageId}`,
    'MIME-Version: 1.0',
    'Content-Type: text/plain; charset="ks_c_5601-1987"',
    'Content-Transfer-Encoding: base64',
    '',
    encoded(text).replace(/.{1,76}/g, '$&\r\n'),
  ]
  return Buffer.from(lines.join('\r\n'))
}
