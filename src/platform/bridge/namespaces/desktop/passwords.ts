/** An entry of the password vault without its password. */
export type VaultEntry = unknown
export type VaultFolder = unknown
export type VaultGrant = unknown
export type VaultAuditRecord = unknown

export interface VaultConfig {
  hasVault: boolean
  userId: string
  /** Base64. Salt and iterations are there before the vault is set up, and never change. */
  kdfSalt: string
  kdfIterations: number
  verifierIv?: string | null
  verifierData?: string | null
  publicKey?: string | null
  encryptedPrivateKey?: string | null
}

/** Whether this device opens the vault by PIN. The fifth failure removes the PIN. */
export interface VaultPinState {
  enrolled: boolean
  attempts: number
  attemptsLeft: number
  lastFailedAt?: string | null
  backendAvailable: boolean
  backendName?: string
}

export interface PinRecord {
  deviceSalt: string
  wrapped: unknown
}

/** The store of the password vault. It never receives the master password, the PIN or a key that is not wrapped. */
export interface PasswordBridge {
  vault: {
    getConfig(): Promise<VaultConfig>
    setup(keys: { verifierIv: string; verifierData: string; publicKey: string; encryptedPrivateKey: string }): Promise<unknown>
    rotateMaster(keys: { newVerifierIv: string; newVerifierData: string; newEncryptedPrivateKey: string }): Promise<unknown>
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
    list(filter: {
      scope: 'mine' | 'shared'
      folderId?: string
      q?: string
      favorite?: 'true'
      limit?: number
    }): Promise<{ items: VaultEntry[] }>
    trashList(): Promise<{ items: VaultEntry[] }>
    get(id: string): Promise<VaultEntry>
    create(entry: object): Promise<VaultEntry>
    /** Without a password field the stored password stays. */
    update(id: string, entry: object): Promise<VaultEntry>
    delete(id: string): Promise<unknown>
    restore(id: string): Promise<unknown>
    /** The item key comes wrapped for the caller. */
    reveal(id: string): Promise<{ password: string } | { cipher: unknown; itemKeyWrapped: string }>
    /** These two only leave an audit record. */
    copy(id: string): Promise<unknown>
    urlOpen(id: string): Promise<unknown>
    share(id: string, grant: object): Promise<unknown>
  }
  permissions: {
    list(entryId: string): Promise<{ owner: { principalLabel: string } | null; permissions: VaultGrant[]; canManage: boolean }>
    revoke(entryId: string, grantId: string): Promise<unknown>
  }
  principals: {
    roles(): Promise<{ roles: { id: string; label: string }[] }>
    searchUsers(
      text: string,
    ): Promise<{ users: { user_tag: string; display_name: string | null; email: string | null; hasVault: boolean }[] }>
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
