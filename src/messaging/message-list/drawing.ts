import type { MessageRecord } from '~/platform/bridge/records'
import type { ListEntry } from './entries'

/*
 * Only the entries in and around the view are on the page; gaps as high as the others stand in for them. So opening a
 * conversation, a frame of scrolling and a burst of messages all cost one screen of rows, however long the list is.
 */

export interface Drawing {
  /** Of the entries on the page. Keys hold when older pages arrive; positions do not. */
  keys: ReadonlySet<string>
  /** By key, of those entries that have been on the page. */
  heights: ReadonlyMap<string, number>
  /**
   * What the gap at the top has given up to rows that turned out higher than guessed. Otherwise each of those would move
   * all rows below it, which has the browser paint them anew and on some phones ends a fling.
   */
  borrowedPx: number
}

export interface Gap {
  kind: 'gap'
  key: string
  height: number
}

export type ListItem = ListEntry | Gap

/** What the reader sees, in pixels from the top of the first entry. */
export interface View {
  top: number
  bottom: number
}

/** Distances from the view: a gap this near calls for more rows, they are drawn this far, and let go beyond that. */
const reachPx = { near: 600, drawn: 900, kept: 1200 }

const guessedPx = { separator: 38, padding: 6, header: 32, line: 22, footer: 26, card: 80 }
/** Longer texts are folded. */
const mostLines = 14

/** Rather too low than too high: a row too many is drawn in vain, but one too few takes a second pass. */
export function guessHeight(entry: ListEntry): number {
  if (entry.kind !== 'msg') return guessedPx.separator
  return guessedPx.padding + (entry.compact ? 0 : guessedPx.header) + guessContent(entry.message)
}

/** Kept, since every step of scrolling asks for all of them. */
const guesses = new WeakMap<MessageRecord, number>()

function guessContent(message: MessageRecord): number {
  const known = guesses.get(message)
  if (known !== undefined) return known
  const { body, title, attachments, msg_type, reactions, reply_count } = message
  const lines = body.split('\n', mostLines).length + (title ? 1 : 0)
  const footer = reactions?.length || reply_count ? guessedPx.footer : 0
  const card = attachments.length || (msg_type && msg_type !== 'standard') ? guessedPx.card : 0
  const height = lines * guessedPx.line + footer + card
  guesses.set(message, height)
  return height
}

const heightOf = (entry: ListEntry, { heights }: Drawing) => heights.get(entry.key) ?? guessHeight(entry)

/** The known heights with new ones, and without those of entries that are gone. */
export function withHeights(entries: ListEntry[], known: Drawing['heights'], changed: Drawing['heights']): Drawing['heights'] {
  const heights = new Map<string, number>()
  for (const { key } of entries) {
    const height = changed.get(key) ?? known.get(key)
    if (height !== undefined) heights.set(key, height)
  }
  return heights
}

/** The gap at the top lends only while plenty of it is left; near the first entry it takes everything back. */
export function withLoan(entries: ListEntry[], drawing: Drawing, borrowedPx: number): Drawing {
  let gap = 0
  for (const entry of entries) {
    if (drawing.keys.has(entry.key)) break
    gap += heightOf(entry, drawing)
  }
  const lent = gap - borrowedPx > reachPx.near ? Math.max(0, borrowedPx) : 0
  return lent === drawing.borrowedPx ? drawing : { ...drawing, borrowedPx: lent }
}

/** Where the first entry would stand. The entries may have changed since the loan was made. */
const originOf = (entries: ListEntry[], drawing: Drawing) => -withLoan(entries, drawing, drawing.borrowedPx).borrowedPx

/** What stands on the page, from top to bottom. */
export function withGaps(entries: ListEntry[], drawing: Drawing): ListItem[] {
  const items: ListItem[] = []
  let height = originOf(entries, drawing)
  for (const entry of entries) {
    if (!drawing.keys.has(entry.key)) {
      height += heightOf(entry, drawing)
      continue
    }
    // Named after what follows it, a gap never changes places with a row, which would cost that row its focus.
    if (height) items.push({ kind: 'gap', key: `gap:${entry.key}`, height })
    items.push(entry)
    height = 0
  }
  if (height) items.push({ kind: 'gap', key: 'gap', height })
  return items
}

export interface DrawingStep {
  drawing: Drawing
  /** The reader would see a gap without it. */
  isUrgent: boolean
}

/**
 * The entries to draw next: all that are in view, and when none of those is missing, the nearest `ahead` beyond it.
 * Nothing when there is nothing to add.
 */
export function nextStep(
  entries: ListEntry[],
  drawing: Drawing,
  view: View,
  ahead: number,
  isHeld: (key: string) => boolean,
): DrawingStep | null {
  const kept: string[] = []
  const missing: { key: string; distance: number }[] = []
  let top = originOf(entries, drawing)
  for (const entry of entries) {
    const { key } = entry
    const bottom = top + heightOf(entry, drawing)
    const distance = Math.max(view.top - bottom, top - view.bottom)
    top = bottom
    if (drawing.keys.has(key)) {
      if (distance < reachPx.kept || isHeld(key)) kept.push(key)
    } else if (distance < reachPx.drawn) missing.push({ key, distance })
  }
  const inView = missing.filter(({ distance }) => distance < 0)
  const isUrgent = inView.length > 0
  if (!isUrgent && !(ahead && missing.some(({ distance }) => distance < reachPx.near))) return null
  const added = isUrgent ? inView : missing.sort((a, b) => a.distance - b.distance).slice(0, ahead)
  const keys = new Set([...kept, ...added.map(({ key }) => key)])
  return { drawing: withLoan(entries, { ...drawing, keys }, drawing.borrowedPx), isUrgent }
}
