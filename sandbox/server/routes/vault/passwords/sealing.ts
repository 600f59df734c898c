/*
 * Does the server's share of the vault cryptography: sealing and opening text with AES-256-GCM,
 * deriving a master key from a password, and wrapping an item key for a reader's RSA key.
 * createVaultKeys combines these into a complete set of vault keys. Binary values travel as
 * base64.
 */
import {
  constants,
  createCipheriv,
  createDecipheriv,
  createPublicKey,
  generateKeyPair,
  pbkdf2,
  publicEncrypt,
  randomBytes,
} from 'node:crypto'
import { promisify } from 'node:util'
import type { VaultEnvelope } from '~/platform/bridge/tool-records/passwords'
import { verifierMarker } from '~/vault/crypto/master-key'
import type { VaultKeys } from './records'

export const kdfIterations = 600_000

export function sealText(v: VaultEnvelope['v'], text: string, key: Buffer): VaultEnvelope {
  // Fresh for every call, because GCM breaks down when an iv repeats under one key.
  const iv = randomBytes(12)
  const cipher = createCipheriv('aes-256-gcm', key, iv)
  const data = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]).toString('base64')
  // The tag exists only once final has run, so data must be computed first.
  return { v, alg: 'aes-256-gcm', iv: iv.toString('base64'), tag: cipher.getAuthTag().toString('base64'), data }
}

export function openText({ iv, tag, data }: VaultEnvelope, key: Buffer): string {
  const decipher = createDecipheriv('aes-256-gcm', key, Buffer.from(iv, 'base64'), { authTagLength: 16 })
  decipher.setAuthTag(Buffer.from(tag, 'base64'))
  // The call to final throws if the key, data or tag do not match, so altered text is never
  // returned.
  return Buffer.concat([decipher.update(Buffer.from(data, 'base64')), decipher.final()]).toString('utf8')
}

export const deriveMasterKey = (password: string, salt: string): Promise<Buffer> =>
  promisify(pbkdf2)(password, Buffer.from(salt, 'base64'), kdfIterations, 32, 'sha256')

/** What a client would have written when it set the vault up. */
export async function createVaultKeys(masterKey: Buffer): Promise<VaultKeys> {
  const pair = await promisify(generateKeyPair)('rsa', { modulusLength: 2048 })
  const jwk = { ...pair.privateKey.export({ format: 'jwk' }), alg: 'RSA-OAEP-256', key_ops: ['decrypt'], ext: true }
  const { iv, data, tag } = sealText(2, verifierMarker, masterKey)
  return {
    verifierIv: iv,
    verifierData: `${data}|${tag}`,
    publicKey: pair.publicKey.export({ format: 'der', type: 'spki' }).toString('base64'),
    encryptedPrivateKey: sealText(2, JSON.stringify(jwk), masterKey),
  }
}

export function wrapKey(key: Buffer, publicKey: string): string {
  const reader = createPublicKey({ key: Buffer.from(publicKey, 'base64'), format: 'der', type: 'spki' })
  // The hash must match the RSA-OAEP-256 named in the private key. A 2048-bit key takes at most
  // 256 - 2 * 32 - 2 = 190 bytes, ample for a 32-byte item key.
  return publicEncrypt({ key: reader, oaepHash: 'sha256', padding: constants.RSA_PKCS1_OAEP_PADDING }, key).toString('base64')
}
