import type {
  PinRecord,
  RevealedEntry,
  VaultAuditRecord,
  VaultConfig,
  VaultEntry,
  VaultEnvelope,
  VaultFolder,
  VaultPermission,
  VaultPermissions,
  VaultPinState,
  VaultRole,
  VaultUser,
} from '../../tool-records/passwords'

/** What an entry is made or changed with. Without any of the last three fields the stored password stays. */
export interface VaultEntryBody
  extends Pick<VaultEntry, 'title' | 'username' | 'url' | 'memo' | 'tags' | 'favorite' | 'expiresAt' | 'rotationIntervalDays'> {
  folderId?: string
  /** Only where the same password is sealed anew. With another one the service sets it. */
  lastRotatedAt?: string | null
  passwordCipher?: VaultEnvelope
  /** The entry's own key, wrapped for the user whose vault has this `userId`. */
  keyBox?: Record<string, string>
  /** In the clear, for an entry whose password the server seals. */
  password?: string
}

export interface NewVaultPermission extends Omit<VaultPermission, '_id'> {
  /** For a user and an entry with a key of its own: that key, wrapped for the user. */
  wrappedKey?: string
}

export interface VaultEntryQuery {
  scope: 'mine' | 'shared'
  folderId?: string
  q?: string
  favorite?: 'true'
  limit: number
}

/** The store of the password vault. It never receives the master password, the PIN or a key that is not wrapped. */
export interface PasswordBridge {
  vault: {
    getConfig(): Promise<VaultConfig>
    /** Sent again with the same verifier, it adds a key pair. */
    setup(keys: { verifierIv: string; verifierData: string; publicKey: string; encryptedPrivateKey: VaultEnvelope }): Promise<unknown>
    rotateMaster(keys: { newVerifierIv: string; newVerifierData: string; newEncryptedPrivateKey: VaultEnvelope }): Promise<unknown>
    getPublicKey(userTag: string): Promise<{ publicKey: string }>
  }
  pin: {
    getState(): Promise<VaultPinState>
    getWrapped(): Promise<PinRecord | null | undefined>
    save(record: PinRecord): Promise<VaultPinState>
    clear(): Promise<unknown>
    bumpAttempt(): Promise<VaultPinState>
    resetAttempts(): Promise<unknown>
  }
  entries: {
    list(query: VaultEntryQuery): Promise<{ items: VaultEntry[] }>
    trashList(): Promise<{ items: VaultEntry[] }>
    get(id: string): Promise<VaultEntry>
    create(entry: VaultEntryBody): Promise<VaultEntry>
    update(id: string, entry: VaultEntryBody): Promise<VaultEntry>
    delete(id: string): Promise<unknown>
    restore(id: string): Promise<unknown>
    reveal(id: string): Promise<RevealedEntry>
    /** These two only leave an audit record. */
    copy(id: string): Promise<unknown>
    urlOpen(id: string): Promise<unknown>
    share(id: string, grant: NewVaultPermission): Promise<unknown>
  }
  permissions: {
    list(entryId: string): Promise<VaultPermissions>
    revoke(entryId: string, grantId: string): Promise<unknown>
  }
  principals: {
    roles(): Promise<{ roles: VaultRole[] }>
    searchUsers(text: string): Promise<{ users: VaultUser[] }>
  }
  audit: {
    forEntry(entryId: string, options: { limit: number }): Promise<{ items: VaultAuditRecord[] }>
  }
  folders: {
    list(): Promise<{ folders: VaultFolder[] }>
    create(folder: { name: string }): Promise<VaultFolder>
    update(id: string, folder: { name: string }): Promise<VaultFolder>
    delete(id: string): Promise<unknown>
  }
}
