// @vitest-environment node
import { IDBFactory } from 'fake-indexeddb'
import { beforeEach, expect, test, vi } from 'vitest'

/** A page of its own, as after a reload or in another window of the profile. */
async function openPage() {
  vi.resetModules()
  return import('./secure-store')
}

const wipeDatabase = () => vi.stubGlobal('indexedDB', new IDBFactory())

beforeEach(wipeDatabase)

test('two windows that start on a fresh profile together can read what the other one stored', async () => {
  const [first, second] = [await openPage(), await openPage()]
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
  expect(await (await openPage()).secureGet('auth:device')).toEqual({ client_token: 'one' })
  mirror.clear()
  expect(await (await openPage()).secureGet('auth:device')).toEqual({ client_token: 'one' })
})

test('without a database nothing is kept, and nothing fails', async () => {
  vi.stubGlobal('indexedDB', undefined)
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  const store = await openPage()
  await store.secureSet('auth:device', 1)
  expect(await store.secureGet('auth:device')).toBeUndefined()
  expect(logged.mock.calls.map(([text]) => text)).toEqual([
    '[web-storage] secureSet 실패',
    '[web-storage] secureGet(idb) 실패 — 네이티브 폴백 시도',
  ])
})
