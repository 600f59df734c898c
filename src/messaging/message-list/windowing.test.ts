/*
 * Checks which entries are chosen for rendering and how high the gaps around them are, with plain
 * data and no page. Tests build a window from index numbers, pass it through the windowing
 * functions and compare keys or gap heights. All heights are known, so guesses play no part and
 * entry 50 starts at 5000 px.
 */
import { expect, it } from 'vitest'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import type { ListEntry } from './entries'
import { nextStep, type RowWindow, withGaps, withTopGapShrunk } from './windowing'

/** A hundred messages, each known to be 100 px high. */
const entries = Array.from({ length: 100 }, (_, index): ListEntry => {
  const key = String(index)
  return { kind: 'msg', key, message: sampleMessage({ id: key }), isSelf: false, compact: false, matchOffset: 0, matches: 0 }
})
const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => from + index)
const windowOf = (indices: number[]): RowWindow => ({
  keys: new Set(indices.map(String)),
  heights: new Map(entries.map(({ key }) => [key, 100])),
  topGapShrinkPx: 0,
})
const gaps = (rowWindow: RowWindow) => withGaps(entries, rowWindow).flatMap((item) => (item.kind === 'gap' ? item.height : []))

/** Shows the messages 50 to 54. */
const view = { top: 5000, bottom: 5500 }

// In the third case 43 to 46 are the four nearest missing, 300 to 600 px away, and 67 onwards go,
// being 1200 px off or more. In the last, 42 and 62 are 700 px away, not under the 600 that calls
// for rows.
it.each([
  ['only what is in view after a jump, at once', range(0, 9), { keys: range(50, 54), isUrgent: true }],
  ['the nearest rows ahead, on both sides', range(50, 54), { keys: range(48, 56), isUrgent: false }],
  ['ahead, and lets go of what is far behind', range(47, 80), { keys: range(43, 66), isUrgent: false }],
  ['nothing while no gap is near', range(43, 61), null],
])('renders %s', (_, before, expected) => {
  const step = nextStep(entries, windowOf(before), view, 4, () => false)
  const keys = [...(step?.rowWindow.keys ?? [])].map(Number).sort((a, b) => a - b)
  expect(step && { keys, isUrgent: step.isUrgent }).toEqual(expected)
})

it('keeps a held row at its place, however far the view is', () => {
  const step = nextStep(entries, windowOf(range(0, 9)), view, 4, (key) => key === '3')
  // Entries 0 to 2 make 300 px, 4 to 49 make 4600 and 55 to 99 make 4500.
  expect(step && gaps(step.rowWindow)).toEqual([300, 4600, 4500])
})

it('takes what rows are higher than guessed from the gap at the top, and gives it back near the first one', () => {
  const shrunk = withTopGapShrunk(entries, windowOf(range(50, 54)), 200)
  expect(gaps(shrunk)).toEqual([4800, 4500])
  // The view that shows those rows has moved up by as much.
  expect(nextStep(entries, shrunk, { top: 4800, bottom: 5300 }, 0, () => false)).toBeNull()
  // Only 100 px lie above entry 1, so the shrink of 200 is dropped.
  expect(gaps({ ...shrunk, keys: windowOf(range(1, 5)).keys })).toEqual([100, 9400])
})
