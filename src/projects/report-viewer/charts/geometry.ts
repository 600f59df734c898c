/**
 * Holds the measures, colours and number helpers that the report charts share. The plot is the
 * drawing area left inside the margins, from 52 to 704 across and from 24 to 308 down. SVG's y
 * grows downwards, so `plot.bottom` is the larger number.
 */
export const reportChartWidth = 720
export const reportChartHeight = 360
const reportChartMargins = { top: 24, right: 16, bottom: 52, left: 52 }

export const plot = {
  left: reportChartMargins.left,
  right: reportChartWidth - reportChartMargins.right,
  top: reportChartMargins.top,
  bottom: reportChartHeight - reportChartMargins.bottom,
}
export const plotWidth = plot.right - plot.left
export const plotHeight = plot.bottom - plot.top

const reportChartPalette = [
  '#3182F6',
  '#191F28',
  '#8B95A1',
  '#4E5968',
  '#7CA8F7',
  '#C4CAD2',
  '#1E40AF',
  '#64748B',
  '#0EA5E9',
  '#334155',
  '#93C5FD',
  '#475569',
]

/**
 * Starts again after the last colour: with 12 of them, index 12 looks like index 0.
 */
export const colorAt = (index: number) => reportChartPalette[index % reportChartPalette.length] ?? ''

export interface Series {
  name: string
  values: number[]
}

/** Exactly one value for each label. */
export const normaliseSeries = (series: Series[], labels: string[]): Series[] =>
  series.map(({ name, values }) => ({ name, values: labels.map((_, index) => values[index] ?? 0) }))

/**
 * Negative values count as 0, in the stacks as in the pies; both need parts that add up to the
 * whole.
 */
export const positiveSum = (values: number[]) => values.reduce((sum, value) => sum + Math.max(0, value), 0)

/** Ties go away from zero. `toFixed` alone would take 1,150 for 1.1k, since 1.15 is a little less in binary. */
const oneDecimal = (value: number, unit: number) => ((Math.sign(value) * Math.round((Math.abs(value) * 10) / unit)) / 10).toFixed(1)

/**
 * The unit is chosen before rounding. NaN and the infinities become '0', so they can't show up as
 * text in a chart.
 */
export function formatChartNumber(value: number): string {
  if (!Number.isFinite(value)) return '0'
  if (Math.abs(value) >= 1_000_000) return `${oneDecimal(value, 1_000_000)}M`
  if (Math.abs(value) >= 1000) return `${oneDecimal(value, 1000)}k`
  return Number.isInteger(value) ? String(value) : oneDecimal(value, 1)
}
