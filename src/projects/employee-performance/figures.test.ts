/*
 * Checks the calculations behind the performance screens: number formats, grouping of metrics,
 * steps between months, score colours and the points of the gauge, radar and trend. They are
 * called directly, without rendering.
 */
import { expect, test } from 'vitest'
import { formatMetricByKey, groupMetrics, metricLabel } from './metrics'
import { halfYearLabel, isPeriod, shiftPeriod } from './periods'
import { gradeStyle, scoreColor } from './score-bands'
import { gaugeShape, radarPoint, trendPoints } from './snapshot/geometry'

// The key chooses the format: a rate of 0.875 becomes 88%, days and hours keep one decimal even
// for a whole 4, and a count is rounded. Zero is a value like any other; only null reads as a
// dash.
test.each([
  [0.875, 'task_ontime_rate', '88%'],
  [2.26, 'task_cycle_days', '2.3일'],
  [4, 'approval_turnaround_hours', '4.0시간'],
  [12.6, 'github_prs', '13'],
  [0, 'github_prs', '0'],
  [null, 'task_ontime_rate', '—'],
])('%s of %s reads %s', (value, key, text) => expect(formatMetricByKey(value, key)).toBe(text))

// `constructor` exists on every plain object, so a careless lookup by key would find the inherited
// member. It has to count as unknown, under execution and with its key as label. Execution comes
// first although the goal metric was passed in first.
test('metrics are grouped in the order of the dimensions, unknown ones under execution, and only those that apply', () => {
  const metric = (key: string, applicable = true) => ({ key, applicable, raw: 1, normalized: 1, percentile: 1 })
  const groups = groupMetrics([metric('goal_attainment'), metric('github_prs', false), metric('constructor'), metric('task_cycle_days')])
  expect(groups.map(({ dimension, metrics }) => [dimension, metrics.map(({ key }) => metricLabel(key))])).toEqual([
    ['execution', ['constructor', '평균 처리일']],
    ['goal', ['목표 달성도']],
  ])
})

// A band includes its lower edge, and scores are not rounded up into it: 90 is S, 89.99 still A.
test.each([
  [90, 'S'],
  [89.99, 'A'],
  [60, 'C'],
  [0, 'anything else'],
])('a score of %s has the colour of the grade %s', (score, grade) => expect(scoreColor(score)).toBe(gradeStyle(grade).color))

// June closes the first half and July opens the second. A text without a month passes through
// `halfYearLabel` unchanged, and `isPeriod` insists on two digits for the month.
test('months step across the year and fall into its halves', () => {
  expect([shiftPeriod('2026-01', -1), shiftPeriod('2026-12', 1)]).toEqual(['2025-12', '2027-01'])
  expect(['2026-06', '2026-07', '2026'].map(halfYearLabel)).toEqual(['2026-H1', '2026-H2', '2026'])
  expect(['2026-3', ''].some(isPeriod)).toBe(false)
})

/**
 * Coordinates come from trigonometry and scaling, so a difference below 0.05 is accepted.
 */
const near = (x: number, y: number) => ({ x: expect.closeTo(x, 1), y: expect.closeTo(y, 1) })

// At width 200 these points lie on a half circle around (100, 118) with radius 84. A score of 75
// stands at 45 degrees: 100 + 59.4 and 118 - 59.4. Scores of -5 and 104 stop at the two ends.
test.each([
  [-5, near(16, 118)],
  [50, near(100, 34)],
  [75, near(159.4, 58.6)],
  [104, near(184, 118)],
])('the arc of a gauge at %s ends on its track', (score, end) => expect(gaugeShape(score, 200).end).toEqual(end))

// The centre is (115, 115) and the axes are 72 degrees apart, so index 1 lies to the upper right.
// A value of 0 falls on the centre whatever its axis.
test('the radar begins at the top and goes clockwise', () => {
  expect([radarPoint(230, 0, 100), radarPoint(230, 1, 100), radarPoint(230, 3, 0)]).toEqual([near(115, 34), near(192, 90), near(115, 115)])
})

// With 6 left free at each edge, a height of 64 has 52 to draw on. On a scale to 100, a score of
// 50 lies at 6 + 26 = 32; with 120 in the list the scale grows to 120, and 60 lies at the same
// height.
test('a trend is drawn from 0 to 100 unless a score lies outside', () => {
  expect(trendPoints([50, 100], 280, 64)).toMatchObject([near(6, 32), near(274, 6)])
  expect(trendPoints([60, 120], 280, 64)).toMatchObject([near(6, 32), near(274, 6)])
})
