import { fieldsOf } from '~/platform/bridge/json-fields'
import { NothingKeptError, objectDbGet, objectDbPutOnce } from './object-db'

interface SecureRecord {
  iv: Uint8Array<ArrayBuffer>
  ct: ArrayBuffer
}

const keyName = 'session'
const algorithm = 'AES-GCM'
let sessionKey: Promise<CryptoKey> | undefined

/** The profile's one key; its bytes never leave the browser's key object. After a failure the next caller tries again. */
function getSessionKey(): Promise<CryptoKey> {
  sessionKey ??= findOrMakeKey().catch((failure) => {
    sessionKey = undefined
    throw failure
  })
  return sessionKey
}

async function findOrMakeKey(): Promise<CryptoKey> {
  const held = await objectDbGet('keys', keyName)
  if (held instanceof CryptoKey) return held
  const made = await crypto.subtle.generateKey({ name: algorithm, length: 256 }, false, ['encrypt', 'decrypt'])
  // Another window may have stored its key meanwhile. Whoever came first wins, or values sealed under the other key are lost.
  const agreed = await objectDbPutOnce('keys', keyName, made)
  return agreed instanceof CryptoKey ? agreed : made
}

export async function sealValue(value: unknown): Promise<SecureRecord> {
  const iv = crypto.getRandomValues(new Uint8Array(12))
  const text = new TextEncoder().encode(JSON.stringify(value))
  return { iv, ct: await crypto.subtle.encrypt({ name: algorithm, iv }, await getSessionKey(), text) }
}

/** Whatever was not sealed under this profile's key fails as nothing kept, since nobody can read it any more. */
export async function openSealed(record: unknown): Promise<unknown> {
  const key = await getSessionKey()
  try {
    const { iv, ct } = fieldsOf(record)
    if (!(iv instanceof Uint8Array) || !(ct instanceof ArrayBuffer)) throw new TypeError('not a sealed value')
    const text = await crypto.subtle.decrypt({ name: algorithm, iv: new Uint8Array(iv) }, key, ct)
    return JSON.parse(new TextDecoder().decode(text))
  } catch (failure) {
    throw new NothingKeptError('The value can no longer be decrypted', { cause: failure })
  }
}
