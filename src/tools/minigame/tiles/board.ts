/** Rows of tiles; 0 is an empty cell. A board is a value: every move gives a new one. */
export type Board = readonly (readonly number[])[]
export type Direction = 'up' | 'down' | 'left' | 'right'

export interface Cell {
  row: number
  column: number
}

/** A tile on its way; two that end in the same cell merge there. */
export interface Slide {
  value: number
  from: Cell
  to: Cell
}

const size = 4
const places = Array.from({ length: size }, (_, place) => place)

export const allCells: readonly Cell[] = places.flatMap((row) => places.map((column) => ({ row, column })))

export const tileAt = (board: Board, { row, column }: Cell): number => board[row]?.[column] ?? 0

const boardOf = (fill: (cell: Cell) => number): Board => places.map((row) => places.map((column) => fill({ row, column })))

const isSame = (a: Cell, b: Cell) => a.row === b.row && a.column === b.column

/** Puts a 2, more rarely a 4, into an empty cell, and says where. */
export function spawnTile(board: Board): { board: Board; cell: Cell | undefined } {
  const empty = allCells.filter((cell) => tileAt(board, cell) === 0)
  const cell = empty[Math.floor(Math.random() * empty.length)]
  if (!cell) return { board, cell }
  const value = Math.random() < 0.9 ? 2 : 4
  return { board: boardOf((other) => (isSame(other, cell) ? value : tileAt(board, other))), cell }
}

export const newBoard = (): Board => spawnTile(spawnTile(boardOf(() => 0)).board).board

/** The cells of one line, from the edge that tiles slide to. */
function lineOf(direction: Direction, line: number): Cell[] {
  const isAcross = direction === 'left' || direction === 'right'
  const cells = places.map((place) => (isAcross ? { row: line, column: place } : { row: place, column: line }))
  return direction === 'right' || direction === 'down' ? cells.reverse() : cells
}

/** Equal tiles that meet become one, from the leading edge on and once in a move. */
function slideLine(board: Board, cells: Cell[]): Slide[] {
  const tiles = cells.filter((cell) => tileAt(board, cell) > 0)
  const slides: Slide[] = []
  let next = 0
  for (let place = 0; next < tiles.length; place++) {
    const [tile, follower] = tiles.slice(next, next + 2)
    const to = cells[place]
    if (!tile || !to) break
    const value = tileAt(board, tile)
    const merged = follower && tileAt(board, follower) === value ? [tile, follower] : [tile]
    slides.push(...merged.map((from) => ({ value, from, to })))
    next += merged.length
  }
  return slides
}

export function moveBoard(board: Board, direction: Direction) {
  const slides = places.flatMap((line) => slideLine(board, lineOf(direction, line)))
  const arriving = (cell: Cell) => slides.filter(({ to }) => isSame(to, cell))
  const moved = boardOf((cell) => arriving(cell).reduce((sum, { value }) => sum + value, 0))
  const mergedCells = allCells.filter((cell) => arriving(cell).length === 2)
  return {
    board: moved,
    gained: mergedCells.reduce((sum, cell) => sum + tileAt(moved, cell), 0),
    hasMoved: slides.some(({ from, to }) => !isSame(from, to)),
    slides,
    mergedCells,
  }
}

export const canMove = (board: Board): boolean =>
  allCells.some(({ row, column }) => {
    const value = tileAt(board, { row, column })
    return value === 0 || value === tileAt(board, { row, column: column + 1 }) || value === tileAt(board, { row: row + 1, column })
  })

export const largestTile = (board: Board): number => Math.max(...board.flat())
