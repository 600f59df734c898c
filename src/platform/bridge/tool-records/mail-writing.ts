import { idOf, listOf, oneOf, orElse, type Read, recordOf, recordOrDefaults, textOf } from '../json-fields'

const nullableText = orElse(textOf, null)

/** An uploaded file, by its path on the server. */
const readComposeAttachment = recordOf({ url: textOf, name: '', mime: '', size: 0 })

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
  in_reply_to: nullableText,
})

export const readContactRecord = recordOf({
  id: idOf,
  scope: orElse(oneOf(['personal', 'shared']), 'personal'),
  /** "auto" was collected from mail, "card" comes from a business card. */
  source: orElse(oneOf(['manual', 'auto', 'import', 'card']), 'manual'),
  /** "pending" was collected, and nobody has approved it yet. */
  status: orElse(oneOf(['pending', 'verified']), 'verified'),
  favorite: false,
  name: nullableText,
  name_en: nullableText,
  email: nullableText,
  emails: listOf(textOf),
  phone: nullableText,
  phones: listOf(recordOf({ type: orElse(oneOf(['mobile', 'work', 'home', 'fax', 'other']), 'other'), value: textOf })),
  company: nullableText,
  department: nullableText,
  title: nullableText,
  url: nullableText,
  address: nullableText,
  memo: nullableText,
  tags: listOf(textOf),
  /** How many mails were exchanged with the address. */
  use_count: 0,
})

const readTeamSuggestion = recordOf({
  id: idOf,
  name: '',
  member_count: 0,
  members: listOf(recordOf({ email: '', name: nullableText, user_tag: nullableText })),
})

export const readContactSuggestions = recordOrDefaults({
  personal: listOf(readContactRecord),
  shared: listOf(readContactRecord),
  teams: listOf(readTeamSuggestion),
})

export type ComposeAttachment = Read<typeof readComposeAttachment>
export type MailDraft = Omit<Read<typeof readMailDraft>, 'attachments'> & { attachments?: ComposeAttachment[] }
export type ContactRecord = Read<typeof readContactRecord>
export type TeamSuggestion = Read<typeof readTeamSuggestion>
export type ContactSuggestions = Read<typeof readContactSuggestions>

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
