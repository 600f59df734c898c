/*
 * Checks how a schedule edited here is merged with the newest one from the server. All cases start
 * from the same opened week, a single rule for Monday and Tuesday, and differ in what the two
 * people made of it.
 */
import { expect, test } from 'vitest'
import { mustRead } from '~/platform/bridge/json-fields'
import { readSchedule } from '../records'
import { mergeSchedule } from './merge-schedule'

/**
 * The last argument overrides the defaults, and a case spells out only what matters to it.
 */
const rule = (id: string, days: number[], start: string, end: string, fields = {}) => ({
  ...{ id, days, start, end, label: '', playlist_id: 'lobby', priority: 0 },
  ...fields,
})
type Rule = ReturnType<typeof rule>
/**
 * Goes through the real reader, so fields left out here get their usual defaults.
 */
const schedule = (name: string, ...rules: Rule[]) => mustRead(readSchedule, { _id: 's', name, rules })
const opened = schedule('week', rule('r1', [1, 2], '09:00', '18:00'))
/**
 * The opened rule split by day: r1 on days 1 and 2 becomes r1_1 and r1_2.
 */
const [monday, tuesday] = [rule('r1_1', [1], '09:00', '18:00'), rule('r1_2', [2], '09:00', '18:00')]

// As the week was not edited here, the newest rule comes back whole, not split into days.
test('a new name leaves the week as it is now', () => {
  const newest = schedule('week', rule('r1', [1, 2, 3], '09:00', '18:00'))
  expect(mergeSchedule(opened, { ...opened, name: 'winter' }, newest)).toEqual({ ...newest, name: 'winter' })
})

test.each([
  ['a day each', [monday], [tuesday], []],
  [
    'a playlist here, a time there',
    [{ ...monday, playlist_id: 'hall' }, tuesday],
    [{ ...monday, start: '08:00' }, tuesday],
    [{ ...monday, start: '08:00', playlist_id: 'hall' }, tuesday],
  ],
  [
    'a start here, a move there: never half of each',
    [{ ...monday, start: '12:00' }, tuesday],
    [{ ...monday, days: [5], start: '07:00', end: '10:00' }, tuesday],
    [{ ...monday, start: '12:00' }, tuesday],
  ],
  [
    'new blocks that got the same id',
    [monday, tuesday, rule('b13', [0], '10:00', '11:00')],
    [monday, tuesday, rule('b13', [6], '10:00', '11:00')],
    [monday, tuesday, rule('b14', [0], '10:00', '11:00'), rule('b13', [6], '10:00', '11:00')],
  ],
])('the weeks of two people become one: %s', (_, edited, newest, merged) => {
  // Order counts too: the block renumbered to b14 stands before the colleague's b13.
  expect(mergeSchedule(opened, schedule('week', ...edited), schedule('week', ...newest)).rules).toEqual(merged)
})
