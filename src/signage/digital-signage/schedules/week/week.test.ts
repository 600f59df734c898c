/*
 * Checks the week's calculations without rendering: rules to blocks and back, ids, copies, lanes,
 * the present minute and whole gestures. Small helpers write times as text and reduce blocks to
 * id, day and hours, so that a quarter of an hour reads as 0.25.
 */
import { expect, test } from 'vitest'
import { blocksToRules, copiedOnSameDay, copiedToDays, nextBlockId, rulesToBlocks, type ScheduleBlock } from './blocks'
import { beginCreate, beginMove, beginResize, blocksAfter, follow } from './gestures'
import { packLanes } from './lanes'
import { minuteOfWeek } from './times'

const minutes = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3))
const block = (id: string, day: number, start: string, end: string): ScheduleBlock => ({
  ...{ id, day, startMin: minutes(start), endMin: minutes(end), playlist_id: 'lobby', priority: 3, label: '개장' },
})
const rule = (id: string, days: number[], start: string, end: string) => ({
  id,
  days,
  start,
  end,
  label: '',
  playlist_id: 'lobby',
  priority: 0,
})
const written = (blocks: ScheduleBlock[] | undefined) =>
  blocks?.map(({ id, day, startMin, endMin }) => [id, day, startMin / 60, endMin / 60])

test('rules become blocks by the day, and blocks rules of one day', () => {
  // The first rule has no days and no length, so it becomes the five workdays with the shortest
  // block. In the second, a start that cannot be read counts as midnight and the empty end as
  // 24:00.
  const blocks = rulesToBlocks([rule('r1', [], '09:00', '09:00'), rule('b7', [6], '9시', '')])
  expect(written(blocks)).toEqual([...[1, 2, 3, 4, 5].map((day) => [`r1_${day}`, day, 9, 9.25]), ['b7', 6, 0, 24]])
  expect(blocksToRules(blocks).at(-1)).toEqual(rule('b7', [6], '00:00', '24:00'))
  // The digits of `r1_5` join to 15, the largest here.
  expect(nextBlockId(blocks)).toBe('b16')
})

test('now is what the clock of the schedule shows, or that of the device where the time zone is unknown', () => {
  // A Sunday in March, as months count from 0, on the clock of the device that runs the test.
  const sundayNight = new Date(2026, 2, 1, 23, 30)
  const inUtc = Date.UTC(2026, 2, 1, 20, 30)
  expect(minuteOfWeek(inUtc, 'Asia/Seoul')).toBe(1440 + minutes('05:30'))
  expect([null, 'Asia/Atlantis'].map((zone) => minuteOfWeek(sundayNight.getTime(), zone))).toEqual([1410, 1410])
})

test('a new id is new however many digits the others have', () => {
  // Too large for a number to hold exactly, so adding one would be lost without BigInt.
  const long = '90071992547409931234'
  const blocks = [block(`b${long}`, 1, '09:00', '10:00'), block('none', 1, '09:00', '10:00')]
  // Day 2 is the block's own and is skipped. The second copy counts on from the id of the first,
  // and `none`, without digits, counts as 0.
  const copied = copiedToDays(blocks, block('x', 2, '09:00', '10:00'), [0, 2, 6])
  expect(copied.map(({ id }) => id)).toEqual([`b${long}`, 'none', 'b90071992547409931235', 'b90071992547409931236'])
})

test.each([
  ['behind the block', '09:00', '12:00', [12, 15]],
  ['before it, where the day ends', '20:00', '23:00', [17, 20]],
  ['nowhere', '08:00', '20:00', undefined],
])('a copy on the same day goes %s', (_, start, end, place) => {
  // The last case is 12 hours long: behind, it would end at 32:00, and before, it would start at
  // -4:00, so the list stays as it was.
  const copied = block('b1', 3, start, end)
  const blocks = copiedOnSameDay([copied], copied)
  expect(written(blocks)?.[1]?.slice(2)).toEqual(place)
  // Copying once more finds the same slot taken and adds nothing.
  expect(copiedOnSameDay(blocks, copied)).toEqual(blocks)
})

test('overlapping blocks share the width, touching ones do not', () => {
  const day = [
    block('d', 1, '12:00', '13:00'),
    block('b', 1, '09:30', '11:00'),
    block('c', 1, '10:00', '12:00'),
    block('a', 1, '09:00', '10:00'),
  ]
  // `c` starts as `a` ends and takes over its lane, but still shares the width with `b`. `d`
  // starts when all before it have ended, which opens a new group.
  expect(packLanes(day).map(({ id, lane, lanes }) => [id, lane, lanes])).toEqual([
    ['a', 0, 2],
    ['b', 1, 2],
    ['c', 0, 2],
    ['d', 0, 1],
  ])
})

const at = (day: number, time: string) => ({ day, minute: minutes(time) })
const held = block('b1', 2, '09:00', '11:00')

// Each row has the gesture at its press, the points the pointer then passes, and the blocks
// expected. In the move, the press lies 60 minutes into the block; 23:50 would start it at 22:45,
// and its two hours hold it at 22:00. Drawing and resizing ignore the day of later points.
test.each([
  ['a press draws a quarter of an hour', beginCreate(at(4, '10:05')), [], [['b2', 4, 10, 10.25]]],
  ['a press at the very bottom too', beginCreate(at(4, '24:00')), [], [['b2', 4, 23.75, 24]]],
  ['a drag upwards draws to its start', beginCreate(at(4, '10:00')), [at(5, '08:10')], [['b2', 4, 8.25, 10]]],
  ['a drag back to its start draws nothing', beginCreate(at(4, '10:00')), [at(4, '12:00'), at(4, '10:02')], undefined],
  ['a press on a block moves nothing', beginMove(held, at(2, '10:00')), [], undefined],
  ['a block keeps its length at the end of the day', beginMove(held, at(2, '10:00')), [at(6, '23:50')], [['b1', 6, 22, 24]]],
  ['an edge leaves a quarter of an hour', beginResize('resize-top', held), [at(2, '23:00')], [['b1', 2, 10.75, 11]]],
  ['the lower edge reaches midnight', beginResize('resize-bottom', held), [at(0, '24:00')], [['b1', 2, 9, 24]]],
])('%s', (_, gesture, moves, expected) => {
  const after = blocksAfter([held], moves.reduce(follow, gesture), 'lobby')
  // A drawn block comes after the held one, which is cut off here.
  expect(written(after?.slice(gesture.kind === 'create' ? 1 : 0))).toEqual(expected)
  if (gesture.kind === 'create') expect(blocksAfter([held], gesture, undefined)).toBeUndefined()
})
