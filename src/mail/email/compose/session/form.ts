import type { ChannelTarget } from '~/foundation/pickers/target-picker/targets'
import type { MailAccount, MailAddress, MailMessage, MailSignatureBlock } from '~/platform/bridge/tool-records/mail'
import type { ComposeAttachment } from '~/platform/bridge/tool-records/mail-writing'
import { isHtmlBodyEmpty, textToParagraphHtml } from '../../outgoing/plain-text'
import { buildForwardQuote, buildReplyQuote } from '../../outgoing/quotes'
import { parseAddressList, type RecipientEntry, withRecipients } from '../../recipients/addresses'
import type { ComposeMode, ComposeTarget } from '../compose-target'

/** All that the user decides about a mail. */
export interface ComposeForm {
  to: RecipientEntry[]
  cc: RecipientEntry[]
  bcc: RecipientEntry[]
  /** What stands in a row and was not taken as an address yet. */
  toText: string
  ccText: string
  bccText: string
  showCc: boolean
  showBcc: boolean
  subject: string
  /** The editor's HTML. */
  body: string
  /** Plain text of the mail that is answered or forwarded. */
  quoted: string
  attachments: ComposeAttachment[]
  /** One set of options for the download links of all large attachments. */
  sharePassword: string
  shareOnce: boolean
  shareTtlDays: number
  includeHeader: boolean
  includeSignature: boolean
  /** Where the sent mail is registered. */
  targets: ChannelTarget[]
  /** It is registered nowhere, for the reason below. */
  noChannel: boolean
  reasonCode: string
  reasonText: string
}

export const isBlockOffered = (block: MailSignatureBlock | undefined): boolean => Boolean(block?.enabled && block.html.trim())

function includeBlockByDefault(block: MailSignatureBlock | undefined, mode: ComposeMode): boolean {
  return block !== undefined && isBlockOffered(block) && (mode === 'new' ? block.on_new : block.on_reply)
}

export function hasContent({ to, cc, bcc, subject, body, attachments }: ComposeForm): boolean {
  return [to, cc, bcc, attachments].some((list) => list.length > 0) || subject.trim() !== '' || !isHtmlBodyEmpty(body)
}

/** All that stands in the rows, also a text that was not taken as an address. A hidden row doesn't count. */
export function shownRecipients({ to, cc, bcc, toText, ccText, bccText, showCc, showBcc }: ComposeForm) {
  const row = (entries: RecipientEntry[], text: string) => withRecipients(entries, parseAddressList(text))
  return { to: row(to, toText), cc: showCc ? row(cc, ccText) : [], bcc: showBcc ? row(bcc, bccText) : [] }
}

/** Where the mail stands in its thread. A reopened draft of a reply still knows the mail it answers. */
export function threadOf({ mode, source, draft }: ComposeTarget): { in_reply_to: string | null; references?: string[] } {
  if (!source || (mode !== 'reply' && mode !== 'replyAll')) return { in_reply_to: draft?.in_reply_to ?? null }
  const { references, message_id } = source
  return { in_reply_to: message_id, references: [...new Set(message_id ? [...references, message_id] : references)] }
}

const recipients = (addresses: string[]) => parseAddressList(addresses.join(', '))
const prefixed = (prefix: string, subject: string) => (subject.startsWith(prefix) ? subject : `${prefix} ${subject}`)

type Beginning = Partial<Pick<ComposeForm, 'to' | 'cc' | 'bcc' | 'subject' | 'body' | 'quoted' | 'attachments'>>

function replyTo(source: MailMessage, toAll: boolean, ownAddress: string): Beginning {
  const own = ownAddress.toLowerCase()
  const replyAddress = source.reply_to?.addr || source.from?.addr || ''
  const others = (addresses: MailAddress[], known: string[]) =>
    addresses.map(({ addr }) => addr).filter((address) => ![own, ...known].includes(address.toLowerCase()))
  // An answer to what one wrote oneself goes on to those it went to.
  const formerRecipients = replyAddress.toLowerCase() === own ? others(source.to, []) : []
  const to = formerRecipients.length > 0 ? formerRecipients : [replyAddress]
  const known = to.map((address) => address.toLowerCase())
  return {
    to: recipients(to),
    cc: toAll ? recipients(others([...source.to, ...source.cc], known)) : [],
    subject: prefixed('Re:', source.subject),
    quoted: buildReplyQuote(source),
  }
}

function beginningOf({ mode, source, presetBody = '', draft }: ComposeTarget, ownAddress: string): Beginning {
  if (draft) {
    const { to, cc, bcc, subject, quoted, attachments = [] } = draft
    const body = draft.body_html.trim() ? draft.body_html : textToParagraphHtml(draft.body)
    return { to: recipients(to), cc: recipients(cc), bcc: recipients(bcc), subject, body, quoted, attachments }
  }
  const body = textToParagraphHtml(presetBody)
  if (!source || mode === 'new') return { body }
  if (mode === 'forward') return { body, subject: prefixed('Fwd:', source.subject), quoted: buildForwardQuote(source) }
  return { body, ...replyTo(source, mode === 'replyAll', ownAddress) }
}

export function initialForm(target: ComposeTarget, account: MailAccount): ComposeForm {
  const empty = { to: [], cc: [], bcc: [], subject: '', body: '', quoted: '', attachments: [] }
  const written = { ...empty, ...beginningOf(target, account.email) }
  return {
    ...written,
    toText: '',
    ccText: '',
    bccText: '',
    showCc: written.cc.length > 0,
    showBcc: written.bcc.length > 0,
    sharePassword: '',
    shareOnce: false,
    shareTtlDays: 7,
    includeHeader: includeBlockByDefault(account.header, target.mode),
    includeSignature: includeBlockByDefault(account.signature, target.mode),
    targets: [],
    noChannel: false,
    reasonCode: '',
    reasonText: '',
  }
}
