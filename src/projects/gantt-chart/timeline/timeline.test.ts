/*
 * Checks the timeline's arithmetic, from reading dates through zoom, ticks and groups to pins and
 * arrows. The helpers turn date text into day numbers and build items from little more than an id.
 * The pin and arrow tests share one axis: a hundred days at the month zoom would need only 300
 * pixels, so they are stretched over the 1000 available, and a day number times ten is its x.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { crosses, legsOf } from '~/foundation/arrows/arrows'
import { mustRead } from '~/platform/bridge/json-fields'
import { readGanttNode } from '../records'
import { routeArrows } from './arrows'
import { daysWithin, tickZoomOf, timeAxisOf } from './axis'
import { draggedDays } from './bars'
import { computeRange, dateToDayIndex, dayIndexToIso, formatDayIndexLong, toDayRange, todayDayIndex } from './days'
import { groupTimeline } from './grouping'
import { type DatePin, layoutPinCards, toggleDatePin } from './pins'
import { layOutRows } from './rows'
import { autoZoomLevel, buildTicks, ganttZoomLevels } from './zoom'

const day = (text: string) => dateToDayIndex(text) ?? Number.NaN
const between = (start: string, end: string) => ({ start: day(start), end: day(end) })
const item = (id: string, fields: object = {}) => mustRead(readGanttNode, { id, title: id, ...fields })
/** Ten pixels a day, from 1970-01-01. */
const axis = timeAxisOf({ start: 0, end: 100 }, 'month', 1000)

test('dates are whole days of UTC, and only real ones', () => {
  // The offset is cut off with the time. As an instant this would be 08:30 on 2 January in UTC,
  // yet the written date has to win.
  expect(formatDayIndexLong(day('2025-01-01T23:30:00-09:00'))).toBe('2025.01.01 (수)')
  // A year below 100 must not turn into one of the 1900s.
  expect(dayIndexToIso(day('0026-01-01'))).toBe('0026-01-01')
  expect(['2026-02-30', '내일', '', null].map(dateToDayIndex)).toEqual([null, null, null, null])
  // The start is no real date, so the end, day 2, serves for both.
  expect(toDayRange('2026-02-30', '1970-01-03')).toEqual({ start: 2, end: 2 })
})

test("today is the user's own date, also where UTC is still at yesterday", () => {
  vi.stubEnv('TZ', 'Asia/Seoul')
  // At this moment it is 23:30 on 4 March in UTC, so a plain UTC day would be one too low.
  vi.useFakeTimers({ now: new Date('2026-03-05T08:30:00+09:00') })
  onTestFinished(() => void vi.useRealTimers().unstubAllEnvs())
  expect(dayIndexToIso(todayDayIndex())).toBe('2026-03-05')
})

test.each([
  [[null], { start: 970, end: 1030 }],
  [[{ start: 1000, end: 1000 }], { start: 993, end: 1007 }],
  [[{ start: 700, end: 590 }], { start: 569, end: 1021 }],
])('the range of %j holds today and a margin', (ranges, expected) => {
  // Without dates the range is 30 days either way. A single day gets the least margin, 7. The
  // reversed range spans 590 to 1000 with today, and 5% of 410 rounds to 21, which gives 569 and
  // 1021.
  expect(computeRange(ranges, 1000)).toEqual(expected)
})

test('the automatic zoom is the most detailed that fits', () => {
  // Sixty days need 1560 pixels at the day level, which just fits the second width, and 540 at the
  // week level. Two thousand days overflow even the year level, which is then the fallback; zero
  // days give the month.
  expect([autoZoomLevel(60, 700), autoZoomLevel(60, 1560), autoZoomLevel(2000, 500), autoZoomLevel(0, 500)]).toEqual([
    'week',
    'day',
    'year',
    'month',
  ])
})

test.each([
  ['day', '2025-02-27', '2025-03-02', '27 28 *25.03 2'],
  ['week', '2025-01-15', '2025-02-10', '1/20 1/27 *25.02 2/10'],
  ['week', '2025-01-20', '2025-01-27', '*25.01 1/27'],
  ['month', '2024-11-15', '2025-02-01', '24.12 *25.01 25.02'],
  ['quarter', '2024-12-31', '2025-04-01', '*2025 Q1 2025 Q2'],
  ['unknown', '0025-06-01', '0027-01-01', '*0026 *0027'],
])('%s ticks from %s to %s', (zoom, start, end, expected) => {
  // The units that begin before the range, such as Monday 13 January in the second case, must not
  // appear. The two week cases differ in that 20 January is major only where the range itself
  // starts on it.
  const ticks = buildTicks(between(start, end), zoom)
  expect(ticks.map(({ major, label }) => (major ? `*${label}` : label)).join(' ')).toBe(expected)
})

test.each(ganttZoomLevels)('ten thousand years stay drawable at the $key zoom', ({ key }) => {
  // About four million days meet the width limit here, leaving roughly one pixel a day at the day
  // zoom, so tickZoomOf has to switch to yearly ticks.
  const huge = timeAxisOf(computeRange([between('0026-01-01', '9999-12-31')]), key, 1000)
  expect(huge.width).toBeLessThan(10_000_000)
  // Both the first and the last 2000 pixels are tried, as a reader would see them after scrolling.
  for (const from of [0, huge.width - 2000]) {
    const { length } = buildTicks(huge.range, tickZoomOf(huge), daysWithin(huge, { from, to: from + 2000 }))
    expect(length).toBeGreaterThan(2)
    expect(length).toBeLessThan(110)
  }
})

test('a dragged end stops at the other one', () => {
  const days = { start: 10, end: 14 }
  // The start would reach 19 and stops at 14; the end would fall to 5 and stops at 10.
  expect([draggedDays(days, 'move', -3), draggedDays(days, 'start', 9), draggedDays(days, 'end', -9)]).toEqual([
    { start: 7, end: 11 },
    { start: 14, end: 14 },
    { start: 10, end: 10 },
  ])
})

test('the hierarchy puts families first, loners last, and loops nowhere', () => {
  const nodes = [
    item('loner', { parentId: 'gone' }),
    item('undated', { parentId: 'root' }),
    item('grandchild', { parentId: 'early' }),
    item('early', { parentId: 'root', start: '2026-01-01' }),
    item('root'),
    item('hen', { parentId: 'egg' }),
    item('egg', { parentId: 'hen' }),
  ]
  const { groups, depthById } = groupTimeline(nodes, 'project')
  // The absent parent makes 'loner' a root. The grandchild follows its own parent directly, ahead
  // of the undated sibling, and hen and egg are in no group because no root leads to them.
  expect(groups.map(({ label, nodes }) => [label, ...nodes.map(({ id }) => `${id} ${depthById?.get(id)}`)])).toEqual([
    ['root', 'root 0', 'early 1', 'grandchild 2', 'undated 1'],
    ['기타 (독립 항목)', 'loner 0'],
  ])
})

test('other groups are sorted by their labels', () => {
  const nodes = [item('a', { assignee: '한지우', statusCategory: 'blocked' }), item('b'), item('c', { assignee: '김서연' })]
  // The item without an assignee comes first because the collator puts its parenthesis before
  // Hangul.
  expect(groupTimeline(nodes, 'assignee').groups.map(({ label }) => label)).toEqual(['(담당 없음)', '김서연', '한지우'])
  expect(groupTimeline(nodes, 'status').groups.map(({ label }) => label)).toEqual(['예정', '지연/차단'])
})

test('arrows need both their rows, but neither dates nor a known kind', () => {
  const nodes = [
    item('a', { start: '1970-01-02', end: '1970-01-11' }),
    item('b', { start: '1970-01-31', dependsOn: ['a', 'gone'] }),
    item('c'),
  ]
  // The kind 'constructor' is a name that plain objects inherit, so a careless lookup by kind
  // would find something there.
  const link = (to_node: string, kind: string) => ({ _id: kind, from_node: 'b', to_node, kind, note: '' })
  // The items get tops of 32, 64 and 96, hence the centres 48, 80 and 112 in the corners below.
  // Item b starts on day 30, at x 300, and the undated c is met at x 0.
  const { items } = layOutRows([{ key: '', label: '', nodes }])
  const arrows = routeArrows(items, [link('c', 'blocks'), link('gone', 'relates'), link('a', 'constructor')], axis)
  const corners = arrows.map((arrow) => [`${arrow.fromX},${arrow.fromY}`, ...legsOf(arrow).map(({ x2, y2 }) => `${x2},${y2}`)].join(' '))
  expect(corners).toEqual(['100,48 294,48 294,80 300,80', '300,80 312,80 312,112 0,112', '300,80 310,80 310,48 10,48'])
  // Between the rows only the upright leg of the first passes here.
  expect(arrows.map((arrow) => crosses(arrow, { from: 200, to: 300 }, { from: 60, to: 70 }))).toEqual([true, false, false])
})

test('the seventh pin drops the first, and a click beside a pin removes it', () => {
  // The click at 700 pushes out the pin of day 10. The one at 306 is 6 pixels from the pin at 300,
  // within its reach, and removes day 30.
  const pins = [100, 200, 300, 400, 500, 600, 700, 306].reduce((pins: DatePin[], x) => toggleDatePin(pins, axis, x), [])
  expect(pins.map((pin) => pin.day)).toEqual([20, 40, 50, 60, 70])
})

test('cards of pins that stand close go into rows, and stay on the screen', () => {
  // The card at 385 ends at 615 and needs a gap of 8, so the one at 622 misses the first row by a
  // pixel while the one at 623 fits. The last is held at 1200 - 230 = 970.
  const cards = layoutPinCards([{ x: 737 }, { x: 500 }, { x: 738 }, { x: 5000 }], 300, 1200)
  expect(cards.map(({ left, top }) => `${left},${top}`)).toEqual(['385,44', '622,220', '623,44', '970,44'])
  expect(layoutPinCards([{ x: 380 }], 164, 390)[0]?.left).toBe(160)
})
