/*
 * Checks the pure calculations behind the capture overlay and the slide window: cutting out a
 * region, scaling a slide and finding the first slide. None of them needs a rendered component.
 */
import { expect, it } from 'vitest'
import { isRegion, nativeRegion } from './capture-overlay/region'
import { deckScale } from './slides/deck-scale'
import { readHashParams, startPlace } from './slides/window-parameters'

// 2880 pixels over a width of 1440 give a factor of 2, so 10.2 becomes 20.4 and is expected as 20.
// A side of 4 is too small for a region, 5 is enough.
it('a selection is cut out with all the pixels of its display', () => {
  const background = { pngBase64: '', native_width: 2880, native_height: 1800, display_bounds: { width: 1440, height: 900 } }
  expect(nativeRegion({ x: 10.2, y: 20, width: 100, height: 50 }, background)).toEqual({ x: 20, y: 40, width: 200, height: 100 })
  expect([4, 5].map((side) => isRegion({ x: 0, y: 0, width: 100, height: side }))).toEqual([false, true])
})

// The tighter side decides: 2560 × 720 would allow 2 and 1, so 1. 320 × 180 would give 0.25 and is
// raised to 0.5.
it.each([
  [640, 360, 0.5],
  [320, 180, 0.5],
  [2560, 720, 1],
  [1920, 1080, 1.5],
])('a slide in %i × %i is drawn at %f', (width, height, scale) => expect(deckScale({ width, height })).toBe(scale))

// Numbers count from 1, places from 0: 2.9 is floored to 2 and gives place 1, and 99 stops at the
// last place, 4.
it.each([
  ['#slide-viewer?deckId=a&index=3', 2],
  ['#slide-viewer?index=2.9', 1],
  ['#slide-viewer?index=99', 4],
  ['#slide-viewer?index=0', 0],
  ['#slide-viewer?index=-1', 0],
  ['#slide-viewer?index=셋', 0],
  ['#slide-viewer', 0],
])('"%s" begins with slide %i of five', (hash, place) => expect(startPlace(readHashParams(hash).get('index'), 5)).toBe(place))
