/*
 * Works out the geometry of bar, line and area charts, without drawing anything. scalesOf maps
 * values and label positions to SVG units; barsOf needs its result for the same data, or the bars
 * would miss the grid.
 */
import { formatChartNumber, plot, plotHeight, plotWidth, positiveSum, type Series } from './geometry'

export interface CartesianData {
  chartType: string
  labels: string[]
  /** Normalised. */
  series: Series[]
  stacked: boolean
}

export type Scales = ReturnType<typeof scalesOf>

const valuesAt = (series: Series[], index: number) => series.map(({ values }) => values[index] ?? 0)

export function scalesOf({ chartType, labels, series, stacked }: CartesianData) {
  // A stack is as high as the sum of its positive parts, so the sums set the range here.
  const values =
    stacked && chartType !== 'line'
      ? labels.map((_, index) => positiveSum(valuesAt(series, index)))
      : series.flatMap(({ values }) => values)
  // Starting from 0 keeps the zero line inside the scale, and also covers an empty list.
  const low = values.reduce((a, b) => Math.min(a, b), 0)
  // `|| 1` prevents a division by zero when all values are 0. The factor leaves room above: 50 and
  // -50 give 108, not 100.
  const span = (values.reduce((a, b) => Math.max(a, b), 0) - low || 1) * 1.08
  // Without labels this is Infinity, but normalised series are then empty too, and nothing asks
  // for a position.
  const slot = plotWidth / labels.length
  const y = (value: number) => plot.bottom - ((value - low) / span) * plotHeight
  return {
    slot,
    x: (index: number) => plot.left + slot * index + slot / 2,
    y,
    grid: [0, 1, 2, 3, 4].map((step) => low + (span * step) / 4).map((level) => ({ y: y(level), text: formatChartNumber(level) })),
  }
}

/** For each series, its bars. */
export function barsOf({ series, stacked }: CartesianData, { slot, x, y }: Scales) {
  const groupWidth = slot * 0.7
  const lane = groupWidth / series.length
  // A `rect` can't have a negative height, so the upper edge and the distance are taken whichever
  // way the bar points.
  const between = (one: number, other: number) => ({ y: Math.min(y(one), y(other)), height: Math.abs(y(one) - y(other)) })
  return series.map(({ values }, place) =>
    values.map((value, index) => {
      const left = x(index) - groupWidth / 2
      if (!stacked) return { x: left + lane * place, width: lane * 0.86, ...between(0, value) }
      // Negative values add nothing to a stack: for 50, -50, 50 the third bar runs from 50 to 100.
      const below = positiveSum(valuesAt(series.slice(0, place), index))
      return { x: left, width: groupWidth, ...between(below, below + Math.max(0, value)) }
    }),
  )
}

export function shownLabel(label: string, count: number): string {
  // Spread into code points, so that the cut can't split a surrogate pair. Among 13 labels,
  // '2024-01-15' becomes '2024-0…'.
  const letters = [...label]
  return count > 12 && letters.length > 6 ? `${letters.slice(0, 6).join('')}…` : label
}
