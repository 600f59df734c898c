import { errorMessage } from '~/platform/bridge/errors'
import { importPublicKey, unwrapItemKey, wrapItemKey } from '../crypto/key-pairs'
import { getPublicKeyOf, revealEntry } from '../service'

/** The own key of an entry that can be shared, by way of the copy that is wrapped for this user. */
export async function itemKeyOf(entryId: string, privateKey: CryptoKey, missingText: string): Promise<CryptoKey> {
  const { cipher, itemKeyWrapped } = await revealEntry(entryId)
  if (cipher?.v !== 3 || !itemKeyWrapped) throw new Error(missingText)
  return unwrapItemKey(itemKeyWrapped, privateKey)
}

export const wrapItemKeyFor = async (itemKey: CryptoKey, userTag: string): Promise<string> =>
  wrapItemKey(itemKey, await importPublicKey(await getPublicKeyOf(userTag)))

/** Whether somebody could not be given a key because they have no vault yet. */
export const isWithoutVault = (failure: unknown): boolean => /404|public key not found/i.test(errorMessage(failure))
