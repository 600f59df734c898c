import type { Subscribe } from '../../events'

/** An entry of the library: a file, picture, link, note or what another tool put there. */
export type LibraryItem = unknown

export interface LibraryCollection {
  id: string
  name: string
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
  list(query: {
    scope: string
    kind?: string
    collection?: string
    tag?: string
    before?: string
    limit?: number
  }): Promise<{ items: LibraryItem[]; next_before?: string | null }>
  get(id: string): Promise<LibraryItem | null | undefined>
  /** Nothing when no item was made. */
  create(item: NewLibraryItem): Promise<LibraryItem | null | undefined>
  patch(id: string, change: { title?: string; tags?: string[] }): Promise<LibraryItem>
  setVisibility(id: string, visibility: 'org' | 'private'): Promise<LibraryItem>
  share(id: string, target: { channel: string } | { users: string[] }): Promise<{ item: LibraryItem }>
  remove(id: string): Promise<{ ok: boolean }>
  download(id: string, name: string): Promise<{ saved?: boolean; error?: string }>
  collections: {
    list(): Promise<LibraryCollection[]>
    create(collection: { name: string }): Promise<LibraryCollection>
    patch(id: string, change: { name?: string }): Promise<unknown>
    remove(id: string): Promise<unknown>
  }
  onChanged: Subscribe<unknown>
}

/** A file that the user keeps on the host. */
export interface FileVaultFile {
  id: string
  name: string
  /** May be empty. */
  mime: string
  /** Bytes of the current version. */
  size: number
  /** How it came in: "mail", "upload", "channel", "copy" or another text. */
  source: string
  /** Milliseconds or an ISO text. */
  updated_at: string | number
  /** In how many channels the file is shared. */
  share_count: number
  /** Who holds the edit lock. */
  editing: { name: string } | null
}

export interface FileVaultVersion {
  id: string
  version_no: number
  size: number
  /** For an uploaded version the name of the uploaded file. */
  comment: string | null
  /** Milliseconds or an ISO text. */
  created_at: string | number
  is_current: boolean
}

export interface FileVaultLockReply {
  ok: boolean
  /** The file's text, when the lock was acquired; an empty file may lack it. */
  content?: string
  /** Who holds the lock instead. */
  locked_by?: string
}

export interface FileVaultRemoveReply {
  ok?: boolean
  /** Nothing was deleted, because the file is still shared in `channels`. */
  blocked?: boolean
  channels?: string[]
  /** The host's own words for it. */
  message?: string
  /** From how many channels the file was withdrawn. */
  recalled?: number
}

export interface FileVaultStoreReply {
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
  download(id: string, name: string): Promise<{ saved?: boolean; error?: string }>
  open(id: string, name: string): Promise<{ error?: string } | null | undefined>
  /** `force` takes the lock from whoever holds it. */
  editAcquire(id: string, request: { name: string; force: boolean }): Promise<FileVaultLockReply>
  /** Keeps the lock alive; `mine` is false once another user has taken it. */
  editHeartbeat(id: string): Promise<{ mine: boolean }>
  /** Stores the whole text as a new version, unless another user holds the lock. */
  editSave(id: string, text: string, reserved: null): Promise<FileVaultLockReply>
  editRelease(id: string): Promise<unknown>
}
