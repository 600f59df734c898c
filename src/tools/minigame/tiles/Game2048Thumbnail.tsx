/*
 * Draws a fixed position as a small picture, with the cells and colours of the real game but
 * without numbers on the tiles.
 */
import { allCells, tileAt } from './board'
import { boardColor, emptyCellColor, tileColors } from './colors'

const sample = [
  [2, 4, 8, 2],
  [4, 16, 32, 8],
  [0, 8, 64, 4],
  [2, 0, 128, 16],
]

export function Game2048Thumbnail() {
  return (
    <svg viewBox="0 0 120 54" aria-hidden="true" className="block w-full">
      <rect width="120" height="54" fill={boardColor} />
      {allCells.map((cell) => {
        const value = tileAt(sample, cell)
        // An empty cell must be told apart here, since tileColors would give 0 its dark fallback.
        const fill = value ? tileColors(value).background : emptyCellColor
        return (
          <rect
            key={`${cell.row}${cell.column}`}
            x={36 + 12 * cell.column}
            y={3 + 12 * cell.row}
            width="11"
            height="11"
            rx="2"
            fill={fill}
          />
        )
      })}
    </svg>
  )
}
