/*
 * Draws a pixel sprite as a single SVG path, placed and scaled by its transform.
 */
import type { PixelSprite } from './sprite'

interface SpriteShapeProps {
  sprite: PixelSprite
  x: number
  y: number
  scale: number
  fill: string
}

/** A sprite as part of a vector picture. */
export function SpriteShape({ sprite: { runs }, x, y, scale, fill }: SpriteShapeProps) {
  // Each run becomes a closed rectangle one cell high: column 2, row 3, length 4 gives `M2
  // 3h4v1h-4z`.
  const path = runs.map(({ column, row, length }) => `M${column} ${row}h${length}v1h-${length}z`).join('')
  return <path d={path} fill={fill} transform={`translate(${x} ${y}) scale(${scale})`} />
}
