/*
 * Checks that stored orders survive the way into editor rows and back, renumbered without gaps,
 * and how a move treats the parallel flag.
 */
import { expect, test } from 'vitest'
import type { LineStep } from '~/platform/bridge/tool-records/approvals'
import { lineToSteps, moveRow, stepsToLine } from './line'

/**
 * Tags follow the given place, not the order, so they reveal any sorting.
 */
const stored = (...orders: number[]): LineStep[] =>
  orders.map((order, place) => ({ order, type: 'approval', approver_tag: `p${place}`, approver_name: '', approver_sub: null }))

test.each([
  { orders: [1, 1, 2], parallel: [false, true, false], sent: [1, 1, 2], names: ['p0', 'p1', 'p2'] },
  { orders: [5, 2, 5], parallel: [false, false, true], sent: [1, 2, 2], names: ['p1', 'p0', 'p2'] },
])('stored orders $orders are sent as $sent', ({ orders, parallel, sent, names }) => {
  // Orders 5, 2, 5 are sorted to 2, 5, 5. The sort is stable, so `p0` stays ahead of `p2`, and the
  // result is numbered 1, 2, 2.
  const line = stepsToLine(stored(...orders))
  expect(line.map((row) => row.parallel)).toEqual(parallel)
  expect(line.map((row) => row.approver_name)).toEqual(names)
  expect(lineToSteps(line).map((step) => step.order)).toEqual(sent)
})

test('a parallel row that is moved to the top keeps its flag but begins the line, and moves no further', () => {
  const moved = moveRow(stepsToLine(stored(1, 1, 2)), 1, -1)
  expect(moved[0]).toMatchObject({ approver_tag: 'p1', parallel: true })
  // `p1` now leads, and `p0` behind it was never parallel, so no two rows share a number.
  expect(lineToSteps(moved).map((step) => step.order)).toEqual([1, 2, 3])
  expect(moveRow(moved, 0, -1)).toEqual(moved)
})
