/*
 * Checks the rules of the board and of the swipe with fixed inputs, so that the random spawn plays
 * no part. Moves are tried on single rows first, then on a column together with its slides, and
 * last come the end of the game and the limits of a swipe.
 */
import { expect, test } from 'vitest'
import { type Board, canMove, moveBoard, spawnTile } from './board'
import { swipeDirection } from './swipe'

const emptyRow = [0, 0, 0, 0]
const rowOf = (row: number[]): Board => [row, emptyRow, emptyRow, emptyRow]

test.each([
  [[2, 2, 2, 2], 'left', [4, 4, 0, 0], 8],
  [[2, 2, 4, 0], 'left', [4, 4, 0, 0], 4],
  [[4, 4, 4, 0], 'right', [0, 0, 4, 8], 8],
  [[0, 2, 0, 2], 'left', [4, 0, 0, 0], 4],
  [[2, 4, 2, 4], 'right', [2, 4, 2, 4], 0],
] as const)('%j moved %s gives %j', (row, direction, moved, gained) => {
  const outcome = moveBoard(rowOf([...row]), direction)
  // The last case shifts nothing, so its equal rows make the expected hasMoved false.
  expect(outcome).toMatchObject({ board: rowOf([...moved]), gained, hasMoved: String(row) !== String(moved) })
})

test('columns slide too, and each tile knows where it came from', () => {
  const board = [[2, 0, 0, 0], emptyRow, [2, 0, 0, 0], [4, 0, 0, 0]]
  // From the bottom the 4 stays and the two 2s make a second 4; the two 4s do not merge in the
  // same move.
  expect(moveBoard(board, 'down').board).toEqual([emptyRow, emptyRow, [4, 0, 0, 0], [4, 0, 0, 0]])
  const { board: up, slides, mergedCells } = moveBoard(board, 'up')
  expect(up).toEqual([[4, 0, 0, 0], [4, 0, 0, 0], emptyRow, emptyRow])
  // A tile that stays has a slide too, from row 0 to row 0.
  expect(slides.map(({ from, to }) => [from.row, to.row])).toEqual([
    [0, 0],
    [2, 0],
    [3, 1],
  ])
  expect(mergedCells).toEqual([{ row: 0, column: 0 }])
})

test('a full board is over only when no neighbours are equal', () => {
  const stuck = [
    [2, 4, 2, 4],
    [4, 2, 4, 2],
    [2, 4, 2, 4],
    [4, 2, 4, 8],
  ]
  expect(canMove(stuck)).toBe(false)
  expect(spawnTile(stuck)).toEqual({ board: stuck, cell: undefined })
  expect(canMove([...stuck.slice(0, 3), [4, 2, 8, 8]])).toBe(true)
  expect(canMove([...stuck.slice(0, 3), [4, 2, 4, 4]])).toBe(true)
  expect(canMove([...stuck.slice(0, 3), [4, 2, 4, 0]])).toBe(true)
})

// An equal way on both axes, as in 30 and 30, counts as vertical, and exactly 24 is already a
// swipe.
test.each([
  [20, 20, undefined],
  [30, 29, 'right'],
  [-30, 10, 'left'],
  [30, 30, 'down'],
  [5, -24, 'up'],
])('a swipe by %s, %s goes %s', (x, y, direction) => {
  expect(swipeDirection({ x, y })).toBe(direction)
})
