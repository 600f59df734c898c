import { readLocal, writeLocal } from '~/foundation/storage/local-storage'

/** One database for all windows of a profile: "keys" holds the session key, "values" what is encrypted under it. */
type StoreName = 'keys' | 'values'

/** There is nothing to be read, now or later: what was asked for counts as never written. Any other failure may pass. */
export class NothingKeptError extends Error {}

/** Set once this profile had its database: one that doesn't open after that is out of reach, and not absent. */
const everOpenedKey = 'parlora:has-database'

let opened: Promise<IDBDatabase> | undefined

function openObjectDb(): Promise<IDBDatabase> {
  opened ??= open().catch((failure) => {
    opened = undefined
    throw failure
  })
  return opened
}

/** Where storage is blocked, and in some private windows, there is no database: either asking for one fails, or opening it. */
function absent(cause: unknown): NothingKeptError {
  return new NothingKeptError('This profile has no database', { cause })
}

function requestDatabase(): IDBOpenDBRequest {
  try {
    return indexedDB.open('parlora', 1)
  } catch (failure) {
    throw absent(failure)
  }
}

async function open(): Promise<IDBDatabase> {
  const request = requestDatabase()
  request.onupgradeneeded = () => {
    request.result.createObjectStore('keys')
    request.result.createObjectStore('values')
  }
  const database = await answerOf(request).catch((failure) => {
    throw readLocal(everOpenedKey) ? failure : absent(failure)
  })
  writeLocal(everOpenedKey, '1')
  // The browser closes the database when its storage is wiped; the next access then opens a new one.
  database.onclose = () => {
    opened = undefined
  }
  database.onversionchange = () => {
    database.close()
    opened = undefined
  }
  return database
}

function answerOf<Answer>(request: IDBRequest<Answer>): Promise<Answer> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}

function completionOf(transaction: IDBTransaction): Promise<void> {
  return new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve()
    transaction.onabort = () => reject(transaction.error)
  })
}

export async function objectDbGet(store: StoreName, key: string): Promise<unknown> {
  const database = await openObjectDb()
  return answerOf(database.transaction(store).objectStore(store).get(key))
}

export async function objectDbPut(store: StoreName, key: string, value: unknown): Promise<void> {
  const transaction = (await openObjectDb()).transaction(store, 'readwrite')
  transaction.objectStore(store).put(value, key)
  await completionOf(transaction)
}

/** Puts the value only where there is none, and answers the one the store then holds. */
export async function objectDbPutOnce(store: StoreName, key: string, value: unknown): Promise<unknown> {
  const transaction = (await openObjectDb()).transaction(store, 'readwrite')
  const completed = completionOf(transaction)
  const entries = transaction.objectStore(store)
  const held = entries.get(key)
  held.onsuccess = () => {
    if (held.result === undefined) entries.put(value, key)
  }
  await completed
  return held.result ?? value
}

export async function objectDbDelete(store: StoreName, key: string): Promise<void> {
  const transaction = (await openObjectDb()).transaction(store, 'readwrite')
  transaction.objectStore(store).delete(key)
  await completionOf(transaction)
}

export async function objectDbKeys(store: StoreName): Promise<string[]> {
  const database = await openObjectDb()
  return (await answerOf(database.transaction(store).objectStore(store).getAllKeys())).map(String)
}
