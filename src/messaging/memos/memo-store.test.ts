// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { setMemoOwner, setMessageMemo } from './memo-store'

const storageKey = 'parlora.message-memos.v1'
const memo = () => useAppStore.getState().messageMemos.m1

beforeEach(() => {
  localStorage.clear()
  // The app store lives on between tests, and setting the same owner again is ignored. Signing out
  // first makes each test's `setMemoOwner` read the storage anew.
  setMemoOwner(null)
})

it('keeps the memos of each user of the device apart', () => {
  setMemoOwner('kim')
  setMessageMemo('m1', '  다시 확인\n내일까지 ')
  // Changing the owner replaces the memos in the app store, so the memo that kim has just written
  // must be gone from view.
  setMemoOwner('lee')
  expect(memo()).toBeUndefined()
  setMessageMemo('m1', '이미 끝냄')
  setMemoOwner(null)
  expect(memo()).toBeUndefined()
  setMemoOwner('kim')
  expect(memo()).toBe('다시 확인\n내일까지')
  setMessageMemo('m1', ' \n ')
  // Blanks and line breaks alone count as empty. Removing the last memo leaves an empty object
  // under its owner, and the other user's entry is untouched.
  expect(JSON.parse(localStorage.getItem(storageKey) ?? '')).toEqual({ kim: {}, lee: { m1: '이미 끝냄' } })
})

it('shows and leaves the memos that another window has stored meanwhile', () => {
  setMemoOwner('kim')
  localStorage.setItem(storageKey, JSON.stringify({ kim: { m1: '다른 창' } }))
  // A browser sends this event only to the other windows, not to the one that wrote, so the test
  // has to dispatch it itself.
  window.dispatchEvent(new StorageEvent('storage', { key: storageKey }))
  expect(memo()).toBe('다른 창')
  setMessageMemo('m2', '이 창')
  // Writing m2 must not drop m1, which this window never wrote.
  expect(JSON.parse(localStorage.getItem(storageKey) ?? '')).toEqual({ kim: { m1: '다른 창', m2: '이 창' } })
})

// The rows break the stored value at different depths: no JSON at all, JSON that is no object, an
// owner without an object, and a memo that is no string.
it.each(['', 'no json', 'null', '[]', '{"kim":null}', '{"kim":{"m1":5}}'])('starts without memos when "%s" is stored', (stored) => {
  localStorage.setItem(storageKey, stored)
  setMemoOwner('kim')
  expect(memo()).toBeUndefined()
  expect(setMessageMemo('m1', '새 메모')).toBe(true)
  expect(memo()).toBe('새 메모')
})

it('says so when there is no room to store a memo, which this window still shows', () => {
  setMemoOwner('kim')
  const setItem = () => {
    throw new DOMException('full', 'QuotaExceededError')
  }
  // Reading finds nothing and each write throws, so the failure has to come back as false while
  // the app store still gets the memo.
  vi.stubGlobal('localStorage', { getItem: () => null, setItem })
  expect(setMessageMemo('m1', '새 메모')).toBe(false)
  expect(memo()).toBe('새 메모')
})
