/*
 * Checks the plain functions behind the vision view: which project is opened, where the arrow keys
 * lead, the header's figures, the limits of the polling interval, and decisions made from
 * messages. They are called directly with small records, so nothing is rendered and no plugin
 * context is needed.
 */
import { expect, test } from 'vitest'
import type { VisionProject } from '../data/records'
import { decisionFromMessage } from '../decisions/decision'
import { groupByPriority } from '../items/groups'
import { pollIntervalOf } from '../settings-view/poll-interval'
import { sampleItem } from '../testing/sample-item'
import { headerFigures, neighbourOf, projectToOpen } from './figures'

const project = (id: string, archived = false): VisionProject => ({
  id,
  name: id,
  color: 'indigo',
  archived,
  created_at: '',
  updated_at: '',
})

// The open project wins over the remembered one. A remembered project is opened even when
// archived, as c is, and ids that no longer exist fall back to the first project.
test.each([
  ['b', 'c', 'b'],
  ['gone', 'c', 'c'],
  [undefined, 'gone', 'a'],
  [undefined, null, 'a'],
])('with %s open and %s remembered, %s is shown', (open, last, shown) =>
  expect(projectToOpen([project('a'), project('b'), project('c', true)], open, last)?.id).toBe(shown),
)

test('an archived project is better than none', () => {
  expect(projectToOpen([project('a', true)])?.id).toBe('a')
  expect(projectToOpen([])).toBeUndefined()
})

test('the arrow keys go through the groups as they stand on screen', () => {
  const groups = groupByPriority([
    sampleItem({ id: 'third', priority: 'year' }),
    sampleItem({ id: 'first', priority: 'quarter' }),
    sampleItem({ id: 'second', priority: 'quarter' }),
  ])
  const walk = (from: string | undefined, step: 1 | -1) => neighbourOf(groups, from, step)?.id
  // The item of the year is listed first but walked last, since the groups put the quarter before
  // it. With nothing selected a step enters at the near end, and at either end the walk stops
  // instead of going round.
  expect([walk(undefined, 1), walk('first', 1), walk('second', 1), walk('third', 1)]).toEqual(['first', 'second', 'third', 'third'])
  expect([walk(undefined, -1), walk('first', -1)]).toEqual(['third', 'first'])
  expect(neighbourOf([], 'first', 1)).toBeUndefined()
})

test('an empty project is at 0 %', () => {
  expect(headerFigures([])).toEqual({ total: 0, done: 0, inProgress: 0, progress: 0 })
  const items = [sampleItem({ status: 'done', progress: 100 }), sampleItem({ status: 'in_progress', progress: 25 }), sampleItem({})]
  // The third item adds no progress: 125 over three items is 41.67, shown as 42.
  expect(headerFigures(items)).toEqual({ total: 3, done: 1, inProgress: 1, progress: 42 })
})

// Unreadable text and zero give the default of 2000. Other numbers are held between 500 and 60000,
// so -5 becomes 500.
test.each([
  ['abc', 2000],
  ['', 2000],
  ['0', 2000],
  ['100', 500],
  ['-5', 500],
  ['70000', 60_000],
  ['5000', 5000],
])('a typed interval of %j becomes %d', (typed, ms) => expect(pollIntervalOf(typed)).toBe(ms))

test('a message becomes a decision that leads back to it', () => {
  const message = { id: '42', channel_slug: null, body: `  ${'가'.repeat(300)}` }
  // The two leading spaces are trimmed before the cut, so all 280 characters kept are text. A
  // message without a channel is referred to as inbox.
  expect(decisionFromMessage(message)).toEqual({ text: '가'.repeat(280), ref: 'msg:inbox:42' })
  expect(decisionFromMessage({ ...message, channel_slug: 'general' })?.ref).toBe('msg:general:42')
  expect(decisionFromMessage({ ...message, body: ' \n ' })).toBeUndefined()
})
