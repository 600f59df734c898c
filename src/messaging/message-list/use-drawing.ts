import { type RefObject, type SyntheticEvent, startTransition, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { type Drawing, guessHeight, nextStep, withGaps, withHeights, withLoan } from './drawing'
import type { ListEntry } from './entries'
import { rowAt, viewOf } from './scrolling'

/** Few enough to fit between two frames on a slow machine. */
const rowsAtATime = 2
/** Of the rows that were used, so many of the latest stay. */
const heldCap = 20

/** Decides which entries of the list are on the page. `rows` holds one element for each of the items. */
export function useDrawing(
  entries: ListEntry[],
  box: RefObject<HTMLElement | null>,
  rows: RefObject<HTMLElement | null>,
  firstKey: string | undefined,
) {
  const [drawing, setDrawing] = useState<Drawing>(() => ({ keys: new Set(firstKey ? [firstKey] : []), heights: new Map(), borrowedPx: 0 }))
  const measured = useRef(drawing.heights)
  const held = useRef<string[]>([])
  const items = withGaps(entries, drawing)

  function plan(ahead: number) {
    if (!box.current || !rows.current) return null
    const isSelecting = holdsSelection(rows.current)
    const isHeld = (key: string) => isSelecting || held.current.includes(key)
    return nextStep(entries, { ...drawing, heights: measured.current }, viewOf(box.current, rows.current), ahead, isHeld)
  }

  return {
    items,
    /** To be called whenever rows have come, gone or changed their size. Answers whether the gaps are going to change for it. */
    measure(): boolean {
      if (!box.current || !rows.current) return false
      const viewTop = viewOf(box.current, rows.current).top
      const changed = new Map<string, number>()
      let excessAbove = 0
      for (const [index, item] of items.entries()) {
        const row = rowAt(rows.current, index)
        const known = measured.current.get(item.key)
        // A list that is hidden has no heights.
        if (item.kind === 'gap' || !row?.offsetHeight || row.offsetHeight === known) continue
        changed.set(item.key, row.offsetHeight)
        if (known === undefined && row.offsetTop < viewTop) excessAbove += row.offsetHeight - guessHeight(item)
      }
      if (changed.size) measured.current = withHeights(entries, measured.current, changed)
      const next = excessAbove ? withLoan(entries, drawing, drawing.borrowedPx + excessAbove) : drawing
      if (next !== drawing) setDrawing(next)
      return next !== drawing
    },
    /** Draws what is missing in the view, and answers whether anything was. */
    fillView(): boolean {
      const step = plan(0)
      if (step) setDrawing(step.drawing)
      return step !== null
    },
    /** Draws what is missing in the view at once, or else, if asked to, a few rows beyond it when there is time. */
    draw(alsoAhead: boolean): void {
      const step = plan(alsoAhead ? rowsAtATime : 0)
      if (step?.isUrgent) flushSync(() => setDrawing(step.drawing))
      else if (step) startTransition(() => setDrawing(step.drawing))
    },
    /** Puts the entry on the page, wherever it stands. */
    include(key: string): void {
      setDrawing((now) => (now.keys.has(key) ? now : { ...now, keys: new Set(now.keys).add(key) }))
    },
    /** For a press or the focus inside a row: it stays however far the view moves, and with it its editor, dialog or film. */
    holdRow({ target }: SyntheticEvent): void {
      const elements = [...(rows.current?.children ?? [])]
      const used = items[elements.findIndex((row) => target instanceof Node && row.contains(target))]
      if (used) held.current = [used.key, ...held.current.filter((key) => key !== used.key)].slice(0, heldCap)
    },
  }
}

/** What is selected across many rows can only be copied while all of them are there. */
function holdsSelection(rows: HTMLElement): boolean {
  const selection = document.getSelection()
  return selection?.type === 'Range' && rows.contains(selection.anchorNode)
}
