/*
 * Checks how an edit is laid over a state that changed meanwhile: which fields a save sends, how
 * two edits of one list combine, and how whole records merge. The list cases go from plain
 * characters to items with ids, and the last test takes both kinds through `mergeFields`, which
 * hands its list fields to `mergeList`.
 */
import { expect, test } from 'vitest'
import { changedFields } from './changed-fields'
import { mergeFields, mergeList } from './merge'

test('only the fields that differ are sent, an emptied one too', () => {
  const opened = { name: 'a', tags: ['x'], memo: 'm' as string | null, target: { kind: 'all' } }
  expect(changedFields(opened, { ...opened, tags: ['x'], target: { kind: 'tags' }, memo: null })).toEqual({
    memo: null,
    target: { kind: 'tags' },
  })
})

test.each([
  ['nothing here', 'abc', 'abc', 'cxa', 'cxa'],
  ['nothing there', 'abcd', 'dxab', 'abcd', 'dxab'],
  ['an addition on both sides', 'ab', 'abx', 'aby', 'abxy'],
  ['the same addition', 'ab', 'xab', 'abx', 'abx'],
  ['a removal on both sides', 'abc', 'bc', 'ab', 'b'],
  ['a removal here, a move there', 'abc', 'ac', 'cba', 'ca'],
  ['a move here, an addition there', 'abc', 'cab', 'abxc', 'cabx'],
  ['different moves', 'abcd', 'bacd', 'dabc', 'dbac'],
  ['an addition beside what was removed there', 'abc', 'abxc', 'ac', 'axc'],
  ['a move of what was removed there', 'abc', 'cab', 'ab', 'ab'],
  ['one of two alike', 'aba', 'ba', 'abax', 'bax'],
  ['everything removed there', 'ab', 'abx', '', 'x'],
])('a list keeps both sides: %s', (_, opened, edited, newest, merged) => {
  // In 'different moves', b, c and d keep their order here, so only a counts as moved. Taking a
  // out of dabc leaves dbc, and it goes back in after b, its neighbour here: dbac.
  expect(mergeList([...opened], [...edited], [...newest]).join('')).toBe(merged)
})

const step = (id: number, fields = {}) => ({ id, text: '', done: false, ...fields })

test.each([
  ['different fields of one item', [step(1, { text: 'new' })], [step(1, { done: true })], [step(1, { text: 'new', done: true })]],
  ['the same field: this edit holds', [step(1, { text: 'new' })], [step(1, { text: 'old' })], [step(1, { text: 'new' })]],
  ['changed here, removed there: what was written is kept', [step(1, { text: 'new' })], [], [step(1, { text: 'new' })]],
  ['removed here, changed there', [], [step(1, { text: 'old' })], []],
])('items with an id: %s', (_, edited, newest, merged) => {
  // A text written here differs from the opened item, so a removal there does not drop it; an item
  // left as it was would go.
  expect(mergeList([step(1)], edited, newest)).toEqual(merged)
})

test('a record that is only taken whole keeps the changes of both, in its lists too', () => {
  const opened = { title: 'a', note: '', people: ['kim'], steps: [step(1), step(2)] }
  const edited = { ...opened, title: 'b', people: ['kim', 'lee'], steps: [step(2)] }
  const newest = { ...opened, note: 'n', people: ['han', 'kim'], steps: [step(1), step(2, { done: true }), step(3)] }
  // Step 2 was not touched here, so its newer `done` comes through, while lee lands after kim, its
  // neighbour in the edit.
  expect(mergeFields(opened, edited, newest)).toEqual({
    title: 'b',
    note: 'n',
    people: ['han', 'kim', 'lee'],
    steps: [step(2, { done: true }), step(3)],
  })
})
