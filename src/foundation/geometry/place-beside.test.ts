/*
 * Checks where popovers land beside an anchor and where floating panels are held, in a window of
 * fixed size.
 */
import { expect, test } from 'vitest'
import { clampPanel, firstPanelPosition } from '../kit/panels/panel-position'
import { placeBeside } from './place-beside'

const screen = { width: 1000, height: 800 }
const anchorAt = (left: number, top: number) => ({ left, top, right: left + 40, bottom: top + 30 })

// The box is 240 by 100, with a gap of 6 to the anchor and 8 to the window's edge. At top 760 only
// 10 pixels remain below where 114 are needed, so it goes above: 760 - 6 - 100 = 654. At left 950
// it is pushed back to 1000 - 240 - 8 = 752.
test.each([
  ['below, ends aligned', anchorAt(500, 100), 'bottom-end', { left: 300, top: 136 }],
  ['below, starts aligned', anchorAt(500, 100), 'bottom-start', { left: 500, top: 136 }],
  ['above', anchorAt(500, 400), 'top-end', { left: 300, top: 294 }],
  ['pushed in from the left edge', anchorAt(0, 100), 'bottom-end', { left: 8, top: 136 }],
  ['pushed in from the right edge', anchorAt(950, 100), 'bottom-start', { left: 752, top: 136 }],
  ['above, since there is no room below', anchorAt(500, 760), 'bottom-start', { left: 500, top: 654 }],
  ['below, since there is no room above', anchorAt(500, 20), 'top-start', { left: 500, top: 56 }],
] as const)('a popover stands %s', (_, anchor, placement, corner) => {
  expect(placeBeside(anchor, { width: 240, height: 100 }, placement, screen)).toEqual(corner)
})

test('a floating panel stays where its header can be reached', () => {
  expect(clampPanel({ x: 5000, y: 5000 }, 560, screen)).toEqual({ x: 1000 - 560 - 12, y: 800 - 260 })
  expect(clampPanel({ x: -50, y: -50 }, 560, screen)).toEqual({ x: 12, y: 12 })
  // The window is narrower than the panel, and the lower bound of 12 holds.
  expect(clampPanel({ x: 300, y: 300 }, 560, { width: 320, height: 200 })).toEqual({ x: 12, y: 12 })
  // Without an earlier position the panel starts centred across: (1000 - 560) / 2 = 220.
  expect(firstPanelPosition(undefined, 560, screen)).toEqual({ x: 220, y: 72 })
})
