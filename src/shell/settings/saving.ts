import { useState } from 'react'
import { saveOwnSettings } from '~/foundation/store/own-settings'
import type { AppSettings } from '~/platform/bridge/records'

/** So long a row says that it was saved, after the save has ended. */
const shownMs = 600

/** Whether a row says "saved", and what runs its saves. One that comes to nothing takes the word back at once. */
export function useSavedMark(): [isMarked: boolean, markWhile: (save: () => Promise<boolean>) => Promise<void>] {
  const [marks, setMarks] = useState(0)
  async function markWhile(save: () => Promise<boolean>) {
    const unmark = () => setMarks((count) => count - 1)
    setMarks((count) => count + 1)
    if (await save()) setTimeout(unmark, shownMs)
    else unmark()
  }
  return [marks > 0, markWhile]
}

/** Saves fields of the settings record. After a failure the store, and with it the control, keeps the old value. */
export async function saveSettings(patch: Partial<AppSettings>): Promise<boolean> {
  try {
    await saveOwnSettings(patch)
    return true
  } catch (failure) {
    console.error('[settings]', failure)
    return false
  }
}
