import { useState } from 'react'
import { readLocal, writeLocal } from '~/foundation/storage/local-storage'

/** A choice that this device remembers; the first one stands for nothing stored, or nonsense. Other windows keep theirs while open. */
export function useStoredChoice<const Choice extends string>(
  key: string,
  choices: readonly [Choice, ...Choice[]],
): [Choice, (choice: Choice) => void] {
  const [choice, setChoice] = useState(() => choices.find((known) => known === readLocal(key)) ?? choices[0])
  const choose = (next: Choice) => {
    setChoice(next)
    writeLocal(key, next)
  }
  return [choice, choose]
}

/** Whether a side panel is collapsed, as it is until somebody expands it, and the toggle. */
export function useStoredCollapse(key: string): [boolean, () => void] {
  const [collapsed, setCollapsed] = useState(() => (readLocal(key) ?? '1') === '1')
  const toggle = () => {
    setCollapsed(!collapsed)
    writeLocal(key, collapsed ? '0' : '1')
  }
  return [collapsed, toggle]
}
