/*
 * Checks the colour conversions, the contrast grades and the written notations. The OKLCH and
 * contrast sums are compared with culori over a grid of colours, while parsing, formatting and
 * grading are held against fixed examples. The cases at the edges matter most: malformed
 * hexadecimal, channels out of range, black, and a hue that rounds up to 360.
 */
import { oklch, wcagContrast } from 'culori'
import { expect, it, test } from 'vitest'
import { formatHexColor, parseHexColor, type RgbColor, rgbToHsl, rgbToHsv, rgbToOklch } from './colour'
import { checkWcagContrast, isLightColor } from './contrast'
import { notationsOf } from './notations'

const white = { r: 255, g: 255, b: 255 }
/**
 * Eleven steps per channel make 1331 colours. 10 and 11 lie on either side of the bend in the sRGB
 * curve: 10 / 255 is 0.039 and 11 / 255 is 0.043, with the limit at 0.04045.
 */
const steps = [0, 1, 10, 11, 51, 102, 128, 153, 204, 254, 255]
const grid: RgbColor[] = steps.flatMap((r) => steps.flatMap((g) => steps.map((b) => ({ r, g, b }))))
/**
 * Culori takes channels from 0 to 1.
 */
const forCulori = ({ r, g, b }: RgbColor) => ({ mode: 'rgb' as const, r: r / 255, g: g / 255, b: b / 255 })

test('OKLCH and contrast agree with another library all over the colour space', () => {
  for (const color of grid) {
    const expected = oklch(forCulori(color))
    const { l, c, h } = rgbToOklch(color)
    expect(l).toBeCloseTo(expected.l, 4)
    expect(c).toBeCloseTo(expected.c, 4)
    // The hue of a grey means nothing.
    if (expected.c > 0.01) expect(Math.abs(((h - (expected.h ?? 0) + 540) % 360) - 180)).toBeLessThan(0.05)
    for (const other of [white, { r: 79, g: 70, b: 229 }]) {
      expect(checkWcagContrast(color, other).ratio).toBeCloseTo(wcagContrast(forCulori(color), forCulori(other)), 2)
    }
  }
})

it.each([
  [' #4F46E5 ', '#4f46e5'],
  ['4f4', '#44ff44'],
  ['#4f46e', undefined],
  ['#4f46e5ff', undefined],
  ['##abc', undefined],
  ['red', undefined],
  ['', undefined],
])('reads "%s" as %s', (text, hex) => {
  // The && hands an undefined colour on as it is, so rejected texts are compared with undefined.
  const color = parseHexColor(text)
  expect(color && formatHexColor(color)).toBe(hex)
})

test('channels out of range are held within it, and halves are rounded upwards', () => {
  // 79.5 rounds to 80, which is 50 in hexadecimal.
  expect(formatHexColor({ r: 79.5, g: -3, b: 300 })).toBe('#5000ff')
})

test('a colour reads the same in every notation', () => {
  const texts = notationsOf('#4f46e5', { r: 79, g: 70, b: 229 }).map(({ text }) => text)
  expect(texts).toEqual(['#4f46e5', 'rgb(79, 70, 229)', 'hsl(243, 75%, 59%)', 'hsv(243, 69%, 90%)', 'oklch(51.1% 0.230 277.0)'])
  expect([rgbToHsl({ r: 255, g: 0, b: 1 }).h, rgbToHsv({ r: 255, g: 0, b: 0 }).h]).toEqual([360, 0])
  expect(rgbToHsv({ r: 0, g: 0, b: 0 })).toEqual({ h: 0, s: 0, v: 0 })
})

test('the grades follow the ratio, and a middle grey is not light', () => {
  // A ratio of 6.29 passes the limits of 3 and 4.5 but not that of 7, so only aaa is false.
  const { ratio, ...grades } = checkWcagContrast({ r: 79, g: 70, b: 229 }, white)
  expect(ratio.toFixed(2)).toBe('6.29')
  expect(grades).toEqual({ aa: true, aaa: false, aaLarge: true, aaaLarge: true })
  // The grey is half of the encoded range but only about 0.22 in luminance; yellow reaches about
  // 0.93.
  expect(
    [
      { r: 128, g: 128, b: 128 },
      { r: 255, g: 255, b: 0 },
    ].map(isLightColor),
  ).toEqual([false, true])
})
