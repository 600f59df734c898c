export interface PixelSprite {
  rows: string[]
  /** The length of the longest row. */
  cols: number
  cellRows: number
  /** Neighbouring cells of a row in one piece. */
  runs: { column: number; row: number; length: number }[]
}

/** Reads a picture drawn with letters: "#" is a filled cell, anything else an empty one. */
export function pixelSprite(grid: string): PixelSprite {
  const rows = grid.replace(/^\n/, '').replace(/\n$/, '').split('\n')
  return {
    rows,
    cols: Math.max(...rows.map((row) => row.length)),
    cellRows: rows.length,
    runs: rows.flatMap((cells, row) => [...cells.matchAll(/#+/g)].map((run) => ({ column: run.index, row, length: run[0].length }))),
  }
}

export const spriteSize = ({ cols, cellRows }: PixelSprite, scale: number) => ({ w: cols * scale, h: cellRows * scale })

type SpriteCanvas = Pick<CanvasRenderingContext2D, 'fillStyle' | 'fillRect' | 'getTransform'>

/**
 * Cells end on whole pixels of the screen, counted from the sprite's corner: with edges in between, hairlines would show
 * through the figure, and its cells would change their width while it moves.
 */
export function drawPixelSprite(context: SpriteCanvas, { runs }: PixelSprite, x: number, y: number, scale: number, color: string): void {
  const pixelsPerUnit = context.getTransform().a
  const snap = (units: number) => Math.round(units * pixelsPerUnit) / pixelsPerUnit
  const left = snap(x)
  const top = snap(y)
  context.fillStyle = color
  for (const { column, row, length } of runs) {
    const from = snap(column * scale)
    const above = snap(row * scale)
    context.fillRect(left + from, top + above, snap((column + length) * scale) - from, snap((row + 1) * scale) - above)
  }
}
