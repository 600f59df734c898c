import { useLayoutEffect, useState, useSyncExternalStore } from 'react'
import { isSame } from '~/foundation/edits/changed-fields'
import { mergeList } from '~/foundation/edits/merge'
import { fieldsOf, type Read } from '~/platform/bridge/json-fields'
import { changesIn, endDraft, readDraft, subscribeToDrafts, writeDraft } from './drafts'
import { fits } from './fitting-value'
import { textsOf } from './hand-back'

type Changes = Read<typeof changesIn>
const storedChanges = (key: string): Changes => changesIn(readDraft(key))
const storeChanges = (key: string, changes: Changes) => (Object.keys(changes).length ? writeDraft(key, changes) : endDraft(key))

/** Texts that a colleague's change has overtaken, until their user has seen them. */
const overruledKey = (key: string) => `${key}:overruled`

/**
 * Where somebody else has changed a field since it was left half-written, theirs counts, and the text is set aside. A list
 * takes the changes of both.
 */
function meetRecord(key: string, record: object): void {
  const overruled = { ...fieldsOf(readDraft(overruledKey(key))) }
  const changes: Changes = {}
  for (const [name, { was, is }] of Object.entries(storedChanges(key))) {
    const now = fieldsOf(record)[name] ?? null
    if (isSame(now, was)) changes[name] = { was, is }
    else if (Array.isArray(was) && Array.isArray(is) && Array.isArray(now))
      changes[name] = { was: now, is: mergeList<unknown>(was, is, now) }
    // Forms save their texts trimmed.
    else if (textsOf(now) !== textsOf(is)) overruled[name] = is
  }
  storeChanges(key, changes)
  if (Object.keys(overruled).length) writeDraft(overruledKey(key), overruled)
}

/** Without `saved`, all of them. What was typed on since the save is from now on a change of what was saved. */
export function endChanges(key: string, saved?: object): void {
  const left = Object.entries(storedChanges(key)).flatMap(([name, { was, is }]) => {
    const now = saved && name in saved ? (fieldsOf(saved)[name] ?? null) : was
    return saved && !(name in saved && isSame(is, now)) ? [[name, { was: now, is }]] : []
  })
  storeChanges(key, Object.fromEntries(left))
}

export interface RecordDraft<Fields extends object> {
  /** The record as it is now, with what was changed here laid over it: what the form shows. */
  fields: Fields
  /** The same with the changed fields as they were before: what a change of a list is compared with. */
  opened: Fields
  /** Only the changed fields: what a save sends. */
  changes: Partial<Fields>
  change(changes: Partial<Fields>): void
  /** Before the open form goes on with a record that was changed elsewhere: what that overtakes is set aside, as at an opening. */
  meet(record: Fields): void
  /** After "취소", or after a save: given what was saved, it leaves alone what was changed since. */
  end(saved?: Partial<Fields>): void
  /** The form was opened with changes from before. */
  isRestored: boolean
  /** What was typed into fields that somebody else has changed since, by field. */
  overruled: Record<string, unknown>
  endOverruled(): void
}

/**
 * The form of a stored record. Only what is changed is kept, as `useDraft` keeps it, and laid over the record as it is now.
 * `DraftNotice` at the form's top says so. To be mounted with the record at hand.
 */
export function useRecordDraft<Fields extends object>(key: string, record: Fields): RecordDraft<Fields> {
  const stored = useSyncExternalStore(subscribeToDrafts, () => readDraft(key))
  const overruled = useSyncExternalStore(subscribeToDrafts, () => readDraft(overruledKey(key)))
  const [opening, setOpening] = useState({ key: '', isRestored: false })
  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever changes the record while the form is open overrules nothing
  useLayoutEffect(() => {
    meetRecord(key, record)
    setOpening({ key, isRestored: readDraft(key) !== undefined })
  }, [key])

  const kept = changesIn(stored)
  const given = fieldsOf(record)
  const changed = Object.entries(kept).filter(
    ([name, { is }]) => name in given && fits(is, given[name]) && !isSame(is, given[name] ?? null),
  )
  const changes = Object.fromEntries(changed.map(([name, { is }]) => [name, is])) as Partial<Fields>
  const before = Object.fromEntries(changed.map(([name, { was }]) => [name, was])) as Partial<Fields>

  return {
    fields: { ...record, ...changes },
    opened: { ...record, ...before },
    changes,
    change(next) {
      const all = storedChanges(key)
      for (const [name, is] of Object.entries(next)) {
        const was = all[name] ? all[name].was : (given[name] ?? null)
        if (isSame(is ?? null, was)) delete all[name]
        else all[name] = { was, is: is ?? null }
      }
      storeChanges(key, all)
    },
    meet: (newest) => meetRecord(key, newest),
    end(saved) {
      if (!saved) endDraft(overruledKey(key))
      setOpening({ key, isRestored: false })
      endChanges(key, saved)
    },
    isRestored: opening.key === key && opening.isRestored && changed.length > 0,
    overruled: fieldsOf(overruled),
    endOverruled: () => endDraft(overruledKey(key)),
  }
}
