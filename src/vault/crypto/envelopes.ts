import { fromBase64 } from '~/foundation/files/base64'
import type { VaultEnvelope } from '~/platform/bridge/tool-records/passwords'
import { type Bytes, bytesToBase64, randomBytes, utf8Bytes, utf8Text } from './bytes'

const ivLength = 12
const tagLength = 16

/** Pages served without encryption have none. */
export function subtleCrypto(): SubtleCrypto {
  const subtle = globalThis.crypto?.subtle
  if (!subtle) throw new Error('WebCrypto SubtleCrypto unavailable')
  return subtle
}

export async function sealBytes(v: VaultEnvelope['v'], plain: Bytes, key: CryptoKey): Promise<VaultEnvelope> {
  const iv = randomBytes(ivLength)
  const sealed = new Uint8Array(await subtleCrypto().encrypt({ name: 'AES-GCM', iv, tagLength: tagLength * 8 }, key, plain))
  return {
    v,
    alg: 'aes-256-gcm',
    iv: bytesToBase64(iv),
    tag: bytesToBase64(sealed.subarray(-tagLength)),
    data: bytesToBase64(sealed.subarray(0, -tagLength)),
  }
}

type SealedBytes = Pick<VaultEnvelope, 'iv' | 'tag' | 'data'>

/** Fails when key and envelope don't belong together. */
export async function openBytes({ iv, tag, data }: SealedBytes, key: CryptoKey): Promise<Bytes> {
  const sealed = new Uint8Array([...fromBase64(data), ...fromBase64(tag)])
  return new Uint8Array(await subtleCrypto().decrypt({ name: 'AES-GCM', iv: fromBase64(iv), tagLength: tagLength * 8 }, key, sealed))
}

/** Under the master key: only its owner can open it. */
export const encryptEnvelopeV2 = (text: string, masterKey: CryptoKey): Promise<VaultEnvelope> => sealBytes(2, utf8Bytes(text), masterKey)

/** Under an entry's own key, which can be shared. */
export const encryptEnvelopeV3 = (text: string, itemKey: CryptoKey): Promise<VaultEnvelope> => sealBytes(3, utf8Bytes(text), itemKey)

export const decryptEnvelope = async (envelope: SealedBytes, key: CryptoKey): Promise<string> => utf8Text(await openBytes(envelope, key))

/** All symmetric keys are of this kind. Only an entry's own key can be exported, to be wrapped for its readers. */
export const importAesKey = (bits: Bytes, extractable = false): Promise<CryptoKey> =>
  subtleCrypto().importKey('raw', bits, 'AES-GCM', extractable, ['encrypt', 'decrypt'])
