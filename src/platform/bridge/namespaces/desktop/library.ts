import type { Subscribe } from '../../events'
import type { FileVaultFile, FileVaultVersion, LibraryCollection, LibraryItem, LibraryListPage } from '../../tool-records/library'

export interface LibraryListQuery {
  scope: 'mine' | 'org' | 'shared'
  kind?: string
  collection?: string
  tag?: string
  /** The `next_before` of the page before. */
  before?: unknown
  limit?: number
}

export type LibraryShareTarget = { channel: string } | { users: string[] }

interface LibraryDownloadResult {
  saved?: boolean
  /** A text for the user. */
  error?: string
}

export interface NewLibraryItem {
  kind: string
  title: string
  file?: { url: string; mime?: string; size?: number; thumb_url?: string; owned?: boolean; duration_sec?: number }
  /** A stored file, instead of `file`. */
  vault_file_id?: string
  link_url?: string
  body?: string
  source?: { plugin: string; ref_id?: string; ref_kind?: string }
  metadata?: Record<string, unknown>
}

export interface InventoryBridge {
  list(query: LibraryListQuery): Promise<LibraryListPage>
  get(id: string): Promise<LibraryItem | null | undefined>
  /** Nothing when no item was made. */
  create(item: NewLibraryItem): Promise<LibraryItem | null | undefined>
  patch(id: string, change: { title?: string; tags?: string[] }): Promise<LibraryItem>
  setVisibility(id: string, visibility: 'org' | 'private'): Promise<LibraryItem>
  share(id: string, target: LibraryShareTarget): Promise<{ item: LibraryItem }>
  remove(id: string): Promise<{ ok: boolean }>
  download(id: string, name: string): Promise<LibraryDownloadResult>
  collections: {
    list(): Promise<LibraryCollection[]>
    create(collection: { name: string }): Promise<LibraryCollection>
    patch(id: string, change: { name?: string }): Promise<unknown>
    remove(id: string): Promise<unknown>
  }
  onChanged: Subscribe<unknown>
}

export interface FileVaultLockReply {
  ok: boolean
  /** The file's text, when the lock was acquired; an empty file may lack it. */
  content?: string
  /** Who holds the lock instead. */
  locked_by?: string
}

interface FileVaultRemoveReply {
  ok?: boolean
  /** Nothing was deleted, because the file is still shared in `channels`. */
  blocked?: boolean
  channels?: string[]
  /** The host's own words for it. */
  message?: string
  /** From how many channels the file was withdrawn. */
  recalled?: number
}

interface FileVaultStoreReply {
  file: { id: string; name: string }
}

/** Stored files with their versions. The password vault is another namespace, `password`. */
export interface VaultBridge {
  list(trash: boolean, query?: string): Promise<FileVaultFile[]>
  get(id: string): Promise<{ versions: FileVaultVersion[] }>
  /** Makes an older version the current one. */
  restore(id: string, versionId: string): Promise<unknown>
  addVersion(id: string, upload: { url: string; mime: string | null; comment: string }): Promise<unknown>
  fromUpload(upload: { url: string; name: string; mime: string | null }): Promise<FileVaultStoreReply>
  fromMail(attachment: {
    account_id: string
    folder: string
    uid: number
    partId: string
    name?: string
    mime?: string
  }): Promise<FileVaultStoreReply>
  /** Without options into the trash. From there `purge` deletes for good; a file still shared in channels only with `recall`. */
  remove(id: string, options: { purge?: true; recall?: true }): Promise<FileVaultRemoveReply>
  untrash(id: string): Promise<unknown>
  download(id: string, name: string): Promise<LibraryDownloadResult>
  open(id: string, name: string): Promise<{ error?: string } | null | undefined>
  /** `force` takes the lock from whoever holds it. */
  editAcquire(id: string, request: { name: string; force: boolean }): Promise<FileVaultLockReply>
  /** Keeps the lock alive; `mine` is false once another user has taken it. */
  editHeartbeat(id: string): Promise<{ mine: boolean }>
  /** Stores the whole text as a new version, unless another user holds the lock. */
  editSave(id: string, text: string, reserved: null): Promise<FileVaultLockReply>
  editRelease(id: string): Promise<unknown>
}
