import type { GetState, SetState } from '~/foundation/store/selector-store'
import type {
  MailAccount,
  MailFlags,
  MailFolder,
  MailMessage,
  MailMessageSummary,
  MailSearchHit,
  MailUpdateEvent,
} from '~/platform/bridge/tool-records/mail'
import type { MailRestoreRequest } from '../mail-updates'
import { inboxPath } from '../service'

export interface MailData {
  accounts: MailAccount[]
  /** They were asked for at least once, also in vain. */
  accountsLoaded: boolean
  selectedAccountId: string | null
  folders: MailFolder[]
  selectedFolder: string
  /** The rows of the selected folder, in the server's order. */
  messages: MailMessageSummary[]
  selectedUid: number | null
  /** What `selectMessage` loaded. */
  openMessage: MailMessage | null
  loadingAccounts: boolean
  loadingMessages: boolean
  loadingMessage: boolean
  loadingMore: boolean
  syncing: boolean
  /** Shown as a banner until accounts or rows are loaded again. */
  error: string | null
  /** As typed. */
  searchQuery: string
  /** Null outside search mode. */
  searchResults: MailSearchHit[] | null
  /** The answer was as long as it may be: there may be more than `searchResults`. */
  hasMoreHits: boolean
  searching: boolean
  /** The hits are not none, but unknown. */
  searchFailed: boolean
  /** The hit that is read in place of the hits, where the host has no window for it. */
  openHit: { folder: string; uid: number } | null
}

export interface AccountActions {
  /** Selects the first one when none is selected. */
  loadAccounts(): Promise<void>
  selectAccount(id: string): Promise<void>
  afterAccountAdded(account: MailAccount): Promise<void>
  /** Tells a failure in a toast; the account then stays. */
  removeAccount(id: string): Promise<void>
}

export interface ListActions {
  selectFolder(path: string): Promise<void>
  loadMessages(): Promise<void>
  loadOlder(): Promise<void>
  refreshFolders(): Promise<void>
  /** Shows neither that it runs nor that it failed. */
  backgroundSync(folder: string): Promise<void>
  /** Gives the number of new mails. */
  sync(): Promise<number>
}

export interface ReadingActions {
  selectMessage(uid: number): Promise<void>
  selectForReading(uid: number): void
  openInWindow(uid: number): Promise<void>
  closeMessage(): void
  /** Changes the row only: the reader has told the server. */
  applySeen(uid: number, seen: boolean): void
  /** Changes row, hit and open message of a mail in any folder of the selected account; the server is not told. */
  applyFlags(folder: string, uid: number, flags: MailFlags): void
  /** Takes row, hit and selection of a mail away that has left its folder. */
  applyRemoval(folder: string, uid: number): void
  applyMailUpdate(event: MailUpdateEvent): void
  toggleSeen(uid: number, seen: boolean): Promise<void>
  /** In the selected folder, unless another is given. */
  toggleFlagged(uid: number, flagged: boolean, folder?: string): Promise<void>
}

/** The row leaves at once and comes back when the server refuses. */
export interface MovingActions {
  /** With what to say once the mail has moved. */
  moveMessage(uid: number, target: string, success?: string): Promise<void>
  reportSpam(uid: number): Promise<void>
  notSpam(uid: number): Promise<void>
  deleteMessage(uid: number, purge?: boolean): Promise<void>
  restoreMessage(request: MailRestoreRequest): Promise<void>
  restoreFromTrash(uid: number): Promise<void>
}

export interface SearchActions {
  /** "cache" looks through what the server holds of all folders, "imap" asks the mail server about the selected one. */
  runSearch(query: string, scope?: 'cache' | 'imap'): Promise<void>
  clearSearch(): void
  openSearchResult(hit: MailSearchHit): void
  closeSearchResult(): void
}

/** No action fails: each puts its failure into `error` or a toast, or is silent by design. */
export type MailState = MailData & AccountActions & ListActions & ReadingActions & MovingActions & SearchActions

export type Slice<Actions> = (set: SetState<MailState>, get: GetState<MailState>) => Actions

export const initialMailData: MailData = {
  accounts: [],
  accountsLoaded: false,
  selectedAccountId: null,
  folders: [],
  selectedFolder: inboxPath,
  messages: [],
  selectedUid: null,
  openMessage: null,
  loadingAccounts: false,
  loadingMessages: false,
  loadingMessage: false,
  loadingMore: false,
  syncing: false,
  error: null,
  searchQuery: '',
  searchResults: null,
  hasMoreHits: false,
  searching: false,
  searchFailed: false,
  openHit: null,
}

export const selectedMailAccount = (state: MailData): MailAccount | null =>
  state.accounts.find((account) => account.id === state.selectedAccountId) ?? null

/** A list that could not be read may hold some. */
export const lacksAccounts = ({ accounts, error }: MailData) => accounts.length === 0 && error === null

export const showsFolder = (state: MailData, accountId: string, folder: string) =>
  state.selectedAccountId === accountId && state.selectedFolder === folder
