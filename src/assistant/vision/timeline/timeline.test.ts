/*
 * Checks the arithmetic of the timeline without rendering it: effort texts, spans, ticks, the
 * range and the arrows. Times are local days of March 2026 with `now` fixed at the 20th, so the
 * numbers in the tables read as dates.
 */
import { expect, test } from 'vitest'
import { dayMs } from '~/foundation/dates/durations'
import type { VisionItem } from '../data/records'
import { groupByPriority } from '../items/groups'
import { sampleItem } from '../testing/sample-item'
import { dependencyArrows, layOutTimeline } from './rows'
import { placeTicks, visionTimelineRange, visionTimelineTicks } from './scale'
import { computeItemSpan, parseEffortDays } from './spans'

/**
 * Month 2 is March, as months count from 0. Hours may run over: `day(1, -12)` is noon of the last
 * day of February.
 */
const day = (date: number, hour = 0) => new Date(2026, 2, date, hour)
const at = (date: number, hour?: number) => day(date, hour).toISOString()
const now = day(20).getTime()

// Two numbers give their middle, and weeks count sevenfold: 1 to 2 weeks is 1.5 × 7 = 10.5.
// "1.2.3일" fits the pattern but is no number, while "약 2주" fails because it doesn't begin with
// one.
test.each([
  ['1~2일', 1.5],
  ['0.5일', 0.5],
  [' 2주 정도', 14],
  ['3 days', 3],
  ['1-2 Weeks', 10.5],
  ['1 – 3일', 2],
  ['한 달', undefined],
  ['1.2.3일', undefined],
  ['약 2주', undefined],
  [undefined, undefined],
])('an effort of %j is %j days', (effort, days) => expect(parseEffortDays(effort)).toBe(days))

test.each([
  { why: 'a new item with an effort', item: { effort: '1~2일' }, days: [10, 11.5], isEstimated: true },
  { why: 'half a day at least', item: { effort: '0.2일' }, days: [10, 10.5], isEstimated: true },
  { why: 'a week for who does not say', item: { status: 'blocked' }, days: [10, 17], isEstimated: true },
  { why: 'work under way lasts until now', item: { status: 'in_progress' }, days: [10, 20] },
  { why: 'done when it was completed', item: { status: 'done', completed_at: at(14) }, days: [10, 14] },
  { why: 'done without that time', item: { status: 'done' }, days: [10, 12] },
  { why: 'ended before it began', item: { status: 'cancelled', updated_at: at(3) }, days: [10, 10.5] },
  {
    why: 'begun before it was written down',
    item: {
      status: 'done',
      updates: [
        { at: at(2), by: 'me', delta: '', progress: 0 },
        { at: at(4), by: 'me', delta: '', progress: 10 },
      ],
    },
    days: [4, 12],
  },
  { why: 'times that cannot be read', item: { status: 'in_progress', created_at: '곧', updated_at: '' }, days: [20, 20.5] },
] satisfies { why: string; item: Partial<VisionItem>; days: number[]; isEstimated?: true }[])(
  'span: $why',
  ({ item, days, isEstimated = false }) => {
    // Created on the 10th and updated on the 12th, unless the row says otherwise.
    const span = computeItemSpan(sampleItem({ created_at: at(10), updated_at: at(12), ...item }), now)
    // Midnight of the 1st is 1, so 10.5 is noon of the 10th.
    const dayOf = (time: number) => 1 + (time - day(1).getTime()) / dayMs
    expect([dayOf(span.start), dayOf(span.end)]).toEqual(days)
    expect(span.isEstimated).toBe(isEstimated)
  },
)

// The lengths lie at or just past the limits of the steps: 21 days still have daily ticks, 22
// weekly ones.
test.each([
  { days: 21, labels: ['3/2', '3/3'], step: 1 },
  { days: 22, labels: ['3/2', '3/9'], step: 7 },
  { days: 91, labels: ['2026-03', '2026-04'], step: 30 },
  { days: 366, labels: ['2026 Q1', '2026 Q2'], step: 90 },
])('$days days have a tick every $step', ({ days, labels }) => {
  // Starts at 15:00, so the first tick, at midnight, lies before the range.
  const start = day(2, 15).getTime()
  const ticks = visionTimelineTicks({ start, end: start + days * dayMs, days })
  expect(ticks.slice(0, 2).map(({ label }) => label)).toEqual(labels)
  // 2 March 2026 is a Monday and among the first seven days of its month, which makes it major for
  // the daily and weekly steps. The longer steps ask for January.
  expect(ticks[0]).toMatchObject({ t: day(2).getTime(), major: days < 91 })
})

test('labels that would overlap are left out, and so are the lines of a mistyped year', () => {
  const start = day(2).getTime()
  // Ticks are about 19 px apart and "3/2" needs 3 × 7 + 10 = 31, so every second label fits.
  // "3/10" needs 38, just under the 38.1 between two ticks.
  const labelled = placeTicks({ start, end: start + 21 * dayMs, days: 21 }, 400).filter(({ hasRoom }) => hasRoom)
  expect(labelled.map(({ label }) => label)).toEqual('3/2 3/4 3/6 3/8 3/10 3/12 3/14 3/16 3/18 3/20 3/22'.split(' '))
  // A thousand years make some 4000 ticks of 90 days, but lines keep 3 px between them, so 400 px
  // hold 134 at most.
  const early = Date.UTC(1026, 0)
  expect(placeTicks({ start: early, end: start, days: 365_000 }, 400).length).toBeLessThan(140)
})

test('the range has a margin, and two weeks around now without any item', () => {
  // Ten days get a margin of half a day at each side, 11 in all.
  const span = { id: '', start: day(1).getTime(), end: day(11).getTime(), progressRatio: 0, isEstimated: false }
  expect(visionTimelineRange([span], now)).toEqual({ start: day(1, -12).getTime(), end: day(11, 12).getTime(), days: 11 })
  expect(visionTimelineRange([], now)).toEqual({ start: now - 7 * dayMs, end: now + 7 * dayMs, days: 14 })
})

test('arrows lead from the end of a shown dependency to the start of what waits for it', () => {
  const rows = layOutTimeline(
    groupByPriority([
      sampleItem({ id: 'late', priority: 'half', created_at: at(12), effort: '2일', dependencies: ['early', 'hidden'] }),
      sampleItem({ id: 'early', priority: 'immediate', created_at: at(10), effort: '4일' }),
    ]),
    now,
  )
  // Two headers and two items, with a gap after each group.
  expect(rows.height).toBe(4 * 36 + 2 * 8)
  const range = { start: day(10).getTime(), end: day(20).getTime(), days: 10 }
  // A day is 100 px wide: `early` ends on the 14th at 400, `late` begins on the 12th at 200.
  // "hidden" has no row and so no arrow.
  expect(dependencyArrows(rows.items, range, 1000)).toMatchObject([
    { fromX: 400, fromY: 36 + 18, elbowX: 412, toX: 200, toY: 2 * 36 + 8 + 36 + 18 },
  ])
})
