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

/**
 * Asks for one thing, and says at once that nothing follows. Safari keeps a page that was left amid a transaction as it
 * was, for the way back, and until then every other page would wait for that transaction to end.
 */
async function ask<Answer>(
  store: StoreName,
  mode: IDBTransactionMode,
  request: (entries: IDBObjectStore) => IDBRequest<Answer>,
): Promise<Answer> {
  const transaction = (await openObjectDb()).transaction(store, mode)
  const completed = completionOf(transaction)
  const asked = request(transaction.objectStore(store))
  transaction.commit()
  await completed
  return asked.result
}

export const objectDbGet = (store: StoreName, key: string): Promise<unknown> => ask(store, 'readonly', (entries) => entries.get(key))

export async function objectDbPut(store: StoreName, key: string, value: unknown): Promise<void> {
  await ask(store, 'readwrite', (entries) => entries.put(value, key))
}

/** Puts the value only where there is none, and answers the one the store then holds. */
export async function objectDbPutOnce(store: StoreName, key: string, value: unknown): Promise<unknown> {
  const transaction = (await openObjectDb()).transaction(store, 'readwrite')
  const completed = completionOf(transaction)
  const entries = transaction.objectStore(store)
  const held = entries.get(key)
  held.onsuccess = () => {
    if (held.result === undefined) entries.put(value, key)
    transaction.commit()
  }
  await completed
  return held.result ?? value
}

export async function objectDbDelete(store: StoreName, key: string): Promise<void> {
  await ask(store, 'readwrite', (entries) => entries.delete(key))
}

export async function objectDbKeys(store: StoreName): Promise<string[]> {
  return (await ask(store, 'readonly', (entries) => entries.getAllKeys())).map(String)
}
