/*
 * Checks the corner search and the warp on small computed pictures. Both work on plain pixel
 * arrays, so no canvas is needed.
 */
import { expect, test } from 'vitest'
import { findCardQuad } from './corners'
import { type Pixels, wholeImageQuad } from './quad'
import { warpPixels } from './warp'

function picture(width: number, height: number, grey: (x: number, y: number) => number): Pixels {
  // Four entries make a pixel, so `at >> 2` is its number: in a width of 3, entry 13 belongs to
  // pixel 3, at x 0 and y 1. Opacity gets the grey value as well.
  const data = new Uint8ClampedArray(4 * width * height).map((_, at) => grey((at >> 2) % width, Math.floor((at >> 2) / width)))
  return { width, height, data }
}

/** Plain in the middle, and full of edges in the four corners. */
const busyCorners = (width: number, height: number) =>
  picture(width, height, (x, y) =>
    Math.abs(x / width - 0.5) > 0.24 && Math.abs(y / height - 0.5) > 0.24 ? (x * x * 7 + y * y * 13) % 251 : 0,
  )

test('corners are found clockwise, in the pixels of the full photo', () => {
  // The copy is an eighth of the photo's size, so the corners must come back enlarged by 8. They
  // are compared in rounded tenths of the photo.
  const quad = findCardQuad(busyCorners(512, 320), { width: 4096, height: 2560 })
  expect(quad?.map(({ x, y }) => [Math.round((x / 4096) * 10), Math.round((y / 2560) * 10)].join())).toEqual(['1,1', '9,1', '9,9', '1,9'])
})

// The flat photo has no edges at all. On the plain table fewer than a fifth of the pixels are
// edges, so the threshold drops to 0 and whole quadrants count, which makes the quad too small.
// The last two fail by their aspect, below 1.2 and above 2.2.
test.each([
  ['a flat photo', picture(80, 50, () => 90)],
  ['a card on a plain table', picture(160, 100, (x, y) => (x > 10 && x < 150 && y > 10 && y < 90 ? 250 : 40))],
  ['an upright card', busyCorners(100, 160)],
  ['a strip', busyCorners(300, 100)],
])('%s gives no corners', (_, photo) => expect(findCardQuad(photo, photo)).toBeUndefined())

test('the warp takes the nearest pixels, and leaves transparent what lies beyond the photo', () => {
  const output = picture(3, 3, () => 0)
  warpPixels(
    picture(3, 2, (x, y) => 10 * y + x + 1),
    wholeImageQuad(3, 2),
    output,
  )
  const channel = (place: number) => [...output.data.filter((_, at) => at % 4 === place)]
  // The output columns fall at x 0, 1.5 and 3: 1.5 rounds to 2, where the value is 3, and 3 is
  // past the last column. The bottom row falls at y 2, also outside.
  expect(channel(0)).toEqual([1, 3, 0, 11, 13, 0, 0, 0, 0])
  expect(channel(3)).toEqual([255, 255, 0, 255, 255, 0, 0, 0, 0])
})
