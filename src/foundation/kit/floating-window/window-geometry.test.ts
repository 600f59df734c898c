/*
 * Checks the rectangle arithmetic against a fixed page with literal results, and then what is
 * accepted back from local storage.
 */
import { expect, test } from 'vitest'
import { centredWindowRect, clampWindowRect, maximisedWindowRect, readWindowGeometry, resizeRectFromEdge } from './window-geometry'

const page = { w: 1000, h: 700, topSafe: 32 }
const rect = { x: 100, y: 100, w: 600, h: 500 }

// The 'nw' drag far past the limit leaves the right edge at 700 and the bottom at 600, so x stops
// at 700 - 480 = 220 and y at 600 - 420 = 180.
test.each([
  ['opens below the title bar', clampWindowRect(centredWindowRect(page, { w: 900, h: 720 }), page), { x: 50, y: 40, w: 900, h: 652 }],
  ['fills the page less its margins', maximisedWindowRect(page), { x: 8, y: 40, w: 984, h: 652 }],
  ['comes back from a larger screen', clampWindowRect({ ...rect, x: 2000, y: 900 }, page), { ...rect, x: 392, y: 192 }],
  ['keeps its smallest width in a narrower page', clampWindowRect(rect, { ...page, w: 390 }), { ...rect, x: 8, w: 480 }],
  ['stops shrinking without moving its other edges', resizeRectFromEdge(rect, 'nw', 1000, 1000, page), { x: 220, y: 180, w: 480, h: 420 }],
  ['stops growing short of the edges', resizeRectFromEdge(rect, 'se', 5000, 5000, page), { ...rect, w: 892, h: 592 }],
])('a window %s', (_what, placed, expected) => {
  expect(placed).toEqual(expected)
})

// A missing or mistyped number rejects the whole record, while a `maximized` that is not exactly
// `true` only counts as false.
test.each([
  ['{', undefined],
  ['{"x":1,"y":2,"w":600}', undefined],
  ['{"x":"1","y":2,"w":600,"h":500}', undefined],
  ['{"x":1,"y":2,"w":600,"h":500,"maximized":1}', { x: 1, y: 2, w: 600, h: 500, maximized: false }],
])('the stored geometry %s', (stored, expected) => {
  localStorage.setItem('window', stored)
  expect(readWindowGeometry('window')).toEqual(expected)
})
