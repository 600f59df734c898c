import { expect, test } from 'vitest'
import { applyDither } from './dither'
import { imageDataToBits, rotateBitmap90 } from './dots'
import { wrapTextLines } from './text-lines'

/** Grey pixels, row by row. */
function picture(rows: number[][]) {
  const data = new Uint8ClampedArray(rows.flat().flatMap((grey) => [grey, grey, grey, 255]))
  return { data, width: rows[0]?.length ?? 0, height: rows.length }
}

/** "#" for each black dot. */
function dithered(rows: number[][], method: string): string[] {
  // Held in a variable because `applyDither` changes the pixels in place and the dots are then
  // read from the same object.
  const pixels = picture(rows)
  applyDither(pixels, method)
  return imageDataToBits(pixels).map((row) => row.map((dot) => (dot ? '#' : '.')).join(''))
}

const grey128 = Array.from({ length: 4 }, () => [128, 128, 128, 128])

test.each([
  ['the middle is white by a plain threshold', 'threshold', [[127, 128, 129]], ['#..']],
  ['and black where errors are passed on', 'floyd-steinberg', [[128]], ['#']],
  ['also by Atkinson', 'atkinson', [[128]], ['#']],
  ['the matrix makes half of an even grey black', 'bayer', grey128, ['#.#.', '.#.#', '#.#.', '.#.#']],
  // From the dark end of the first row the error would make 100 white.
  [
    'the error of a row does not reach the next one',
    'floyd-steinberg',
    [
      [255, 128],
      [100, 255],
    ],
    ['.#', '#.'],
  ],
  [
    'nor does that of Atkinson',
    'atkinson',
    [
      [255, 255, 128],
      [120, 255, 255],
    ],
    ['..#', '#..'],
  ],
  ['a dark area keeps its share of black', 'atkinson', [[100, 100, 100, 100, 100, 100]], ['###.##']],
])('%s', (_, method, rows, expected) => {
  expect(dithered(rows, method)).toEqual(expected)
})

test('an unknown method leaves the shades as they are', () => {
  const pixels = picture([[10, 200]])
  applyDither(pixels, 'other')
  expect(pixels).toEqual(picture([[10, 200]]))
})

test('a quarter turn clockwise brings the left edge first, from the bottom up', () => {
  // Six different numbers instead of dots show where each cell goes: two rows of three become
  // three rows of two.
  expect(
    rotateBitmap90([
      [1, 2, 3],
      [4, 5, 6],
    ]),
  ).toEqual([
    [4, 1],
    [5, 2],
    [6, 3],
  ])
  expect(rotateBitmap90([])).toEqual([])
})

/** Every sign is ten wide. */
const measure = { measureText: (text: string) => ({ width: [...text].length * 10 }) as TextMetrics }

// At width 60 six signs fit: "회의실 안내" fills the line, the space after it would be the seventh and
// is dropped. At 40 the seven-letter word is cut after four, and its remaining two leave room for
// the space and "c".
test.each([
  ['an empty line is kept', 'A\n\nB', 100, ['A', '', 'B']],
  ['one of spaces alone is none', 'A\n   \nB', 100, ['A', 'B']],
  ['words go to the next line, without the space between', '회의실 안내 표지', 60, ['회의실 안내', '표지']],
  ['a word too long is broken, and the next one follows it', 'ab 가나다라마바 c', 40, ['ab', '가나다라', '마바 c']],
  ['a sign is never halved', '😀😀😀', 20, ['😀😀', '😀']],
  ['without a width there is one line', 'A B\nC', 0, ['A B\nC']],
])('%s', (_, text, width, lines) => {
  expect(wrapTextLines(measure, text, width)).toEqual(lines)
})
