import { beforeEach, expect, test, vi } from 'vitest'
import { readVaultEntry, type VaultEntry } from '~/platform/bridge/tool-records/passwords'
import { decryptEnvelope, encryptEnvelopeV3 } from '../../crypto/envelopes'
import { generateItemKey, generateVaultKeyPair, unwrapItemKey, wrapItemKey } from '../../crypto/key-pairs'
import { deriveMasterKey, makeVerifier } from '../../crypto/master-key'
import type { VaultKeys } from '../../lock/keys'
import { deletedAt, standInVault } from '../../testing/vault-host'
import { sealPassword } from './seal-password'

const pair = await generateVaultKeyPair()
const masterKey = await deriveMasterKey('master', 'c2FsdA==', 10)
const keys: VaultKeys = { cryptoKey: masterKey, ...pair }
const itemKey = await generateItemKey()
const grant = { _id: 'grant', principalType: 'everyone', principalId: '', principalLabel: '', level: 'use', expiresAt: null } as const

/**
 * Without a cipherVersion the record doesn't tell how it is sealed, and sealPassword has to ask
 * cipherVersionOf wherever there may be readers. The record must stay readable: null would pass
 * for a new entry.
 */
const own = (cipherVersion?: number) => readVaultEntry({ _id: 'entry', isOwner: true, cipherVersion }) ?? null
const theirs = (cipherVersion?: number) => readVaultEntry({ _id: 'entry', isOwner: false, myLevel: 'edit', cipherVersion }) ?? null

let vault: ReturnType<typeof standInVault>
beforeEach(async () => {
  // The verifier belongs to masterKey, which is what lets requireInForce accept the usual keys.
  vault = standInVault({ hasVault: true, ...(await makeVerifier(masterKey)) })
  const wrapped = await wrapItemKey(itemKey, pair.publicKey)
  // Unless a test says otherwise, the old password is a version 3 envelope whose item key this
  // pair can unwrap.
  vault.host.entries.reveal.mockResolvedValue({ cipher: await encryptEnvelopeV3('old', itemKey), itemKeyWrapped: wrapped })
})

/**
 * An empty userId gets through, as ?? replaces only null and undefined.
 */
const seal = (entry: VaultEntry | null, more: { isPersonal?: boolean; keys?: VaultKeys; userId?: string } = {}) =>
  sealPassword('new', {
    entry,
    isPersonal: more.isPersonal ?? false,
    keys: more.keys ?? keys,
    config: { ...vault.config(), userId: more.userId ?? 'me' },
  })

// In the last row the wish for a personal entry has no effect: isOwn is false, so the branch for
// the master key is passed by and the server's version 1 stays.
test.each([
  ['a new entry', null, {}, 3],
  ['a new personal entry', null, { isPersonal: true }, 2],
  ["the user's personal entry, to be shared", own(2), {}, 3],
  ["the user's shared entry, to be personal", own(3), { isPersonal: true }, 2],
  ["the user's entry that the server sealed", own(1), {}, 3],
  ['the same without a key pair', own(1), { keys: { ...keys, publicKey: null } }, 1],
  ["a colleague's entry that the server sealed", theirs(1), { isPersonal: true }, 1],
] as const)('the password of %s is kept as its version', async (_name, entry, more, version) => {
  const { passwordCipher, keyBox, password } = await seal(entry, more)
  // A plain password comes without a cipher and is counted as version 1.
  expect(passwordCipher?.v ?? 1).toBe(version)
  expect(password).toBe(version === 1 ? 'new' : undefined)
  expect(Object.keys(keyBox ?? {})).toEqual(version === 3 ? ['me'] : [])
})

test("the user's entry that the server sealed stays with the server while it is shared, or may be", async () => {
  const { list } = vault.host.permissions
  vault.host.entries.reveal.mockResolvedValue({ password: 'old' })
  // Each entry is sealed twice, first with a grant listed and then with the list failing.
  // mayBeShared takes the failure for a yes, so both times the password stays plain for the
  // server.
  for (const entry of [own(1), own()]) {
    list.mockResolvedValueOnce({ permissions: [grant] }).mockRejectedValueOnce(new Error('offline'))
    for (const _answer of ['shared', 'unknown']) expect(await seal(entry)).toEqual({ password: 'new' })
  }
  // Somebody else's entry has readers by definition, so its grants aren't asked for.
  expect(await seal(theirs())).toEqual({ password: 'new' })
})

test.each([
  ["a colleague's personal entry", theirs(2), {}, '소유자만 열 수 있는 항목'],
  ["a colleague's entry without a password", theirs(), {}, '소유자만 열 수 있는 항목'],
  ['a new entry without a public key', null, { keys: { ...keys, publicKey: null } }, '키 쌍을 사용할 수 없어'],
  ['a new entry without a user id', null, { userId: '' }, '키 쌍을 사용할 수 없어'],
  ['a new entry that nobody could read', null, { keys: { ...keys, privateKey: null } }, '개인키를 열 수 없어'],
  ['a personal entry after a lock', null, { isPersonal: true, keys: { ...keys, cryptoKey: null } }, 'vault locked'],
] as const)('%s is refused', async (_name, entry, more, refusal) => {
  // With an empty old password the version is neither 1 nor 3, which leads a colleague's entry to
  // the refusal meant for owner-only ones.
  vault.host.entries.reveal.mockResolvedValue({ password: '' })
  await expect(seal(entry, more)).rejects.toThrow(refusal)
})

test('a personal entry is not sealed under a master key that was replaced elsewhere', async () => {
  // Same salt but another password, so this key doesn't fit the verifier the host holds.
  const replaced = { ...keys, cryptoKey: await deriveMasterKey('older', 'c2FsdA==', 10) }
  await expect(seal(null, { isPersonal: true, keys: replaced })).rejects.toThrow('잠갔다가 다시 해제')
})

test('all readers of a shared entry can read its new password', async () => {
  vault.host.permissions.list.mockResolvedValue({ permissions: [grant] })
  for (const entry of [own(3), theirs(3), own(), theirs()]) {
    const { passwordCipher, keyBox } = await seal(entry)
    // Decrypting with the old itemKey proves that no fresh key was made, which the other readers
    // would not have.
    expect(passwordCipher && (await decryptEnvelope(passwordCipher, itemKey))).toBe('new')
    // The box holds a copy for the writer alone, and it must unwrap to that same key.
    const ownCopy = await unwrapItemKey(keyBox?.me ?? '', pair.privateKey)
    expect(passwordCipher && (await decryptEnvelope(passwordCipher, ownCopy))).toBe('new')
  }
})

test('a new password for an entry that is shared with nobody, or will be personal, leaves no record of a look at the old one', async () => {
  for (const entry of [own(3), own()]) expect((await seal(entry)).passwordCipher?.v).toBe(3)
  vault.host.permissions.list.mockResolvedValue({ permissions: [grant] })
  // The grant makes no difference here: a personal entry of one's own is sealed before anyone asks
  // about readers.
  await seal(own(), { isPersonal: true })
  expect(vault.host.entries.reveal).not.toHaveBeenCalled()
})

test('only the owner may bring a fresh key for a shared entry, and only where there is none', async () => {
  const { reveal } = vault.host.entries
  vault.host.permissions.list.mockResolvedValue({ permissions: [grant] })
  for (const version of [3, undefined]) {
    reveal.mockRejectedValue(new Error('409: no item key'))
    expect((await seal(own(version))).passwordCipher?.v).toBe(3)
    await expect(seal(theirs(version))).rejects.toThrow('409')
    // A lost connection doesn't prove that there is no key. A fresh one would shut out readers who
    // hold the old one, so the save fails instead.
    reveal.mockRejectedValue(new Error('offline'))
    await expect(seal(own(version))).rejects.toThrow('offline')
  }
  reveal.mockRejectedValue(new Error('404: entry not found'))
  expect((await seal(own())).passwordCipher?.v).toBe(3)
  // Its readers are back once it is restored.
  const binned = readVaultEntry({ _id: 'entry', isOwner: true, deletedAt }) ?? null
  // The same 404 that let a live entry through refuses a deleted one.
  await expect(seal(binned)).rejects.toThrow('404')
  vi.clearAllMocks()
})
