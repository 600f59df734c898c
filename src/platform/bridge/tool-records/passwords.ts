import {
  booleanOf,
  idOf,
  listOf,
  numberOf,
  numberOrNull,
  oneOf,
  optional,
  orElse,
  type Read,
  recordOf,
  recordOrDefaults,
  textOf,
  textOrNull,
  timeOrNull,
  timeTextOf,
} from '../json-fields'

/** In rising order: its data; the password too; changing it; sharing and deleting it. */
export const vaultLevels = ['view', 'use', 'edit', 'manage'] as const
export type VaultLevel = (typeof vaultLevels)[number]

/** 1 holds the master key under a PIN, 2 a text under the master key, 3 a text under an entry's own key. Bytes are Base64. */
const envelopeFields = { v: orElse(oneOf([1, 2, 3]), 2), alg: 'aes-256-gcm', iv: '', tag: '', data: '' }

/** Something sealed on a device. What is damaged in it shows when it is opened. */
export const readVaultEnvelope = recordOf(envelopeFields)
export type VaultEnvelope = Read<typeof readVaultEnvelope>

const readDamagedToo = recordOrDefaults(envelopeFields)
/** A sealed key that can't be read is still there: a vault without one would get a new key pair. */
const sealedKeyOf = (value: unknown): VaultEnvelope | null => (value === null || value === undefined ? null : readDamagedToo(value))

export const readVaultConfig = recordOrDefaults({
  hasVault: false,
  /** Names the user in an entry's `keyBox`. */
  userId: '',
  /** Salt and iterations are there before the vault is set up, and never change. */
  kdfSalt: '',
  kdfIterations: 0,
  verifierIv: textOrNull,
  verifierData: textOrNull,
  publicKey: textOrNull,
  encryptedPrivateKey: sealedKeyOf,
})
export type VaultConfig = Read<typeof readVaultConfig>

/** Whether this device opens the vault by PIN. The fifth failure removes the PIN. */
export const readVaultPinState = recordOrDefaults({
  enrolled: false,
  attempts: 0,
  attemptsLeft: 5,
  lastFailedAt: orElse((value: unknown) => numberOf(value) ?? textOf(value), null),
  /** Whether the system has a safe place for it. */
  backendAvailable: true,
  backendName: 'unknown',
})
export type VaultPinState = Read<typeof readVaultPinState>

export const readPinRecord = recordOf({ deviceSalt: textOf, wrapped: readVaultEnvelope })
export type PinRecord = Read<typeof readPinRecord>

/** An entry without its password. */
export const readVaultEntry = recordOf({
  _id: idOf,
  title: '',
  username: '',
  url: '',
  memo: '',
  tags: listOf(textOf),
  favorite: false,
  expiresAt: timeOrNull,
  rotationIntervalDays: numberOrNull,
  lastRotatedAt: timeOrNull,
  isOwner: false,
  ownerId: '',
  ownerName: '',
  myLevel: orElse(oneOf(vaultLevels), 'view'),
  viewCount: 0,
  /** 1: the server seals the password. 2: under the owner's master key, so nobody else can read it. 3: under a key of its own. */
  cipherVersion: optional(oneOf([1, 2, 3])),
  deletedAt: optional(timeTextOf),
})
export type VaultEntry = Read<typeof readVaultEntry>

export const readVaultEntries = recordOrDefaults({ items: listOf(readVaultEntry) })

/** `password` for version 1, else `cipher`; `itemKeyWrapped` is the entry's key for the asking user. */
export const readRevealed = recordOrDefaults({
  password: optional((value) => (typeof value === 'string' ? value : undefined)),
  cipher: optional(readVaultEnvelope),
  itemKeyWrapped: optional(textOf),
})
export type RevealedEntry = Read<typeof readRevealed>

export const readVaultFolder = recordOf({ _id: idOf, name: '', parentId: orElse(idOf, null) })
export type VaultFolder = Read<typeof readVaultFolder>

const principalTypes = ['user', 'role', 'everyone'] as const
export type PrincipalType = (typeof principalTypes)[number]

const readVaultPermission = recordOf({
  _id: idOf,
  principalType: oneOf(principalTypes),
  /** A user's tag or a role's id; empty for everyone. */
  principalId: '',
  principalLabel: '',
  level: orElse(oneOf(vaultLevels), 'view'),
  expiresAt: timeOrNull,
})
export type VaultPermission = Read<typeof readVaultPermission>

export const readVaultPermissions = recordOrDefaults({
  owner: recordOrDefaults({ principalLabel: '' }),
  permissions: listOf(readVaultPermission),
  canManage: false,
})
export type VaultPermissions = Read<typeof readVaultPermissions>

export const readVaultUser = recordOf({
  user_tag: textOf,
  display_name: textOrNull,
  email: textOrNull,
  /** Without a vault nobody can be given an entry's own key. Absent where the host does not know. */
  hasVault: optional(booleanOf),
})
export type VaultUser = Read<typeof readVaultUser>

export const readVaultRole = recordOf({ id: idOf, label: '' })
export type VaultRole = Read<typeof readVaultRole>

export const readVaultAuditRecord = recordOf({
  _id: idOf,
  action: '',
  actorName: '',
  actorId: '',
  meta: recordOrDefaults({ adminAccess: false }),
  createdAt: timeOrNull,
})
export type VaultAuditRecord = Read<typeof readVaultAuditRecord>
