import { localKeys, readLocal, readLocalJson, removeLocal, removeLocalWhere, writeLocal } from '~/foundation/storage/local-storage'
import { onUserChange } from '~/foundation/store/user-change'
import { fieldsOf, mapOf } from '~/platform/bridge/json-fields'

/**
 * What was typed and not saved yet. A draft belongs to what it is for, not to the element that shows it: "project-note:12"
 * is there again after another row, layout or conversation, a reload, and a closed window. Windows with the same draft
 * follow each other. Components take `useDraft` or `useRecordDraft`; this is for other code.
 */
const keyPrefix = 'parlora.draft.'
/** Changes with each sign-out, so that a window which has not heard of it yet writes nothing back. */
const sessionKey = 'parlora.draft-session'
const storedSession = () => readLocal(sessionKey) ?? ''

/** None once this window has forgotten its user, until somebody is admitted. */
let session: string | undefined = storedSession()
/** The drafts as this window last saw them; `undefined` for none. */
const known = new Map<string, unknown>()
/** Drafts that must not lie on the device: passwords, keys, files. */
const inMemory = new Map<string, unknown>()
const listeners = new Set<() => void>()

function tell(): void {
  for (const listener of [...listeners]) listener()
}

/** The draft as it was written, by whatever release of the client; `undefined` when there is none. */
export function readDraft(key: string): unknown {
  if (inMemory.has(key)) return inMemory.get(key)
  // After a sign-out elsewhere, what is stored is the next user's.
  if (!known.has(key)) known.set(key, session === storedSession() ? (readLocalJson(keyPrefix + key) ?? undefined) : undefined)
  return known.get(key)
}

/** The changed fields in a draft, each with its value when its user began to change it, and now. */
export const changesIn = mapOf((change): { was: unknown; is: unknown } | undefined => {
  const { was = null, is } = fieldsOf(change)
  return is === undefined ? undefined : { was, is }
})

/**
 * The keys of the kept drafts that begin like this. Where several windows write at once, each needs a draft of its own: in one
 * for all of them the one would bring back what the other has just ended.
 */
export function draftKeys(keyStart: string): string[] {
  const stored = localKeys().flatMap((key) => (key.startsWith(keyPrefix) ? [key.slice(keyPrefix.length)] : []))
  return [...new Set([...stored, ...known.keys(), ...inMemory.keys()])].filter(
    (key) => key.startsWith(keyStart) && readDraft(key) !== undefined,
  )
}

/** Keeps the draft, which is anything that JSON can hold. */
export function writeDraft(key: string, value: unknown): void {
  known.set(key, value)
  if (session === storedSession()) writeLocal(keyPrefix + key, JSON.stringify(value))
  tell()
}

/** Keeps the draft for as long as this window, and nowhere else. */
export function writeDraftInMemory(key: string, value: unknown): void {
  inMemory.set(key, value)
  tell()
}

/** Ends the draft: it was saved, given up or emptied. */
export function endDraft(key: string): void {
  if (readDraft(key) === undefined) return
  inMemory.delete(key)
  known.set(key, undefined)
  removeLocal(keyPrefix + key)
  tell()
}

/** Ends all drafts whose keys begin like this, as when a vault is locked. */
export function endDrafts(keyStart: string): void {
  for (const key of draftKeys(keyStart)) endDraft(key)
}

export function subscribeToDrafts(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/**
 * Ends what this window knows. In storage the next user may have begun to type already, so only what stands there as this
 * window knows it goes: other windows hear of a key written here, and this one of a sign-out there, a moment late.
 */
function forgetKnown(): void {
  for (const [key, value] of known) {
    if (value !== undefined && readLocal(keyPrefix + key) === JSON.stringify(value)) removeLocal(keyPrefix + key)
  }
  known.clear()
  inMemory.clear()
  tell()
}

onUserChange((leavesDevice) => {
  // Only the first window to hear of it empties the storage.
  if (leavesDevice && session === storedSession()) {
    writeLocal(sessionKey, Date.now().toString(36))
    removeLocalWhere((key) => key.startsWith(keyPrefix))
  }
  // What the device keeps for its user's return is forgotten in this window alone.
  if (session === storedSession()) known.clear()
  // Views that go only now write nothing back.
  session = undefined
  forgetKnown()
})

/** To be told that somebody is signed in here: from now on their drafts are kept. What came late for the last user is none. */
export function admitDrafts(): void {
  if (session === storedSession()) return
  session = storedSession()
  forgetKnown()
}

globalThis.addEventListener?.('storage', ({ key }) => {
  if (key === null || key === sessionKey) forgetKnown()
  else if (key.startsWith(keyPrefix)) {
    known.delete(key.slice(keyPrefix.length))
    tell()
  }
})
