import type { ListEntry, MessageEntry } from './entries'

/*
 * A list draws its newest entries first and older ones a few at a time. Which of them it draws is kept as the key of the
 * topmost message, because keys hold when older pages arrive; positions do not.
 */

/** Enough for a first frame. */
export const firstRows = 14

export const isMessage = (entry: ListEntry): entry is MessageEntry => entry.kind === 'msg'

/** The topmost message to draw, for everything from the entry at `index` on. */
export function topKeyAt(entries: ListEntry[], index: number): string | null {
  return entries.slice(Math.max(0, index)).find(isMessage)?.key ?? null
}

/** The index of the first entry to draw, a divider above the topmost message included; -1 when that message is gone. */
export function firstDrawn(entries: ListEntry[], topKey: string | null): number {
  let first = entries.findIndex((entry) => entry.key === topKey)
  while (first > 0 && entries[first - 1]?.kind !== 'msg') first -= 1
  return first
}

/** The entries from `first` on, always below the date of their day, so that the top does not change when more is drawn. */
export function entriesFrom(entries: ListEntry[], first: number): ListEntry[] {
  const drawn = entries.slice(Math.max(0, first))
  if (drawn[0]?.kind === 'date') return drawn
  const date = entries.slice(0, Math.max(0, first)).findLast((entry) => entry.kind === 'date')
  return date ? [date, ...drawn] : drawn
}
