import { debounce } from '~/foundation/async/pacing/debounce'
import { clamp } from '~/foundation/geometry/clamp'
import { readLocal, writeLocal } from '~/foundation/storage/local-storage'

export const scratchpadLimits = { minFontPx: 12, maxFontPx: 24, fontPx: 15, autosaveMs: 300 }

const noteKey = 'plugin.scratchpad.note.v1'
const fontKey = 'plugin.scratchpad.fontPx.v1'

export const loadScratchpadNote = (): string => readLocal(noteKey) ?? ''

/** False when the storage did not take it. */
export const saveScratchpadNote = (text: string): boolean => writeLocal(noteKey, text)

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
  let newest = loadScratchpadNote()
  const save = () => {
    if (saveScratchpadNote(newest)) onStatus('saved')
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
    keep: () => void saveScratchpadNote(newest),
  }
}

export interface NoteCounts {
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
