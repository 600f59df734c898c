import {
  idOf,
  listOf,
  numberOrNull,
  optional,
  plainFileName,
  type Read,
  recordOf,
  recordOrDefaults,
  textOf,
  textOrNull,
} from '../json-fields'
import type { MailAccount } from './mail'

/** What a new account signs in with. */
export interface MailAccountRequest extends Pick<MailAccount, 'display_name' | 'email' | 'username' | 'protocol' | 'imap' | 'smtp'> {
  password: string
}

/** Only what has changed. */
export type MailAccountPatch = Partial<Omit<MailAccountRequest, 'email' | 'username'> & Pick<MailAccount, 'signature' | 'header'>>

const readServerVerdict = recordOrDefaults({ ok: false, error: optional(textOf) })

/** `imap` is the incoming server, also of a POP3 account. */
export const readConnectionTestResult = recordOrDefaults({ imap: readServerVerdict, smtp: readServerVerdict })

/** A large attachment that was sent as a link. */
export const readMailShareLink = recordOf({
  token: textOf,
  filename: plainFileName,
  size: 0,
  expires_at: '',
  /** 1 for a link of single use; null or 0 without a limit. */
  max_downloads: numberOrNull,
  download_count: 0,
  last_downloaded_at: textOrNull,
  has_password: false,
})

/** A mail that was sent without a channel. */
export const readChannelLogEntry = recordOf({
  id: idOf,
  subject: '',
  created_at: '',
  /** The server may list only the first few. */
  recipients: listOf(textOf),
  recipient_count: 0,
  reason_code: '',
  reason_text: '',
})

export const readAttachmentPolicyConfig = recordOrDefaults({
  /** The user may administer the policy. */
  admin: false,
  /** Exceptions from the block of programs and macros, such as ".docm". */
  allow_exts: listOf(textOf),
  /** Exceptions of the server's deployment, which can't be changed here. */
  env_exts: listOf(textOf),
  clamav_enabled: false,
})

export const readAttachmentAuditEntry = recordOf({ decision: '', user_tag: '', filename: plainFileName, action: '', virus: '' })

export type MailConnectionTestResult = Read<typeof readConnectionTestResult>
export type MailShareLink = Read<typeof readMailShareLink>
export type ChannelLogEntry = Read<typeof readChannelLogEntry>
export type AttachmentPolicyConfig = Read<typeof readAttachmentPolicyConfig>
export type AttachmentAuditEntry = Read<typeof readAttachmentAuditEntry>
