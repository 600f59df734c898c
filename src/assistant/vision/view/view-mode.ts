/*
 * Keeps the chosen view mode in React state and writes each choice to local storage, which is read
 * only for the first render.
 */
import { useState } from 'react'
import { readLocal, writeLocal } from '~/foundation/storage/local-storage'

export type ViewMode = 'list' | 'gantt'

const storageKey = 'plugin.vision.viewMode'

/** Remembered on this device. */
export function useViewMode(): [ViewMode, (mode: ViewMode) => void] {
  // Whatever else is stored, or nothing at all, counts as the list.
  const [mode, setMode] = useState<ViewMode>(() => (readLocal(storageKey) === 'gantt' ? 'gantt' : 'list'))
  const choose = (chosen: ViewMode) => {
    writeLocal(storageKey, chosen)
    setMode(chosen)
  }
  return [mode, choose]
}
