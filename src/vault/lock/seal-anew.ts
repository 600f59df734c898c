import type { VaultEntryBody } from '~/platform/bridge/namespaces/desktop/passwords'
import type { VaultEntry, VaultEnvelope } from '~/platform/bridge/tool-records/passwords'
import { decryptEnvelope, encryptEnvelopeV3 } from '../crypto/envelopes'
import { generateItemKey, wrapItemKey } from '../crypto/key-pairs'
import { getEntry, revealEntry, saveEntry } from '../service'

type Sealed = Pick<VaultEntryBody, 'passwordCipher' | 'keyBox'>

/** No two sealings have the same start value. */
export const isSameSealing = (one: VaultEnvelope | undefined, other: VaultEnvelope | undefined): boolean => one?.iv === other?.iv

/** Whoever reads another sealing each time must not keep all other saves waiting for good. */
const mostTries = 10

/**
 * Seals the password of an entry in another way, and changes nothing else. Other devices and colleagues may save the entry
 * meanwhile, so it is read again right before it is written, and a newer password counts. `seal` answers nothing for one that
 * is to stay as it is.
 */
export async function sealAnew(id: string, seal: (stored: VaultEnvelope) => Promise<Sealed | undefined>): Promise<void> {
  let { cipher } = await revealEntry(id)
  for (let tries = 0; cipher; tries++) {
    if (tries === mostTries) throw new Error('다른 곳에서 계속 변경되고 있습니다. 잠시 후 다시 시도하세요.')
    const sealed = await seal(cipher)
    if (!sealed) return
    const entry = await getEntry(id)
    // The password last: it is worth the most.
    const newest = await revealEntry(id)
    if (isSameSealing(newest.cipher, cipher)) {
      await saveEntry(id, { ...fieldsOfEntry(entry), lastRotatedAt: entry.lastRotatedAt, ...sealed })
      return
    }
    cipher = newest.cipher
  }
}

/** What an entry is saved with, beside its password. */
export function fieldsOfEntry(entry: VaultEntry): VaultEntryBody {
  const { title, username, url, memo, tags, favorite, expiresAt, rotationIntervalDays } = entry
  return { title, username, url, memo, tags, favorite, expiresAt, rotationIntervalDays }
}

export interface EntryOwner {
  userId: string
  publicKey: CryptoKey
}

/**
 * Gives an entry that this master key opens a key of its own, wrapped for its owner: it can then be read whatever becomes of
 * the master password. `onSealed` hears of it before it is written.
 */
export function giveOwnKey(
  id: string,
  masterKey: CryptoKey,
  { userId, publicKey }: EntryOwner,
  onSealed?: (before: VaultEnvelope, after: VaultEnvelope) => void,
): Promise<void> {
  return sealAnew(id, async (stored) => {
    const password = stored.v === 2 ? await decryptEnvelope(stored, masterKey).catch(() => undefined) : undefined
    // What the key does not open is lost already, or has been taken care of elsewhere.
    if (password === undefined) return undefined
    if (!userId) throw new Error('vault 사용자를 확인할 수 없습니다')
    const itemKey = await generateItemKey()
    const passwordCipher = await encryptEnvelopeV3(password, itemKey)
    const keyBox = { [userId]: await wrapItemKey(itemKey, publicKey) }
    onSealed?.(stored, passwordCipher)
    return { passwordCipher, keyBox }
  })
}
