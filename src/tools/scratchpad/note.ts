import { debounce } from '~/foundation/async/pacing/debounce'
import { clamp } from '~/foundation/geometry/clamp'
import { readLocal, writeLocal } from '~/foundation/storage/local-storage'
import { lastUserTag } from '~/foundation/store/sign-out'

export const scratchpadLimits = { minFontPx: 12, maxFontPx: 24, fontPx: 15, autosaveMs: 300 }

const noteKey = 'plugin.scratchpad.note.v1'
const ownerKey = 'plugin.scratchpad.owner.v1'
const fontKey = 'plugin.scratchpad.fontPx.v1'

/** The device's first writer has the plain key; whoever else signs in there has a note of their own beside it. */
function ownNoteKey(): string {
  const user = lastUserTag()
  if (user === null) return noteKey
  const owner = readLocal(ownerKey)
  if (owner === null) writeLocal(ownerKey, user)
  return user === (owner ?? user) ? noteKey : `${noteKey}.${user}`
}

export const loadScratchpadNote = (key = ownNoteKey()): string => readLocal(key) ?? ''

/** False when the storage did not take it. */
const saveScratchpadNote = (text: string, key = ownNoteKey()): boolean => writeLocal(key, text)

export function loadScratchpadFontPx(): number {
  const stored = Number(readLocal(fontKey))
  return stored >= scratchpadLimits.minFontPx && stored <= scratchpadLimits.maxFontPx ? stored : scratchpadLimits.fontPx
}

/** Answers the size within the limits. */
export function saveScratchpadFontPx(wanted: number): number {
  const size = clamp(wanted, scratchpadLimits.minFontPx, scratchpadLimits.maxFontPx)
  writeLocal(fontKey, String(size))
  return size
}

/** "saved" only while the storage holds what the editor shows. */
export type NoteStatus = 'saved' | 'pending'

/** Keeps the newest text of the editor, and writes it a moment after the last change or at once when asked to. */
export function createNoteKeeper(onStatus: (status: NoteStatus) => void) {
  // For good: a window that outlives its user must not write into the next one's note.
  const key = ownNoteKey()
  let newest = loadScratchpadNote(key)
  const save = () => {
    if (saveScratchpadNote(newest, key)) onStatus('saved')
  }
  const autosave = debounce(save, scratchpadLimits.autosaveMs)
  return {
    change(text: string): void {
      newest = text
      onStatus('pending')
      autosave.schedule()
    },
    saveNow(): void {
      autosave.cancel()
      save()
    },
    /** For a window that may be gone in a moment. */
    keep: () => void saveScratchpadNote(newest, key),
  }
}

interface NoteCounts {
  characters: number
  words: number
  lines: number
}

/** A character outside the basic plane, such as an emoji, counts once. */
export function countNote(text: string): NoteCounts {
  const pairs = text.match(/[\uD800-\uDBFF][\uDC00-\uDFFF]/g)?.length ?? 0
  return {
    characters: text.length - pairs,
    words: text.match(/\S+/g)?.length ?? 0,
    lines: text ? text.split('\n').length : 0,
  }
}
