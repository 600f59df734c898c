import { type RefObject, type SyntheticEvent, startTransition, useEffect, useEffectEvent, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { rowAt, viewOf } from '~/foundation/scrolling/list-geometry'
import type { ListEntry } from './entries'
import { guessHeight, nextStep, type RowWindow, withGaps, withHeights, withTopGapShrunk } from './windowing'

/** Few enough to fit between two frames on a slow machine. */
const rowsAtATime = 2
/** Of the rows that were used, so many of the latest stay. */
const maxHeldRows = 20

/** Decides which entries of the list are on the page. `rows` holds one element for each of the items. */
export function useWindowing(
  entries: ListEntry[],
  box: RefObject<HTMLElement | null>,
  rows: RefObject<HTMLElement | null>,
  firstKey: string | undefined,
) {
  const [rowWindow, setRowWindow] = useState<RowWindow>(() => ({
    keys: new Set(firstKey ? [firstKey] : []),
    heights: new Map(),
    topGapShrinkPx: 0,
  }))
  const measured = useRef(rowWindow.heights)
  const held = useRef<string[]>([])
  const items = withGaps(entries, rowWindow)

  function plan(ahead: number) {
    if (!box.current || !rows.current) return null
    const isSelecting = holdsSelection(rows.current)
    const isHeld = (key: string) => isSelecting || held.current.includes(key)
    return nextStep(entries, { ...rowWindow, heights: measured.current }, viewOf(box.current, rows.current), ahead, isHeld)
  }

  /**
   * Puts the entries on the page, wherever they stand. It reads `entries` also so that it is made anew with each arrival. Kept
   * from the render before, it would hold that render's values, among them a function of the list's from the one before
   * that, and so on: every message that was ever listed.
   */
  function include(keys: string[]): void {
    const wanted = new Set(keys)
    const missing = entries.map(({ key }) => key).filter((key) => wanted.has(key) && !rowWindow.keys.has(key))
    // Not by an updater: behind a waiting transition React runs that with every render, and each result would be a new window.
    if (missing.length) setRowWindow({ ...rowWindow, keys: new Set([...rowWindow.keys, ...missing]) })
  }

  /** The row stays however far the view moves, and with it its editor, dialog or film. */
  function hold(key: string): void {
    held.current = [key, ...held.current.filter((other) => other !== key)].slice(0, maxHeldRows)
    include([key])
  }

  function itemAround(node: Node | null | undefined): ListEntry | undefined {
    const item = items[[...(rows.current?.children ?? [])].findIndex((row) => row.contains(node ?? null))]
    return item?.kind === 'gap' ? undefined : item
  }

  /** A click with Shift selects across a gap, and what is copied would lack its messages. */
  const renderSelected = useEffectEvent(() => {
    const selection = document.getSelection()
    if (selection?.type !== 'Range') return
    const ends = [selection.anchorNode, selection.focusNode].map(itemAround).map((end) => (end ? entries.indexOf(end) : -1))
    if (!ends.includes(-1)) include(entries.slice(Math.min(...ends), Math.max(...ends)).map(({ key }) => key))
  })
  useEffect(() => {
    const listener = () => renderSelected()
    document.addEventListener('selectionchange', listener)
    return () => document.removeEventListener('selectionchange', listener)
  }, [])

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
      const next = excessAbove ? withTopGapShrunk(entries, rowWindow, rowWindow.topGapShrinkPx + excessAbove) : rowWindow
      if (next !== rowWindow) setRowWindow(next)
      return next !== rowWindow
    },
    /** Renders what is missing in the view, and answers whether anything was. */
    fillView(): boolean {
      const step = plan(0)
      if (step) setRowWindow(step.rowWindow)
      return step !== null
    },
    /** Renders what is missing in the view at once, or else, if asked to, a few rows beyond it when there is time. */
    renderMore(alsoAhead: boolean): void {
      const step = plan(alsoAhead ? rowsAtATime : 0)
      if (step?.isUrgent) flushSync(() => setRowWindow(step.rowWindow))
      else if (step) startTransition(() => setRowWindow(step.rowWindow))
    },
    include,
    /** For a press or the focus inside a row. */
    holdRow({ target }: SyntheticEvent): void {
      const used = target instanceof Node && itemAround(target)
      if (used) hold(used.key)
    },
  }
}

/** What is selected across many rows can only be copied while all of them are there. */
function holdsSelection(rows: HTMLElement): boolean {
  const selection = document.getSelection()
  return selection?.type === 'Range' && rows.contains(selection.anchorNode)
}
