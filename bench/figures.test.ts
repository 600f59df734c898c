import { expect, test } from 'vitest'
import { type Aim, report, smoothnessOf } from './figures'

const runs = (values: number[], aim: Aim) => values.map((value) => ({ name: 'list, ms', value, aim }))

test.each([
  [[40, 900, 50], { atMost: 50 }, []],
  [[40, 51, 52], { atMost: 50 }, ['list, ms']],
  [[19, 19, 24], { atLeast: 20 }, ['list, ms']],
  [[Number.NaN], { atMost: 50 }, ['list, ms']],
])('the median of %j at full speed is held against %j', (values, aim, missed) => {
  const slowed = { slowdown: 4, figures: runs([999], aim) }
  expect(report('tasks', [{ slowdown: 1, figures: runs(values, aim) }, slowed]).missed).toEqual(missed)
})

test('a frame that comes late counts for those it took the place of', () => {
  expect(smoothnessOf({ frames: [0, 17, 33, 100, 117], tasks: [60, 80] })).toEqual({
    droppedPercent: (100 * 3) / 7,
    longestFrameMs: 67,
    longestTaskMs: 80,
    blockedMs: 40,
  })
})
