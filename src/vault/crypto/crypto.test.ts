/*
 * Runs the vault's encryption end to end with real WebCrypto keys: envelopes, the verifier of a
 * master key, item keys passed between readers, and the PIN wrapping. Besides the round trips,
 * each test feeds in a wrong key, a damaged field or a wrong PIN and expects a failure instead of
 * altered text.
 */
import { expect, test } from 'vitest'
import type { VaultEnvelope } from '~/platform/bridge/tool-records/passwords'
import { decryptEnvelope, encryptEnvelopeV2, encryptEnvelopeV3 } from './envelopes'
import {
  exportPublicKey,
  generateItemKey,
  generateVaultKeyPair,
  importPublicKey,
  openPrivateKey,
  sealPrivateKey,
  unwrapItemKey,
  wrapItemKey,
} from './key-pairs'
import {
  checkVerifier,
  deriveMasterBits,
  deriveMasterKey,
  makeVerifier,
  unwrapMasterBitsWithPin,
  wrapMasterBitsWithPin,
} from './master-key'

const salt = 'c2FsdA=='
/**
 * Ten iterations keep the derivation quick. The salt is Base64, because the derivation decodes it.
 */
const keyOf = (password: string) => deriveMasterKey(password, salt, 10)

/** The same Base64 text with one bit of its first byte turned. */
const damaged = (text: string) =>
  Buffer.from(Buffer.from(text, 'base64').map((byte, at) => (at === 0 ? byte ^ 1 : byte))).toString('base64')

// The samples cover an empty text, characters of several bytes, a leading byte order mark that the
// decoder must not swallow, and a long text.
test.each(['', '비밀 🔑', '\ufeffmark', 'x'.repeat(5000)])('a text comes out of its envelope as it went in', async (text) => {
  const key = await keyOf('master')
  const [one, other] = [await encryptEnvelopeV2(text, key), await encryptEnvelopeV3(text, key)]
  // Each sealing draws a fresh IV, which AES-GCM needs under a repeated key.
  expect(one.iv).not.toBe(other.iv)
  expect([await decryptEnvelope(one, key), await decryptEnvelope(other, key)]).toEqual([text, text])
  await expect(decryptEnvelope(one, await keyOf('other'))).rejects.toThrow()
})

test.each(['iv', 'tag', 'data'] as const)('an envelope with another %s gives no text', async (field) => {
  const key = await keyOf('master')
  const envelope: VaultEnvelope = await encryptEnvelopeV3('secret', key)
  await expect(decryptEnvelope({ ...envelope, [field]: damaged(envelope[field]) }, key)).rejects.toThrow()
  // Text that is no Base64 must fail too, not count as empty bytes.
  await expect(decryptEnvelope({ ...envelope, [field]: '***' }, key)).rejects.toThrow()
})

test('a verifier proves its master key alone, also in the older form', async () => {
  const [key, other] = [await keyOf('master'), await keyOf('other')]
  const { verifierIv, verifierData } = await makeVerifier(key)
  // 12 bytes of IV make 16 characters. The marker's 22 bytes make 32, the tag's 16 bytes make 24,
  // and the bar between them brings the sum to 57.
  expect([verifierIv.length, verifierData.length]).toEqual([16, 57])
  const [data = '', tag = ''] = verifierData.split('|')
  // This JSON holds no bar, so `checkVerifier` finds no tag by splitting and reads the envelope
  // instead. Its IV is inside, which is why the cases below pass `unused`.
  const older = JSON.stringify({ v: 2, alg: 'aes-256-gcm', iv: verifierIv, tag, data })
  const cases: [CryptoKey, string | null, string | null, boolean][] = [
    [key, verifierIv, verifierData, true],
    [other, verifierIv, verifierData, false],
    [key, damaged(verifierIv), verifierData, false],
    [key, verifierIv, `${damaged(data)}|${tag}`, false],
    [key, 'unused', older, true],
    [other, 'unused', older, false],
    [key, verifierIv, `${data}|`, false],
    [key, verifierIv, null, false],
  ]
  for (const [by, iv, text, isRight] of cases) expect(await checkVerifier(by, iv, text)).toBe(isRight)
})

test("an entry's key passes from reader to reader, and never through a damaged copy", async () => {
  const [master, pair, reader] = [await keyOf('master'), await generateVaultKeyPair(), await generateVaultKeyPair()]
  // Opened without asking for an extractable key, which is what makes the export further down
  // fail.
  const privateKey = await openPrivateKey(await sealPrivateKey(pair.privateKey, master), master)
  const itemKey = await generateItemKey()
  const wrapped = await wrapItemKey(itemKey, await importPublicKey(await exportPublicKey(pair.publicKey)))
  // The first reader unwraps the key and wraps it for the next one; the envelope itself is never
  // sealed again.
  const forReader = await wrapItemKey(await unwrapItemKey(wrapped, privateKey), reader.publicKey)
  const envelope = await encryptEnvelopeV3('shared', itemKey)
  expect(await decryptEnvelope(envelope, await unwrapItemKey(forReader, reader.privateKey))).toBe('shared')
  await expect(unwrapItemKey(damaged(wrapped), privateKey)).rejects.toThrow()
  await expect(crypto.subtle.exportKey('jwk', privateKey)).rejects.toThrow()
  await expect(crypto.subtle.exportKey('raw', master)).rejects.toThrow()
})

// Only one digit differs in the wrong PIN, yet the authentication tag no longer fits and nothing
// comes out.
test('only the right PIN gives the master key back', async () => {
  const bits = await deriveMasterBits('master', salt, 10)
  const wrapped = await wrapMasterBitsWithPin(bits, '1234', salt)
  expect(await unwrapMasterBitsWithPin(wrapped, '1234', salt)).toEqual(bits)
  await expect(unwrapMasterBitsWithPin(wrapped, '1235', salt)).rejects.toThrow()
  await expect(deriveMasterBits('', salt, 10)).rejects.toThrow('password required')
  await expect(deriveMasterBits('master', '', 10)).rejects.toThrow('salt required')
})
