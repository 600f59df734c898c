import { formatExactTime } from '~/foundation/format/time'
import type { MailMessage } from '~/platform/bridge/tool-records/mail'
import { htmlToText } from './plain-text'

type QuotedMail = Pick<MailMessage, 'date' | 'from' | 'subject' | 'text' | 'html'>

/** "2026. 3. 5. 오후 3:07:09"; nothing for what is no date. */
function formatQuoteDate(time: QuotedMail['date']): string {
  const date = new Date(time ?? Number.NaN)
  return Number.isNaN(date.getTime()) ? '' : formatExactTime(date)
}

/** The mail's own text part, unless it is missing or has lost the lines that the HTML still has. */
function pickSourceText(mail: QuotedMail): string {
  const text = mail.text?.trim() ?? ''
  if (text.includes('\n')) return text
  const fromHtml = htmlToText(mail.html ?? '')
  return !text || fromHtml.includes('\n') ? fromHtml : text
}

export function buildReplyQuote(mail: QuotedMail): string {
  const heading = `${formatQuoteDate(mail.date)} ${mail.from?.name || mail.from?.addr || ''} 님이 작성:`
  return `${heading}\n> ${pickSourceText(mail).replaceAll('\n', '\n> ')}`
}

export function buildForwardQuote(mail: QuotedMail): string {
  const heading = ['---------- 전달된 메시지 ----------', `보낸사람: ${mail.from?.addr ?? ''}`, `제목: ${mail.subject ?? ''}`]
  return [...heading, '', pickSourceText(mail)].join('\n')
}
