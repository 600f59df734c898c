/*
 * Pins the layout limits, the clamping of the list and the reading of stored widths.
 */
import { expect, test } from 'vitest'
import { clampMailListWidth, mailLayoutOf, readStoredWidth } from './layout'

// Both sides of each limit; a phone has no middle layout.
test.each([
  [639, false, 'narrow'],
  [640, false, 'middle'],
  [1079, false, 'middle'],
  [1080, false, 'wide'],
  [1079, true, 'narrow'],
])('a view of %i px (phone: %s) is %s', (width, onPhone, layout) => {
  expect(mailLayoutOf(width, onPhone)).toBe(layout)
})

// 1200 - 240 - 16 leaves 944, while 200 px leave less than nothing and give 0.
test.each([
  [2000, 1200, 944],
  [2000, null, 2000],
  [300, 200, 0],
  [-5, 1200, 0],
])('a list that wants %i px of %s gets %i', (wanted, viewWidth, width) => {
  expect(clampMailListWidth(wanted, viewWidth)).toBe(width)
})

// Zero is a valid width and must not fall back.
test.each([
  ['-1', 360],
  ['wide', 360],
  ['0', 0],
  ['410.6', 411],
])('the stored width "%s" reads as %i', (stored, width) => {
  localStorage.setItem('width', stored)
  expect(readStoredWidth('width', 360)).toBe(width)
})
