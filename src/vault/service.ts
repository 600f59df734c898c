import { createSharedTurns } from '~/foundation/async/pacing/in-turn'
import { sameUserGuard } from '~/foundation/store/user-change'
import { createWindowSignal } from '~/foundation/window/window-signal'
import { fieldOf, listOf, mustRead, textOf } from '~/platform/bridge/json-fields'
import type { PasswordBridge, VaultEntryBody, VaultEntryQuery } from '~/platform/bridge/namespaces/desktop/passwords'
import {
  readPinRecord,
  readRevealed,
  readVaultAuditRecord,
  readVaultConfig,
  readVaultEntries,
  readVaultEntry,
  readVaultFolder,
  readVaultPermissions,
  readVaultPinState,
  readVaultRole,
  readVaultUser,
} from '~/platform/bridge/tool-records/passwords'

/** The host's store of passwords. Only the desktop host has one. */
export function passwordBridge(): PasswordBridge {
  const host = globalThis.api
  if (!host?.password || host.__web) throw new Error('window.api.password not available — preload bridge not loaded')
  return host.password
}

export const getVaultConfig = async () => readVaultConfig(await passwordBridge().vault.getConfig())
/** Fails for somebody without a vault. */
export async function getPublicKeyOf(tag: string): Promise<string> {
  const publicKey = fieldOf('publicKey', textOf)(await passwordBridge().vault.getPublicKey(tag))
  if (!publicKey) throw new Error('public key not found')
  return publicKey
}

/**
 * Whatever seals or shares a password takes its turn here, in all windows of the device, from its first read to its last
 * write. A change of the master password moves every personal entry, and must find them at rest.
 */
export function inVaultTurn<Result>(task: () => Promise<Result>): Promise<Result> {
  const isSameUser = sameUserGuard()
  return inSharedTurn(async () => {
    if (!isSameUser()) throw new Error('The user has signed out')
    return task()
  })
}
const inSharedTurn = createSharedTurns('parlora:vault:writes')

export const getPinState = async () => readVaultPinState(await passwordBridge().pin.getState())
export const getPinRecord = async () => readPinRecord(await passwordBridge().pin.getWrapped())

export const listEntries = async (query: VaultEntryQuery) => readVaultEntries(await passwordBridge().entries.list(query)).items
export const listTrash = async () => readVaultEntries(await passwordBridge().entries.trashList()).items
export const getEntry = async (id: string) => mustRead(readVaultEntry, await passwordBridge().entries.get(id))
export const revealEntry = async (id: string) => readRevealed(await passwordBridge().entries.reveal(id))

/** The lists of the user's other windows are told of each entry that was saved, deleted or restored. */
export const entriesChanged = createWindowSignal('vault-entries-changed')

async function andTellWindows<Answer>(change: Promise<Answer>): Promise<Answer> {
  const answer = await change
  entriesChanged.send()
  return answer
}

export const saveEntry = (id: string | null, body: VaultEntryBody) =>
  andTellWindows(id === null ? passwordBridge().entries.create(body) : passwordBridge().entries.update(id, body))
export const deleteEntry = (id: string) => andTellWindows(passwordBridge().entries.delete(id))
export const restoreEntry = (id: string) => andTellWindows(passwordBridge().entries.restore(id))

/** An audit record of what the user does: nothing waits for it, and a failure changes nothing. */
export const recordUse = (record: Promise<unknown>): void => void record.catch(() => undefined)

export const listPermissions = async (id: string) => readVaultPermissions(await passwordBridge().permissions.list(id))
export const mostAuditRecords = 100
export const listAudit = async (id: string) =>
  fieldOf('items', listOf(readVaultAuditRecord))(await passwordBridge().audit.forEntry(id, { limit: mostAuditRecords }))

export const searchVaultUsers = async (text: string) =>
  fieldOf('users', listOf(readVaultUser))(await passwordBridge().principals.searchUsers(text))
export const listVaultRoles = async () => fieldOf('roles', listOf(readVaultRole))(await passwordBridge().principals.roles())

export const listFolders = async () => fieldOf('folders', listOf(readVaultFolder))(await passwordBridge().folders.list())
