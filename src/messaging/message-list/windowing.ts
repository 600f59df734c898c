import type { View } from '~/foundation/scrolling/list-geometry'
import type { MessageRecord } from '~/platform/bridge/records'
import type { ListEntry } from './entries'

/*
 * Only the entries in and around the view are on the page; gaps as high as the others stand in for them. So opening a
 * conversation, a frame of scrolling and a burst of messages all cost one screen of rows, however long the list is.
 */

export interface RowWindow {
  /** Of the entries on the page. Keys hold when older pages arrive; positions do not. */
  keys: ReadonlySet<string>
  /** By key, of those entries that have been on the page. */
  heights: ReadonlyMap<string, number>
  /**
   * By how much the gap at the top is shrunk to make up for rows that turned out higher than guessed. Otherwise each of those would move
   * all rows below it, which has the browser paint them anew and on some phones ends a fling.
   */
  topGapShrinkPx: number
}

interface Gap {
  kind: 'gap'
  key: string
  height: number
}

type ListItem = ListEntry | Gap

/** Distances from the view: a gap this near calls for more rows, they are rendered this far, and let go beyond that. */
const reachPx = { near: 600, rendered: 900, kept: 1200 }

const guessedPx = { separator: 38, padding: 6, header: 32, line: 22, footer: 26, card: 80 }
/** Longer texts are folded. */
const maxLines = 14

/** Rather too low than too high: a row too many is rendered in vain, but one too few takes a second pass. */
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
  const lines = body.split('\n', maxLines).length + (title ? 1 : 0)
  const footer = reactions?.length || reply_count ? guessedPx.footer : 0
  const card = attachments.length || (msg_type && msg_type !== 'standard') ? guessedPx.card : 0
  const height = lines * guessedPx.line + footer + card
  guesses.set(message, height)
  return height
}

const heightOf = (entry: ListEntry, { heights }: RowWindow) => heights.get(entry.key) ?? guessHeight(entry)

/** The known heights with new ones, and without those of entries that are gone. */
export function withHeights(entries: ListEntry[], known: RowWindow['heights'], changed: RowWindow['heights']): RowWindow['heights'] {
  const heights = new Map<string, number>()
  for (const { key } of entries) {
    const height = changed.get(key) ?? known.get(key)
    if (height !== undefined) heights.set(key, height)
  }
  return heights
}

/** The gap at the top shrinks only while plenty of it is left; near the first entry it has its full height again. */
export function withTopGapShrunk(entries: ListEntry[], rowWindow: RowWindow, topGapShrinkPx: number): RowWindow {
  let gap = 0
  for (const entry of entries) {
    if (rowWindow.keys.has(entry.key)) break
    gap += heightOf(entry, rowWindow)
  }
  const shrinkPx = gap - topGapShrinkPx > reachPx.near ? Math.max(0, topGapShrinkPx) : 0
  return shrinkPx === rowWindow.topGapShrinkPx ? rowWindow : { ...rowWindow, topGapShrinkPx: shrinkPx }
}

/** Where the first entry would stand. The entries may have changed since the gap was shrunk. */
const originOf = (entries: ListEntry[], rowWindow: RowWindow) =>
  -withTopGapShrunk(entries, rowWindow, rowWindow.topGapShrinkPx).topGapShrinkPx

/** What stands on the page, from top to bottom. */
export function withGaps(entries: ListEntry[], rowWindow: RowWindow): ListItem[] {
  const items: ListItem[] = []
  let height = originOf(entries, rowWindow)
  for (const entry of entries) {
    if (!rowWindow.keys.has(entry.key)) {
      height += heightOf(entry, rowWindow)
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

interface WindowingStep {
  rowWindow: RowWindow
  /** The reader would see a gap without it. */
  isUrgent: boolean
}

/**
 * The entries to render next: all that are in view, and when none of those is missing, the nearest `ahead` beyond it.
 * Nothing when there is nothing to add.
 */
export function nextStep(
  entries: ListEntry[],
  rowWindow: RowWindow,
  view: View,
  ahead: number,
  isHeld: (key: string) => boolean,
): WindowingStep | null {
  const kept: string[] = []
  const missing: { key: string; distance: number }[] = []
  let top = originOf(entries, rowWindow)
  for (const entry of entries) {
    const { key } = entry
    const bottom = top + heightOf(entry, rowWindow)
    const distance = Math.max(view.top - bottom, top - view.bottom)
    top = bottom
    if (rowWindow.keys.has(key)) {
      if (distance < reachPx.kept || isHeld(key)) kept.push(key)
    } else if (distance < reachPx.rendered) missing.push({ key, distance })
  }
  const inView = missing.filter(({ distance }) => distance < 0)
  const isUrgent = inView.length > 0
  if (!isUrgent && !(ahead && missing.some(({ distance }) => distance < reachPx.near))) return null
  const added = isUrgent ? inView : missing.sort((a, b) => a.distance - b.distance).slice(0, ahead)
  const keys = new Set([...kept, ...added.map(({ key }) => key)])
  return { rowWindow: withTopGapShrunk(entries, { ...rowWindow, keys }, rowWindow.topGapShrinkPx), isUrgent }
}
