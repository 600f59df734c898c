// @vitest-environment node
import { IDBFactory, IDBObjectStore } from 'fake-indexeddb'
import { beforeEach, expect, test, vi } from 'vitest'

/** A page of its own, as after a reload or in another window of the profile. */
async function openPage() {
  // Fresh modules forget the open connection and the session key in memory, while `indexedDB` and
  // `localStorage` stay shared, as between windows.
  vi.resetModules()
  return import('./secure-store')
}

const wipeDatabase = () => vi.stubGlobal('indexedDB', new IDBFactory())

beforeEach(() => {
  // This also clears the mark that a database was once opened; with it, a refused opening would
  // count as out of reach and not as absent.
  localStorage.clear()
  wipeDatabase()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

test('two windows that start on a fresh profile together can read what the other one stored', async () => {
  const [first, second] = [await openPage(), await openPage()]
  // Either page may find no key and make one. The later page can read both values only if the two
  // agreed on the key stored first.
  await Promise.all([first.secureSet('auth:device', { client_token: 'one' }), second.secureSet('app:settings', { mute_all: true })])
  const later = await openPage()
  expect(await later.secureGet('auth:device')).toEqual({ client_token: 'one' })
  expect(await later.secureGet('app:settings')).toEqual({ mute_all: true })
})

test('lists keys by their beginning, and forgets single values and all of them', async () => {
  const store = await openPage()
  for (const key of ['plugin:kv:memo:a', 'plugin:kv:memo:b', 'plugin:kv:clock:a']) await store.secureSet(key, 1)
  expect(await store.listSecureKeys('plugin:kv:memo:')).toEqual(['plugin:kv:memo:a', 'plugin:kv:memo:b'])
  await store.secureRemove('plugin:kv:memo:a')
  expect(await store.secureGet('plugin:kv:memo:a')).toBeUndefined()
  await store.clearSecureStore()
  expect(await store.listSecureKeys()).toEqual([])
})

test('a phone that wiped the database restores it from the private store', async () => {
  const mirror = new Map<string, unknown>()
  vi.stubGlobal('phoneShell', {
    plugins: {
      PrivateStore: {
        get: async (key: string) => mirror.get(key) ?? null,
        set: async (key: string, value: unknown) => void mirror.set(key, value),
      },
    },
  })
  await (await openPage()).secureSet('auth:device', { client_token: 'one' })
  wipeDatabase()
  // The new database is empty, so this read falls back to the mirror and writes the value into the
  // database. That copy alone can answer once the mirror is cleared.
  expect(await (await openPage()).secureGet('auth:device')).toEqual({ client_token: 'one' })
  mirror.clear()
  expect(await (await openPage()).secureGet('auth:device')).toEqual({ client_token: 'one' })
})

test('without a database nothing is kept, and nothing fails', async () => {
  vi.stubGlobal('indexedDB', undefined)
  const store = await openPage()
  await store.secureSet('auth:device', 1)
  expect(await store.secureRead('auth:device')).toBeUndefined()
  expect(await store.listSecureKeys()).toEqual([])
  // Listing adds no third entry: it takes a missing database for an empty list without logging.
  expect(vi.mocked(console.error).mock.calls.map(([text]) => text)).toEqual([
    '[web-storage] secureSet 실패',
    '[web-storage] secureGet(idb) 실패 — 네이티브 폴백 시도',
  ])
})

/** Opening a database as an older version than it has is refused, as a browser does it: by an event. */
async function makeOpeningFail() {
  const open = indexedDB.open.bind(indexedDB)
  await new Promise((resolve) => {
    // A separate database at version 2, so the refusal of version 1 leaves the stored values
    // untouched.
    open('newer', 2).onsuccess = resolve
  })
  return vi.spyOn(indexedDB, 'open').mockImplementationOnce(() => open('newer', 1))
}

/** The value is read first, then the key. */
function failRead(place: number) {
  const read = IDBObjectStore.prototype.get
  let reads = 0
  return vi.spyOn(IDBObjectStore.prototype, 'get').mockImplementation(function (this: IDBObjectStore, key) {
    reads += 1
    // Later reads carry higher numbers and pass, so the same page succeeds when it tries again.
    if (reads === place) throw new DOMException('Connection to the server lost', 'UnknownError')
    return read.call(this, key)
  })
}

test.each([
  ['the database', makeOpeningFail],
  ['the value', () => failRead(1)],
  ['the key', () => failRead(2)],
])('when %s is out of reach for a moment, nobody takes the value for absent but the session', async (_what, trouble) => {
  await (await openPage()).secureSet('app:settings', { mute_all: true })
  for (const read of ['secureRead', 'secureGet'] as const) {
    // A page that had already read would hold the connection and the key, and trouble with either
    // would not show.
    const page = await openPage()
    const spoiled = await trouble()
    const [outcome] = await Promise.allSettled([page[read]('app:settings')])
    expect(outcome).toMatchObject(read === 'secureRead' ? { status: 'rejected' } : { status: 'fulfilled', value: undefined })
    // A failed opening or key lookup must not stay cached, or this second read on the same page
    // would fail too.
    expect(await page[read]('app:settings')).toEqual({ mute_all: true })
    spoiled.mockRestore()
  }
})

test('what can never be read again counts as absent: a profile whose database never opened, a value whose key is gone', async () => {
  // No database was opened through the store before, so the mark is not set and the refusal counts
  // as absence.
  await makeOpeningFail()
  expect(await (await openPage()).secureRead('app:settings')).toBeUndefined()

  await (await openPage()).secureSet('app:settings', { mute_all: true })
  const { objectDbDelete } = await import('./object-db')
  await objectDbDelete('keys', 'session')
  // The sealed record is still there, but this page makes a new key, under which decryption fails;
  // that counts as nothing kept.
  expect(await (await openPage()).secureRead('app:settings')).toBeUndefined()
})
