/*
 * Keeps the session's secrets in the host's process by passing each operation on to its
 * `session.keychain`. The exports have the types of the browser's store, so callers use either in
 * the same way.
 */
import type * as browserStore from '~/platform/session/secure-store/secure-store'
import { inProcess } from './process'

interface Keychain {
  get(key: string): Promise<unknown>
  set(key: string, value: unknown): Promise<void>
  remove(key: string): Promise<void>
  keys(): Promise<string[]>
}

const keychain = inProcess<Keychain>('session.keychain')

/** Stands in for the browser's store: what the web adapter keeps, the host's process keeps. */
export const secureGet: typeof browserStore.secureGet = async (key) => (await keychain.get(key)) ?? undefined
/**
 * Like `secureGet`, it turns null into undefined.
 */
export const secureRead: typeof browserStore.secureRead = secureGet
export const secureSet: typeof browserStore.secureSet = (key, value) => keychain.set(key, value)
export const secureRemove: typeof browserStore.secureRemove = (key) => keychain.remove(key)
export const listSecureKeys: typeof browserStore.listSecureKeys = async (prefix = '') =>
  (await keychain.keys()).filter((key) => key.startsWith(prefix))
export const clearSecureStore: typeof browserStore.clearSecureStore = async () => {
  // Keys go one after another; a removal that fails ends the loop and leaves the later keys.
  for (const key of await keychain.keys()) await keychain.remove(key)
}
