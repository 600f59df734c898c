import { useState, useSyncExternalStore } from 'react'
import { isSame } from '~/foundation/edits/changed-fields'
import { useTypedEarlier } from '~/foundation/kit/layers/typed-text'
import { endDraft, readDraft, subscribeToDrafts, writeDraft, writeDraftInMemory } from './drafts'
import { fittingValue } from './fitting-value'

type Change<Value> = Value | ((current: Value) => Value)

/** What a `DraftNotice` needs: whether something came back that was left before, and how to drop it. */
export interface LeftDraft {
  isRestored: boolean
  end(): void
}

/**
 * As `useState`, for what is typed and not saved yet: it outlives its element, a reload and the window, and ends with its
 * user. The key says what it is for: the tool, the record, and what a new form was opened with. The third value ends the
 * draft, after a save or when its user closes the form; given what was saved, it leaves alone what was typed since. The
 * fourth is for a `DraftNotice`.
 *
 *   const [note, setNote, endNote] = useDraft(`project-note:${projectId}`, '')
 */
export function useDraft<Value>(
  key: string,
  initial: Value,
  write = writeDraft,
): [Value, (change: Change<Value>) => void, (saved?: Value) => void, LeftDraft] {
  const stored = useSyncExternalStore(subscribeToDrafts, () => readDraft(key))
  const [opening, setOpening] = useState({ key, wasLeft: stored !== undefined })
  if (opening.key !== key) setOpening({ key, wasLeft: stored !== undefined })
  const current = () => fittingValue(readDraft(key), initial)

  function change(next: Change<Value>): void {
    const value = next instanceof Function ? next(current()) : next
    if (isSame(value, initial)) endDraft(key)
    else write(key, value)
  }
  function end(saved?: Value): void {
    if (saved === undefined || isSame(saved, current())) endDraft(key)
    setOpening((now) => (now.key === key && now.wasLeft ? { key, wasLeft: false } : now))
  }
  const value = fittingValue(stored, initial)
  const isRestored = opening.wasLeft && !isSame(value, initial)
  useTypedEarlier(isRestored)
  return [value, change, end, { isRestored, end: () => end() }]
}

/** A `useDraft` for passwords, keys, PINs and files: it lasts as long as the window, and never lies on the device. */
export const useDraftInMemory = <Value>(key: string, initial: Value) => useDraft(key, initial, writeDraftInMemory)
