/*
 * Runs `getSettings` and `saveSettings` against a store kept in memory and a fixed signed-in user.
 * `store` is what the tests and the mocks share: `secureSet` puts a value there, `secureRead`
 * gives it back, or fails once when a test has asked for it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { getSettings, saveSettings } from './settings'

const store = vi.hoisted(() => ({ saved: undefined as object | undefined, failNext: false }))
vi.mock('~/platform/session/secure-store/secure-store', () => ({
  secureRead: async () => {
    // The wait gives overlapping saves time to read the same old value if they didn't take turns,
    // and one change would then be lost.
    await new Promise((resolve) => setTimeout(resolve, 1))
    if (store.failNext) {
      // The flag is cleared before the throw, so one read fails and the save queued behind it
      // reads normally.
      store.failNext = false
      throw new Error('blocked')
    }
    return store.saved
  },
  secureSet: async (_key: string, value: object) => {
    await new Promise((resolve) => setTimeout(resolve, 1))
    store.saved = value
  },
}))
vi.mock('~/platform/session/session', () => ({
  initSession: async () => {},
  getClientToken: () => 'token',
  getIdentity: () => ({ user_tag: 'jiwoo.han', display_name: '한지우' }),
}))

beforeEach(() => {
  store.saved = undefined
})

test('what was saved wins over the defaults and over who is signed in', async () => {
  expect(await getSettings()).toMatchObject({
    user_tag: 'jiwoo.han',
    client_token: 'token',
    user_kind: 'internal',
    notification_sound: true,
  })
  store.saved = { user_kind: 'external', server_url: 'https://other.example', display_name: '지우' }
  expect(await getSettings()).toMatchObject({ user_tag: 'jiwoo.han', ...store.saved })
})

test('overlapping saves keep each other’s changes, and a failed one holds nothing up', async () => {
  const first = saveSettings({ mute_all: true })
  const second = saveSettings({ notification_sound: false })
  expect(await first).toMatchObject({ mute_all: true, user_tag: 'jiwoo.han' })
  await second
  // The comparison is exact: only the patches are stored, never the defaults that `getSettings`
  // adds to its answer.
  expect(store.saved).toEqual({ mute_all: true, notification_sound: false })

  store.failNext = true
  const failed = saveSettings({ mute_all: false })
  const after = saveSettings({ message_grouping: 'per-message' })
  await expect(failed).rejects.toThrow('blocked')
  await after
  expect(store.saved).toEqual({ mute_all: true, notification_sound: false, message_grouping: 'per-message' })
})
