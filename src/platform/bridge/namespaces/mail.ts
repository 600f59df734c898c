/*
 * Types the mail side of the bridge: accounts, folders, messages, archive, drafts, attachments,
 * cards and contacts all hang off `MailBridge`, which callers use through promises and event
 * subscriptions. A single message is named by account, folder and uid together, and that triple
 * runs through `message`, `attachment`, `card` and the message window. Calls that hand out a file
 * can answer with a refusal and its policy instead of data. Optional members may be missing on a
 * host, so a caller tests for them first. The types are gone at run time and check nothing a host
 * really answers.
 */
import type { MailCardPayload } from '../card-records'
import type { Subscribe, SubscribeTo } from '../events'
import type { ContactExport, ContactFileFormat, ContactImport, ContactRecord, ContactSuggestions } from '../tool-records/contacts'
import type {
  ChannelRegistration,
  MailAccount,
  MailDeleteResult,
  MailFolder,
  MailMessage,
  MailMessageSummary,
  MailSearchHit,
  MailUpdateEvent,
  MailUsageReport,
  RegisteredMail,
} from '../tool-records/mail'
import type { ArchiveStats, MailArchiveEntry, MailArchiveRow } from '../tool-records/mail-archive'
import type {
  AttachmentAuditEntry,
  AttachmentPolicyConfig,
  ChannelLogEntry,
  MailAccountPatch,
  MailAccountRequest,
  MailConnectionTestResult,
  MailShareLink,
} from '../tool-records/mail-settings'
import type { MailCardRequest, MailDraft, MailSendRequest } from '../tool-records/mail-writing'

/** What the security check says about an attachment. */
export interface AttachmentPolicy {
  /**
   * Plain text to the compiler, so a comparison with a misspelt decision goes unnoticed.
   */
  decision: string
  category: string
  reason: string
}

/**
 * Names one part of one message. An IMAP uid is unique only within its folder, so `uid` means
 * nothing without `account` and `folder` beside it.
 */
export interface MailAttachmentRef {
  account: string
  folder: string
  uid: number
  partId: string
  /** The name to save under. */
  filename?: string
  purpose?: 'forward'
}

/**
 * Only `saved` is sure to be present. When it is false, the cause may be in `canceled`, in
 * `blocked` with `policy`, or in `error`; the type does not tie these together, so a caller looks
 * at each.
 */
export interface SavedAttachment {
  saved: boolean
  canceled?: boolean
  blocked?: boolean
  policy?: AttachmentPolicy
  error?: string
}

/**
 * The literal `ok: false` lets the compiler tell this case from a successful one: after a test of
 * `ok`, the other case's fields are out of reach.
 */
type Blocked = { ok: false; blocked: true; policy: AttachmentPolicy }
/**
 * `policy` is an object when the file is blocked but a text when it is delivered, so test `ok`
 * before reading it.
 */
export type ArchiveFile = Blocked | { ok: true; data: ArrayBuffer; filename: string; mime: string; policy: string }

export type ContactScope = 'personal' | 'shared'

export interface MailContactsBridge {
  suggest(text: string, limit?: number): Promise<ContactSuggestions>
  list(scope?: ContactScope): Promise<ContactRecord[]>
  /**
   * `limit` and `offset` cut out a page: with a limit of 50, the third page has offset 100. The
   * answer carries no total.
   */
  search(filter: {
    scope?: ContactScope
    q?: string
    tag?: string
    favorite?: boolean
    source?: string
    limit?: number
    offset?: number
  }): Promise<{ contacts: ContactRecord[] }>
  /**
   * Typed as a bare `object`, as is the patch of `update`, so the compiler does not catch a wrong
   * field name here.
   */
  create(contact: object): Promise<ContactRecord>
  update(id: string, patch: object): Promise<ContactRecord>
  delete(id: string): Promise<unknown>
  promote(id: string): Promise<ContactRecord>
  duplicates(): Promise<{ groups: ContactRecord[][] }>
  /**
   * A group from `duplicates` has to be split by the caller: for contacts a, b and c with b as the
   * primary one, the call is merge('b', ['a', 'c']).
   */
  merge(primaryId: string, otherIds: string[]): Promise<unknown>
  /**
   * `dry_run` is required, so each caller has to decide between a trial and a real import.
   */
  import(request: { data: string; scope: ContactScope; dry_run: boolean }): Promise<ContactImport>
  importBusinessCards(scope: ContactScope, dryRun: boolean): Promise<ContactImport>
  export(format: ContactFileFormat, scope?: ContactScope): Promise<ContactExport>
  /** Desktop host only: it asks where to save. */
  exportSave(
    format: ContactFileFormat,
    scope?: ContactScope,
  ): Promise<{ saved?: boolean; count?: number; canceled?: boolean; error?: string }>
  /** Desktop host only. */
  approve(id: string): Promise<unknown>
}

export interface MailBridge {
  accounts: {
    test(settings: MailAccountRequest): Promise<MailConnectionTestResult>
    add(settings: MailAccountRequest): Promise<MailAccount>
    list(): Promise<MailAccount[]>
    update(id: string, patch: MailAccountPatch): Promise<MailAccount>
    remove(id: string): Promise<unknown>
    /**
     * Optional although `accounts` itself is not, so this one method needs its own check.
     */
    usage?(id: string, refresh?: boolean): Promise<MailUsageReport>
  }
  folders(accountId: string): Promise<MailFolder[]>
  /**
   * `newCount` may be absent; adding it to a sum without a fallback such as `?? 0` gives NaN.
   */
  sync(accountId: string, folder?: string): Promise<{ newCount?: number }>
  messages: {
    /**
     * `before` is a number here, while `vault.list` takes a text. To show rows from before the
     * oldest known one, call `loadOlder` first and then this again, since `loadOlder` answers with
     * a count and not with the rows.
     */
    list(accountId: string, folder?: string, limit?: number, before?: number): Promise<MailMessageSummary[]>
    /** Afterwards the older rows are part of `list`. */
    loadOlder(accountId: string, folder: string, beforeUid: number): Promise<{ added: number }>
  }
  /**
   * The account goes under `account` here, while the requests in `message` call it `account_id`.
   */
  search(search: {
    account: string
    q: string
    scope?: 'cache' | 'imap'
    folder?: string
    limit?: number
  }): Promise<{ messages: MailSearchHit[] }>
  message: {
    get(accountId: string, folder: string, uid: number): Promise<MailMessage>
    /** May take three minutes. */
    send(request: MailSendRequest): Promise<unknown>
    /**
     * `seen` and `flagged` can be sent separately. False is a value of its own: { seen: false }
     * asks for unread, while leaving `seen` out says nothing about it.
     */
    flag(request: { account_id: string; folder: string; uid: number; seen?: boolean; flagged?: boolean }): Promise<unknown>
    move(request: { account_id: string; folder: string; uid: number; target_folder: string }): Promise<unknown>
    remove(request: { account_id: string; folder: string; uid: number; purge?: boolean }): Promise<MailDeleteResult>
    /**
     * A mail that moves to another IMAP folder gets a new uid there, so the uid from before the
     * deletion does not find it in the trash; `message_id` is the other way to name it.
     */
    restore(request: {
      account_id: string
      trash_folder: string
      uid?: number
      message_id?: string
      target_folder: string
    }): Promise<unknown>
  }
  vault: {
    list(filter: { q?: string; state?: string; limit?: number; before?: string }): Promise<{ entries: MailArchiveRow[] }>
    stats(): Promise<ArchiveStats>
    entry(id: string): Promise<{ entry: MailArchiveEntry }>
    /** The mail exactly as received. */
    raw(id: string): Promise<ArchiveFile>
    attachment(id: string, index: number): Promise<ArchiveFile>
  }
  /**
   * One check of `channelLog` covers all three methods, as the group is present or absent as a
   * whole.
   */
  channelLog?: {
    list(limit: number, kind: string): Promise<{ log: ChannelLogEntry[] }>
    linkResult(report: { account_id: string; client_send_id: string; ok: boolean; error?: string }): Promise<unknown>
    /**
     * `registration` can be missing or null; a test against undefined alone lets null through.
     */
    byMessage(accountId: string, messageId: string): Promise<{ registration?: ChannelRegistration | null }>
  }
  drafts: {
    /**
     * The `draft_id` it answers is the server-side handle of the draft, whereas `resolve` starts
     * from an account and a uid.
     */
    save(draft: MailDraft): Promise<{ draft_id: string }>
    resolve(accountId: string, uid: number): Promise<{ draft?: MailDraft | null }>
    get(id: string): Promise<unknown>
    delete(id: string): Promise<unknown>
  }
  shareLinks: {
    list(): Promise<{ links: MailShareLink[] }>
    revoke(token: string): Promise<unknown>
    patch(token: string, patch: { once: boolean }): Promise<unknown>
  }
  attachment: {
    inspect(reference: MailAttachmentRef): Promise<unknown>
    save(reference: MailAttachmentRef): Promise<SavedAttachment>
    /** Prepares the part as an upload, to be previewed or sent on. */
    stage(reference: MailAttachmentRef): Promise<Blocked | { ok: true; key: string; name: string; mime: string; size: number }>
    /**
     * Answers at once with an address, so it has no way to report a refusal; `imageData` can, with
     * `ok: false`, but without a reason.
     */
    imageUrl(reference: MailAttachmentRef): string
    imageData(reference: MailAttachmentRef): Promise<{ ok: false } | { ok: true; dataUrl: string; mime: string }>
  }
  /** A remote picture through the server, so that its sender does not learn who looks; null for other addresses. */
  imageProxyUrl?(address: string): string | null
  admin: {
    /**
     * Both config calls answer a Partial: any field may be missing, so the reader brings its own
     * defaults.
     */
    getAttachmentConfig(): Promise<Partial<AttachmentPolicyConfig>>
    setAttachmentConfig(extensions: string[]): Promise<Partial<AttachmentPolicyConfig>>
    getAttachmentAudit(limit?: number): Promise<{ audit: AttachmentAuditEntry[] }>
  }
  card: {
    create(accountId: string, folder: string, uid: number): Promise<MailCardPayload>
    createFromDraft(request: MailCardRequest): Promise<MailCardPayload>
    /** The registered mail with its text. */
    get(cardId: string): Promise<RegisteredMail>
    /**
     * `summary` can be null or absent even when `ok` is true, so `ok` alone does not mean there is
     * text to show.
     */
    summarize(cardId: string): Promise<{ ok: boolean; status?: string; summary?: string | null; error?: string }>
    aiStatus?(): Promise<{ enabled: boolean }>
    downloadAttachment?(cardId: string, index: number, filename?: string): Promise<SavedAttachment>
  }
  contacts: MailContactsBridge
  openMessageWindow(accountId: string, folder: string, uid: number, label?: string): Promise<void>
  openAiWindow(): Promise<void>
  onNewMail?: SubscribeTo<'mail:new'>
  onContactsChanged?: SubscribeTo<'mail:contacts:changed'>
  onShareDownloaded?: SubscribeTo<'mail:share-downloaded'>
  /** Desktop host only. */
  onMailUpdate?: Subscribe<MailUpdateEvent>
}
