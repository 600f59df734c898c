import { idOf, listOf, orElse, plainFileName, type Read, recordOf, textOf, textOrNull } from '../json-fields'

/** An uploaded file, by its path on the server. */
const readComposeAttachment = recordOf({ url: textOf, name: plainFileName, mime: '', size: 0 })

export const readMailDraft = recordOf({
  account_id: orElse(idOf, ''),
  /** Null in the first save, whose answer gives it. */
  draft_id: orElse(idOf, null),
  to: listOf(textOf),
  cc: listOf(textOf),
  bcc: listOf(textOf),
  subject: '',
  /** The text form of `body_html`. */
  body: '',
  body_html: '',
  quoted: '',
  attachments: listOf(readComposeAttachment),
  in_reply_to: textOrNull,
})

export type ComposeAttachment = Read<typeof readComposeAttachment>
export type MailDraft = Omit<Read<typeof readMailDraft>, 'attachments'> & { attachments?: ComposeAttachment[] }

/** Carries either `channel_targets` or `no_channel`. */
export interface MailSendRequest {
  account_id: string
  to: string[]
  cc?: string[]
  bcc?: string[]
  subject: string
  text: string
  html: string
  in_reply_to: string | null
  references?: string[]
  attachments?: ComposeAttachment[]
  /** These three are for the attachments that go out as download links. */
  share_password?: string
  share_once?: true
  share_ttl_days?: number
  /** The server removes this draft. */
  draft_id: string | null
  /** The server sends one id once, however often it is asked. */
  client_send_id: string
  channel_targets?: { slug: string; name: string; kind: string }[]
  no_channel?: { reason_code: string; reason_text: string | null }
}

/** For the card of a mail that has just been sent. */
export interface MailCardRequest {
  account_id: string
  subject: string
  text: string
  to: string[]
  attachments: { filename: string; mime: string; size: number }[]
}
