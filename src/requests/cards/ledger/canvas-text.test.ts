/*
 * Checks wrapping and shortening with a fake measurer instead of a canvas.
 */
import { expect, test } from 'vitest'
import { shortenCanvasText, wrapCanvasText } from './canvas-text'

/**
 * Counts code points, so an emoji is 10 wide, not 20.
 */
const tenEach = { measureText: (text: string) => ({ width: 10 * [...text].length }) }

test.each([
  ['가나다라마\n\n바', 30, ['가나다', '라마', '', '바']],
  ['😀😀😀', 20, ['😀😀', '😀']],
  ['가나', 5, ['가', '나']],
  [null, 30, ['']],
])('%j is wrapped to %i', (text, width, lines) => {
  expect(wrapCanvasText(tenEach, text, width)).toEqual(lines)
})

// At 39, "남궁민…" would still take 40.
test.each([
  ['남궁민서', 40, '남궁민서'],
  ['남궁민서', 39, '남궁…'],
  ['😀', 5, '😀…'],
])('%s is shortened to %i', (text, width, shortened) => {
  expect(shortenCanvasText(tenEach, text, width)).toBe(shortened)
})
