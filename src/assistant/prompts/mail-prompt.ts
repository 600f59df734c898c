/*
 * Builds the prompt a model gets for questions about a mail. Sender, recipients, subject and date
 * come first, then a blank line and the body: the plain text or, where that is blank, what is left
 * of the HTML.
 */
import type { MailAddress, MailMessage } from '~/platform/bridge/tool-records/mail'

const longestMail = 12_000

/** Only the text matters to a model, not its marks. */
function stripHtmlForPrompt(html: string): string {
  // Style blocks go first, content included; were only their tags removed, the CSS would stay
  // behind as words.
  return html
    .replaceAll(/<style[\s\S]*?<\/style\s*>/gi, ' ')
    .replaceAll(/<[^>]*>|&nbsp;/g, ' ')
    .replaceAll(/\s+/g, ' ')
    .trim()
}

type PromptedMail = Pick<MailMessage, 'from' | 'to' | 'subject' | 'date' | 'text' | 'html'>

function senderText(from: MailAddress | null): string {
  if (!from) return ''
  return from.name ? `${from.name} <${from.addr}>` : from.addr
}

function mailAsPromptText({ from, to, subject, date, text, html }: PromptedMail): string {
  return [
    `보낸사람: ${senderText(from)}`,
    `받는사람: ${to.map(({ addr }) => addr).join(', ')}`,
    `제목: ${subject}`,
    `날짜: ${date}`,
    '',
    text.trim() || stripHtmlForPrompt(html),
  ].join('\n')
}

/** What a model is told for questions about a mail. */
export function buildMailAiPrompt(mail: PromptedMail): string {
  // The cut at 12,000 characters counts the header lines too, but leaves the instructions above
  // whole.
  return [
    '당신은 사용자의 이메일 처리를 돕는 비서입니다. 한국어로 간결하고 실용적으로 답하세요.',
    '아래는 사용자가 지금 보고 있는 이메일입니다. 이 내용을 근거로 답하세요.',
    '',
    '===== 이메일 =====',
    mailAsPromptText(mail).slice(0, longestMail),
  ].join('\n')
}
