import { getNativePlugin } from '~/platform/bridge/phone-shell'
import { NothingKeptError, objectDbDelete, objectDbGet, objectDbKeys, objectDbPut } from './object-db'
import { openSealed, sealValue } from './sealed-values'

/**
 * JSON values by key, encrypted in the browser's database. The phone shell's private store mirrors them, because a phone
 * may wipe the storage of its web view.
 */
const nativeMirror = () => getNativePlugin('PrivateStore')

export async function secureSet(key: string, value: unknown): Promise<void> {
  try {
    await objectDbPut('values', key, await sealValue(value))
  } catch (failure) {
    console.error('[web-storage] secureSet 실패', key, failure)
  }
  await nativeMirror()?.set(key, value)
}

/**
 * The stored value, or undefined where there is none. Fails when that can't be told, lest somebody write over what there is.
 * A phone's mirror holds every value, so what it lacks was never written.
 */
export async function secureRead(key: string): Promise<unknown> {
  const mirror = nativeMirror()
  try {
    const record = await objectDbGet('values', key)
    if (record !== undefined) {
      const value = await openSealed(record)
      void mirror?.set(key, value).catch(ignore)
      return value
    }
  } catch (failure) {
    console.error('[web-storage] secureGet(idb) 실패 — 네이티브 폴백 시도', key, failure)
    if (!mirror && !(failure instanceof NothingKeptError)) throw failure
  }
  const mirrored = (await mirror?.get(key)) ?? undefined
  if (mirrored !== undefined) await restoreFromMirror(key, mirrored)
  return mirrored
}

/** The same for the session: in a browser, what can't be read counts as absent, and its user signs in again. */
export async function secureGet(key: string): Promise<unknown> {
  try {
    return await secureRead(key)
  } catch (failure) {
    if (nativeMirror()) throw failure
    return undefined
  }
}

/** What only the mirror still had goes back into the database. */
async function restoreFromMirror(key: string, value: unknown): Promise<void> {
  try {
    await objectDbPut('values', key, await sealValue(value))
  } catch {
    // The mirror keeps the value.
  }
}

export async function secureRemove(key: string): Promise<void> {
  await objectDbDelete('values', key).catch(ignore)
  await nativeMirror()?.remove(key)
}

/** Fails as `secureRead` does. */
export async function listSecureKeys(prefix = ''): Promise<string[]> {
  const keys = await objectDbKeys('values').catch((failure) => {
    if (failure instanceof NothingKeptError) return []
    throw failure
  })
  return keys.filter((key) => key.startsWith(prefix))
}

export async function clearSecureStore(): Promise<void> {
  const keys = await listSecureKeys().catch(() => [])
  await Promise.all(keys.map((key) => objectDbDelete('values', key).catch(ignore)))
  await nativeMirror()?.clear()
}

/** Without the database there is nothing to remove, and the mirror keeps what it could not pass on. */
const ignore = () => {}
