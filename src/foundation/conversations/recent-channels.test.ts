// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const storageKey = 'parlora.recent-channels.v1'

/** The window starts anew, with what is stored. */
async function start(stored?: string) {
  // The list is read from storage once, while the module loads. Only a fresh registry and a new
  // import stand for a restart, and the storage has to be filled before that import.
  vi.resetModules()
  localStorage.clear()
  if (stored !== undefined) localStorage.setItem(storageKey, stored)
  const { pushRecentChannel, useRecentChannels } = await import('./recent-channels')
  const view = renderHook(() => useRecentChannels())
  return { push: (slug: string) => act(() => pushRecentChannel(slug)), list: () => view.result.current }
}

beforeEach(() => localStorage.clear())
afterEach(cleanup)

test('keeps the last twelve channels, each once, over a restart', async () => {
  const recent = await start()
  // The thirteenth push drops c1. Pushing c5 again only moves it to the front, so c2 stays and the
  // list still has twelve.
  for (let number = 1; number <= 13; number++) recent.push(`c${number}`)
  recent.push('c5')
  const expected = ['c5', 'c13', 'c12', 'c11', 'c10', 'c9', 'c8', 'c7', 'c6', 'c4', 'c3', 'c2']
  expect(recent.list()).toEqual(expected)
  // The argument is read before `start` clears the storage, so the stored list carries over.
  const again = await start(localStorage.getItem(storageKey) ?? '')
  expect(again.list()).toEqual(expected)
})

test('the channel that stands first already, and none, change nothing', async () => {
  const recent = await start('["a","b"]')
  const before = recent.list()
  recent.push('a')
  recent.push('')
  // `toBe` compares identity: not even an equal copy may take the list's place.
  expect(recent.list()).toBe(before)
})

test.each([
  ['["a",1,"b"]', ['a', 'b']],
  ['{"a":1}', []],
  ['["a"', []],
])('reads %s as %j', async (stored, list) => {
  expect((await start(stored)).list()).toEqual(list)
})

test('a storage that refuses the write loses nothing in this window', async () => {
  const recent = await start()
  const setItem = () => {
    throw new DOMException('full', 'QuotaExceededError')
  }
  // Replaced only after the module has loaded, so that the push is what meets the refusing
  // storage.
  vi.stubGlobal('localStorage', { getItem: () => null, setItem })
  recent.push('a')
  expect(recent.list()).toEqual(['a'])
})
