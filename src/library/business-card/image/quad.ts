import type { Point } from '~/foundation/geometry/measure'

/** In pixels of the uncropped photo at its natural size. */
export type CardPoint = Point

/** Clockwise from the top left. */
export type CardQuad = readonly [CardPoint, CardPoint, CardPoint, CardPoint]

/** Red, green, blue and opacity of each pixel, row by row. */
export type Pixels = Pick<ImageData, 'width' | 'height' | 'data'>

export const wholeImageQuad = (width: number, height: number): CardQuad => [
  { x: 0, y: 0 },
  { x: width, y: 0 },
  { x: width, y: height },
  { x: 0, y: height },
]

export function withCorner([topLeft, topRight, bottomRight, bottomLeft]: CardQuad, corner: number, point: CardPoint): CardQuad {
  const at = (place: number, present: CardPoint) => (place === corner ? point : present)
  return [at(0, topLeft), at(1, topRight), at(2, bottomRight), at(3, bottomLeft)]
}
