/*
 * Turns the host's answer for one entry into password text. Plain text passes through; version 3
 * is opened with an item key that the private key unwraps, version 2 directly with the vault's
 * cryptoKey.
 */
import type { VaultEnvelope } from '~/platform/bridge/tool-records/passwords'
import { decryptEnvelope } from '../crypto/envelopes'
import { unwrapItemKey } from '../crypto/key-pairs'
import { requireInForce } from '../lock/key-in-force'
import type { VaultKeys } from '../lock/keys'
import { revealEntry } from '../service'

/** The password of an entry, opened on this device. Fails with a text for the user. */
export async function revealPassword(entryId: string, { cryptoKey, privateKey }: VaultKeys, missingText: string): Promise<string> {
  const { password, cipher, itemKeyWrapped } = await revealEntry(entryId)
  // Against undefined, so that an empty password is returned and not taken for a missing one.
  if (password !== undefined) return password
  if (!cipher) throw new Error(missingText)
  switch (cipher.v) {
    case 3:
      if (!privateKey) throw new Error('vault 잠금 해제 필요')
      if (!itemKeyWrapped) throw new Error('itemKeyWrapped 누락')
      return decryptEnvelope(cipher, await unwrapItemKey(itemKeyWrapped, privateKey))
    case 2:
      if (!cryptoKey) throw new Error('vault 잠금 해제 필요')
      return openPersonal(cipher, cryptoKey)
    default:
      throw new Error('알 수 없는 cipher 버전')
  }
}

async function openPersonal(cipher: VaultEnvelope, masterKey: CryptoKey): Promise<string> {
  try {
    return await decryptEnvelope(cipher, masterKey)
  } catch (failure) {
    // If this check throws, its error reaches the caller in place of the decryption failure.
    await requireInForce(masterKey)
    throw failure
  }
}
