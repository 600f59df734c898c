/*
 * Pins down the number format, the scales, the bars and the pie slices by their results, without
 * rendering a component. The expected positions follow from the plot's size and margins in
 * geometry.ts, so a change there changes them too.
 */
import { expect, test } from 'vitest'
import { barsOf, scalesOf } from './cartesian'
import { formatChartNumber } from './geometry'
import { slicesOf } from './pie'

/**
 * Each value becomes a series of its own under a single label, so the bars stand side by side or
 * in one stack.
 */
const chart = (stacked: boolean, ...values: number[]) => ({
  chartType: 'bar',
  labels: ['a'],
  stacked,
  series: values.map((value) => ({ name: '', values: [value] })),
})

test('figures are short, and ties go away from zero', () => {
  // 999,960 stays below the limit for M, and its rounding then gives 1000.0k.
  const figures = [999, 1150, 2000, 1_250_000, 0.25, -0.25, 999_960, Number.NaN]
  expect(figures.map(formatChartNumber)).toEqual(['999', '1.2k', '2.0k', '1.3M', '0.3', '-0.3', '1000.0k', '0'])
})

test('a chart of zeros still has a scale', () => {
  // The span is 1 × 1.08, so the steps are 0.27 apart before rounding.
  expect(scalesOf(chart(false, 0)).grid.map(({ text }) => text)).toEqual(['0', '0.3', '0.5', '0.8', '1.1'])
})

test.each([
  ['hangs below the zero line', chart(false, 50, -50), ['45 131', '177 131']],
  ['has no height in a stack', chart(true, 50, -50, 50), ['177 131', '177 0', '45 131']],
])('a negative bar %s', (_, data, expected) => {
  const bars = barsOf(data, scalesOf(data)).flat()
  expect(bars.map(({ y, height }) => `${Math.round(y)} ${Math.round(height)}`)).toEqual(expected)
})

test('slices of more than 6 % say their share, and empty ones draw nothing', () => {
  const shares = (values: number[]) => slicesOf(values, false).map(({ index, label }) => `${index} ${label?.text ?? ''}`)
  // 60 of 1,000 is exactly 6 % and gets no label; 61 does.
  expect(shares([60, 61, 879])).toEqual(['0 ', '1 6%', '2 88%'])
  expect(shares([0, 5, -3])).toEqual(['1 100%'])
  expect(shares([0, -1])).toEqual([])
})

test('the only slice of a donut is a whole ring', () => {
  // Picks out the points where the arcs start and end: top, bottom and top again, on the outer
  // circle and then on the inner one.
  expect(slicesOf([5], true)[0]?.path.match(/\d+\.\d\d \d+\.\d\d(?= [AZ])/g)).toEqual([
    ...['378.00 30.00', '378.00 302.00', '378.00 30.00'],
    ...['378.00 87.12', '378.00 244.88', '378.00 87.12'],
  ])
})
