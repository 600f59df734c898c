import type { PrincipalType, VaultEnvelope, VaultLevel } from '~/platform/bridge/tool-records/passwords'

/** What a client wrote about somebody's keys. */
export interface VaultKeys {
  verifierIv: string
  verifierData: string
  publicKey?: string
  encryptedPrivateKey?: VaultEnvelope
}

/** What the seed has sealed is sealed when it is first asked for. */
type Sealed<Value> = () => Value | Promise<Value>

export type StoredPassword =
  | { version: 1; sealed: VaultEnvelope }
  | { version: 2; cipher: Sealed<VaultEnvelope> }
  /** The entry's own key stands wrapped for each reader, by tag. */
  | { version: 3; cipher: Sealed<VaultEnvelope>; wraps: Map<string, Sealed<string>> }

export interface Grant {
  id: string
  type: PrincipalType
  /** A tag or a role's id; empty for everyone. */
  principal: string
  level: VaultLevel
  expiresAt: number | null
}

const auditActions = [
  'entry.create',
  'entry.update',
  'entry.delete',
  'entry.restore',
  'entry.purge',
  'entry.view',
  'entry.reveal',
  'entry.copy',
  'entry.url_open',
  'permission.grant',
  'permission.revoke',
  'permission.expire',
] as const
export type AuditAction = (typeof auditActions)[number]

export interface AuditRecord {
  id: string
  action: AuditAction
  /** The owner, for what happens by itself. */
  actor: string
  at: number
  adminAccess?: boolean
}

export interface StoredEntry {
  id: string
  owner: string
  title: string
  username: string
  url: string
  memo: string
  tags: string[]
  /** Whose favourite it is. */
  favoriteOf: Set<string>
  expiresAt: string | null
  rotationIntervalDays: number | null
  lastRotatedAt: number | null
  folderId: string | null
  viewCount: number
  /** Absent for an entry without a password. */
  password?: StoredPassword
  grants: Grant[]
  /** The oldest first. */
  audit: AuditRecord[]
  deletedAt?: number
  /** Only its audit is left. */
  purged?: boolean
}

export interface StoredFolder {
  id: string
  owner: string
  name: string
  parentId: string | null
}

export interface PasswordStore {
  /** Whether somebody has a vault. Asking for its keys can take half a second the first time. */
  hasVault(tag: string): boolean
  keysOf(tag: string): Promise<VaultKeys | undefined>
  setKeys(tag: string, keys: VaultKeys): void
  saltOf(tag: string): string
  /** Under which the server keeps the passwords of version 1. */
  serverKey: Buffer
  entries: Map<string, StoredEntry>
  folders: Map<string, StoredFolder>
}

let lastId = 0
export const newId = (kind: string): string => `${kind}-${++lastId}`
