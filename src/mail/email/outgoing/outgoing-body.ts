import { styleOutgoingHtml } from './inline-styles'
import { htmlToPlainText, htmlToText } from './plain-text'
import { escapeMailHtml } from './tags'

/** The two parts of a mail as it leaves; either may be empty. */
interface OutgoingBody {
  text: string
  html: string
}

/** Mail programs know a signature by this line, the blank at its end included. */
const signatureLine = '-- \n'
const signatureSeparator = `\n\n${signatureLine}`

function quotedBlockHtml(text: string): string {
  const lines = escapeMailHtml(text).replace(/\r?\n/g, '<br>')
  return `<div style="white-space:pre-wrap;font-family:inherit;font-size:14px;color:#111">${lines}</div>`
}

interface Pieces {
  header: string
  body: string
  signature: string
  quoted: string
}

function textPart({ header, body, signature, quoted }: Pieces): string {
  const bodyText = htmlToPlainText(body)
  let text = [...(header ? [htmlToText(header)] : []), ...(bodyText ? [bodyText] : [])].join('\n\n')
  if (signature) text += (text ? signatureSeparator : signatureLine) + htmlToText(signature)
  if (quoted) text += text ? `\n\n${quoted}` : quoted
  return text
}

function htmlPart({ header, body, signature, quoted }: Pieces): string {
  return [
    header && `<div class="parlora-mail-header">${header}</div>`,
    styleOutgoingHtml(body),
    signature && `<div class="parlora-signature">${signature}</div>`,
    quoted && `<div class="parlora-quote">${quotedBlockHtml(quoted)}</div>`,
  ]
    .filter(Boolean)
    .join('<br>')
}

/** Header, body, signature and the quoted mail, in this order. Only `quoted` is plain text. */
export function assembleOutgoingBody(body: string, signature: string, { header = '', quoted = '' } = {}): OutgoingBody {
  const pieces = { header: header.trim(), body, signature: signature.trim(), quoted: quoted.replace(/^\n+/, '') }
  return { text: textPart(pieces), html: htmlPart(pieces) }
}
