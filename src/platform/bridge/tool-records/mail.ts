import {
  idOf,
  listOf,
  numberOf,
  oneOf,
  optional,
  orElse,
  plainFileName,
  type Read,
  recordOf,
  recordOrDefaults,
  textOf,
  textOrNull,
} from '../json-fields'

/** A signature or a header. Its pictures are stored as "/uploads/…", without host and token. */
const readSignatureBlock = recordOrDefaults({ enabled: false, html: '', on_new: true, on_reply: true })

/** Paths of the folders that actions move mail to; a POP3 account has only some of them. */
const readSpecialFolders = recordOrDefaults({
  junk: optional(textOf),
  trash: optional(textOf),
  sent: optional(textOf),
  drafts: optional(textOf),
})

export const readMailAccount = recordOf({
  id: idOf,
  email: '',
  display_name: '',
  username: '',
  protocol: orElse(oneOf(['imap', 'pop3']), 'imap'),
  /** "connected", "authError" (login refused) or "new" (not yet connected); anything else is an error. */
  state: '',
  /** The receiving server, also of a POP3 account. */
  imap: recordOrDefaults({ host: '', port: 0, secure: true }),
  smtp: recordOrDefaults({ host: '', port: 0, secure: orElse(oneOf(['ssl', 'starttls']), 'starttls') }),
  special: readSpecialFolders,
  signature: readSignatureBlock,
  header: readSignatureBlock,
})

export const readMailFolder = recordOf({ path: textOf, name: '', specialUse: optional(textOf), total: 0, unseen: 0 })

export const readMailAddress = recordOf({ name: '', addr: '' })

const envelope = {
  /** Names a mail only together with its account and folder. */
  uid: numberOf,
  subject: '',
  from: orElse(readMailAddress, null),
  /** May be empty or unreadable. */
  date: '',
  seen: false,
  flagged: false,
  answered: false,
  message_id: textOrNull,
}
const summary = { ...envelope, has_attach: false, preview: '' }

export const readMailSummary = recordOf(summary)
export const readMailSearchHit = recordOf({ ...summary, folder_path: textOf })

const readAttachmentPart = recordOf({
  /** Empty for a part that cannot be fetched. */
  partId: orElse(idOf, ''),
  filename: plainFileName,
  size: optional(numberOf),
  mime: '',
  /** "inline" for a part embedded in the body. */
  disposition: '',
  contentId: '',
})

export const readMailMessage = recordOf({
  ...envelope,
  folder_path: '',
  to: listOf(readMailAddress),
  cc: listOf(readMailAddress),
  reply_to: orElse(readMailAddress, null),
  references: listOf(textOf),
  /** Cleaned by the server, with its pictures marked. */
  html: '',
  text: '',
  has_remote_images: false,
  attachments: listOf(readAttachmentPart),
})

/** The channels a sent mail was registered in, or why in none. */
export const readChannelRegistration = recordOf({
  kind: oneOf(['linked', 'exempt']),
  targets: listOf(recordOf({ slug: textOf, name: '', kind: orElse(oneOf(['channel', 'project', 'proposal']), 'channel') })),
  link_status: optional(oneOf(['posted', 'failed', 'pending'])),
  link_error: '',
  reason_code: '',
  reason_text: '',
})

export const readMailUsageReport = recordOf({
  /** The mailbox on the mail server. */
  origin: recordOrDefaults({
    method: '',
    /** Some folders were left out. */
    partial: false,
    folders: listOf(recordOf({ path: '', bytes: optional(numberOf), messages: 0 })),
    computed_at: '',
    bytes: optional(numberOf),
  }),
  /** The figures are an earlier result. */
  stale: false,
  /** What the messenger keeps of it. */
  local: recordOrDefaults({ db_bytes: optional(numberOf), attach_bytes: optional(numberOf), messages: 0, bytes: optional(numberOf) }),
})

export type MailAccount = Read<typeof readMailAccount>
export type MailSignatureBlock = Read<typeof readSignatureBlock>
export type SpecialFolders = Read<typeof readSpecialFolders>
export type MailFolder = Read<typeof readMailFolder>
export type MailAddress = Read<typeof readMailAddress>
export type MailMessageSummary = Read<typeof readMailSummary>
export type MailSearchHit = Read<typeof readMailSearchHit>
export type MailMessage = Read<typeof readMailMessage>
export type MailAttachmentPart = Read<typeof readAttachmentPart>
export type ChannelRegistration = Read<typeof readChannelRegistration>
export type MailUsageReport = Read<typeof readMailUsageReport>

export type MailFlags = Partial<Pick<MailMessage, 'seen' | 'flagged' | 'answered'>>

/** What one window of the desktop host did to a mail, told to all of them. */
export interface MailUpdateEvent extends MailFlags {
  account_id: string
  folder: string
  uid: number
  removed?: boolean
}

export interface MailDeleteResult {
  trashed?: boolean
  trashFolder?: string
  trashUid?: number
}

/** A mail that was registered with a channel, with its text. An attachment is asked for by its place in the list. */
export const readRegisteredMail = recordOrDefaults({
  subject: optional(textOf),
  from: recordOrDefaults({ name: '', addr: '' }),
  to: listOf(recordOf({ addr: textOf })),
  date: optional(textOf),
  html: '',
  attachments: listOf(recordOrDefaults({ filename: plainFileName })),
})
export type RegisteredMail = Read<typeof readRegisteredMail>
