import { getNativePlugin } from '~/platform/bridge/phone-shell'
import { objectDbDelete, objectDbGet, objectDbKeys, objectDbPut } from './object-db'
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

/** The stored value, or undefined. */
export async function secureGet(key: string): Promise<unknown> {
  try {
    const record = await objectDbGet('values', key)
    if (record !== undefined) {
      const value = await openSealed(record)
      void nativeMirror()?.set(key, value).catch(ignore)
      return value
    }
  } catch (failure) {
    console.error('[web-storage] secureGet(idb) 실패 — 네이티브 폴백 시도', key, failure)
  }
  const mirrored = (await nativeMirror()?.get(key)) ?? undefined
  if (mirrored !== undefined) await restoreFromMirror(key, mirrored)
  return mirrored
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

export async function listSecureKeys(prefix = ''): Promise<string[]> {
  const keys = await objectDbKeys('values').catch(() => [])
  return keys.filter((key) => key.startsWith(prefix))
}

export async function clearSecureStore(): Promise<void> {
  const keys = await listSecureKeys()
  await Promise.all(keys.map((key) => objectDbDelete('values', key).catch(ignore)))
  await nativeMirror()?.clear()
}

/** Without the database there is nothing to remove, and the mirror keeps what it could not pass on. */
const ignore = () => {}
