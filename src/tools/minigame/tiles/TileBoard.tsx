/*
 * Draws a board in two layers: a still grid of empty cells, and over it the tiles of the latest
 * turn. The tiles come from the turn's slides, merges and spawns, not from a walk over the board,
 * so the turn must account for each tile. Browsers play the movement themselves, from the starting
 * styles of freshly made elements.
 */
import type { CSSProperties } from 'react'
import { classes } from '~/foundation/kit/classes'
import { allCells, type Board, type Cell, type Slide, tileAt } from './board'
import { boardColor, emptyCellColor, tileColors } from './colors'

/** How a board came about, to show it happening. */
export interface Turn {
  /**
   * Must differ from one turn to the next: as the key of the tile layer it makes React build new
   * elements, without which no starting style would apply.
   */
  number: number
  slides: Slide[]
  mergedCells: Cell[]
  spawned: Cell[]
}

const textSize = (value: number) => {
  if (value >= 1024) return 'text-2xl'
  return value >= 128 ? 'text-3xl' : 'text-4xl'
}

interface TileProps {
  value: number
  cell: Cell
  /** Where it slides from; one without appears in its cell, once the others have arrived. */
  from?: Cell
}

function Tile({ value, cell, from }: TileProps) {
  // The way back to the old cell, in cells: a tile that goes from column 3 to column 0 gets 3
  // across, so it starts three tiles and three gaps to the right.
  const style: CSSProperties & { '--across': number; '--down': number } = {
    gridRow: cell.row + 1,
    gridColumn: cell.column + 1,
    '--across': from ? from.column - cell.column : 0,
    '--down': from ? from.row - cell.row : 0,
    ...tileColors(value),
  }
  return (
    <span
      style={style}
      className={classes(
        'grid place-items-center rounded-8 font-bold tabular-nums motion-reduce:transition-none',
        textSize(value),
        from
          ? 'transition-[translate] duration-100 ease-out starting:[translate:calc(var(--across)*(100%+8px))_calc(var(--down)*(100%+8px))]'
          : 'transition-[scale,opacity] delay-75 duration-100 starting:scale-60 starting:opacity-0',
      )}
    >
      {value}
    </span>
  )
}

const grid = 'grid grid-cols-4 grid-rows-4 gap-2'

/** The board in words: "2 · 4 ·, · · · 2, …" */
const boardText = (board: Board) => board.map((row) => row.map((value) => value || '·').join(' ')).join(', ')

export function TileBoard({ board, turn }: { board: Board; turn: Turn }) {
  const slidTiles = turn.slides.map(({ value, from, to }) => ({ value, cell: to, from }))
  // In a merge of two 2s both slide into the cell, and the 4 read from the new board comes later
  // in the list, so it covers them.
  const newTiles = [...turn.mergedCells, ...turn.spawned].map((cell) => ({ value: tileAt(board, cell), cell, from: undefined }))
  return (
    <div role="img" aria-label={boardText(board)} style={{ background: boardColor }} className="relative rounded-12 p-2">
      <div className={classes(grid, 'auto-rows-fr')}>
        {allCells.map(({ row, column }) => (
          <span key={`${row}${column}`} style={{ background: emptyCellColor }} className="aspect-square rounded-8" />
        ))}
      </div>
      {/* Made anew with each turn, so that every tile starts from where it was. */}
      <div key={turn.number} className={classes(grid, 'absolute inset-2')}>
        {[...slidTiles, ...newTiles].map((tile, place) => (
          <Tile key={place} {...tile} />
        ))}
      </div>
    </div>
  )
}
