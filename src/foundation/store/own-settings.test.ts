import { expect, test, vi } from 'vitest'
import type { AppSettings } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'

/** Modules that are loaded anew know nothing of those before, like another window's. */
async function openWindow() {
  vi.resetModules()
  const [{ useAppStore }, { saveOwnSettings, followOwnSettings }] = await Promise.all([import('./app-store'), import('./own-settings')])
  followOwnSettings()
  return { save: saveOwnSettings, shown: () => useAppStore.getState().settings }
}

test('what one window saves the others show, also while they save something themselves', async () => {
  let stored = {}
  let answer = Promise.resolve()
  standInApi({
    getSettings: async () => {
      const read = stored
      await answer
      return read
    },
    saveSettings: async (patch: Partial<AppSettings>) => {
      stored = { ...stored, ...patch }
      return stored
    },
  })
  const [one, other] = [await openWindow(), await openWindow()]
  await one.save({ mute_all: true })
  await vi.waitFor(() => expect(other.shown()).toEqual({ mute_all: true }))

  // The other window is still reading when its own user saves.
  let give = () => {}
  answer = new Promise((resolve) => {
    give = resolve
  })
  const read = vi.spyOn(api, 'getSettings')
  await one.save({ room_label: '3층' })
  await vi.waitFor(() => expect(read).toHaveBeenCalled())
  await other.save({ mute_all: false })
  give()
  const all = { mute_all: false, room_label: '3층' }
  await vi.waitFor(() => expect([one.shown(), other.shown()]).toEqual([all, all]))
})
