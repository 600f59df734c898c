import { useState } from 'react'
import { toggled } from '~/foundation/kit/choices/toggled'
import { readLocal, readLocalList, writeLocal } from '~/foundation/storage/local-storage'

/** Whether something is open, as it was left on this device; closed at first. */
export function useStoredFlag(key: string): [isOn: boolean, keep: (isOn: boolean) => void] {
  const [isOn, setIsOn] = useState(() => readLocal(key) === '1')
  const keep = (next: boolean) => {
    setIsOn(next)
    writeLocal(key, next ? '1' : '0')
  }
  return [isOn, keep]
}

const foldedTagsKey = 'parlora.smartTagCollapsed'

/** The smart tags whose sections are folded on this device. */
export function useFoldedSmartTags(): [folded: readonly unknown[], toggle: (tag: string) => void] {
  const [folded, setFolded] = useState(() => readLocalList(foldedTagsKey))
  const toggle = (tag: string) => {
    const next = toggled(folded, tag)
    setFolded(next)
    writeLocal(foldedTagsKey, JSON.stringify(next))
  }
  return [folded, toggle]
}
