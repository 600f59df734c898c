/*
 * Draws the board as a CSS grid of buttons, one for each cell, and hands a click to the parent as
 * column and row. It keeps no state: stones, winning line and last move come from the match, and
 * `canPlace` decides whether empty cells can be pressed and show a preview.
 */
import type { GomokuMatch } from '../records'
import { GomokuStone } from './GomokuStone'
import { type Place, stoneOf } from './match'

/**
 * Indexed by the cell's value, so the order must stay empty, black, white, in step with `stoneOf`.
 */
const stoneNames = ['빈 칸', '검은 돌', '흰 돌']

interface GomokuGridProps {
  match: GomokuMatch
  canPlace: boolean
  onPlace(place: Place): void
}

/**
 * `size` sets only the number of columns and the rows come from wrapping, so each row of `grid`
 * must hold exactly `size` cells, or the stones after it would shift.
 */
export function GomokuGrid({ match: { grid, size, your_color, last_move, win_line }, canPlace, onPlace }: GomokuGridProps) {
  const ownStone = stoneOf(your_color)
  return (
    <section
      aria-label="오목판"
      style={{ gridTemplateColumns: `repeat(${size}, minmax(0, 1fr))` }}
      className="grid w-full max-w-110 touch-manipulation overflow-hidden rounded-8 border border-[#8a6a3f]/60 bg-[#d9b98a]"
    >
      {grid.flatMap((row, y) =>
        row.map((stone, x) => (
          <button
            key={`${x},${y}`}
            type="button"
            data-cell={`${x},${y}`}
            aria-label={`${x + 1}열 ${y + 1}행 ${stoneNames[stone]}`}
            disabled={!canPlace || stone !== 0}
            onClick={() => onPlace({ x, y })}
            className="group aspect-square border-[#8a6a3f]/50 border-r border-b"
          >
            <GomokuStone
              value={stone}
              isWinning={win_line?.some(([winX, winY]) => winX === x && winY === y)}
              isLastMove={last_move?.x === x && last_move.y === y}
            />
            {stone === 0 && canPlace && (
              <span className="block size-full opacity-0 group-hover:opacity-45">
                <GomokuStone value={ownStone} />
              </span>
            )}
          </button>
        )),
      )}
    </section>
  )
}
