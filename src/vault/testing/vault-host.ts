/*
 * Keeps a password host in memory for tests: one vault, one PIN record with its attempt counter,
 * and a map of entries, all held in the closure of a single call, so each call starts afresh. The
 * host's methods read and change that state, and many are mocks whose calls a test can inspect.
 * Nothing is encrypted or checked here; ciphers and wrapped keys are handed back as they were
 * stored.
 */
import { vi } from 'vitest'
import type { VaultEntryBody } from '~/platform/bridge/namespaces/desktop/passwords'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import type {
  PinRecord,
  RevealedEntry,
  VaultConfig,
  VaultEntry,
  VaultEnvelope,
  VaultPermissions,
} from '~/platform/bridge/tool-records/passwords'

/**
 * The cipher and the wrapped key lie beside the entry, so lists and get return neither; reveal is
 * what hands them out.
 */
interface Stored {
  entry: VaultEntry
  cipher?: VaultEnvelope
  wrapped?: string
}

const mostAttempts = 5

/** When everything in the trash was deleted. */
export const deletedAt = '2026-03-01T00:00:00Z'

/** A host with the vault of one user, who has typed nothing yet. Its few iterations keep tests quick. */
export function standInVault(config: Partial<VaultConfig> = {}) {
  let vault: VaultConfig = {
    hasVault: false,
    userId: 'me',
    kdfSalt: 'c2FsdA==',
    kdfIterations: 10,
    ...{ verifierIv: null, verifierData: null, publicKey: null, encryptedPrivateKey: null },
    ...config,
  }
  let pin: PinRecord | null = null
  let attempts = 0
  const entries = new Map<string, Stored>()
  const pinState = () => ({ enrolled: pin !== null, attempts, attemptsLeft: mostAttempts - attempts, backendAvailable: true })

  // Serves create, update, delete and restore alike. Whatever the call leaves out keeps its known
  // value, the cipher and wrapped key included. From keyBox only the key for this vault's user is
  // kept.
  function write(id: string, { passwordCipher, keyBox, ...fields }: Partial<VaultEntryBody & Pick<VaultEntry, 'deletedAt'>>) {
    const known = entries.get(id)
    // The given fields are spread last, so an explicit undefined overwrites too: restore passes
    // deletedAt as undefined, and that takes the entry out of the trash.
    const entry = { ...known?.entry, _id: id, isOwner: true, ...fields }
    entries.set(id, {
      entry: entry as VaultEntry,
      cipher: passwordCipher ?? known?.cipher,
      wrapped: keyBox?.[vault.userId] ?? known?.wrapped,
    })
    return entry
  }
  const items = (isInTrash: boolean) =>
    [...entries.values()].map(({ entry }) => entry).filter(({ deletedAt }) => (deletedAt !== undefined) === isInTrash)

  const host = {
    vault: {
      getConfig: vi.fn(async () => vault),
      setup: vi.fn(async (keys: Partial<VaultConfig>) => {
        vault = { ...vault, ...keys, hasVault: true }
      }),
      rotateMaster: vi.fn(async (keys: { newVerifierIv: string; newVerifierData: string; newEncryptedPrivateKey: VaultEnvelope }) => {
        const { newVerifierIv: verifierIv, newVerifierData: verifierData, newEncryptedPrivateKey: encryptedPrivateKey } = keys
        // Salt, iterations and public key stay as they were, and the entries are not touched.
        vault = { ...vault, verifierIv, verifierData, encryptedPrivateKey }
      }),
    },
    pin: {
      getState: async () => pinState(),
      getWrapped: async () => pin,
      save: vi.fn(async (record: PinRecord) => {
        pin = record
        attempts = 0
        return pinState()
      }),
      async clear() {
        pin = null
      },
      async bumpAttempt() {
        attempts += 1
        // The fifth attempt drops the record: the state then says enrolled false and attemptsLeft
        // 0. Saving a new PIN sets the counter back to 0.
        if (attempts >= mostAttempts) pin = null
        return pinState()
      },
      async resetAttempts() {
        attempts = 0
      },
    },
    entries: {
      list: vi.fn(async ({ limit }: { limit: number }) => ({ items: items(false).slice(0, limit) })),
      trashList: async () => ({ items: items(true) }),
      get: vi.fn(async (id: string) => entries.get(id)?.entry),
      create: vi.fn(async (body: VaultEntryBody) => write(`entry-${entries.size + 1}`, body)),
      update: vi.fn(async (id: string, body: VaultEntryBody) => write(id, body)),
      delete: vi.fn(async (id: string) => void write(id, { deletedAt })),
      restore: async (id: string) => void write(id, { deletedAt: undefined }),
      reveal: vi.fn(async (id: string): Promise<Partial<RevealedEntry>> => {
        const stored = entries.get(id)
        // Entries in the trash fail like missing ones, whereas an unknown id gives an answer with
        // both fields undefined.
        if (stored?.entry.deletedAt) throw new Error('404: entry not found')
        return { cipher: stored?.cipher, itemKeyWrapped: stored?.wrapped }
      }),
    },
    permissions: { list: vi.fn(async (): Promise<Pick<VaultPermissions, 'permissions'>> => ({ permissions: [] })) },
  }
  standInApi({ password: host })
  // config is a function because vault is replaced on each change; a plain property would stay at
  // the first value.
  return { host, write, stored: (id: string) => entries.get(id), config: () => vault }
}
