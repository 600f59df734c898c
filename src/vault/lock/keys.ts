import type { VaultConfig, VaultEnvelope } from '~/platform/bridge/tool-records/passwords'
import { exportPublicKey, generateVaultKeyPair, importPublicKey, openPrivateKey, sealPrivateKey } from '../crypto/key-pairs'

/** What an open vault holds in memory, and nowhere else. */
export interface VaultKeys {
  /** The master key. */
  cryptoKey: CryptoKey | null
  /** Either half of the key pair may be missing in an open vault, when its record is damaged. */
  publicKey: CryptoKey | null
  privateKey: CryptoKey | null
}

export const noKeys: VaultKeys = { cryptoKey: null, publicKey: null, privateKey: null }

/** Personal entries open without a key pair, so a damaged one does not keep the vault shut. */
export async function openKeys(masterKey: CryptoKey, { publicKey, encryptedPrivateKey }: VaultConfig): Promise<VaultKeys> {
  const orNull = (key: Promise<CryptoKey>) => key.catch(() => null)
  return {
    cryptoKey: masterKey,
    publicKey: publicKey ? await orNull(importPublicKey(publicKey)) : null,
    privateKey: encryptedPrivateKey ? await orNull(openPrivateKey(encryptedPrivateKey, masterKey)) : null,
  }
}

/** A new key pair as the host keeps it. */
export async function createSealedPair(masterKey: CryptoKey): Promise<{ publicKey: string; encryptedPrivateKey: VaultEnvelope }> {
  const pair = await generateVaultKeyPair()
  return { publicKey: await exportPublicKey(pair.publicKey), encryptedPrivateKey: await sealPrivateKey(pair.privateKey, masterKey) }
}
