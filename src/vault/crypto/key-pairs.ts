/*
 * Makes and moves the keys behind shared entries. Each user has an RSA pair whose private half is
 * stored sealed under the master key; each shareable entry has an AES key, wrapped once per reader
 * with that reader's public key. Opening an entry therefore goes from master key to private key to
 * item key.
 */
import { fromBase64 } from '~/foundation/files/base64'
import type { VaultEnvelope } from '~/platform/bridge/tool-records/passwords'
import { bytesToBase64, randomBytes } from './bytes'
import { decryptEnvelope, encryptEnvelopeV2, importAesKey, subtleCrypto } from './envelopes'

const rsa = { name: 'RSA-OAEP', hash: 'SHA-256' }
const itemKeyLength = 32

/**
 * Extractable, because `sealPrivateKey` has to export the private half. The exponent bytes 1, 0, 1
 * stand for 65537.
 */
export const generateVaultKeyPair = (): Promise<CryptoKeyPair> =>
  subtleCrypto().generateKey({ ...rsa, modulusLength: 2048, publicExponent: new Uint8Array([1, 0, 1]) }, true, ['encrypt', 'decrypt'])

export const exportPublicKey = async (key: CryptoKey): Promise<string> => bytesToBase64(await subtleCrypto().exportKey('spki', key))

export const importPublicKey = async (publicKey: string): Promise<CryptoKey> =>
  subtleCrypto().importKey('spki', fromBase64(publicKey), rsa, false, ['encrypt'])

export const sealPrivateKey = async (key: CryptoKey, masterKey: CryptoKey): Promise<VaultEnvelope> =>
  encryptEnvelopeV2(JSON.stringify(await subtleCrypto().exportKey('jwk', key)), masterKey)

/** Exportable only for sealing it anew under another master key. */
export async function openPrivateKey(sealed: VaultEnvelope, masterKey: CryptoKey, extractable = false): Promise<CryptoKey> {
  const jwk = readKey(await decryptEnvelope(sealed, masterKey))
  return subtleCrypto().importKey('jwk', jwk, rsa, extractable, ['decrypt'])
}

/** The parser's own error would quote the key. */
function readKey(json: string): JsonWebKey {
  try {
    return JSON.parse(json)
  } catch {
    throw new Error('private key is no JSON')
  }
}

/**
 * Takes over the bytes it is given and overwrites them once the key is imported, so callers must
 * not use them afterwards. The key stays extractable for `wrapItemKey`.
 */
const importItemKey = async (bits: Uint8Array<ArrayBuffer>): Promise<CryptoKey> => {
  const key = await importAesKey(bits, true)
  bits.fill(0)
  return key
}

/** The own key of an entry that can be shared. */
export const generateItemKey = (): Promise<CryptoKey> => importItemKey(randomBytes(itemKeyLength))

export async function wrapItemKey(itemKey: CryptoKey, reader: CryptoKey): Promise<string> {
  const bits = await subtleCrypto().exportKey('raw', itemKey)
  const wrapped = await subtleCrypto().encrypt(rsa, reader, bits)
  // Wiped only after the encryption has been awaited.
  new Uint8Array(bits).fill(0)
  return bytesToBase64(wrapped)
}

export const unwrapItemKey = async (wrapped: string, privateKey: CryptoKey): Promise<CryptoKey> =>
  importItemKey(new Uint8Array(await subtleCrypto().decrypt(rsa, privateKey, fromBase64(wrapped))))

/** The other half of an exportable private key. */
export async function publicKeyOf(privateKey: CryptoKey): Promise<CryptoKey> {
  // Leaving out the private fields is what makes this a public key. A private key that is not
  // extractable fails at the export.
  const { kty, n, e } = await subtleCrypto().exportKey('jwk', privateKey)
  return subtleCrypto().importKey('jwk', { kty, n, e }, rsa, false, ['encrypt'])
}
