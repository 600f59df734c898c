import { createWindowSignal } from '~/foundation/window/window-signal'
import type { Unsubscribe } from '~/platform/bridge/events'
import type { AppSettings } from '~/platform/bridge/records'
import { useAppStore } from './app-store'
import { sameUserGuard } from './user-change'

const settingsSaved = createWindowSignal('settings-saved')

let saves = 0

/** Saves fields of the user's settings record, for the views of all windows. After a failure the store keeps the old values. */
export async function saveOwnSettings(patch: Partial<AppSettings>): Promise<void> {
  const settings = await api.saveSettings(patch)
  saves++
  useAppStore.getState().setSettings(settings)
  settingsSaved.send()
}

async function readAgain(): Promise<void> {
  const isSameUser = sameUserGuard()
  const savesBefore = saves
  const settings = await api.getSettings()
  if (!isSameUser()) return
  // Which of the two is newer nobody knows.
  if (saves !== savesBefore) return readAgain()
  useAppStore.getState().setSettings(settings)
}

/** Keeps the settings record of this window in step with what the others save. */
export function followOwnSettings(): Unsubscribe {
  return settingsSaved.listen(() => void readAgain().catch(() => undefined))
}
