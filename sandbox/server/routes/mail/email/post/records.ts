import type { Fields } from '../../../../request-fields'
import type { Enclosure, Letter } from './letter'
import type { Mailbox } from './mailbox'

/** What signs in at a mail server. */
export interface Login {
  email: string
  username: string
  password: string
  protocol: 'imap' | 'pop3'
  /** The incoming server, for POP3 too. */
  imap: { host: string; port: number; secure: boolean }
  smtp: { host: string; port: number; secure: 'ssl' | 'starttls' }
}

/** A signature or a header. */
export interface TextBlock {
  enabled: boolean
  html: string
  on_new: boolean
  on_reply: boolean
}

export const noTextBlock: TextBlock = { enabled: false, html: '', on_new: true, on_reply: true }

/** Somebody's connection to a mailbox. */
export interface Account {
  id: string
  displayName: string
  login: Login
  signature: TextBlock
  header: TextBlock
  mailbox: Mailbox
  /** How many mails came into each folder without a word to the client; the next sync reports them. */
  unannounced: Map<string, number>
  /** Of a removed account: how far the mailbox's history reached. So much stays in the archive. */
  archivedUpTo?: number
}

/** A large attachment that went as a download link. */
export interface ShareLink {
  token: string
  file: Enclosure
  expiresAt: number
  password: string | undefined
  once: boolean
  downloads: number
  lastDownloadAt?: number
}

/** The channels that a sent mail belongs to, or why it belongs to none. */
export type Registration =
  | { kind: 'linked'; targets: Fields[]; link_status: 'pending' | 'posted' | 'failed'; link_error: string | null }
  | { kind: 'exempt'; reason_code: string; reason_text: string | null }

export interface Sending {
  sendId: string
  letter: Letter
  recipients: string[]
  registration: Registration
}

/** What the messenger server keeps of one person's mail. Lists are oldest first. */
export interface Desk {
  owner: string
  accounts: Account[]
  removedAccounts: Account[]
  links: ShareLink[]
  sendings: Sending[]
}
