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

export interface StoredFile {
  id: string
  name: string
  mime: string
  /** Bytes of the current version. */
  size: number
  source: string
  updated_at: string | number
  /** In how many channels the file is shared. */
  share_count: number
  /** Who holds the edit lock. */
  editing: { name: string } | null
}

export interface StoredFileVersion {
  id: string
  version_no: number
  size: number
  comment: string | null
  created_at: string | number
  is_current: boolean
}

interface EditLockAnswer {
  ok: boolean
  /** The file's text; only when the lock was acquired. */
  content?: string
  locked_by?: string
}

/** Stored files with their versions. The password vault is another namespace, `password`. */
export interface VaultBridge {
  list(trash: boolean, query?: string): Promise<StoredFile[]>
  get(id: string): Promise<{ versions: StoredFileVersion[] }>
  restore(id: string, versionId: string): Promise<unknown>
  addVersion(id: string, upload: { url: string; mime: string | null; comment: string }): Promise<unknown>
  fromUpload(upload: { url: string; name: string; mime: string | null }): Promise<{ file: { id: string; name: string } }>
  fromMail(attachment: {
    account_id: string
    folder: string
    uid: number
    partId: string
    name?: string
    mime?: string
  }): Promise<{ file: { id: string; name: string } }>
  /** Without options into the trash; a file still shared in channels is purged only with `recall`. */
  remove(
    id: string,
    options: { purge?: boolean; recall?: boolean },
  ): Promise<{ ok?: boolean; blocked?: boolean; channels?: string[]; message?: string; recalled?: number }>
  untrash(id: string): Promise<unknown>
  download(id: string, name: string): Promise<{ saved?: boolean; error?: string }>
  open(id: string, name: string): Promise<{ error?: string } | null | undefined>
  editAcquire(id: string, request: { name: string; force: boolean }): Promise<EditLockAnswer>
  /** Keeps the lock alive; `mine` is false once another user has taken it. */
  editHeartbeat(id: string): Promise<{ mine: boolean }>
  editSave(id: string, text: string, reserved: null): Promise<EditLockAnswer>
  editRelease(id: string): Promise<unknown>
}
