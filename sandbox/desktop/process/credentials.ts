/*
 * Encrypts SSH logins into one base64 text and back, with a key for each installation that is kept
 * only in memory. The bytes are the nonce, the tag and then the ciphertext, and both functions
 * must agree on this order. A JSON text of 50 bytes gives 12 + 16 + 50 = 78 bytes.
 */
import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto'
import type { SshAuth } from '~/platform/bridge/namespaces/desktop/ssh'
import type { Desktop } from './desktop'

const algorithm = 'aes-256-gcm'
const nonceLength = 12
const tagLength = 16

/** Stands in for the system's key store, whose key never leaves it. */
const keys = new WeakMap<Desktop, Buffer>()

function keyOf(desktop: Desktop): Buffer {
  const key = keys.get(desktop) ?? randomBytes(32)
  keys.set(desktop, key)
  return key
}

export function sealCredential(desktop: Desktop, auth: SshAuth): string {
  // GCM must not use a nonce twice under one key, so each sealing draws a new one.
  const nonce = randomBytes(nonceLength)
  const cipher = createCipheriv(algorithm, keyOf(desktop), nonce)
  const sealed = Buffer.concat([cipher.update(JSON.stringify(auth)), cipher.final()])
  // The tag exists only after `final()`, which has run above.
  return Buffer.concat([nonce, cipher.getAuthTag(), sealed]).toString('base64')
}

export function openCredential(desktop: Desktop, sealed: string): SshAuth {
  const bytes = Buffer.from(sealed, 'base64')
  const decipher = createDecipheriv(algorithm, keyOf(desktop), bytes.subarray(0, nonceLength))
  decipher.setAuthTag(bytes.subarray(nonceLength, nonceLength + tagLength))
  // `final()` throws if the tag does not fit, so changed bytes or another installation's key never
  // reach the parser.
  return JSON.parse(Buffer.concat([decipher.update(bytes.subarray(nonceLength + tagLength)), decipher.final()]).toString())
}
