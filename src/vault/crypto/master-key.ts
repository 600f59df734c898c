/*
 * Turns a master password or a PIN into AES keys and tells whether a master key is the right one.
 * Both secrets go through PBKDF2 in `deriveBits`. The master bits become a key that can't be
 * exported, or are wrapped under a PIN key for unlocking on a device. A known marker sealed under
 * the master key serves as verifier, so a password can be checked without being stored.
 */
import { fromBase64 } from '~/foundation/files/base64'
import { jsonOf } from '~/platform/bridge/json-fields'
import { readVaultEnvelope, type VaultConfig, type VaultEnvelope } from '~/platform/bridge/tool-records/passwords'
import { type Bytes, bytesToBase64, randomBytes, utf8Bytes } from './bytes'
import { decryptEnvelope, encryptEnvelopeV2, importAesKey, openBytes, sealBytes, subtleCrypto } from './envelopes'

/** What every vault's verifier holds. All clients of a server share it, so it can never change. */
export const verifierMarker = 'parlora-vault-verifier'

/**
 * The count is not kept with a wrapped record, so another value here would leave existing records
 * unopenable even with the right PIN.
 */
const pinKdfIterations = 200_000
const deviceSaltLength = 32

/**
 * Gives 256 bits, which is 32 bytes, the length of an AES-256 key. The salt must be Base64.
 */
async function deriveBits(secret: string, salt: string, iterations: number): Promise<Bytes> {
  const material = await subtleCrypto().importKey('raw', utf8Bytes(secret), 'PBKDF2', false, ['deriveBits'])
  const derivation = { name: 'PBKDF2', hash: 'SHA-256', salt: fromBase64(salt), iterations }
  return new Uint8Array(await subtleCrypto().deriveBits(derivation, material, 256))
}

/** The master key in the clear: whoever asks for it overwrites it with zeros after use. */
export async function deriveMasterBits(password: string, kdfSalt: string, kdfIterations: number): Promise<Bytes> {
  if (!password) throw new Error('password required')
  if (!kdfSalt) throw new Error('salt required')
  return deriveBits(password, kdfSalt, kdfIterations)
}

export const importMasterKey = (bits: Bytes): Promise<CryptoKey> => importAesKey(bits)

export async function deriveMasterKey(password: string, kdfSalt: string, kdfIterations: number): Promise<CryptoKey> {
  const bits = await deriveMasterBits(password, kdfSalt, kdfIterations)
  const key = await importMasterKey(bits)
  // The imported key no longer depends on these bytes.
  bits.fill(0)
  return key
}

export interface Verifier {
  verifierIv: string
  verifierData: string
}

/** Proves a master key right without saying anything about it. */
export async function makeVerifier(masterKey: CryptoKey): Promise<Verifier> {
  const { iv, data, tag } = await encryptEnvelopeV2(verifierMarker, masterKey)
  return { verifierIv: iv, verifierData: `${data}|${tag}` }
}

const readOlderVerifier = jsonOf(readVaultEnvelope)

/** An older client wrote the whole envelope as JSON in `verifierData`. */
export async function checkVerifier(
  masterKey: CryptoKey,
  verifierIv: VaultConfig['verifierIv'],
  verifierData: VaultConfig['verifierData'],
): Promise<boolean> {
  // `abc|def` gives data `abc` and tag `def`. JSON without a bar, a missing tag or null leaves one
  // of them empty, and the text is then tried as an older envelope.
  const [data, tag] = (verifierData ?? '').split('|')
  const envelope = data && tag ? { iv: verifierIv ?? '', data, tag } : readOlderVerifier(verifierData)
  if (!envelope) return false
  try {
    return (await decryptEnvelope(envelope, masterKey)) === verifierMarker
  } catch {
    // A wrong key makes decryption throw, so a wrong password ends as false and not as an error.
    return false
  }
}

async function derivePinKey(pin: string, deviceSalt: string): Promise<CryptoKey> {
  if (!pin) throw new Error('pin required')
  const bits = await deriveBits(pin, deviceSalt, pinKdfIterations)
  const key = await importAesKey(bits)
  bits.fill(0)
  return key
}

export const newDeviceSalt = (): string => bytesToBase64(randomBytes(deviceSaltLength))

/**
 * The raw bits are sealed, not a `CryptoKey`, because the master key can't be exported. The caller
 * still owns `bits` and has to wipe them.
 */
export const wrapMasterBitsWithPin = async (bits: Bytes, pin: string, deviceSalt: string): Promise<VaultEnvelope> =>
  sealBytes(1, bits, await derivePinKey(pin, deviceSalt))

/** Fails on a wrong PIN. */
export const unwrapMasterBitsWithPin = async (wrapped: VaultEnvelope, pin: string, deviceSalt: string): Promise<Bytes> =>
  openBytes(wrapped, await derivePinKey(pin, deviceSalt))
